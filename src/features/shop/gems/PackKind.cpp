#include "features/shop/gems/PackKind.h"

#include "data/InnerMetrics.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/gems/BoughtGemsPopup.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "ui/popups/PopupManager.h"

namespace game {

using Pack = PremiumCurrencyPackDefinition;

PackContents PackKind::CatalogueContentsOf(const Pack& pack) {
    PackContents contents;
    Goods& goods = contents.goods;
    goods.source = ItemSource::Custom(ItemSource::CustomSourceIapBonus);
    goods.earned = EnumEconEarnType::IAP;
    if (pack.NumberOfGems > 0) goods.currencies = {{CurrencyID::Premium, pack.NumberOfGems}};
    for (const auto& [id, count] : pack.BundleItems) goods.AddEarned(id, count);
    const bool hasKnownThings = !goods.objects.empty() || !goods.currencies.empty();
    if (!hasKnownThings) goods.instances.clear(); // then nobody buys it, or all of it waits in the store
    if (!Game::InHomeCampArea()) {
        goods.bubbleLabel = "Script/Bonus_OrbLootLabel";
        goods.bubbleSource = LootOrbSource::IAP;
    }
    if (contents.IsNothing()) return contents;
    contents.claim = [gems = pack.NumberOfGems] { InnerMetrics::Data().GemsPurchased += gems; };
    contents.given = [pack] {
        SystemEventManager::Instance().RaiseEvent(SystemEventType::GemsPurchased, pack);
        if (!ShopV2Manager::IsEnabled())
            PopupManager::Show(std::make_shared<BoughtGemsPopupDefinition>(pack), PopupAdditionMode::STACK);
    };
    return contents;
}

std::vector<PackKindInfo>& PackKind::All() {
    static std::vector<PackKindInfo> s_kinds;
    return s_kinds;
}

PackKind::PackKind(PackKindInfo info) {
    All().push_back(std::move(info));
}

const PackKindInfo& PackKind::Of(const Pack& pack) {
    static const PackKindInfo s_gems{.applies = nullptr, .storeType = "iap", .contents = CatalogueContentsOf};
    for (const PackKindInfo& kind : All())
        if ((pack.*kind.applies)()) return kind;
    return s_gems;
}

PackContents PackKind::ContentsOf(const Pack& pack, const std::string& purpose) {
    const PackKindInfo& kind = Of(pack);
    if (kind.contentsFor) return kind.contentsFor(pack, purpose);
    return kind.contents ? kind.contents(pack) : PackContents();
}

} // namespace game
