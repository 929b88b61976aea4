// Who may go on a mission, how well prepared they are, and the start.
#include "features/dragon_missions/DragonMissionsManager.h"

#include "beings/dragons/DragonBreed.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Log.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_DrawnObject.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace game {

using Manager = DragonMissionsManager;

// --- The marks ---

static int Scaled(int power, const Manager::MasteryLevel& level) {
    // Every mark goes through here, so that all are rounded alike: 25 at a factor of 1.5 is 37.
    return int(std::floor(level.MasteryScaleFactor * float(power)));
}
int Manager::GetSuperchargeMinDP(const DragonMission& mission, const MasteryLevel& level) {
    return Scaled(mission.SuperchargeBaseValue, level);
}
std::vector<int> Manager::GetSuccessMeterValues(const DragonMission& mission, const MasteryLevel& level) {
    std::vector<int> marks;
    for (const int mark : mission.SuccessMeterTierValues) marks.push_back(Scaled(mark, level));
    // The supercharge mark comes last, behind those of the tiers. Tiers of 100 and 200 with a
    // supercharge of 300 at a factor of 1.5 give 150, 300, 450.
    marks.push_back(GetSuperchargeMinDP(mission, level));
    return marks;
}
int Manager::GetSuccessMeterMaxDP(const DragonMission& mission, const MasteryLevel& level) {
    // The mark of the last tier, without the supercharge. Without tiers it is 0, and then boosters
    // add nothing either.
    return mission.SuccessMeterTierValues.empty() ? 0 : Scaled(mission.SuccessMeterTierValues.back(), level);
}
int Manager::GetSuccessMeterTier(const DragonMission& mission, const MasteryLevel& level, int dragonPower) {
    const auto& marks = mission.SuccessMeterTierValues;
    // The index of the first mark not reached is the number of marks reached, provided they
    // ascend. With 150 and 300, a power of 149 gives 0, 150 gives 1 and 300 gives 2, since the
    // search then ends at the end.
    return int(std::ranges::find_if(marks, [&](int mark) { return dragonPower < Scaled(mark, level); }) -
               marks.begin());
}

// --- What the chosen ones bring ---

int Manager::GetBoosterPower(const std::string& boosterId, const DragonMission& mission,
                             const MasteryLevel& level) {
    const DragonMissionBooster* booster = DragonMissionTables::Get().boosters.Find(boosterId);
    // Boosters add a share of the highest tier's mark, not of the dragons' power. It is rounded
    // up: 0.25 of 250 is 62.5 and counts as 63.
    return booster ? int(std::ceil(booster->Percentage * float(GetSuccessMeterMaxDP(mission, level)))) : 0;
}

static const MatchObjectDefinition* KindOf(std::uint64_t guid) {
    const SaveData_DrawnObject* dragon = OwnedMonsterManager::GetMonsterSaveDataWithGUID(guid);
    return dragon ? MatchObjectDefinition::Find(dragon->m_prefabName) : nullptr;
}

// Only adds up and checks nobody: a dragon that can't be found counts 0, and a booster listed
// twice counts twice. Whether they may go is decided in DoDragonsSatisfyMissionRequirements.
int Manager::GetDragonPower(const DragonMissionParams& chosen) {
    const DragonMission* mission = DragonMissionTables::Get().missions.Find(chosen.MissionId);
    if (!mission) return 0;
    int power = 0;
    for (const auto& [place, guid] : chosen.AssignedDragons)
        if (const MatchObjectDefinition* dragon = KindOf(guid)) power += dragon->DragonPower;
    for (const auto& [place, hired] : chosen.HiredDragons) power += hired.DragonDefinition->DragonPower;
    for (const std::string& booster : chosen.BoostersUsed)
        power += GetBoosterPower(booster, *mission, GetCurrentMasteryLevel(*mission));
    return power;
}

// --- Who may go ---

static bool HasElement(const MatchObjectDefinition* dragon, DragonMissionDragonAttribute element) {
    if (!dragon || !dragon->IsADragon()) return false;
    // Comes after the test for a dragon, so even a slot for any element takes no other kind of
    // object.
    if (element == DragonMissionDragonAttribute::Any) return true;
    const auto breed = GameData::ChainIdToBreed.find(dragon->m_locKey_Chain);
    return breed != GameData::ChainIdToBreed.end() &&
           std::ranges::count(breed->second.attributes, element) > 0;
}
static bool IsAtHomeAndFree(std::uint64_t guid) {
    const SaveData_DrawnObject* dragon = OwnedMonsterManager::GetMonsterSaveDataWithGUID(guid);
    // Two separate conditions: a dragon can be at home and still not be available.
    return dragon && dragon->m_monsterData && dragon->m_monsterData->IsAtHome() &&
           Manager::IsDragonAvailable(guid);
}

