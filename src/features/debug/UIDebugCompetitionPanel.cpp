// What the own den's members have won in the live event, as the server counts it.

#include "features/debug/DebugPanelBase.h"
#include "features/events/VGEventManager.h"
#include "features/events/competition/VGNakamaCompetition.h"
#include "features/social/dens/VGNakamaGroupService.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {
namespace {

class UIDebugCompetitionPanel : public DebugPanelBase {
    void Fill() override {
        const EventPtr event = VGEventManager::GetCurrentEvent();
        // Everything below needs an event with a competition; the next line reads it without
        // another check.
        if (!event || !event->HasCompetition()) return Line("No active competition.");
        const auto& competition = *event->Custom().competition;
        Line(fmt::format("{} {} Event",
                         engine::EnumName(VGNakamaCompetitionApi::ScoreType(competition.ScoreType)),
                         engine::EnumName(VGNakamaCompetitionApi::TournamentType(competition.PrimaryType))));
        // The lambda holds the event itself, so the line still has it after Fill is done. Once the
        // end has passed, the time left would be negative, and the larger of it and zero is shown:
        // -5 s becomes 0.
        Line([event] {
            return "Ends in " + VGEventDefinition::FormatTimeSpan(
                                    std::max(event->GetTimeUntilEventEnds(), engine::TimeSpan()));
        });
        const std::string id = VGNakamaCompetition::CurrentLeaderboardId();
        if (id.empty()) return Line("Who is in no den has no leaderboard.");
        // The label is fixed when the row is built, which is why Fetch builds the rows again both
        // before and after the wait.
        Button(m_isLoading ? "Loading ..." : "Fetch the leaderboard",
               [this, id, event] { Fetch(id, event->GetEventType()).Forget(); });
        // Drawing uses only what is cached and asks the server for nothing. Without a cached
        // leaderboard the panel ends at the button.
        const auto leaderboard = VGNakamaCompetition::TryGetCachedLeaderboard(id);
        if (!leaderboard) return;
        for (const LeaderboardRecord& record : leaderboard->GetSortedRecords()) {
            // A record may belong to someone who isn't found among the den's members; then the
            // record's own user name is shown after "tag=".
            const auto* member = VGNakamaGroupService::FindGroupMember(record.OwnerId);
            const auto metadata = record.GetEventScoreMetadata();
            Line(fmt::format("{}. {}: {}\ngoal={}, heal={}, sub={}", record.Rank,
                             member ? member->User.display_name : "tag=" + record.Username, record.Score,
                             metadata.WishingWellGoalId.value_or(""), metadata.HealedLandCount,
                             record.Subscore));
        }
    }

    // The id is a copy, since the first FillAgain replaces the button that it came from.
    engine::Task<> Fetch(std::string id, VGEventType type) {
        // The exchange tests and sets the flag in one step: the first press finds false and goes
        // on, and a second one during the wait finds true and leaves.
        if (std::exchange(m_isLoading, true)) co_return;
        FillAgain();
        co_await VGNakamaCompetition::FetchLeaderboardAsync(id, type);
        m_isLoading = false;
        FillAgain();
    }

    bool m_isLoading = false;
};
const DebugPanelBase::Entry<UIDebugCompetitionPanel> s_competitionEntry(3, "Competition");

} // namespace
} // namespace game
