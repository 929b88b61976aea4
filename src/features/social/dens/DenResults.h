#pragma once

#include "features/social/api/VGNakamaCompetitionApi.h"

#include <optional>
#include <string>

namespace game {

// How events ended that the player's den took part in. The server keeps it in his inbox until it is settled.
class DenResults {
public:
    static void Ask(); // at once, or when a minute has passed since the last time
    static void Hear(const SocialNotification& notification); // on the chat's line it comes at once

    struct Event : VGNakamaCompetitionApi::TournamentResults {
        std::string RequestKey;
    };
    static std::optional<Event> Find(const std::string& eventId); // that nobody has claimed
    static void Consume(const Event& results);
};

} // namespace game
