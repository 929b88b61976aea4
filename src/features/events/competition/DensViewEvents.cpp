/*
 * Fills the den page of the current competition event with the time left, the next prize and the
 * members' points. Open draws at once from the cached leaderboard through Show and then fetches a
 * new one, so the page does not wait for the server. When Event_UpdatedCompetition is raised,
 * OnScoresChanged finds the page, if there is one, and draws it again through RefreshMembers. Show
 * chooses between the empty note and the event.
 */
#include "features/events/competition/DensViewEvents.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/base/NumberText.h"
#include "engine/object/Register.h"
#include "features/events/EventAnalytics.h"
#include "features/events/VGEventManager.h"
#include "features/events/competition/DenEventPopups.h"
#include "features/events/competition/VGNakamaCompetition.h"
#include "features/social/dens/DenScores.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenUtils.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/EmptyNote.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(DensViewEvents)

using Competition = VGNakamaCompetition;

static const DensPage s_eventsPage({.type = DensPanelType::Events,
                                    .look = "Dens-Panel-Events",
                                    .text = "Dens/Tab_Events",
                                    .icon = "icon_trophy",
                                    .order = 4,
                                    .hasTab = DensPage::IsInDen});

// States are compared by their order, so an event past Live still counts and the page goes on
// showing it.
static EventPtr DenEvent() {
    const EventPtr event = VGEventManager::GetCurrentMainEvent();
    return event && event->HasCompetition() && event->GetEventState() >= EventState::Live ? event : nullptr;
}

void DensViewEvents::SetUpOnCreate() {
    DensViewPanel::SetUpOnCreate();
    if (Rows) Rows->Initialize("Dens-ScoreRow");
}
static void OnScoresChanged(RpcResponseCode, const std::string&, Competition::LeaderboardPtr,
                            VGEventType type) {
    DensViewPanel* page = DensUI::FindPanel(DensPanelType::Events);
    if (page && type != VGEventType::DenChest) page->RefreshMembers();
}
// The comma expression subscribes the listener while statics are set up; the true only gives the
// bool a value.
static const bool s_eventsPageFollows = (Competition::Event_UpdatedCompetition += OnScoresChanged, true);

void DensViewEvents::Open() {
    Show();
    const EventPtr event = DenEvent();
    const std::string id = Competition::CurrentLeaderboardId();
    if (!event || id.empty()) return;
    const engine::Promise<Competition::Answer> listed =
        Competition::FetchLeaderboardAsync(id, event->GetEventType()); // which is told to all who show it
    // The callback holds copies of the promise and the event id but not the page, so it may run
    // after the page is gone or another event has become current.
    listed.OnSettled([listed, eventId = event->EventId()] {
        const auto leaderboard = listed.IsRejected() ? nullptr : listed.Value().leaderboard;
        if (!leaderboard) return;
        const std::vector<LeaderboardRecord> records = leaderboard->GetSortedRecords();
        const auto mine = std::ranges::find(records, VGDenUtils::GetMyUserId(), &LeaderboardRecord::OwnerId);
        if (mine != records.end())
            EventAnalytics::SendLeaderboard(eventId, "open", mine->Rank, int(records.size()));
    });
}

void DensViewEvents::Show() {
    const EventPtr event = DenEvent();
    UIUtils::SafeSetActive(Active.Get(), event != nullptr);
    if (!event) return ShowThatNoneRuns();
    if (None) None->Hide();
    if (Icon && event->iconTexture) Icon->texture = event->iconTexture;
    UIUtils::SafeSetText(EventName, event->EventName());
    // Clamped at zero, since an event past its end would otherwise show a negative time.
    if (Time)
        Time->Show([event] { return std::max(event->GetTimeUntilEventEnds().TotalSeconds(), 0.0); }, true);
    ShowNextPrize(*event);
    ShowScores();
}

void DensViewEvents::ShowThatNoneRuns() {
    if (None)
        None->Show("Dens/Events_None",
                   {"Dens/Tab_Chest", [] { DensUI::ShowMainPanel(DensPanelType::Chest); }},
                   "dragon_sleeping");
    if (Rows) Rows->Clear();
}

// Once all are won, the last one stays.
void DensViewEvents::ShowNextPrize(const VGEventDefinition& event) {
    const auto& prizes = event.Custom().competition->ScoreRewards;
    if (!prizes || prizes->empty()) return;
    const std::int64_t total = Competition::MyGroupScore();
    // This relies on prizes sorted by rising score. With prizes at 100, 300 and 600 and a total of
    // 300, the next one is 600, for a score that is reached exactly is won; the bar then stands at
    // 300 / 600 = 0.5.
    const auto next = std::ranges::find_if(*prizes, [&](const auto& prize) { return prize.Score > total; });
    const auto& shown = next == prizes->end() ? prizes->back() : *next;
    if (NextReward) {
        NextReward->CreateLayeredObject(shown.RewardId, true);
        UIUtils::SafeSetActive(NextReward->Owner()->Parent(), next != prizes->end());
    }
    // A prize at 0 points would mean a division by zero, so it counts as full.
    UIUtils::SafeSetSlider(Bar, shown.Score > 0 ? std::min(float(total) / float(shown.Score), 1.f) : 1);
    UIUtils::SafeSetText(Points, Localization::Number(total) + " / " + Localization::Number(shown.Score));
}

void DensViewEvents::ShowScores() {
    if (!Rows) return;
    const Competition::LeaderboardPtr leaderboard =
        Competition::TryGetCachedLeaderboard(Competition::CurrentLeaderboardId());
    DenScores scores;
    if (leaderboard)
        for (const auto& [owner, record] : leaderboard->GetAllRecords()) scores[owner] = record.Score;
    ShowDenScores(*Rows, scores);
    // The rows are counted after ShowDenScores has had the list, not before; a single row leaves
    // room for the prizes.
    UIUtils::SafeSetActive(Prizes, Rows->Data().size() == 1);
    if (Prizes) ShowDenPrizes(*Prizes);
}

} // namespace game
