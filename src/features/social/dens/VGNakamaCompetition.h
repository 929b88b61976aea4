#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game {

// Live events in which dens play against each other. Their points count on the social backend.
class VGNakamaCompetition {
public:
    // Answers whether the player takes part. Who isn't signed in, or has no den, doesn't.
    static void RegisterCompetitionAsync(const std::string& eventId, std::function<void(bool)> answer);
    // Answers whether the points were written.
    static void SubmitScoreAsync(int score, int subscore, std::function<void(bool)> answer);

    struct TournamentResults {
        std::string RequestKey, EventId, DenName;
        int Rank = 0;
        std::vector<std::string> ScoreRewards, RankRewards; // kinds of objects
    };
    static std::optional<TournamentResults>
    FindResults(const std::string& eventId); // that nobody has claimed
    static void ConsumeResults(const TournamentResults& results);
};

} // namespace game
