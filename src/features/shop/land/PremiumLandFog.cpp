// Fog in the camp that lifts for money.
#include "levels/fog/Component_FogArea.h"

#include "board/GameActionHandler.h"
#include "config/HCConsts.h"
#include "config/HalcyraAppConfig.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/gems/PurchaseEvents.h"
#include "features/shop/land/PremiumLandPopupDefinition.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/goals/Goal.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

// These ids are the ones that PackOf and the dialog work with. A value that is neither of the
// first two counts as the third land, so callers must pass only land types.
static const char* StoreID(GameActionTypeID land) {
    return land == GameActionTypeID::PremiumLand    ? "premium_land"
           : land == GameActionTypeID::PremiumLand2 ? "premium_land_2"
                                                    : "premium_land_3";
}
// Reads the saved purchase flag of that one land, with the same fallback to the third as in
// StoreID.
bool Component_FogArea::WasBought(GameActionTypeID land) {
    return land == GameActionTypeID::PremiumLand    ? ShopSaveManager::DidPurchasePremiumLand()
           : land == GameActionTypeID::PremiumLand2 ? ShopSaveManager::DidPurchasePremiumLand2()
                                                    : ShopSaveManager::DidPurchasePremiumLand3();
}
// Takes the needed power from the level's own fog goals: the first goal of this land's type with
// TimesToComplete 500 gives 500, and no such goal gives 0. A current level has to exist.
static int PowerNeededFor(GameActionTypeID land) {
    for (const auto& [group, goal] : Game::CurrentLevel()->Data->FogGoals)
        if (goal->GoalType == land) return goal->TimesToComplete;
    return 0;
}
static void ShowLand(GameActionTypeID land, bool goalsAreMet) {
    PopupManager::Show(
        std::make_shared<PremiumLandPopupDefinition>(goalsAreMet, StoreID(land), PowerNeededFor(land)),
        PopupAdditionMode::STACK);
}
static void TellFunnel(GameActionTypeID land, const char* step) {
    const std::string id = StoreID(land);
    PurchaseEvents::SendStoreFunnelIAPEvent(id, step, PremiumLandPopupDefinition::PackOf(id));
}
void Component_FogArea::OfferLand(GameActionTypeID land, bool goalsAreMet) {
    ShowLand(land, goalsAreMet);
    // A locked land still gets its dialog, which then names the dragon power it needs, but it
    // doesn't count as a click in the store funnel.
    if (!goalsAreMet) return;
    TellFunnel(land, HCConsts::STORE_FUNNEL_EVENT_TYPE__ITEM_CLICKED);
    TellFunnel(land, HCConsts::STORE_FUNNEL_EVENT_TYPE__STORE_OPEN);
}
// Only reports that the land can be bought now; the dialog waits for OfferLand.
void Component_FogArea::LandCanBeBought(GameActionTypeID land) {
    TellFunnel(land, HCConsts::STORE_FUNNEL_EVENT_TYPE__ACHIEVE);
}

// While it costs less, the second land also has a button.
static bool IsSecondLandReduced() {
    constexpr int k_reduced = 3;
    // The level's goals come last, so they are read only when the player is in the home camp and
    // doesn't own the land yet.
    return HalcyraAppConfig::PREMIUM_LAND_2_STATE() == k_reduced && Game::InHomeCampArea() &&
           !ShopSaveManager::DidPurchasePremiumLand2() &&
           std::ranges::any_of(Game::CurrentLevel()->Data->FogGoals, [](const auto& group) {
               // Since the goal must be complete before the button shows, its click can pass true
               // for goalsAreMet.
               return group.second->GoalType == GameActionTypeID::PremiumLand2 && group.second->Complete;
           });
}
// The click goes to ShowLand and not to OfferLand, so this way in sends none of the funnel events
// from there.
static const HudButton s_landButton({.look = "hud/OfferLand",
                                     .group = HudGroup::Now,
                                     .order = 3,
                                     .rank = 10, // after the offers that end
                                     .places = {HudButtonInfo::InHomeCampLevel},
                                     .applies = IsSecondLandReduced,
                                     .clicked = [] { ShowLand(GameActionTypeID::PremiumLand2, true); }});

} // namespace game
