/*
 * Shows one shop tab and passes on the player's choice of it: Init fills it and keeps the
 * callback, which the toggle's change event then calls.
 */
#include "features/shop/window/ShopV2TabView.h"

#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Toggle.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(ShopV2TabView)

void ShopV2TabView::Init(ShopTab tab, std::function<void()> tapped) {
    m_tab = std::move(tab);
    m_tapped = std::move(tapped);
    UIUtils::SafeSetText(Name, Localization::Translate(m_tab.term));
    UIUtils::SafeSetSprite(Icon, engine::SpriteLibrary::Get(m_tab.icon));
    // Set after the sprite, so that a picture wins over the icon.
    if (Icon && m_tab.picture) Icon->texture = m_tab.picture;
}

void ShopV2TabView::ShowChosen(bool isChosen) {
    Get<engine::Toggle>()->ShowOn(isChosen);
}
void ShopV2TabView::ShowBadge(int count) {
    if (BadgeAmount) BadgeAmount->SetCount(count);
}
void ShopV2TabView::SetUpOnCreate() {
    Get<engine::Toggle>()->changed += {this, &ShopV2TabView::OnToggled};
}
void ShopV2TabView::OnToggled(bool isOn) {
    // Switching off is ignored. The callback is copied first, so it survives if it calls Init or
    // destroys this tab while it runs.
    if (const auto tapped = m_tapped; isOn && tapped) tapped();
}

} // namespace game
