/*
 * Turns moments of the game into named milestone events and sends them through VGAnalyticsHelper.
 * Most go through TrySendEvent, which tests a condition and then marks the name in InnerMetrics,
 * so that a name is sent once per player's data. Callers may therefore report the same state again
 * and again. Attendance of live events is marked by event id instead, and the two season pass
 * events aren't marked at all. AllNames lists what can be sent and has to be kept in step with the
 * rest.
 */
#include "analytics/AppsFlyerEvents.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/BoardHooks.h"
#include "data/InnerMetrics.h"
#include "data/VGEventType.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace game {

// Each number is also part of an event's name, as in event_15_dragon_power, and so of the mark
// that is kept. A changed number is a new event, which players beyond it are told of again.
static constexpr int k_powerSteps[]{15,  30,  70,  100, 150, 175, 200,  210,
                                    250, 300, 450, 550, 600, 750, 1000, 3000};
static constexpr int k_grindingBeaconLevels = 16, k_seasonBeaconLevels = 10;
// An empty orLevel means that there is no second level that counts.
struct LevelMilestone {
    const char *event, *level, *orLevel = "";
};
static constexpr LevelMilestone k_levelMilestones[]{
    {"event_level_1_complete", "Level_Start_1"},
    {"event_level_5_complete", "Level_Grasslands_1"},
    {"event_level_10_complete", "Level_Grasslands_6"},
    {"event_level_15_complete", "Level_Outskirts_1"},
    {"event_level_20_complete", "Level_Outskirts_6"},
    {"event_level_30_complete", "Level_Grove_7", "Level_Grove_7_Challenge1"},
    {"event_level_100_complete", "Level_Isles_2", "Level_Isles_2_Challenge1"},
};

// The comma expression makes an initialiser out of a subscription, so the hook is in place without
// anybody calling a setup method. The bool itself has no other use.
static const bool s_chestMilestone =
    (BoardHooks::UnlockedForGems() += [](DrawnObject&, int) { AppsFlyerEvents::OnChestOpenedWithGem(); }, true);

// Asking also marks: true comes back just the first time for a name. Call it when the event is
// really about to be sent.
static bool MarkEventSent(const std::string& name) {
    const bool isNew = InnerMetrics::Data().AnalyticsEvents.MarkEventAsSent(name);
    if (isNew) engine::Log::Info("Event marked as sent - " + name);
    return isNew;
}

// The condition has to be tested first. The other way round, a failed condition would use up the
// mark and the milestone could never be told.
void AppsFlyerEvents::TrySendEvent(const std::string& name, bool condition) {
    if (!condition || !MarkEventSent(name)) return;
    VGAnalyticsHelper::SendEvent(name, {});
}

static std::string PowerEvent(int power) {
    return "event_" + std::to_string(power) + "_dragon_power";
}

static std::string BeaconEvent(const char* beacon, int level) {
    return std::string(beacon) + "_beacon_" + std::to_string(level) + "_completed";
}

// Fractions count: 36 hours give 1.5.
static double DaysSinceFirstSession() {
    return double(TimeStamp(InnerMetrics::Data().TimeStamp_FirstSession).GetElapsedSecondsSince()) /
           TimeStamp::k_SECONDS_IN_DAY;
}

void AppsFlyerEvents::OnLaunch() {
    const double days = DaysSinceFirstSession();
    // The window is one day long. A launch after 7.4 days tells it, one after 8.0 days doesn't,
    // and a player who stays away for that day is never told of.
    TrySendEvent("event_day_7", days >= 7 && days < 8);
    TrySendEvent("event_day_30", days >= 30 && days < 31);
}

void AppsFlyerEvents::OnPurchase() {
    // The purchase must already be counted when this is called.
    TrySendEvent("event_first_purchase", InnerMetrics::Data().NumPurchasesMade == 1);
}

void AppsFlyerEvents::OnLevelComplete(const std::string& levelId) {
    for (const LevelMilestone& milestone : k_levelMilestones)
        TrySendEvent(milestone.event, levelId == milestone.level || levelId == milestone.orLevel);
}

void AppsFlyerEvents::OnHomeUnlock() {
    TrySendEvent("event_home_unlocked", true);
}