bool Manager::DoDragonsSatisfyMissionRequirements(const DragonMissionParams& chosen) {
    const DragonMission* mission = DragonMissionTables::Get().missions.Find(chosen.MissionId);
    if (!mission) return false;
    const auto& slots = GetCurrentMasteryLevel(*mission).DragonSlots;
    // With as many entries as slots, and each place found below, no place can have both an own and
    // a hired dragon, and no entry can lie outside the slots.
    if (chosen.AssignedDragons.size() + chosen.HiredDragons.size() != slots.size()) return false;
    std::set<std::uint64_t> sent; // nobody goes twice
    for (int place = 0; place < int(slots.size()); ++place) {
        const auto own = chosen.AssignedDragons.find(place);
        const auto hired = chosen.HiredDragons.find(place);
        const bool isOwn = own != chosen.AssignedDragons.end();
        if (!isOwn && hired == chosen.HiredDragons.end()) return false;
        // The insert fails for an id that is already there. Hired dragons don't come into the set,
        // so two of the same kind may go.
        if (isOwn && (!IsAtHomeAndFree(own->second) || !sent.insert(own->second).second)) return false;
        if (!HasElement(isOwn ? KindOf(own->second) : hired->second.DragonDefinition,
                        slots[std::size_t(place)]))
            return false;
    }
    return true;
}

// --- Boosters ---

int Manager::GetBoosterInventoryCount(const std::string& boosterId) {
    const SaveData_DragonMissionBoosters* owned = Saved.BoosterInventory.Find(boosterId);
    return owned ? owned->InventoryCount : 0;
}
static void AddBoosters(const std::string& boosterId, int count) {
    // The brackets make an entry with nothing in it for a booster never owned before, which is why
    // the id is set each time. The start passes -1 to use one up.
    SaveData_DragonMissionBoosters& owned = Manager::Saved.BoosterInventory[boosterId];
    owned.BoosterId = boosterId;
    owned.InventoryCount += count;
}
bool Manager::BuyBooster(const std::string& boosterId) {
    const DragonMissionBooster* booster = DragonMissionTables::Get().boosters.Find(boosterId);
    // A booster without a price needs no gems, so neither this test nor the charge below applies
    // to it.
    if (!booster || (booster->GemCost > 0 && !Currencies::CanAfford(CurrencyID::Premium, booster->GemCost)))
        return false;
    // Payment and booster change within one step, so that neither is kept without the other.
    return VGSaveLoad::InOneStep([&] {
        if (booster->GemCost > 0)
            Charge(CurrencyID::Premium, EnumEconSpendType::DM_BOOSTER, booster->GemCost);
        AddBoosters(boosterId, 1);
        return true;
    });
}
static bool HasBoosters(const std::vector<std::string>& wanted) {
    return std::ranges::all_of(wanted, [&](const std::string& id) {
        // Compares how often an id is wanted with the stock: a, a, b needs two of a and one of b.
        // An empty list passes.
        return std::ranges::count(wanted, id) <= Manager::GetBoosterInventoryCount(id);
    });
}

// --- The start ---

static int PriceOfHired(const DragonMissionParams& chosen) {
    int gems = 0;
    for (const auto& [place, hired] : chosen.HiredDragons) gems += hired.GetPremiumCost();
    return gems;
}

// Empty when nothing does.
static std::string WhatKeepsThemHere(const DragonMissionParams& chosen) {
    if (!Manager::IsFeatureUnlocked()) return "feature not unlocked";
    if (Manager::AtMaxActiveMissions()) return "at max allowed already";
    const DragonMission* mission = DragonMissionTables::Get().missions.Find(chosen.MissionId);
    if (!mission) return "invalid mission id " + chosen.MissionId;
    if (Manager::GetActiveMission(chosen.MissionId)) return "it runs already";
    if (Currencies::GetCurrencyAmount(CurrencyID::DragonMission_Energy) < mission->EnergyCost)
        return "not enough energy";
    if (!Manager::DoDragonsSatisfyMissionRequirements(chosen))
        return "assigned dragons don't satisfy requirements";
    if (Manager::GetSuccessMeterTier(*mission, Manager::GetCurrentMasteryLevel(*mission),
                                     Manager::GetDragonPower(chosen)) < 1)
        return "not enough dragon power";
    if (!HasBoosters(chosen.BoostersUsed)) return "not enough boosters";
    const int gems = PriceOfHired(chosen);
    // Without hired dragons the price is 0 and the gems aren't asked for.
    return gems > 0 && !Currencies::CanAfford(CurrencyID::Premium, gems) ? "not enough gems" : "";
}

