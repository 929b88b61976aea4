#include "features/shop/gems/Component_NGUI_PremiumCurrencyMenu.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HCConsts.h"
#include "data/InnerMetrics.h"
#include "engine/draw/Screen.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/LayoutGroup.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/gems/PurchaseEvents.h"
#include "features/shop/items/ShopV2_ItemData.h"
#include "sound/AudioManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_PremiumCurrencyMenu)

// Who has paid before sees the large packs first, all others the small ones.
static std::vector<ShopV2Manager::Item> PacksInOrder() {
    auto packs = ShopV2Manager::GetVisibleItems(ShopV2Manager::ShopV2_Tab_Behavior::Gems);
    const SaveData_InnerMetrics& metrics = InnerMetrics::Data();
    if (metrics.GemsPurchased > 0 || metrics.NumPurchasesMade > 0) return packs;
    std::ranges::stable_sort(packs, {}, [](const ShopV2Manager::Item& item) {
        const auto& pack = static_cast<const ShopV2_PremiumCurrencyItemData&>(*item).Pack();
        return std::tuple(!item->Offer, !pack.IsSubscription(), pack.Cost);
    });
    return packs;
}

void Component_NGUI_PremiumCurrencyMenu::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    auto* grid = Grid->Get<engine::GridLayout>();
    const bool isWide = engine::Screen::Width() >= engine::Screen::Height();
    grid->constraintCount = isWide ? 3 : 2;
    grid->cell = isWide ? engine::Vec2{290, 247} : engine::Vec2{314, 292};
    for (const ShopV2Manager::Item& pack : PacksInOrder())
        engine::Template::Create("ShopV2_Gems", Grid)->Get<VGScrollViewElement>()->SetData(pack);
    AudioManager::Play(SoundClipId::SFX_OpenSpecialMenu);
    VGAnalyticsHelper::SendUIEvent("PremiumCurrencyMenu", "Visible");
}

void Component_NGUI_PremiumCurrencyMenu::OnClosed() {
    VGAnalyticsHelper::SendUIEvent("PremiumCurrencyMenu", "Hidden");
    PurchaseEvents::SendStoreFunnelIAPEvent(HCConsts::STORE_TYPE__IAP,
                                            HCConsts::STORE_FUNNEL_EVENT_TYPE__STORE_CLOSE, nullptr);
}

} // namespace game
