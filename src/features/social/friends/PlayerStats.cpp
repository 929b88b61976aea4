/*
 * Gathers the player's progress and sends it to the friend service when it differs from what the
 * profile holds. One time stamp paces the calls: five seconds after an attempt, sixty after a
 * failed answer. ShareStatsAtOnce resets it, so that a wait begun earlier doesn't hold back the
 * share.
 */
#include "features/social/friends/PlayerStats.h"

#include "beings/dragons/Monster.h"
#include "board/objects/DrawnObjectLists.h"
#include "engine/base/Time.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelDataManager.h"
#include "levels/map/WorldMapLocation.h"
#include "levels/map/WorldMapManager.h"

namespace game {

// Outside the world there is no map to ask, so the level told before is kept instead of being
// overwritten.
static std::string BestLevel(const std::string& known) {
    const WorldMapLocation* best = Game::InWorld() && WorldMapManager::Exists()
                                       ? WorldMapManager::Instance()->GetHighestUnlockedLevel()
                                       : nullptr;
    return best ? best->ActiveLevelID() : known;
}

static double s_nextShare = 0;

void ShareStatsAtOnce() {
    s_nextShare = 0;
    ShareStats();
}

void ShareStats() {
    constexpr double k_interval = 5, k_afterFailure = 60;
    static bool s_isUntold = false; // the last ones didn't arrive, though the model holds them
    const double now = engine::Time::RealNow();
    ISocialModuleFriendService* friends = VGServices::GetFriendService();
    if (now < s_nextShare || !friends) return;
    // Set before the profile check, so that calls without a profile are spaced out too.
    s_nextShare = now + k_interval;
    if (!friends->CanSetCampProfile() || !friends->HasCampProfileBeenSet()) return;
    const SocialStats told = friends->GetMyUserModel()->GetStats();
    const int score =
        Game::InAHomeArea() ? Game::CurrentLevel()->Points : LevelDataManager::HomeStats.m_runningScore;
    const SocialStats stats{BestLevel(told.best_level), DrawnObjectLists::GetCampDragonPower(),
                            Monster::GetTotalDragonsDiscovered(), score,
                            LevelDataManager::TotalStarsEarned()};
    // After a failure the model may already equal the new stats; then the flag alone makes the
    // next due call send them again.
    if (stats == told && !s_isUntold) return;
    friends->SetUserStats(stats)
        .Then([](bool isDone) {
            s_isUntold = !isDone;
            if (!isDone) s_nextShare = engine::Time::RealNow() + k_afterFailure;
        })
        .Forget();
}

} // namespace game
