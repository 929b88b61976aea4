#include "ui/widgets/Portrait.h"

#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Picture.h"
#include "net/ImageDownloader.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Portrait)

std::string Portrait::NameOf(int number) {
    return "Profile_picture_" + std::to_string(number);
}

bool Portrait::IsBuiltIn(const std::string& picture) {
    for (int i = 1; i <= k_count; ++i)
        if (picture == NameOf(i)) return true;
    return false;
}

void Portrait::Show(const std::string& picture, std::function<void(const std::string&)> pressed) {
    static const std::string k_nobody = NameOf(9);
    const bool isAddress = picture.starts_with("https://") || picture.starts_with("http://");
    // "Profile_picture_11" is beyond k_count, so it becomes picture 9, and a click reports that
    // name too.
    m_picture = isAddress || IsBuiltIn(picture) || picture == k_guide ? picture : k_nobody;
    m_pressed = std::move(pressed);
    Picture->texture = nullptr;
    Picture->SetSprite(engine::SpriteLibrary::Get(isAddress ? k_nobody : m_picture));
    UIUtils::SafeSetActive(FbFrame, isAddress);
    if (!isAddress) return;
    ImageDownloader::Instance()
        .GetImage(m_picture)
        .Then([self = engine::Ref<Portrait>(this), address = m_picture](const engine::TexturePtr& loaded) {
            // By now the widget may be gone or show somebody else; a late answer must not replace
            // the newer picture.
            if (self && self->m_picture == address) self->Picture->texture = loaded;
        })
        .Forget();
}

void Portrait::SetIsActive(bool isChosen) {
    UIUtils::SafeSetActive(Highlight, isChosen);
}

void Portrait::OnPictureClicked() {
    if (!m_pressed) return;
    SetIsActive(true);
    m_pressed(m_picture);
}

} // namespace game
