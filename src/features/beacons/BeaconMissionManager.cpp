/*
 * Keeps the missions and levels of the beacons, all in the one record Saved. GetMission draws a
 * mission and stores it under the beacon that gives it; game actions and Give then advance its
 * tasks. ClaimReward and CompleteForGems both end in GiveReward, which hands out the goods,
 * removes the mission and counts it for the level, while SkipForGems only pays and removes it.
 * Once enough missions are counted and the camp has the power, Upgrade raises the level.
 * GetProgress is the way to a beacon's level, as it also brings older saves up to date.
 */
#include "features/beacons/BeaconMissionManager.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Object.h"
#include "features/beacons/BeaconEvents.h"
#include "features/beacons/BeaconMigration.h"
#include "features/beacons/FeatureBeacon.h"
#include "framework/logging/ErrorReporting.h"
#include "levels/Goods.h"
#include "levels/Offering.h"
#include "save/engine/PlayerFile.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>
#include <cmath>

namespace game {

using Manager = BeaconMissionManager;
using enum FeatureBeaconType;

static const PlayerFile s_beaconFile(Manager::Saved);

static constexpr const char* k_consolation = "Fallen_Star_0";

// Whose missions a beacon gives.
static FeatureBeaconType GiverFor(FeatureBeaconType type) {
    // Missions are stored under this type, so CampEvent and GrindingEvent see one and the same
    // mission. Levels are kept for each type by itself.
    return type == Season ? Season : GrindingEvent;
}
static SaveData_BeaconMission* CurrentMission(FeatureBeaconType type) {
    return Manager::Saved.Missions.Find(int(GiverFor(type)));
}
static const std::vector<BeaconMission>& PoolFor(FeatureBeaconType type) {
    return GiverFor(type) == Season ? k_royalPassBeaconExperiment->BeaconMissions
                                    : k_basicCampExperiment->BeaconMissions;
}
static BeaconPtr BeaconThatGives(FeatureBeaconType type) {
    return BeaconData::Of(GiverFor(type));
}

// --- Levels ---

// Older saves only know the missions of all levels together.
static int MissionsSinceLastLevel(const FeatureBeaconExperiment& beacon, int all) {
    // Relies on thresholds in rising order. With thresholds 0, 5 and 12, a total of 9 gives 9 - 5
    // = 4. A total of exactly 5 gives 5 and not 0, because a threshold just reached still belongs
    // to the level before it.
    int before = 0;
    for (const auto& level : beacon.Levels)
        if (level.MissionThreshold < all)
            before = level.MissionThreshold;
        else
            break;
    return all - before;
}

SaveData_BeaconLevelProgress& Manager::GetProgress(FeatureBeaconType type) {
    // A new record starts at 0 missions in its level. A negative number marks an older save whose
    // count within the level is still to be worked out below.
    if (!Saved.Progress.Contains(int(type))) Saved.Progress[int(type)].MissionProgressInLevel = 0;
    SaveData_BeaconLevelProgress& progress = Saved.Progress[int(type)];
    progress.Level = std::max(progress.Level, 0);
    // Comes before the count below: a migration from the old test sets the missions in the level
    // to 0, and they must not be counted up from the total again.
    if (type == GrindingEvent) BeaconMigration::Run(progress);
    if (progress.MissionProgressInLevel < 0)
        if (const BeaconPtr beacon = BeaconData::Of(type); beacon && !beacon->Levels.empty())
            progress.MissionProgressInLevel = MissionsSinceLastLevel(*beacon, progress.MissionProgress);
    return progress;
}

int Manager::LevelOf(FeatureBeaconType type) {
    return type == None ? 0 : GetProgress(type).Level;
}

bool Manager::IsUpgradeReady(FeatureBeaconType type) {
    const BeaconPtr beacon = BeaconData::Of(type);
    if (!beacon) return false;
    const SaveData_BeaconLevelProgress& progress = GetProgress(type);
    // The last level is ruled out first. After that both must hold: enough missions within this
    // level, and the camp's dragon power at the threshold of the level being left.
    return !beacon->IsLastLevel(progress.Level) &&
           progress.MissionProgressInLevel >= beacon->MissionsNeededIn(progress.Level) &&
           DrawnObject::GetCampDragonPower() >= beacon->LevelAt(progress.Level)->DpThreshold;
}

static LootOrbSource OrbOf(FeatureBeaconType type) {
    return type == Season      ? LootOrbSource::SeasonBeacon
           : type == CampEvent ? LootOrbSource::CampEventBeacon
                               : LootOrbSource::GrindingEventBeacon;
}
static Goods GoodsOfBeacon(FeatureBeaconType type, const char* label) {
    return {.source = ItemSource::Custom(ItemSource::CustomSourceBeaconMission),
            .bubbleLabel = label,
            .bubbleSource = OrbOf(type)};
}
static bool CanBeGiven(const std::string& kind) {
    if (MatchObjectDefinition::Find(kind)) return true;
    ErrorReporting::RecordException(
        "Mission Prefab", "Tried to grant beacon mission reward but definition does not exist: " + kind);
    return false;
}

bool Manager::Upgrade(FeatureBeaconType type) {
    if (!IsUpgradeReady(type)) return false;
    const BeaconPtr beacon = BeaconData::Of(type);
    // Read before the level rises, so this is the reward of the level being left.
    const std::string reward = beacon->LevelAt(LevelOf(type))->RewardPrefab;
    Goods goods = GoodsOfBeacon(type, type == Season ? "Dialogs/Beacons_Reward_Label_SB"
                                                     : "Dialogs/Beacons_Reward_Label");
    // An unknown prefab is reported and leaves the goods without objects, but doesn't stop the
    // upgrade.
    if (CanBeGiven(reward)) goods.objects = {reward};
    const bool isDone = goods.Give([&] {
        SaveData_BeaconLevelProgress& progress = GetProgress(type);
        ++progress.Level;
        // The count starts anew with each level, while MissionProgress goes on as the total.
        progress.MissionProgressInLevel = 0;
        return true;
    });
    if (!isDone) return false;
    // The event and the listeners come after the goods are given, so LevelOf already answers with
    // the new level.
    BeaconEvents::SendFunnelEvent(type, "upgrade", reward);
    Upgraded()(type);
    return true;
}
engine::News<FeatureBeaconType>& Manager::Upgraded() {
    static engine::News<FeatureBeaconType> upgraded("a beacon has grown");
    return upgraded;
}

// --- Drawing missions ---

static SaveData_BeaconMission Begin(const BeaconMission& mission) {
    // The saved mission has its own tasks, amounts and prices, with progress at 0. The levels it
    // was meant for aren't kept, so it stays when the beacon grows.
    SaveData_BeaconMission begun{.All = mission.All,
                                 .SkipPrice = mission.SkipPrice,
                                 .RewardPrefab = mission.RewardPrefab,
                                 .RewardAmount = mission.RewardAmount,
                                 .Id = mission.Id};
    for (const BeaconMissionTask& task : mission.Tasks)
        begun.Tasks.push_back({int(task.Type), int(task.Action), task.Target, task.Amount, 0, task.Render});
    return begun;
}

// What a mission asks for may be gone from the tables, since it was drawn or altogether.
template <class Mission> static bool CanBeDone(const Mission& mission) {
    // Serves both missions from the pool and saved ones. Only saved tasks have IsComplete, and a
    // complete one counts as known even if its target is gone. A category is accepted as a target
    // for Action tasks only; a Give task must name an object.
    const auto isKnown = [](const auto& task) {
        if constexpr (requires { task.IsComplete(); })
            if (task.IsComplete()) return true;
        const bool isKind = MatchObjectDefinition::Find(task.Target) != nullptr;
        return isKind || (BeaconTaskType(task.Type) == BeaconTaskType::Action &&
                          engine::EnumParse<CategoryID>(task.Target));
    };
    // A mission that wants all its tasks needs every target known; otherwise one is enough.
    // Without tasks the first kind passes and the second doesn't.
    return mission.All ? std::ranges::all_of(mission.Tasks, isKnown)
                       : std::ranges::any_of(mission.Tasks, isKnown);
}

static bool IsForLevel(const BeaconMission& mission, int level) {
    if (!CanBeDone(mission)) return false;
    // Level is a list such as "1,2,10". Whole parts are compared, so level 1 doesn't match the 10.
    const auto levels = engine::Split(mission.Level, ',');
    return std::ranges::find(levels, std::to_string(level)) != levels.end();
}

template <class Test> static std::vector<int> IndicesOf(const std::vector<BeaconMission>& pool, Test test) {
    std::vector<int> found;
    for (int i = 0; i < int(pool.size()); ++i)
        if (test(i)) found.push_back(i);
    return found;
}

static int DrawAny(const std::vector<BeaconMission>& pool) {
    const auto fitting = IndicesOf(pool, [&](int i) { return CanBeDone(pool[std::size_t(i)]); });
    // The fallback when no mission fits the level, which is ignored here. If nothing can be done
    // at all, the whole pool is open. The pool must not be empty; GetMission sees to that.
    return fitting.empty() ? Globals::RandomInt(0, int(pool.size()) - 1) : Globals::RandomElement(fitting);
}

// Never the same twice in a row, if there is another one.
static int DrawEventMission(const std::vector<BeaconMission>& pool, int level) {
    // An index into the pool, kept in Saved. As a reference it also records the new draw in the
    // return below.
    int& last = Manager::Saved.MissionCursor;
    const auto fitting =
        IndicesOf(pool, [&](int i) { return i != last && IsForLevel(pool[std::size_t(i)], level); });
    if (fitting.empty())
        engine::Log::Error(
            engine::FormatText("Something went terribly wrong!!. Cant find mission for type {0} level {1}",
                               engine::EnumName(GrindingEvent), level));
    return last = fitting.empty() ? DrawAny(pool) : Globals::RandomElement(fitting);
}

// Each mission of a level comes once before any comes again.
static int DrawSeasonMission(const std::vector<BeaconMission>& pool, int level) {
    auto& served = Manager::Saved.SkippedCompletedSeasonMissions;
    const auto fits = [&](int i) { return IsForLevel(pool[std::size_t(i)], level); };
    auto open = IndicesOf(pool, [&](int i) { return fits(i) && !served.Contains(pool[std::size_t(i)].Id); });
    if (open.empty()) {
        // Forgets the served missions of all levels, not only of this one. With three missions
        // fitting a level, the fourth draw finds none open, clears the set and chooses among all
        // three again.
        served.Clear();
        open = IndicesOf(pool, fits);
    }
    const int drawn = open.empty() ? DrawAny(pool) : Globals::RandomElement(open);
    served.Add(pool[std::size_t(drawn)].Id);
    return drawn;
}

bool Manager::MissionsLoaded(FeatureBeaconType type) {
    return !PoolFor(type).empty();
}
bool Manager::HasMission(FeatureBeaconType type) {
    return CurrentMission(type) != nullptr;
}
bool Manager::MissionInProgress(FeatureBeaconType type) {
    const SaveData_BeaconMission* mission = CurrentMission(type);
    return mission && !mission->IsCompleted();
}

// Returns the stored mission or draws a new one. The pointer leads into Saved.Missions, so don't
// use it after EndMission or a claim has removed the mission.
SaveData_BeaconMission* Manager::GetMission(FeatureBeaconType type) {
    const std::vector<BeaconMission>& pool = PoolFor(type);
    SaveData_BeaconMission* current = CurrentMission(type);
    // A mission that can't be done any more is replaced only if the pool holds one that can. A
    // completed one stays, so its reward can still be claimed. With an empty pool none_of is true,
    // so the current one stays then too.
    if (current && (current->IsCompleted() || CanBeDone(*current) ||
                    std::ranges::none_of(pool, CanBeDone<BeaconMission>)))
        return current;
    if (pool.empty()) return nullptr;
    const FeatureBeaconType giver = GiverFor(type);
    const int level = LevelOf(giver);
    const int drawn = giver == Season ? DrawSeasonMission(pool, level) : DrawEventMission(pool, level);
    SaveData_BeaconMission& mission = Saved.Missions.Set(int(giver), Begin(pool[std::size_t(drawn)]));
    BeaconEvents::SendMissionEvent(giver, "receive");
    return &mission;
}

void Manager::EndMission(FeatureBeaconType type) {
    Saved.Missions.Erase(int(GiverFor(type)));
}

// --- Tasks ---

engine::News<FeatureBeaconType, DrawnObject&, int>& Manager::TaskAdvanced() {
    static engine::News<FeatureBeaconType, DrawnObject&, int> s_taskAdvanced("a beacon's task went on");
    return s_taskAdvanced;
}

static bool IsAboutObject(const std::string& target, const DrawnObject& object) {
    if (!object.Definition) return false;
    if (object.Definition->PrefabName == target) return true;
    // The target isn't this object's own prefab, so it may name a category, and then any object of
    // that category counts.
    const auto category = engine::EnumParse<CategoryID>(target);
    return category && object.HasCategory(*category);
}

static void CountForMissions(GameActionTypeID action, DrawnObject* object, int count) {
    if (!object) return;
    // One action can advance several tasks, within one mission or in both givers' missions.
    for (auto& [key, mission] : Manager::Saved.Missions)
        for (SaveData_BeaconMissionTask& task : mission.Tasks) {
            const auto giver = FeatureBeaconType(key);
            if (task.IsComplete() || BeaconTaskType(task.Type) != BeaconTaskType::Action ||
                GameActionTypeID(task.Action) != action || !IsAboutObject(task.Target, *object))
                continue;
            const BeaconPtr beacon = BeaconData::Of(giver);
            // Below the beacon's power threshold actions don't count, though the mission stays.
            if (!beacon || DrawnObject::GetCampDragonPower() < beacon->DpThreshold) continue;
            // Nothing caps the progress here: with 4 of 5 done, a count of 3 makes 7. DoneShare
            // therefore takes a complete task as exactly 1.
            task.Progress += count;
            Manager::TaskAdvanced()(giver, *object, count);
            if (beacon->Levels.empty())
                ErrorReporting::RecordException("MissionProgressFailed",
                                                "No beacon level defined for mission",
                                                {{"beacon_type", engine::EnumName(giver)}});
            else
                BeaconEvents::SendMissionEvent(giver, "progress");
        }
}
// The comma expression registers the handler while statics are initialized; the bool only gives
// that a place to happen.
static const bool s_missionsCount = (GameActionHandler::OnAction() += CountForMissions, true);

std::vector<DrawnObject*> Manager::AvailableInCamp(const SaveData_BeaconMissionTask& task) {
    if (BeaconTaskType(task.Type) != BeaconTaskType::Give) return {};
    return Offering::AvailableInCamp(task.Target);
}

bool Manager::Give(FeatureBeaconType type, std::size_t index) {
    SaveData_BeaconMission* mission = CurrentMission(type);
    if (!mission || index >= mission->Tasks.size()) return false;
    SaveData_BeaconMissionTask& task = mission->Tasks[index];
    // AvailableInCamp is empty for tasks that aren't of the Give type, so those are turned away
    // here as well.
    if (task.IsComplete() || AvailableInCamp(task).empty()) return false;
    Offering things(task.Target);
    const bool isGiven = VGSaveLoad::InOneStep([&] {
        // Asks only for what is still missing: with 4 of 10 given, for 6. Fewer may be taken, and
        // the task then goes on from there. Objects and progress change within the same step.
        const int taken = things.Take(task.Amount - task.Progress);
        task.Progress += taken;
        return taken > 0;
    });
    if (!isGiven) return false;
    if (const FeatureBeacon* beacon = FeatureBeacon::Of(type)) things.FlyTo(*beacon->Get<DrawnObject>());
    BeaconEvents::SendMissionEvent(GiverFor(type), "progress");
    return true;
}

// --- Rewards ---

int& Manager::RewardsClaimedToday(FeatureBeaconType type) {
    const bool isSeason = GiverFor(type) == Season;
    int& count = isSeason ? Saved.RewardCountForSeasonBeacon : Saved.RewardCount;
    int& day = isSeason ? Saved.LastClaimDayForSeasonBeacon : Saved.LastClaimDay;
    // Even reading the count can change Saved: exchange stores today and hands back the day before
    // it. If that was another day, the count begins at 0 again. The season has its own count and
    // day.
    if (std::exchange(day, VGDate::Today()) != VGDate::Today()) count = 0;
    return count;
}

Manager::Reward Manager::RewardOf(FeatureBeaconType type) {
    const SaveData_BeaconMission* mission = CurrentMission(type);
    const BeaconPtr beacon = BeaconThatGives(type);
    const auto* level = beacon ? beacon->LevelAt(LevelOf(GiverFor(type))) : nullptr;
    // Without beacon data or a level there is no daily limit. With a limit of 3, the counts 0, 1
    // and 2 still bring the mission's reward, and the next claim that day brings the consolation.
    const bool isEnoughForToday = level && RewardsClaimedToday(type) >= level->MaxRewardsPerDay;
    if (!mission || isEnoughForToday || !CanBeGiven(mission->RewardPrefab)) return {k_consolation};
    return {mission->RewardPrefab, std::clamp(mission->RewardAmount, 1, Goods::k_mostAtOnce)};
}

// Whether the mission may be claimed is for the claim to say.
bool Manager::GiveReward(FeatureBeaconType type, const std::function<bool()>& claim) {
    if (!CurrentMission(type)) return false;
    // Settled before anything changes. It holds copies, so it is still good after EndMission has
    // removed the mission.
    const Reward reward = RewardOf(type);
    const BeaconPtr beacon = BeaconThatGives(type);
    Goods goods = GoodsOfBeacon(type, "Dialogs/Beacon_Mission_OrbLabel");
    goods.objects.assign(std::size_t(reward.count), reward.kind);
    BeaconEvents::SendMissionEvent(GiverFor(type), "completed");
    return goods.Give([&] {
        // The mission is looked up again before claim runs, because claim may take gems. If either
        // fails, the mission and the progress stay as they are.
        if (!CurrentMission(type) || !claim()) return false;
        // Consolations don't use up the daily number.
        if (reward.kind != k_consolation) ++RewardsClaimedToday(type);
        EndMission(type);
        SaveData_BeaconLevelProgress& progress = GetProgress(GiverFor(type));
        // Also for one that was taken away: it may come back. Old saves are counted up then.
        if (!beacon || progress.MissionProgressInLevel < beacon->MissionsNeededIn(progress.Level)) {
            // Missions beyond what the level needs aren't counted. If 5 are needed and 5 are done,
            // a sixth still brings its reward but moves neither number.
            ++progress.MissionProgress;
            // A negative count is left alone, as GetProgress will work it out from the total,
            // which already includes this mission.
            if (progress.MissionProgressInLevel >= 0) ++progress.MissionProgressInLevel;
        }
        return true;
    });
}

bool Manager::ClaimReward(FeatureBeaconType type) {
    const SaveData_BeaconMission* mission = CurrentMission(type);
    return mission && mission->IsCompleted() && GiveReward(type, [] { return true; });
}

// --- For gems ---

static float DoneShare(const SaveData_BeaconMission& mission) {
    float sum = 0, most = 0;
    for (const SaveData_BeaconMissionTask& task : mission.Tasks) {
        // With tasks at 5 of 10 and 1 of 10, a mission that wants all is done by their average,
        // 0.3, and one that wants any by the furthest, 0.5.
        const float share = task.IsComplete() ? 1 : float(task.Progress) / float(task.Amount);
        sum += share;
        most = std::max(most, share);
    }
    return mission.All ? sum / float(std::max<std::size_t>(mission.Tasks.size(), 1)) : most;
}
// The first steps take off less than the last ones; always in fives.
int Manager::CompletePrice(FeatureBeaconType type) {
    const SaveData_BeaconMission* mission = CurrentMission(type);
    if (!mission || mission->IsCompleted()) return 0;
    const float c = DoneShare(*mission);
    // Runs from 0 at no progress to 1 at full progress. A share of 0.2 gives about 0.16, so a
    // SkipPrice of 100 leaves 83.9, which becomes 84 and then 85 in the rounding below.
    const float eased = ((((-0.7f * c + 2) * c - 2.8f) * c + 2) * c + 0.5f) * c;
    constexpr int k_step = 5;
    const int price = int(std::ceil((1 - eased) * float(mission->SkipPrice)));
    return (price + k_step - 1) / k_step * k_step;
}
bool Manager::CompleteForGems(FeatureBeaconType type) {
    const SaveData_BeaconMission* mission = CurrentMission(type);
    if (!mission || mission->IsCompleted()) return false;
    const Price price{CurrencyID::Premium, CompletePrice(type),
                      EnumEconSpendType::COMPLETE_LIVE_EVENT_BEACON_MISSION};
    if (!Currencies::CanAfford(price.currency, price.amount)) return false;
    BeaconEvents::SendMissionEvent(GiverFor(type), "gem_complete", price.amount);
    // The gems are paid inside the giving, so a failed payment leaves the mission in place and
    // brings no reward.
    return GiveReward(type, [&] { return price.TryPay(); });
}

bool Manager::SkipForGems(FeatureBeaconType type) {
    const SaveData_BeaconMission* mission = CurrentMission(type);
    if (!mission || mission->IsCompleted()) return false;
    // The full price, whatever has been done already, unlike CompletePrice.
    const Price price{CurrencyID::Premium, mission->SkipPrice,
                      GiverFor(type) == Season ? EnumEconSpendType::SKIP_SEASON_BEACON_MISSION
                                               : EnumEconSpendType::SKIP_BEACON_MISSION};
    if (!Currencies::CanAfford(price.currency, price.amount)) return false;
    BeaconEvents::SendMissionEvent(GiverFor(type), "skip");
    return VGSaveLoad::InOneStep([&] {
        if (!price.TryPay()) return false;
        // Only after the payment went through. The next GetMission then draws another one.
        EndMission(type);
        return true;
    });
}

Manager::Reward Manager::GetFeatureReward(const RewardPerLevel& perLevel, const std::string& otherwise,
                                          FeatureBeaconType type, int levelOffset) {
    if (perLevel.empty()) return {otherwise};
    // Levels outside the list take the nearest end. With 5 entries, level 4 and an offset of 3
    // give 7, which becomes index 4. Level 0 takes the first entry.
    const int index = std::clamp(LevelOf(type) + levelOffset, 0, int(perLevel.size()) - 1);
    const auto& rewards = perLevel[std::size_t(index)];
    if (rewards.IsEmpty()) return {otherwise};
    // Only the first entry of a level is used, and a count below 1 becomes 1.
    const auto& [kind, count] = *rewards.begin();
    return {kind, std::max(count, 1)};
}

} // namespace game
