#pragma once

#include "features/social/dens/Leaderboard.h"

#include <map>
#include <string>

namespace game {

// Each new dragon in the camp brings points for the den's chest. They are the player's as soon as the dragon
// is; the server hears of them once both are stored, and they wait for as long as it doesn't answer.
class DenChestPointSystem {
public:
    static void Init(); // new dragons count from now on

    static std::int64_t GetMyChestScore();
    static std::int64_t GetChestScoreTotal();                     // the den's, as far as it is known
    static std::map<std::string, std::int64_t> GetMemberScores(); // by user
    static bool DidUserPassEligibility();

    static void OnLeaderboardListed(const Leaderboard& leaderboard); // the den's
    static void TellPoints();                                        // those that wait, if any
    static void Forget();                                            // another event, or another den
};

} // namespace game
