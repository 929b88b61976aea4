#include "features/shop/window/ShopV2TabView.h"

#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Toggle.h"
#include "features/shop/season/VGBoutiqueManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

using Behavior = ShopV2Manager::ShopV2_Tab_Behavior;

REGISTER_COMPONENT(ShopV2TabView)

static engine::SpritePtr IconOfTab(Behavior tab) {
    const char* icon = tab == Behavior::Egg        ? "icon_egg"
                       : tab == Behavior::Treasure ? "chest_2"
                       : tab == Behavior::Gems     ? "icon_gem"
                       : tab == Behavior::Zazo     ? "icon_gift"
                       : tab == Behavior::Boutique ? "icon_boutique"
                                                   : "icon_build";
    return engine::SpriteLibrary::Get(icon);
}

void ShopV2TabView::Init(const ShopV2Manager::ShopV2TabData& tab, std::function<void()> tapped) {
    m_tab = tab;
    m_tapped = std::move(tapped);
    UIUtils::SafeSetText(Name, Localization::Translate("Dialogs/" + tab.Id));
    UIUtils::SafeSetSprite(Icon, IconOfTab(tab.Behavior));
    if (Icon && tab.Behavior == Behavior::Boutique) Icon->texture = VGBoutiqueManager::Icon();
    ShowBadge();
}

void ShopV2TabView::ShowChosen(bool isChosen) {
    Get<engine::Toggle>()->ShowOn(isChosen);
}
void ShopV2TabView::ShowBadge() {
    if (BadgeAmount) BadgeAmount->SetCount(ShopV2Manager::GetBadgeCountForTab(m_tab.Behavior));
}
void ShopV2TabView::SetUpOnCreate() {
    Get<engine::Toggle>()->changed += {this, &ShopV2TabView::OnToggled};
}
void ShopV2TabView::OnToggled(bool isOn) {
    if (const auto tapped = m_tapped; isOn && tapped) tapped();
}

} // namespace game
