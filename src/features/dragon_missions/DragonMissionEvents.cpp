/*
 * Turns what happens in the dragon missions into analytics events whose fields are text. Most
 * functions send one event from their arguments and the manager's saved state. The mission funnel
 * first reduces a running or a merely chosen mission to one MissionStage, so that a single event
 * layout serves both. RunIdOf() gives the dragon and boost events a shared id for a mission, while
 * reward events use the id stored in the mission itself.
 */
#include "features/dragon_missions/DragonMissionEvents.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/AXOManager.h"
#include "data/currencies/Currencies.h"
#include "engine/base/NumberText.h"
#include "engine/json/Json.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "features/dragon_missions/MissionBoxes.h"
#include "levels/LevelEvents.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "texts/Localization.h"

#include <cmath>

namespace game::DragonMissionEvents {

using Manager = DragonMissionsManager;

// These overloads take exactly bool and int. A size_t would be ambiguous between them, hence
// std::to_string for sizes below, and a string literal would silently become a bool.
static std::string Text(bool value) {
    return value ? "True" : "False";
}
static std::string Text(int value) {
    return std::to_string(value);
}

// The object is constructed with the program's statics, but feature and balance are read only when
// the function runs. While the feature is off it yields no value rather than a zero.
static const CommonEventField s_missionEnergy("energy", []() -> std::optional<std::string> {
    if (!Manager::IsFeatureEnabled()) return std::nullopt;
    return Text(Currencies::GetCurrencyAmount(CurrencyID::DragonMission_Energy));
});

// An empty step sends nothing, so callers may pass one for steps that aren't tracked.
void SendFtue(const std::string& step, const std::string& type) {
    if (!step.empty()) VGAnalyticsHelper::SendEvent("dm_ftue", {{"step", step}, {"type", type}});
}
void SendFtue(FTUE step, const std::string& type) {
    // The value of the step is the index, so the names must keep the order of the FTUE
    // enumerators, and a new one needs its name here: value 5 sends "mastery_point".
    constexpr const char* k_names[]{
        "locked",        "tap_beacon",       "start_first_mission", "skip_mission_timer", "claim_rewards",
        "mastery_point", "complete_mission", "choose_world",        "choose_mission",     "ftue_complete"};
    SendFtue(std::string(k_names[int(step)]), type);
}

void SendBeaconFunnel(const std::string& type) {
    VGAnalyticsHelper::SendEvent("dm_beacon_funnel", {{"type", type}});
}
// Sends the badges the world asks for next to those the player has, so that the distance to
// unlocking can be read from one event.
void SendWorldFunnel(const std::string& step, const DragonMissionWorld& world) {
    VGAnalyticsHelper::SendEvent("dm_world_funnel", {{"step", step},
                                                     {"location_id", world.WorldId},
                                                     {"required", Text(world.UnlockBadges)},
                                                     {"progress", Text(Manager::Saved.NumBadges)}});
}

// Joins all missions of all worlds into one text such as "{a:2/3, b:1/5}", meaning level 2 of 3
// and level 1 of 5. The names are not quoted, so it isn't JSON.
void SendMasteryStats() {
    const DragonMissionTables& tables = DragonMissionTables::Get();
    std::string missions;
    for (const auto& [worldId, world] : tables.worlds)
        for (const std::string& id : world.Missions) {
            const DragonMission* mission = tables.missions.Find(id);
            // A world may list an id that has no mission in the tables; it is left out.
            if (!mission) continue;
            // The level's index comes from its address, so GetCurrentMasteryLevel() must return a
            // reference into mission->Levels, not to a copy. The third level lies 2 past the start
            // and is reported as 3.
            const auto reached = &Manager::GetCurrentMasteryLevel(*mission) - mission->Levels.data() + 1;
            missions += (missions.empty() ? "" : ", ") + id + ":" + std::to_string(reached) + "/" +
                        std::to_string(mission->Levels.size());
        }
    VGAnalyticsHelper::SendEvent("dm_mastery_stats", {{"total_mastery", Text(Manager::Saved.NumBadges)},
                                                      {"island_mastery", "{" + missions + "}"}});
}

// The visit is reported with the fields of a level start, so the index, secret and challenge
// entries are constants here.
void SendVisitBegins() {
    VGAnalyticsHelper::SendEvent("start", {{"type", "midg"},
                                           {"level", "dragon_missions_hub"},
                                           {"level_index", "0"},
                                           {"game_index", "-1"},
                                           {"coin", Text(Currencies::GetCurrencyAmount(CurrencyID::Emblems))},
                                           {"gem", Text(Currencies::GetCurrencyAmount(CurrencyID::Premium))},
                                           {"stone", Text(Currencies::GetCurrencyAmount(CurrencyID::Stone))},
                                           {"secret", Text(false)},
                                           {"challenge", Text(false)}});
}
// Only the idle time is rounded to whole seconds, so 2.6 becomes 3. The missions are counted at
// the moment of leaving.
void SendVisitEnds(double seconds, double idleSeconds) {
    VGAnalyticsHelper::SendEndMissionsEvent("dragon_missions_hub", float(seconds),
                                            int(Manager::Saved.ActiveMissions.size()),
                                            int(std::lround(idleSeconds)));
}

// The first call for a mission makes its id from the current time, and later calls return the same
// one for as long as the program runs. That is what ties together the separate events sent while a
// mission is prepared.
std::string RunIdOf(const std::string& missionId) {
    static engine::OrderedMap<std::string, std::string> s_ids;
    std::string& id = s_ids[missionId];
    if (id.empty()) id = AXOManager::KVD() + "_" + std::to_string(Manager::Now());
    return id;
}

// --- A mission ---

static const MatchObjectDefinition* KindOf(const std::string& guid) {
    // Text that isn't a number is looked up as guid 0. The result is null when no saved dragon is
    // found, and callers must check for it.
    const SaveData_DrawnObject* dragon =
        OwnedMonsterManager::GetMonsterSaveDataWithGUID(engine::ParseNumber<std::uint64_t>(guid).value_or(0));
    return dragon ? MatchObjectDefinition::Find(dragon->m_prefabName) : nullptr;
}

// Owned dragons are stored by guid and have to go through their save data, hired ones by the name
// of their kind. A dragon that can't be resolved adds nothing to the sum.
static int PowerOf(const Instance& mission) {
    int power = 0;
    for (const std::string& guid : mission.AssignedDragons)
        if (const MatchObjectDefinition* kind = KindOf(guid)) power += kind->DragonPower;
    for (const std::string& name : mission.HiredDragons)
        if (const MatchObjectDefinition* kind = MatchObjectDefinition::Find(name)) power += kind->DragonPower;
    return power;
}

// {"dragon1":"123:Fire","dragon2":"NULL"}: who is on which place, and what is asked for there.
static std::string DragonsText(const std::vector<DragonMissionDragonAttribute>& slots,
                               const std::map<int, std::string>& names) {
    // Places count from 0 in the map and from 1 in the text. The slots set the number of entries,
    // so names on places beyond them are not written.
    engine::Json dragons = engine::Json::object();
    for (int i = 0; i < int(slots.size()); ++i) {
        const auto name = names.find(i);
        dragons["dragon" + Text(i + 1)] =
            name == names.end() ? "NULL" : name->second + ":" + engine::EnumName(slots[std::size_t(i)]);
    }
    return engine::JsonText(dragons);
}
// A running mission has lists without places, so they are numbered in order, the owned before the
// hired: two owned and one hired get 0, 1 and 2. The owned appear as guids here, not as names of
// kinds.
static std::map<int, std::string> NamesOf(const Instance& mission) {
    std::map<int, std::string> names;
    for (const auto* dragons : {&mission.AssignedDragons, &mission.HiredDragons})
        for (const std::string& name : *dragons) names.emplace(int(names.size()), name);
    return names;
}
// Each place starts as the name "NULL", so an empty one still carries its attribute in the text,
// as in "NULL:Fire". A place missing from the map gives a bare "NULL".
static std::map<int, std::string> NamesOf(const DragonMissionParams& chosen, std::size_t places) {
    std::map<int, std::string> names;
    for (std::size_t i = 0; i < places; ++i) names[int(i)] = "NULL";
    for (const auto& [place, guid] : chosen.AssignedDragons)
        if (const MatchObjectDefinition* kind = KindOf(std::to_string(guid))) names[place] = kind->PrefabName;
    // The hired come last and therefore win if a place is in both maps.
    for (const auto& [place, hired] : chosen.HiredDragons) names[place] = hired.DragonDefinition->PrefabName;
    return names;
}

// The last mark is tested first, as it would otherwise count as overcharged. With a last mark of
// 200 and 150 as the most useful charge, 149 is "charged", 150 "overcharged" and 200
// "supercharge". The marks must not be empty.
static const char* ChargeStatus(int charge, const std::vector<int>& marks, int mostUseful) {
    if (charge >= marks.back()) return "supercharge";
    return charge < mostUseful ? "charged" : "overcharged";
}

// Where the mission is: still being prepared, on its way, or back.
struct MissionStage {
    std::string instance;
    // Holds guids or names of kinds, depending on which StageOf() filled it.
    std::map<int, std::string> dragons; // by place
    std::vector<std::string> boosters;
    int charge = 0;
    int freeBoxes = 0, boughtBoxes = 0, closedBoxes = 0;
};
static MissionStage StageOf(const Instance& mission) {
    const MissionBoxes boxes(mission);
    // Opened free boxes are those granted minus those left. With 9 boxes, 3 free of which 1 is
    // left, and 2 bought, this gives 2 free, 2 bought and 5 closed.
    const int free = int(mission.FreeRewards.size()) - boxes.FreeLeft(), bought = boxes.Bought();
    return {.instance = mission.InstanceId,
            .dragons = NamesOf(mission),
            .boosters = mission.BoostersUsed,
            .charge = PowerOf(mission),
            .freeBoxes = free,
            .boughtBoxes = bought,
            .closedBoxes = boxes.Count() - free - bought};
}
// Before the start there is no instance yet, so the mission's id stands in for it, and the box
// counts keep their zeros.
static MissionStage StageOf(const DragonMissionParams& chosen, std::size_t places) {
    return {.instance = chosen.MissionId,
            .dragons = NamesOf(chosen, places),
            .boosters = chosen.BoostersUsed,
            .charge = Manager::GetDragonPower(chosen)};
}

// Sends one step of a mission's way, whatever stage it is in. A claimed mission handed in by the
// caller comes before the active one, and either comes before a choice. With none of them the
// event still goes out, with the mission's id as instance and empty places. An unknown mission
// sends nothing.
void SendMissionFunnel(const std::string& step, const std::string& missionId, const Details& details) {
    const DragonMission* mission = DragonMissionTables::Get().missions.Find(missionId);
    if (!mission) return;
    const Instance* running = details.claimed ? details.claimed : Manager::GetActiveMission(missionId);
    // Called for its effect only: it fixes the run id now, so that later dragon and boost events
    // find it already made.
    if (!running) RunIdOf(missionId);
    const Manager::MasteryLevel& level = Manager::GetCurrentMasteryLevel(*mission);
    const MissionStage stage = running          ? StageOf(*running)
                               : details.chosen ? StageOf(*details.chosen, level.DragonSlots.size())
                                                : MissionStage{.instance = missionId};
    // Three booster fields are sent in any case; those without a booster are empty text.
    const auto booster = [&](std::size_t i) { return i < stage.boosters.size() ? stage.boosters[i] : ""; };
    // Both ends are read below, the first as the required charge and the last for the status, so
    // there must be at least one mark.
    const std::vector<int> marks = Manager::GetSuccessMeterValues(*mission, level);
    // The status grades a choice: a mission that runs has none any more.
    const int chosenCharge = details.chosen ? Manager::GetDragonPower(*details.chosen) : 0;
    VGAnalyticsHelper::SendEvent(
        "dm_mission_funnel",
        {{"step", step},
         {"mission_id", missionId},
         {"mission_instance", stage.instance},
         {"display_name", Localization::Translate(mission->NameLocKey)},
         {"island", mission->WorldId},
         {"difficulty", level.Difficulty},
         {"duration", std::to_string(level.DurationSeconds)},
         {"energy_cost", Text(mission->EnergyCost)},
         {"charge", Text(stage.charge)},
         {"charge_required", Text(marks.front())},
         {"charge_status", ChargeStatus(chosenCharge, marks, Manager::GetSuccessMeterMaxDP(*mission, level))},
         {"total_badges", Text(mission->Badges())},
         {"dragons", DragonsText(level.DragonSlots, stage.dragons)},
         {"stone_1", booster(0)},
         {"stone_2", booster(1)},
         {"stone_3", booster(2)},
         {"mastery_required", std::to_string(mission->Levels.size())},
         {"mastery_reached", Text(Manager::GetOrCreateMissionProgression(missionId).EarnedMasteryBadges)},
         {"start_price", "0"},
         {"skip_price", Text(details.skipPrice)},
         {"free_loot", Text(stage.freeBoxes)},
         {"paid_loot", Text(stage.boughtBoxes)},
         {"remaining_loot", Text(stage.closedBoxes)}});
}

// Nothing is sent for an unknown mission or a choice without a kind. The required power comes from
// the mission's own tier values, not from its current mastery level, and is 0 if there are none.
void SendDragonFunnel(const std::string& type, const std::string& missionId, const ChosenDragon& dragon) {
    const DragonMission* mission = DragonMissionTables::Get().missions.Find(missionId);
    if (!mission || !dragon.kind) return;
    const auto& marks = mission->SuccessMeterTierValues;
    VGAnalyticsHelper::SendEvent("dm_dragon_funnel",
                                 {{"type", type},
                                  {"mission_id", missionId},
                                  {"mission_instance", RunIdOf(missionId)},
                                  {"item_id", dragon.kind->PrefabName},
                                  {"item_fid", dragon.kind->ChainName()},
                                  {"level", Text(dragon.kind->ItemLevel)},
                                  {"cost", Text(dragon.gems)},
                                  {"autofill", Text(dragon.isAutofilled)},
                                  {"total_required_dp", Text(marks.empty() ? 0 : marks.front())},
                                  {"sleeping", Text(dragon.isAtHome)},
                                  {"position", Text(dragon.place)},
                                  {"d_power_contr", Text(dragon.kind->DragonPower)}});
}
// Slots are reported from 1, so place 0 is sent as "1"; the dragon funnel above sends its place
// unchanged.
void SendBoost(const std::string& step, const std::string& missionId, const std::string& boosterId, int gems,
               int place) {
    VGAnalyticsHelper::SendEvent("dm_boost", {{"mission_id", missionId},
                                              {"mission_instance", RunIdOf(missionId)},
                                              {"boost_id", boosterId},
                                              {"step", step},
                                              {"amount", Text(gems)},
                                              {"slot_number", Text(place + 1)}});
}

// Uses the id stored in the mission, so a reward stays tied to the run that earned it rather than
// to the id from RunIdOf().
void SendMissionReward(const Instance& mission, const std::string& type, const Reward& reward) {
    VGAnalyticsHelper::SendEvent("dm_mission_reward", {{"mission_id", mission.MissionId},
                                                       {"mission_instance", mission.InstanceId},
                                                       {"type", type},
                                                       {"item_id", reward.PrefabName},
                                                       {"quantity", Text(reward.Quantity)}});
}
// The box counts describe the mission as it is at the call, so this chest is among the bought ones
// only if the purchase was recorded before. They are worked out as in StageOf(), which keeps both
// events comparable.
void SendBonusChest(const Instance& mission, const Reward& reward, int gems, int place) {
    const MissionBoxes boxes(mission);
    const int free = int(mission.FreeRewards.size()) - boxes.FreeLeft();
    VGAnalyticsHelper::SendEvent("dm_bonus_chest",
                                 {{"mission_id", mission.MissionId},
                                  {"mission_instance", mission.InstanceId},
                                  {"item_id", reward.PrefabName},
                                  {"quantity", Text(reward.Quantity)},
                                  {"amount", Text(gems)},
                                  {"position", Text(place)},
                                  {"free_loot", Text(free)},
                                  {"paid_loot", Text(boxes.Bought())},
                                  {"remaining_loot", Text(boxes.Count() - free - boxes.Bought())}});
}

} // namespace game::DragonMissionEvents
