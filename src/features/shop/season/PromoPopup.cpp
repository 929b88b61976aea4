/*
 * Shows a promo of the shop from its definition. Fill translates the terms, and hides the picture,
 * places and clock that the definition has nothing for. The button only sets m_goes and hides the
 * dialog; OnClosed then runs the caller's actions, so a popup or level that they open comes after
 * this one has closed.
 */
#include "features/shop/season/PromoPopup.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/object/Register.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalPromo)

void Component_UGUI_ModalPromo::Fill(const PromoPopupDefinition& definition) {
    // Without this, a press from an earlier showing would run Go when this one is merely closed.
    m_goes = false;
    UIUtils::SafeSetText(HeaderText, Localization::Translate(definition.Title));
    UIUtils::SafeSetText(BodyText, Localization::Translate(definition.Body));
    UIUtils::SafeSetText(ButtonLabel, Localization::Translate(definition.Button));
    UIUtils::SafeSetActive(SplashImage, definition.Image != nullptr);
    if (SplashImage) SplashImage->texture = definition.Image;
    // Goes over the places and not the kinds: with three places and one kind, the first is drawn
    // and the other two are hidden. Kinds beyond the last place are left out.
    for (std::size_t i = 0; i < Things.size(); ++i) {
        UIUtils::SafeSetActive(Things[i].Get(), i < definition.Things.size());
        if (i < definition.Things.size())
            Things[i]->GetInChildren<Component_UGUI_DrawnObjectIcon>(true)->CreateLayeredObject(
                definition.Things[i]);
    }
    UIUtils::SafeSetActive(Time, bool(definition.SecondsLeft));
    if (Time && definition.SecondsLeft) Time->Show(definition.SecondsLeft, true);
    AudioManager::Play(SoundClipId::SFX_OpenTomeTip);
}

void Component_UGUI_ModalPromo::OnGoClicked() {
    m_goes = true;
    Hide();
}
void Component_UGUI_ModalPromo::OnClosed() {
    const auto& definition = static_cast<const PromoPopupDefinition&>(*m_definition);
    // CloseCallback comes first in both cases, then just one of Go and NotNow.
    Run(definition.CloseCallback);
    Run(m_goes ? definition.Go : definition.NotNow);
}

} // namespace game
