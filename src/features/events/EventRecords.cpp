// What is kept of each live event.
#include "features/events/EventFlags.h"
#include "features/events/EventPrizes.h"
#include "features/events/VGEventManager.h"
#include "features/events/offers/EventLands.h"

#include <algorithm>

namespace game {

using Manager = VGEventManager;

SaveData_Event* Manager::GetEventSaveDataForCurrentEvent() {
    const EventPtr main = GetCurrentMainEvent();
    if (!main) return nullptr;
    const auto record = std::ranges::find(userEventData, main->EventId(), &SaveData_Event::m_eventId);
    return record == userEventData.end() ? nullptr : &*record;
}
const SaveData_Event* Manager::GetLastGrindingEventSaveData() {
    const SaveData_Event* last = nullptr;
    for (const SaveData_Event& record : userEventData)
        if (record.m_rewardMap && record.m_mainEventUnlocked &&
            VGEventType(record.m_eventType) == VGEventType::Grinding &&
            (!last || record.m_timeOfEventEnd > last->m_timeOfEventEnd))
            last = &record;
    return last;
}
int Manager::GetCurrentEventCurrency() {
    const SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    return record ? record->m_eventProgress : 0;
}
void Manager::UpdateLastCheckedEventProgress() {
    if (SaveData_Event* record = GetEventSaveDataForCurrentEvent())
        record->m_eventProgressSinceLastChecked = record->m_eventProgress;
}
void Manager::SaveCurrentEventRewards() {
    SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    if (const EventPtr event = GetCurrentEvent(); record && event) EventPrizes::Remember(*event, *record);
}

// A changed answer may want fewer points for a prize: then it is won now.
static void GivePrizesThatCameCloser(const SaveData_Event& record) {
    const EventPtr event = Manager::GetCurrentMainEvent();
    const int won = EventPrizes::TiersReached(record),
              due = event->GetEventProgress(record.m_eventProgress).level;
    if (won < due && record.m_eventProgress > 0)
        EventPrizes::GoodsOf(*event, won, due).Give([&event] {
            EventPrizes::Remember(*event, *Manager::GetEventSaveDataForCurrentEvent());
            return true;
        });
}

void Manager::RaiseScoreTo(std::int64_t score) {
    SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    if (!record || score - record->m_pointsToTell <= record->m_eventProgress) return;
    record->m_eventProgress = int(std::min<std::int64_t>(score - record->m_pointsToTell, 1'000'000));
    if (record->m_rewardProgressThresholds) GivePrizesThatCameCloser(*record);
    SaveCurrentEventRewards();
}

void Manager::SaveEventData() {
    const EventPtr held = GetCurrentMainEvent();
    const VGEventDefinition& main = *held;
    SaveData_Event* record = GetEventSaveDataForCurrentEvent();
    if (!record) {
        EventFlags::ForgetPastEvents();
        if (const EventPtr quick = GetCurrentQuickEvent())
            EventLands::Close(quick->GetLevelId()); // each round is on fresh land
        record = &userEventData.emplace_back();
        record->m_eventId = main.EventId();
        record->m_eventType = int(main.GetEventType());
        record->m_DoubleSpinCosts = main.Custom().doubleSpinCosts;
        record->m_mainEventUnlocked = HasReachedMainEvent();
        record->m_hasUserClaimedEndOfCompetitionNotification = !main.HasCompetition();
    }
    record->m_timeOfEventEnd = main.Document().EndDateTimestamp;
    record->m_eventLevelId = main.GetLevelId();
    record->m_eventAtlasName = main.Custom().eventAtlasName;
    record->m_eventIconName = main.GetExternalResourcePath("icon");
    record->m_eventTeaserUrl = main.GetExternalResourcePath("teaser");
    record->m_eventLocalizedName = main.EventName();
    Choose();
    if (record->m_mainEventUnlocked && record->m_rewardProgressThresholds) GivePrizesThatCameCloser(*record);
    SaveCurrentEventRewards();
}

} // namespace game
