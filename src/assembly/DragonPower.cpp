// Who hears that the player's dragon power changed, in this order.
#include "analytics/AppsFlyerEvents.h"
#include "board/objects/BoardHooks.h"
#include "features/chests/VGDailyChestsManager.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/social/dens/VGDenUtils.h"
#include "game/Game.h"
#include "levels/Level.h"

namespace game {

static void TellDailyRewards(int, int now) {
    if (Game::InHomeCampArea() && Game::CurrentLevel()->LoadComplete)
        DailyQuestManager::OnDragonPowerChanged(now, VGDailyChestsManager::OnDragonPowerChanged(now));
}

static const bool s_powerListeners = [] {
    auto& changed = BoardHooks::DragonPowerChanged();
    changed += [](int, int now) { AppsFlyerEvents::OnDragonPowerIncrease(now); };
    changed += [](int, int now) { VGDenUtils::OnDragonPowerChanged(now); };
    changed += TellDailyRewards;
    return true;
}();

} // namespace game
