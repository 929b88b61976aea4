#pragma once

#include "features/social/dens/DenCompetition.h"

#include <functional>

namespace game {

// The live event in which the player wins points for his den.
class VGNakamaCompetition : public DenCompetition {
public:
    // Whether the player takes part, with his den.
    static engine::Task<RpcResponseCode> RegisterCompetitionAsync();
    using Heard = std::function<void(bool isHeard)>;
    static void SubmitTotal(int points, Heard answer); // all that the player has won there
    static void AskForWish(Heard answer);              // that is owed to him

    static std::string CurrentLeaderboardId(); // "": there is no such event, or no den
    static std::int64_t MyGroupScore();        // as far as it is known

    static inline engine::Event<> Event_JoinCompetition; // the player came onto the leaderboard
    static inline engine::Event<> Event_UnlockRewards;   // he has won enough to share the den's prizes
};

} // namespace game
