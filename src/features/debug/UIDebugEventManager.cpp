// The live event: what is known of it, and points for it. Its level can be played from "Levels".

#include "data/time/VGDate.h"
#include "features/debug/DebugPanelBase.h"
#include "features/events/EventPrizes.h"
#include "features/events/VGEventManager.h"
#include "platform/server/LocalServer.h"

namespace game {
namespace {

class UIDebugEventManager : public DebugPanelBase {
    void Fill() override {
        Line([] {
            const EventPtr event = VGEventManager::GetCurrentEvent();
            return event ? event->EventId() : "(no active event)";
        });
        // The function itself is handed over, so the remaining time is worked out whenever the
        // line asks. The server's address below is read once per Fill.
        Line(Status);
        const std::string server = platform::LocalServer::Address();
        Line("Server: " + (server.empty() ? "none" : server));
        Line([] { return "Points: " + std::to_string(VGEventManager::GetCurrentEventCurrency()); });
        Number("Add points", 0, AddPoints);
        Button("Enter its level", [] {
            // Without a loaded event the press does nothing.
            if (VGEventManager::IsEventLoaded()) VGEventManager::EnterEvent();
        });
    }

    // The server's clock is used, not the device's. With a teaser at second 1000 and a server time
    // of 400 the result is 600 s; after the start it is negative.
    static engine::TimeSpan TimeUntilTeaser(const VGEventDefinition& event) {
        return engine::DateTime::FromUnixSeconds(event.Document().TeaserStartDateTimestamp) -
               VGDate::ServerUtcNow();
    }
    static std::string Status() {
        const EventPtr event = VGEventManager::GetCurrentEvent();
        // With no event at hand, the manager's own status tells how far it has come.
        if (!event) return "Status: " + engine::EnumName(VGEventManager::Status());
        switch (event->GetEventState()) {
        case EventState::Pending:
            return "Teaser in " + VGEventDefinition::FormatTimeSpan(TimeUntilTeaser(*event));
        case EventState::Countdown:
            return "Starts in " + VGEventDefinition::FormatTimeSpan(event->GetTimeUntilEventStarts());
        case EventState::Live:
            return "Ends in " + VGEventDefinition::FormatTimeSpan(event->GetTimeUntilEventEnds());
        default:
            return "Event ended.";
        }
    }

    static void AddPoints(int points) {
        const EventPtr event = VGEventManager::GetCurrentEvent();
        const SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
        // Zero and negative numbers are ignored, so points can't be taken away here.
        if (!event || !record || points < 1) return;
        // Both levels are worked out before anything is added. If a level were reached at 100, 90
        // points and 20 more would give 110, and after would be greater than before.
        const int before = event->GetEventProgress(record->m_eventProgress).level,
                  after = event->GetEventProgress(record->m_eventProgress + points).level;
        // The record is looked up again inside, and only the number is captured, so the pointer
        // found above needn't stay valid until the prizes are given.
        const auto add = [points] {
            VGEventManager::GetEventSaveDataForCurrentEvent()->m_eventProgress += points;
            VGEventManager::SaveCurrentEventRewards();
            return true;
        };
        // When a level is gained, the adding is handed over together with the prizes for the
        // levels from before to after. Otherwise the points are added and saved at once, and the
        // returned true is of no use.
        after > before ? EventPrizes::GoodsOf(*event, before, after).Give(add) : add();
    }
};
const DebugPanelBase::Entry<UIDebugEventManager> s_eventEntry(2, "Event");

} // namespace
} // namespace game
