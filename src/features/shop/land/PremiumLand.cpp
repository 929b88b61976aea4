/*
 * Ties the three land packs to what the player owns and to the fog on the board. Each PackKind
 * joins a test on the pack with a land number; ContentsOf turns that number into a claim, which
 * records ownership, and a later step, which lifts the fog. OpenBought also runs on each
 * LevelLoaded event, so land recorded while no board was there is opened then.
 */
#include "features/shop/land/PremiumLand.h"

#include "board/grid/Board.h"
#include "features/shop/ShopSaveManager.h"
#include "framework/events/SystemEventManager.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/FogMap.h"

#include <algorithm>

namespace game {

using Pack = PremiumCurrencyPackDefinition;

void PremiumLand::OpenBought() {
    const FogMap* fog = Board::Exists() ? Board::Instance()->Fog() : nullptr; // it is also bought on the map
    if (!fog) return;
    for (const auto& [group, area] : fog->FogAreas())
        if (area && area->IsBought()) area->Unfog();
}

// Land that was given while the player was elsewhere, or just before the game ended.
static void OpenLateLand(const SystemEvent&) {
    PremiumLand::OpenBought();
}
// The comma expression subscribes while statics are set up, and then gives true to the constant.
static const bool s_lateLand =
    (SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded, OpenLateLand), true);

PackContents PremiumLand::ContentsOf(const std::vector<int>& lands) {
    // Empty contents come back only if each listed land is owned. For {1, 2} with just 1 owned,
    // the claim still runs over both numbers.
    if (std::ranges::all_of(lands, ShopSaveManager::OwnsPremiumLand)) return {};
    return {.claim = [lands] { std::ranges::for_each(lands, ShopSaveManager::OwnPremiumLand); },
            .given = OpenBought};
}

static PackKindInfo LandKind(bool (Pack::*applies)() const, const char* storeType, int land) {
    return {.applies = applies,
            .storeType = storeType,
            .contents = [land](const Pack&) { return PremiumLand::ContentsOf({land}); },
            .isRestored = true};
}
static const PackKind s_firstLand(LandKind(&Pack::IsPremiumLand, "premium_land", 1));
static const PackKind s_secondLand(LandKind(&Pack::IsPremiumLand2, "premium_land_2", 2));
static const PackKind s_thirdLand(LandKind(&Pack::IsPremiumLand3, "premium_land_3", 3));

} // namespace game