void AppsFlyerEvents::OnChestOpenedWithGem() {
    constexpr int k_daysThatCount = 3;
    // Counted before the age is looked at, so chests opened later raise the number as well. A
    // fifth chest after 2.5 days tells the first event; a fifth after 4 days tells nothing.
    const int opened = ++InnerMetrics::Data().chestOpenWithGem;
    const bool isNew = DaysSinceFirstSession() <= k_daysThatCount;
    TrySendEvent("event_chest_open5plus", isNew && opened >= 5);
    TrySendEvent("event_chest_open7plus", isNew && opened >= 7);
}

void AppsFlyerEvents::OnDragonPowerIncrease(int dragonPower) {
    // Goes through all steps, not just the highest, so none is lost when power jumps. From 60 to
    // 160 it tells 70, 100 and 150, while 15 and 30 are held back by their marks.
    for (const int power : k_powerSteps) TrySendEvent(PowerEvent(power), dragonPower >= power);
}

void AppsFlyerEvents::OnGrindingEventBeaconIncrease(int level) {
    // Levels that were skipped are made up for here too: a first call with 3 tells 1, 2 and 3.
    for (int i = 1; i <= k_grindingBeaconLevels; ++i) TrySendEvent(BeaconEvent("grinding", i), level >= i);
}
void AppsFlyerEvents::OnSeasonBeaconIncrease(int level) {
    for (int i = 1; i <= k_seasonBeaconLevels; ++i) TrySendEvent(BeaconEvent("season", i), level >= i);
}
void AppsFlyerEvents::OnDragonHomeEntered() {
    TrySendEvent("event_played_dragon_homes", true);
}
void AppsFlyerEvents::OnPurchaseSeasonPass() {
    VGAnalyticsHelper::SendEvent("event_season_pass_purchased", {});
}
void AppsFlyerEvents::OnCompleteSeason() {
    VGAnalyticsHelper::SendEvent("event_season_pass_completed", {});
}

// Saves hold the event's id for the general one.
void AppsFlyerEvents::TrySendAttendance(const std::string& ownEvent, const std::string& eventId) {
    // The general event is marked by the bare id and the own one by its name, a space and the id,
    // so neither blocks the other. With an empty id nothing is marked for the general event and it
    // goes out on every call.
    if (eventId.empty() || MarkEventSent(eventId))
        VGAnalyticsHelper::SendEvent("event_live_event_attendance", {});
    if (!ownEvent.empty() && MarkEventSent(ownEvent + " " + eventId))
        VGAnalyticsHelper::SendEvent(ownEvent, {});
}
void AppsFlyerEvents::OnEventEntered(VGEventType type, const std::string& eventId) {
    // Other types have no event of their own; the empty name leaves just the general one.
    TrySendAttendance(type == VGEventType::Grinding       ? "event_grinding_event_attendance"
                      : type == VGEventType::CampAndChill ? "event_amp_and_chill_event_attendance"
                                                          : "",
                      eventId);
}
void AppsFlyerEvents::OnDenEventEntered(const std::string& eventId) {
    TrySendAttendance("event_den_event_attendance", eventId);
}
void AppsFlyerEvents::OnBoutiqueEventEntered(const std::string& eventId) {
    TrySendAttendance("event_boutique_event_attendance", eventId);
}

engine::ValueMap AppsFlyerEvents::AllNames() {
    engine::ValueMap names;
    const auto add = [&](const std::string& name) { names.Set(name, name); };
    for (const char* name :
         {"event_day_7", "event_day_30", "event_first_purchase", "event_home_unlocked",
          "event_chest_open5plus", "event_chest_open7plus", "event_played_dragon_homes",
          "event_season_pass_purchased", "event_season_pass_completed", "event_live_event_attendance",
          "event_grinding_event_attendance", "event_amp_and_chill_event_attendance",
          "event_boutique_event_attendance", "event_den_event_attendance"})
        add(name);
    // The numbered names come from the same tables and builders as the sending code, so a new step
    // appears here by itself. A new fixed name must be added to the list above.
    for (const LevelMilestone& milestone : k_levelMilestones) add(milestone.event);
    for (const int power : k_powerSteps) add(PowerEvent(power));
    for (int level = 1; level <= k_grindingBeaconLevels; ++level) add(BeaconEvent("grinding", level));
    for (int level = 1; level <= k_seasonBeaconLevels; ++level) add(BeaconEvent("season", level));
    return names;
}

} // namespace game
