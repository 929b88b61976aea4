// What dragons find: it is drawn when they leave.
#include "features/dragon_missions/DragonMissionsManager.h"

#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/Rarity.h"
#include "data/loot/LootTable.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "features/dragon_missions/DragonMissionsExperiment.h"

#include <algorithm>
#include <cmath>

namespace game {

using Manager = DragonMissionsManager;
using Reward = SaveData_DragonMissionReward;

static constexpr const char* k_masteryPoint = "DragonMission_Mastery_Point";
static constexpr const char* k_masteryPoints = "Loot_DragonMission_MasteryPoints"; // their table

bool Manager::IsMasteryPoint(const Reward& reward) {
    return reward.PrefabName == k_masteryPoint;
}

// --- How many ---

static float Growth(const DragonMission& mission) { // with each scroll
    // A factor of 0.25 with 2 badges gives 1.5. It never falls below 1, so amounts don't shrink
    // before mastery, and GetUnmodifiedLootAmount can divide by it.
    return std::max(
        1.f, 1 + mission.LootScalingFactor *
                     float(Manager::GetOrCreateMissionProgression(mission.MissionId).EarnedMasteryBadges));
}

int Manager::GetModifiedLootAmount(int quantity, const DragonMission& mission) {
    // With a growth of 1.5, 5 becomes 7.5 and is rounded to 8. Once mastered, the discount takes
    // over: at 0.75 a single thing would be 0.25 and round to 0, so at least 1 is given.
    if (!HasMasteredMission(mission)) return int(std::lround(Growth(mission) * float(quantity)));
    return std::max(1, int(std::lround((1 - mission.GrindableLootDiscountFactor) * float(quantity))));
}
// Goes back from the amount given to about the amount in the table. With a growth of 1.5, 8 gives
// 5.33 and so 5 again. Rounding and the minimum of 1 lose something: at a discount of 0.5, 3 was
// given as 2 and comes back as 4. That is why RarityInTable looks for the nearest amount and not
// for an equal one.
int Manager::GetUnmodifiedLootAmount(const Reward& reward, const DragonMission& mission) {
    // Mastery points are given as drawn, so there is nothing to undo.
    if (IsMasteryPoint(reward)) return reward.Quantity;
    if (!HasMasteredMission(mission)) return int(std::lround(float(reward.Quantity) / Growth(mission)));
    return std::max(1, int(std::lround(float(reward.Quantity) / (1 - mission.GrindableLootDiscountFactor))));
}

// --- How rare ---

// Mastered missions may have a table of their own, whose amounts stay as they are.
static bool HasTableOfItsOwn(const DragonMission& mission) {
    return !mission.GrindableBasicLootTable.empty() && Manager::HasMasteredMission(mission);
}
static const std::string& TableNameOf(const DragonMission& mission) {
    // The choice depends on mastery at the time of the call, for drawing as well as for judging
    // rarity.
    return HasTableOfItsOwn(mission) ? mission.GrindableBasicLootTable : mission.RewardsLootTable;
}
static LootTable* TableOf(const DragonMission& mission) {
    return LootTable::GetLoot_CreateIfNecessary(TableNameOf(mission));
}

static RarityID RarityOf(float chance, const DragonMission& mission) {
    // The rare limit is tested first, and both limits are exclusive. With 5 and 20, a chance of 3
    // is rare, 5 is uncommon and 20 is common.
    if (chance < mission.RareChance) return RarityID::Rare;
    return chance < mission.UncommonChance ? RarityID::Uncommon : RarityID::Common;
}

// Of entries with the same object the one whose amount is nearest.
static RarityID RarityInTable(const std::string& object, int quantity, LootTable* table,
                              const DragonMission& mission) {
    // With entries of 1 and 5 for an object, an amount of 4 belongs to the 5. At equal distance
    // the earlier entry stays, since only a smaller distance replaces it. An object that isn't in
    // the table, or a missing table, gives Common.
    const LootItemChancePair* nearest = nullptr;
    const auto distance = [&](const LootItemChancePair& entry) {
        return std::abs(entry.m_dropQuantity - quantity);
    };
    const auto entries = table ? table->GetUnrolledWeightedLootPairs() : std::vector<LootItemChancePair>();
    for (const LootItemChancePair& entry : entries)
        if (LootTable::GetOverride(entry.m_objectDefinitionID) == object &&
            (!nearest || distance(entry) < distance(*nearest)))
            nearest = &entry;
    return nearest ? RarityOf(nearest->DropChanceModifiedByABTest(), mission) : RarityID::Common;
}

RarityID Manager::GetRarityForMissionReward(const Reward& reward, const DragonMission& mission) {
    LootTable* table =
        IsMasteryPoint(reward) ? LootTable::GetLoot_CreateIfNecessary(k_masteryPoints) : TableOf(mission);
    // Amounts from a mission's own table were never scaled, so undoing a scaling would point to
    // the wrong entry.
    const int drawn = HasTableOfItsOwn(mission) ? reward.Quantity : GetUnmodifiedLootAmount(reward, mission);
    return RarityInTable(reward.PrefabName, drawn, table, mission);
}

// --- Drawing them ---

static void ReportNoObject(const std::string& table, const std::string& name) {
    engine::Log::Error("Found bad data in loot table " + table + ": invalid MatchObjectDefinition " + name);
}

namespace {

// The chance for a mastery point grows with each reward that is none.
class RewardDraw {
public:
    // The counter belongs to the caller and is changed through the reference, so it must outlive
    // this object.
    RewardDraw(const DragonMission& mission, int& attempts) : m_mission(mission), m_attempts(attempts) {}

