/*
 * Holds the settings of the missions that an experiment can change: whether they exist, what opens
 * them, their prices, chances and limits. The members' initial values stand beside them, and
 * FIELDS_NAMED ties each member to its key. Other code reads them through the one shared object at
 * the end.
 */
#pragma once

#include "features/beacons/BeaconExperiments.h"

#include <optional>
#include <string>

namespace game {

// A new setting needs its pair in FIELDS_NAMED as well as its member. Prices go by begun units:
// with the defaults, 61 seconds are two units and cost 2 gems.
struct DragonMissionsExperimentData {
    bool Active = false;
    bool HireADragonEnabled = true;
    FeatureBeaconExperiment BeaconConfig;                          // its dragon power opens the missions
    int SkipTimerCostPerUnitTime = 1, SkipTimerCostUnitTimeS = 60; // gems for each begun unit
    int BonusRewardsBaseCost = 1, BonusRewardsCostStep = 1;        // gems for a further box
    float MasteryPointBaseDropChance = 0.2f, MasteryPointDropChanceStep = 0.2f;
    int MaxActiveMissions = 3;
    std::string TimerModifier; // "World_01:0.5,World_02:2": how long its missions last
    int NotifTriggerTimeH = 0; // the hour of the daily reminder
    FIELDS_NAMED(DragonMissionsExperimentData, (Active, "active"),
                 (HireADragonEnabled, "hire_a_dragon_enabled"), (BeaconConfig, "beacon_config"),
                 (SkipTimerCostPerUnitTime, "skip_timer_cost_per_unit_time"),
                 (SkipTimerCostUnitTimeS, "skip_timer_cost_unit_time_s"),
                 (BonusRewardsBaseCost, "bonus_rewards_base_cost"),
                 (BonusRewardsCostStep, "bonus_rewards_cost_step"),
                 (MasteryPointBaseDropChance, "mastery_point_base_drop_chance"),
                 (MasteryPointDropChanceStep, "mastery_point_drop_chance_step"),
                 (MaxActiveMissions, "max_active_missions"), (TimerModifier, "timer_modifier"),
                 (NotifTriggerTimeH, "notif_trigger_time_h"))

    std::optional<float> TimerModifierOf(const std::string& worldId) const;
};
// Being inline, it is one object for all files that include this header.
inline ExperimentData<DragonMissionsExperimentData> k_dragonMissionsExperiment("hc_dragon_missions");

} // namespace game
