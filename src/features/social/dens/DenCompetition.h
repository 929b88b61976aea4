#pragma once

#include "data/VGEventType.h"
#include "engine/base/Event.h"
#include "engine/object/Task.h"
#include "features/social/dens/Leaderboard.h"

#include <memory>
#include <optional>
#include <string>

namespace game {

// Competitions in which players win points for their den. The server counts them. One of these is the den's
// chest; for live events VGNakamaCompetition adds what they need.
class DenCompetition {
public:
    using Config = VGNakamaCompetitionApi::CompetitionConfig;
    using LeaderboardPtr = std::shared_ptr<const Leaderboard>; // null: there is none
    struct Answer {
        RpcResponseCode code = RpcResponseCode::Undefined;
        LeaderboardPtr leaderboard; // the den's, if it could be fetched
    };

    static engine::Task<bool> KnowsDen(); // the game begins before it does. False: the server doesn't answer

    // --- The den's chest ---

    // For another den than the one that the player is held to it is RegistrationNotAllowed.
    static engine::Task<Answer> RegisterDenChestEventAsync(Config competition, std::string eventId);
    // Gives the player's record as the server counts it.
    static engine::Task<std::optional<LeaderboardRecord>>
    SubmitDenChestScoreAsync(Config competition, std::string eventId, int points);

    // --- Leaderboards ---

    static std::string LeaderboardIdOf(const Config& competition); // "": the player has no den
    static engine::Task<Answer> FetchLeaderboardAsync(std::string id, VGEventType type);
    static LeaderboardPtr TryGetCachedLeaderboard(const std::string& id);
    static void Keep(const Leaderboard& leaderboard, VGEventType type); // and tells of it

    static inline engine::Event<RpcResponseCode, const std::string&, LeaderboardPtr, VGEventType>
        Event_UpdatedCompetition;
};

} // namespace game