    std::optional<Reward> Next() { // none: the table gives no object
        // Taken before the counter moves, so that the reward keeps the chance under which it was
        // drawn, not the one for the next draw.
        const int percent = Percent();
        if (engine::Random::Shared().Float(0, 1) <= Chance()) return MasteryPoint();
        // Counts also when Thing then finds no object.
        ++m_attempts;
        return Thing(percent);
    }
    std::optional<Reward> Thing(int percent) {
        Loot loot = DrawThing();
        if (!loot) return std::nullopt;
        if (!HasTableOfItsOwn(m_mission))
            loot.quantity = Manager::GetModifiedLootAmount(loot.quantity, m_mission);
        return Reward{loot.name, loot.quantity, percent};
    }
    Reward MasteryPoint() {
        // Must be read before the reset, after which it would give only the base chance.
        const int percent = Percent();
        m_attempts = 0;
        const Loot loot =
            LootTable::GetLoot_CreateIfNecessary(k_masteryPoints)->DropWeightedPrefabWithQuantities();
        return {loot.name, loot.quantity, percent};
    }
    // So that nobody comes home with nothing but common things.
    std::optional<Reward> UncommonThing() {
        std::vector<LootItemChancePair> entries = TableOf(m_mission)->GetUnrolledWeightedLootPairs();
        // Only entries that are rarer than common and have an object stay; the draw then weighs
        // these against each other. If none is left, the caller keeps the common reward.
        std::erase_if(entries, [&](const LootItemChancePair& entry) {
            return RarityOf(entry.DropChanceModifiedByABTest(), m_mission) == RarityID::Common ||
                   !MatchObjectDefinition::Find(entry.m_objectDefinitionID);
        });
        if (entries.empty()) return std::nullopt;
        const Loot loot = LootTable::DropWeightedPrefabFromList(entries);
        return Reward{loot.name, loot.quantity, Percent()};
    }
    // Cut to a whole number: 0.125 becomes 12.
    int Percent() const { return int(Chance() * 100); } // for a mastery point, now

private:
    float Chance() const {
        // With a base of 0.25 and a step of 0.125, 2 misses give 0.5 and 6 give 1, which Next
        // can't miss. More misses stay at 1.
        return std::min(k_dragonMissionsExperiment->MasteryPointBaseDropChance +
                            k_dragonMissionsExperiment->MasteryPointDropChanceStep * float(m_attempts),
                        1.f);
    }
    Loot DrawThing() {
        constexpr int k_tries = 10;
        LootTable* table = TableOf(m_mission);
        // An object that doesn't exist is reported and drawn again, up to ten times, so one bad
        // entry seldom costs a reward. A missing table skips the loop. Both end in an empty loot,
        // which Thing turns into no reward.
        for (int i = 0; table && i < k_tries; ++i) {
            const Loot loot = table->DropWeightedPrefabWithQuantities();
            if (MatchObjectDefinition::Find(loot.name)) return loot;
            ReportNoObject(TableNameOf(m_mission), loot.name);
        }
        engine::Log::Error("Failed to roll rewards for loot table " + TableNameOf(m_mission) +
                           ", check config data!");
        return {};
    }

