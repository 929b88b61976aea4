/*
 * Turns the state of beacons and their missions into analytics events. Funnel events tell a step
 * and the level, and upgrades of two kinds of beacon are passed on to AppsFlyer as well; mission
 * events describe the current mission task by task. Nearly all values are read from the mission
 * manager at the moment of sending, so callers must send before they change what the event should
 * describe.
 */
#include "features/beacons/BeaconEvents.h"

#include "analytics/AppsFlyerEvents.h"
#include "analytics/VGAnalyticsHelper.h"
#include "features/beacons/BeaconMissionManager.h"

namespace game {

using enum FeatureBeaconType;

static const char* NameForAnalytics(FeatureBeaconType type) {
    switch (type) {
    case Season:
        return "season_beacon";
    case CampEvent:
        return "camp_event";
    case DragonHouse:
        return "dragon_home";
    // GrindingEvent has no case of its own and lands here, as does a type that is added without
    // one.
    default:
        return "live_event";
    }
}
static std::string YesOrNo(bool value) {
    return value ? "True" : "False";
}

// Given as a function and not as a finished text, because the level changes during play.
static const CommonEventField s_seasonBeaconLevel("season_beacon_level", [] {
    return std::to_string(BeaconMissionManager::LevelOf(Season));
});
static const CommonEventField s_eventBeaconLevel("live_event_beacon_level", [] {
    return std::to_string(BeaconMissionManager::LevelOf(GrindingEvent));
});

void BeaconEvents::SendFunnelEvent(FeatureBeaconType type, const std::string& step,
                                   const std::string& reward) {
    VGAnalyticsHelper::EventFields fields{{"beacon", NameForAnalytics(type)},
                                          {"level", std::to_string(BeaconMissionManager::LevelOf(type))},
                                          {"step", step}};
    // A reward passed with another step is left out.
    if (step == "upgrade" && !reward.empty()) fields.Set("reward", reward);
    VGAnalyticsHelper::SendEvent("beacon_funnel", fields);
    if (step != "upgrade") return;
    if (type == GrindingEvent)
        AppsFlyerEvents::OnGrindingEventBeaconIncrease(BeaconMissionManager::LevelOf(type));
    if (type == Season) AppsFlyerEvents::OnSeasonBeaconIncrease(BeaconMissionManager::LevelOf(type));
}

void BeaconEvents::SendMissionEvent(FeatureBeaconType type, const std::string& step, int gems) {
    const SaveData_BeaconMission* mission = BeaconMissionManager::GetMission(type);
    // Without a mission nothing is sent, so an event about its end has to go out before it is
    // removed.
    if (!mission) return;
    const SaveData_BeaconLevelProgress& progress = BeaconMissionManager::GetProgress(type);
    VGAnalyticsHelper::EventFields fields;
    // Season events lack this field altogether, even if gems were passed.
    if (type != Season) fields.Set("gems_spent", std::to_string(gems));
    fields.Set("beacon", NameForAnalytics(type));
    fields.Set("step", step);
    fields.Set("level", std::to_string(progress.Level));
    // This is the running cursor; the mission's own Id goes out further down as new_mission_id.
    fields.Set("mission_id", std::to_string(BeaconMissionManager::Saved.MissionCursor));
    int number = 0;
    for (const SaveData_BeaconMissionTask& task : mission->Tasks) {
        // Tasks are numbered from 1, so the first fills action_1, slot_1, goal_1 and amount_1.
        // Mind the words: the task's Amount is sent as the goal, and its Progress as the amount.
        const std::string n = std::to_string(++number);
        // The save holds types and actions as plain numbers, so they are cast back here. A Give
        // task is named by its type, since its action isn't what defines it.
        const bool isGive = BeaconTaskType(task.Type) == BeaconTaskType::Give;
        fields.Set("action_" + n, isGive ? "Give" : engine::EnumName(GameActionTypeID(task.Action)));
        fields.Set("slot_" + n, task.Target);
        fields.Set("goal_" + n, std::to_string(task.Amount));
        fields.Set("amount_" + n, std::to_string(task.Progress));
    }
    fields.Set("new_mission_id", mission->Id);
    fields.Set("completed", YesOrNo(mission->IsCompleted()));
    fields.Set("beacon_progress", std::to_string(progress.MissionProgress));
    fields.Set("beacon_progress_in_level", std::to_string(progress.MissionProgressInLevel));
    fields.Set("ready_to_upgrade", YesOrNo(BeaconMissionManager::IsUpgradeReady(type)));
    fields.Set("reward", BeaconMissionManager::RewardOf(type).kind);
    VGAnalyticsHelper::SendEvent("beacon_mission", fields);
}

} // namespace game
