// What the game itself reminds of. Features add theirs.
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/time/TimeStamp.h"
#include "engine/base/Clock.h"
#include "features/notifications/NotificationExperimentData.h"
#include "features/notifications/VGNotifications.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_Level.h"

#include <algorithm>
#include <cmath>

namespace game {

using Reminder = VGNotifications::NotificationData;

// The times count from the moment the rule runs: 7 days are 604800 seconds from now. To remind of
// absence, the rule therefore has to run again when the player has been back. Days 1 and 7 are
// added for everyone, the other three only within the experiment.
static const NotificationRule s_retentionReminders(0, [](std::vector<Reminder>& all) {
    const auto inDays = [&](int days, const char* id, const char* term) {
        all.push_back(
            {eVGNotificationCategory::Retention, id, term, engine::Clock::UnixSeconds() + days * 86400});
    };
    inDays(1, "day1", "Script/Notifications_1Day_NoPlay");
    inDays(7, "day7", "Script/Notifications_7Days_NoPlay");
    if (!k_notificationExperiment->EnableHCRG9374notifications) return;
    inDays(3, "day3", "Script/Notifications_3Day");
    inDays(14, "day14", "Script/Notifications_14Day");
    inDays(30, "day30", "Script/Notifications_30Day");
});

static const NotificationRule s_chaliceReminder(10, [](std::vector<Reminder>& all) {
    const int missing = Currencies::GetCurrencyCapWithBoost(CurrencyID::Energy) -
                        Currencies::GetCurrencyAmount(CurrencyID::Energy);
    // Nothing to announce when the chalices are full or no next one is under way.
    if (missing < 1 || !Currencies::s_nextEnergyTime) return;
    const auto untilNext = Currencies::s_nextEnergyTime->SecondsLeft();
    // The next chalice has its own remaining time, so just the others take a full interval. With 3
    // missing, 100 seconds to the next and, say, 600 for each further one, they are full after 100
    // + 2 * 600 = 1300 seconds.
    all.push_back({eVGNotificationCategory::Chalice, "full", "Script/Notifications_Energy_Full",
                   engine::Clock::UnixSeconds() + untilNext +
                       std::int64_t(missing - 1) * Currencies::k_energyEveryNSeconds()});
});

// When the last dragon of the camp has slept enough.
static const NotificationRule s_dragonsAwakeReminder(20, [](std::vector<Reminder>& all) {
    // Works on the camp's level data and not on the board, so it doesn't depend on the camp being
    // the level in play.
    const auto camp = VGSaveLoad::LoadLevelData(Globals::k_homeLevelID);
    if (!camp) return;
    std::int64_t seconds = 0;
    for (const SaveData_DrawnObject& object : camp->m_drawnObjectsData) {
        const auto& home = object.m_monsterHomeComponent;
        const MatchObjectDefinition* kind = MatchObjectDefinition::Find(object.m_prefabName);
        if (!home || !home->m_sleepTimeAppointment || !kind) continue;
        // They wake one after the other.
        const int waiting = std::max(int(home->m_sleeperGuids.size()) - 1, 0);
        // The appointment covers the first sleeper, so one fewer has to be added. FloatRegister2
        // is taken as minutes: three sleepers at 2.5 give 2.5 * 60 * 2 = 300 seconds, and with 40
        // left on the appointment all are awake after 340.
        const auto untilAll = std::int64_t(std::ceil(kind->FloatRegister2 * 60 * float(waiting)));
        // Homes run side by side, so the longest wait counts, not the sum.
        seconds = std::max(seconds, TimeStamp(*home->m_sleepTimeAppointment).SecondsLeft() + untilAll);
    }
    // Zero means that no home has a wait ahead, and then no reminder is added.
    if (seconds > 0)
        all.push_back({eVGNotificationCategory::Dragon, "awake", "Script/Notifications_Dragons_Awake",
                       engine::Clock::UnixSeconds() + seconds});
});

} // namespace game