    const DragonMission& m_mission;
    int& m_attempts; // since the last mastery point, in all runs
};

} // namespace

static void AddUncommonThings(std::vector<Reward>& rewards, const DragonMission& mission, RewardDraw& draw) {
    // These point into rewards, which therefore must not grow or be reordered while they are in
    // use.
    std::vector<Reward*> common;
    for (Reward& reward : rewards)
        if (Manager::GetRarityForMissionReward(reward, mission) == RarityID::Common)
            common.push_back(&reward);
    const int uncommon = int(rewards.size() - common.size());
    // Of 6 rewards with 4 common ones, 2 are uncommon already, so a minimum of 3 replaces one. It
    // ends early when no common ones are left.
    for (int i = uncommon; i < mission.MinUncommonRewards && !common.empty(); ++i) {
        // Taken out of the list, so the same reward isn't replaced twice.
        Reward* replaced = Globals::RemoveRandomElement(common);
        if (const auto thing = draw.UncommonThing()) *replaced = *thing;
    }
}

// Fills the rewards of a mission that is about to start. It saves nothing: the changed attempts go
// back to the caller, who keeps them only if the start succeeds.
void Manager::RollRewards(Instance& mission, const DragonMission& kind, int freeRewards, int& attempts) {
    RewardDraw draw(kind, attempts);
    std::vector<Reward> rewards;
    for (int i = 0; i < GetCurrentMasteryLevel(kind).MaxRewardsAvailable; ++i)
        if (const auto reward = draw.Next()) rewards.push_back(*reward);
    AddUncommonThings(rewards, kind, draw);

    // The first ones are free and the rest premium: of 8 with 3 free, 5 are premium. The minimum
    // keeps the iterator inside when more are free than were drawn.
    const auto free = rewards.begin() + std::min(freeRewards, int(rewards.size()));
    mission.FreeRewards.assign(rewards.begin(), free);
    mission.PremiumRewards.assign(free, rewards.end());
    // The first mission shows what mastery points are.
    if (IsFTUEStepActive(FTUE::MissionPrep) && !mission.FreeRewards.empty() &&
        std::ranges::none_of(mission.FreeRewards, IsMasteryPoint))
        mission.FreeRewards[std::size_t(Globals::RandomInt(0, int(mission.FreeRewards.size()) - 1))] =
            draw.MasteryPoint();

    if (kind.GrindableReward.empty()) return;
    const Loot loot =
        LootTable::GetLoot_CreateIfNecessary(kind.GrindableReward)->DropWeightedPrefabWithQuantities();
    if (!MatchObjectDefinition::Find(loot.name)) return ReportNoObject(kind.GrindableReward, loot.name);
    // One draw is copied as often as the prize is given, so all copies are the same thing. A
    // negative number is made 0 first, since as a size_t it would be enormous.
    mission.GrindableRewards.assign(std::size_t(std::max(kind.GrindableRewardQuantity, 0)),
                                    {loot.name, loot.quantity, draw.Percent()});
}

// Draws anew what names an object that doesn't exist. The new reward takes over the old mastery
// chance, and if nothing can be drawn the old one stays. If the mission itself isn't in the
// tables, nothing is touched.
void Manager::ReplaceLostRewards(Instance& mission) {
    const DragonMission* kind = DragonMissionTables::Get().missions.Find(mission.MissionId);
    int attempts = 0; // only mastery points ask for them
    for (auto* rewards : {&mission.FreeRewards, &mission.PremiumRewards})
        for (Reward& reward : *rewards)
            if (kind && !IsMasteryPoint(reward) && !MatchObjectDefinition::Find(reward.PrefabName))
                reward = RewardDraw(*kind, attempts).Thing(reward.MasteryDropChance).value_or(reward);
}

// --- The prize that comes again ---

static const MatchObjectDefinition* FindReward(const std::string& name) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(name);
    if (!kind) engine::Log::Error("Found invalid reward prefab " + name + "!");
    return kind;
}

// Of several things of one chain the one in their middle.
std::string Manager::GetGrindableRewardToShow(const DragonMission& mission) {
    if (mission.GrindableReward.empty()) return {};
    const std::vector<std::string> names =
        LootTable::GetLoot_CreateIfNecessary(mission.GrindableReward)->GetAllLoots();
    // When the table lists nothing, the name is taken for that of an object itself.
    const MatchObjectDefinition* first = FindReward(names.empty() ? mission.GrindableReward : names.front());
    if (!first) return {};
    if (names.size() == 1 || first->IsEgg) return first->PrefabName;
    // Positions 2, 3 and 5 give (2 + 5) / 2, so 3: the middle of the range, cut to a whole number,
    // not the middle entry. Names without an object are reported and don't count.
    int lowest = first->ChainPosition, highest = lowest;
    for (const std::string& name : names)
        if (const MatchObjectDefinition* kind = FindReward(name)) {
            lowest = std::min(lowest, kind->ChainPosition);
            highest = std::max(highest, kind->ChainPosition);
        }
    const MatchObjectDefinition* middle =
        DiscoveryChain::GetChainSiblingAtIndex(first, (lowest + highest) / 2);
    return middle ? middle->PrefabName : "";
}

} // namespace game
