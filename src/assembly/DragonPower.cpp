// Who hears that the player's dragon power changed, in this order.
#include "analytics/AppsFlyerEvents.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/BoardObjects.h"
#include "board/objects/DrawnObjectLists.h"
#include "config/switches/DebugCommand.h"
#include "engine/base/NumberText.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/daily_streak/VGDailyChestsManager.h"
#include "features/social/dens/VGDenUtils.h"
#include "game/Game.h"
#include "levels/Level.h"

namespace game {

// The chests hear of the new power first, because their answer is an argument for the quests.
// Outside the camp, or before it has loaded, neither is told.
static void TellDailyRewards(int, int now) {
    if (Game::InHomeCampArea() && Game::CurrentLevel()->LoadComplete)
        DailyQuestManager::OnDragonPowerChanged(now, VGDailyChestsManager::OnDragonPowerChanged(now));
}

static bool s_isCheat = false; // those aren't the player's milestones

static const bool s_powerListeners = [] {
    auto& changed = BoardHooks::DragonPowerChanged();
    changed += [](int, int now) {
        if (!s_isCheat) AppsFlyerEvents::OnDragonPowerIncrease(now);
    };
    changed += [](int, int now) { VGDenUtils::OnDragonPowerChanged(now); };
    changed += TellDailyRewards;
    return true;
}();

static const DebugCommand s_cheatPower("DrawnObject: CheatDragonPowerTo", [](const std::string& power) {
    const int now = DrawnObjectLists::TotalDragonPower();
    // The mark holds only during the call below, so it works for listeners that are called within
    // it.
    s_isCheat = true;
    // The number typed is the power wanted, not what is added: at 500, typing 800 adds 300. Text
    // that isn't a number adds 0.
    BoardObjects::Here().AddDragonPower(engine::ParseNumber<int>(power).value_or(now) - now);
    s_isCheat = false;
});

} // namespace game
