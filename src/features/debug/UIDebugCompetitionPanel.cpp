// What the own den's members have won in the live event, as the server counts it.

#include "features/debug/DebugPanelBase.h"
#include "features/events/VGEventManager.h"
#include "features/social/api/VGNakamaCompetitionApi.h"
#include "features/social/dens/VGNakamaGroupService.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {
namespace {

namespace Api = VGNakamaCompetitionApi;
using Dens = VGNakamaGroupService;

class UIDebugCompetitionPanel : public DebugPanelBase {
    void Fill() override {
        const EventPtr event = VGEventManager::GetCurrentEvent();
        if (!event || !event->HasCompetition()) return Line("No active competition.");
        const Api::CompetitionConfig& config = *event->Custom().competition;
        Line(fmt::format("{} {}", engine::EnumName(Api::ScoreType(config.ScoreType)),
                         engine::EnumName(Api::TournamentType(config.PrimaryType))));
        Line([event] {
            return "Ends in " + VGEventDefinition::FormatTimeSpan(
                                    std::max(event->GetTimeUntilEventEnds(), engine::TimeSpan()));
        });
        Button(m_isLoading ? "Loading ..." : "Fetch the leaderboard", [this, event] { Fetch(event).Forget(); });
        for (const Api::ApiLeaderboardRecord& record : m_records) {
            const auto* member = Dens::FindGroupMember(record.OwnerId);
            Line(fmt::format("{} (sub {})  {}", record.Score, record.Subscore,
                             member ? member->User.display_name : "tag=" + record.Username));
        }
    }

    engine::Task<> Fetch(EventPtr event) {
        if (std::exchange(m_isLoading, true)) co_return;
        FillAgain();
        m_records.clear();
        const auto id = Api::TryGetTournamentId({*event->Custom().competition, event->Custom().competition->PrimaryType,
                                                 int(Api::CategoryType::Event)},
                                                Dens::MyGroup() != nullptr);
        if (id) {
            const auto answer = co_await Api::ListCompetitionRecordsAsync(Dens::Session(), *id);
            if (const auto list = answer.Data.Records()) m_records = list->Records;
        }
        std::ranges::sort(m_records, std::greater(),
                          [](const Api::ApiLeaderboardRecord& record) { return std::atoll(record.Score.c_str()); });
        m_isLoading = false;
        FillAgain();
    }

    std::vector<Api::ApiLeaderboardRecord> m_records;
    bool m_isLoading = false;
};
const DebugPanelBase::Entry<UIDebugCompetitionPanel> s_competitionEntry(3, "Competition");

} // namespace
} // namespace game
