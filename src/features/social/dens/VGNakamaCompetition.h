#pragma once

#include "data/VGEventType.h"
#include "engine/base/Event.h"
#include "engine/object/Task.h"
#include "features/social/dens/Leaderboard.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

// Competitions in which players win points for their den. The server counts them, and one of these is the
// den's chest.
class VGNakamaCompetition {
public:
    using Config = VGNakamaCompetitionApi::CompetitionConfig;
    using LeaderboardPtr = std::shared_ptr<const Leaderboard>; // null: there is none
    struct Answer {
        RpcResponseCode code = RpcResponseCode::Undefined;
        LeaderboardPtr leaderboard; // the den's, if it could be fetched
    };

    // --- The live event ---

    // Whether the player takes part, with his den.
    static engine::Task<RpcResponseCode> RegisterCompetitionAsync();
    using Heard = std::function<void(bool isHeard)>;
    static void SubmitTotal(int points, Heard answer); // all that the player has won there
    static void AskForWish(Heard answer);              // that is owed to him

    static std::string CurrentLeaderboardId(); // "": there is no such event, or no den
    static std::int64_t MyGroupScore();        // as far as it is known

    // --- The den's chest ---

    // For another den than the one that the player is held to it is RegistrationNotAllowed.
    static engine::Task<Answer> RegisterDenChestEventAsync(Config competition, std::string eventId);
    // Gives the player's record as the server counts it.
    static engine::Task<std::optional<LeaderboardRecord>>
    SubmitDenChestScoreAsync(Config competition, std::string eventId, int points);

    // --- Leaderboards ---

    static engine::Task<Answer> FetchLeaderboardAsync(std::string id, VGEventType type);
    static LeaderboardPtr TryGetCachedLeaderboard(const std::string& id);

    static inline engine::Event<RpcResponseCode, const std::string&, LeaderboardPtr, VGEventType>
        Event_UpdatedCompetition;
    static inline engine::Event<> Event_JoinCompetition; // the player came onto the leaderboard
    static inline engine::Event<> Event_UnlockRewards;   // he has won enough to share the den's prizes
};

} // namespace game
