#include "levels/ScreenBackdrop.h"

#include "engine/draw/Screen.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Picture.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(ScreenBackdrop)

void ScreenBackdrop::SetUpOnCreate() {
    auto* rect = Owner()->GetOrAdd<RectTransform>();
    rect->SetAnchors(AnchorPreset::Stretch);
    rect->SetSizeDelta({0, 0});
    Owner()->GetOrAdd<Picture>()->touchable = false;
}

// The cameras stay on, since the rules of the game ask them what the player sees; they only draw nothing.
void ScreenBackdrop::RequestFreezeFrame() {
    DisableFreezeFrame();
    const auto size = [](int part) { return std::pair(Screen::Width() / part, Screen::Height() / part); };
    RenderTarget frame(size(2).first, size(2).second);
    for (Camera* camera : Camera::Enabled()) {
        if (camera == &Canvas::UiCamera() || camera->target) continue;
        camera->Render(&frame);
        m_frozen.push_back({camera, std::exchange(camera->cullingMask, LayerMask{0})});
    }
    const auto still = std::make_shared<RenderTarget>(size(4).first, size(4).second);
    still->CopyFrom(frame);
    Owner()->SetActive(true);
    Get<Picture>()->texture = still;
}

void ScreenBackdrop::DisableFreezeFrame() {
    for (const auto& [camera, saw] : std::exchange(m_frozen, {}))
        if (camera) camera->cullingMask = saw;
    Owner()->SetActive(false);
    if (auto* picture = Get<Picture>()) picture->texture = nullptr;
}

} // namespace game