static SaveData_DragonMissionInstance NewInstance(const DragonMissionParams& chosen,
                                                  const DragonMission& mission) {
    const Manager::MasteryLevel& level = Manager::GetCurrentMasteryLevel(mission);
    const int power = Manager::GetDragonPower(chosen);
    // A float, so that the share of the base time keeps its fraction: 1800 of 3600 seconds is 0.5,
    // which with a multiplier of 0.5 gives a chance of 25. Whole numbers would give 0.
    const auto seconds = float(Manager::GetModifiedDurationSeconds(mission, level, false));
    SaveData_DragonMissionInstance instance{
        .MissionId = mission.MissionId,
        .InstanceId = DragonMissionEvents::RunIdOf(mission.MissionId),
        .StartTimeSeconds = Manager::Now(),
        .MasteryLevelConfig = level.ID,
        .DidSupercharge = power >= Manager::GetSuperchargeMinDP(mission, level),
        .PremiumChestChance =
            mission.BonusChestChanceMultiplier * (seconds / float(mission.BonusChestBaseTimeS)) * 100};
    for (const auto& [place, guid] : chosen.AssignedDragons)
        instance.AssignedDragons.push_back(std::to_string(guid));
    for (const auto& [place, hired] : chosen.HiredDragons)
        instance.HiredDragons.push_back(hired.DragonDefinition->PrefabName);
    // Here each id stands once, however often it was chosen; power and stock still count every
    // one.
    for (const std::string& booster : chosen.BoostersUsed)
        if (std::ranges::count(instance.BoostersUsed, booster) == 0) instance.BoostersUsed.push_back(booster);
    return instance;
}

// First everything is tested, then the run and its rewards are made on the side, and only then is
// anything paid or saved. A failure before the step leaves gems, energy, boosters and attempts as
// they were.
bool Manager::TryStartDragonMission(const DragonMissionParams& chosen) {
    if (const std::string reason = WhatKeepsThemHere(chosen); !reason.empty()) {
        engine::Log::Error("Failed to start dragon mission: " + reason);
        return false;
    }
    const DragonMission& mission = DragonMissionTables::Get().missions.Get(chosen.MissionId);
    Progression& progression = GetOrCreateMissionProgression(chosen.MissionId);
    Instance instance = NewInstance(chosen, mission);
    // A copy, because RollRewards changes it. Written straight into the progression, it would
    // alter the chance for mastery points even if the start failed.
    int attempts = progression.MasteryRollAttempts;
    RollRewards(instance, mission,
                GetSuccessMeterTier(mission, GetCurrentMasteryLevel(mission), GetDragonPower(chosen)),
                attempts);
    if (instance.FreeRewards.empty()) return false; // nobody pays for nothing

    const bool hasStarted = VGSaveLoad::InOneStep([&] {
        // Everything the start costs and changes belongs in this step. Taken apart, a player could
        // pay without a mission or get one without paying.
        if (const int gems = PriceOfHired(chosen); gems > 0)
            Charge(CurrencyID::Premium, EnumEconSpendType::DM_HIRE_DRAGON, gems);
        Charge(CurrencyID::DragonMission_Energy, EnumEconSpendType::DM_SPEND_ENERGY, mission.EnergyCost);
        // Takes one for each listing, so a booster chosen twice costs two, as HasBoosters has
        // counted.
        for (const std::string& booster : chosen.BoostersUsed) AddBoosters(booster, -1);
        progression.MasteryRollAttempts = attempts;
        // Once seen it stays seen, also when a later run has no supercharge.
        progression.HasSeenSupercharge |= instance.DidSupercharge;
        Saved.LastMissionStartTime = instance.StartTimeSeconds;
        Saved.ActiveMissions.push_back(instance);
        MarkFTUEStateComplete(FTUE::MissionPrep); // else it would be explained again, and couldn't start
        return true;
    });
    if (!hasStarted) return false;
    // Comes after the step, when the new run is among the active missions.
    UpdateDragonsInCamp();
    return true;
}

} // namespace game
