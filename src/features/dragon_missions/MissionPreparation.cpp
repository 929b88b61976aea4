/*
 * Holds who stands on the altars while one mission is prepared, and tells what that choice would
 * bring and cost. The constructor fixes the mission with its mastery level and gathers, altar by
 * altar, the owned dragons and those for hire. Control then goes in a circle: Select copies who
 * stands on an altar into pending, the caller may change pending, and Confirm writes it back and
 * names the next empty altar. Autofill passes this circle by and works on all altars together.
 * Chosen turns the result into the parameters by which the manager's own checks and sums judge it.
 */
#include "features/dragon_missions/MissionPreparation.h"

#include "beings/dragons/DragonBreed.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

#include <algorithm>
#include <limits>

namespace game {

using Manager = DragonMissionsManager;
using enum DragonMissionDragonAttribute;

// --- A choice ---

bool MissionPreparation::Choice::operator==(const Choice& other) const {
    // Hired dragons have no id here, so two of them are equal when their definitions are; their
    // price isn't compared. Two empty choices are equal too: 0 and null on both sides.
    return own == other.own && Kind() == other.Kind();
}
const MatchObjectDefinition* MissionPreparation::Choice::Kind() const {
    if (hired) return hired->DragonDefinition;
    const SaveData_DrawnObject* dragon = own ? OwnedMonsterManager::GetMonsterSaveDataWithGUID(own) : nullptr;
    return dragon ? MatchObjectDefinition::Find(dragon->m_prefabName) : nullptr;
}

// --- Choosing ---

MissionPreparation::MissionPreparation(const std::string& missionId)
    : m_mission(DragonMissionTables::Get().missions.Get(missionId)),
      m_level(Manager::GetCurrentMasteryLevel(m_mission)) {
    constexpr std::size_t k_mostListed = 25;
    // The index of a slot is the index of its altar everywhere: in assigned, m_eligible, m_forHire
    // and in the maps that Chosen fills.
    assigned.resize(m_level.DragonSlots.size());
    const auto isAtHome = [](const SaveData_DrawnObject& dragon) { // else it helps in a level
        return dragon.m_monsterData && dragon.m_monsterData->IsAtHome();
    };
    for (const DragonMissionDragonAttribute element : m_level.DragonSlots) {
        auto& listed = m_eligible.emplace_back(
            OwnedMonsterManager::GetDragonsByAttribute(element, std::numeric_limits<int>::max(), isAtHome));
        // The smaller of both sizes, because a plain resize to 25 would pad a list of 7 with 18
        // blank dragons.
        listed.resize(std::min(listed.size(), k_mostListed));
        m_forHire.push_back(GetDragonsForHire(element, m_mission, m_level));
    }
}

bool MissionPreparation::IsOnAnotherAltar(std::uint64_t dragon) const {
    // The selected altar is left out, so its own dragon can be chosen for it again. Ask with a
    // real id: 0 would match an altar without an owned dragon.
    for (int i = 0; i < Places(); ++i)
        if (i != selectedPlace && assigned[std::size_t(i)].own == dragon) return true;
    return false;
}

void MissionPreparation::Select(int place) {
    selectedPlace = place;
    // A negative place closes the choice and empties pending; others must be below Places().
    pending = place < 0 ? Choice() : assigned[std::size_t(place)];
}

int MissionPreparation::Confirm() {
    if (selectedPlace < 0) return -1;
    // An empty pending changes nothing, so an altar can't be cleared in this way.
    if (pending) assigned[std::size_t(selectedPlace)] = pending;
    // The search begins behind the selected altar and wraps around: of 4 places with 2 selected it
    // looks at 3, 0, 1. It only returns the place; the caller has to Select it.
    for (int step = 1; step < Places(); ++step) {
        const int next = (selectedPlace + step) % Places();
        if (!assigned[std::size_t(next)]) return next;
    }
    return -1;
}

// --- Filling the altars ---

static std::size_t ElementsOf(const SaveData_DrawnObject& dragon) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(dragon.m_prefabName);
    // An unknown kind and a chain without a breed both end at end() and count as 0 elements. Such
    // a dragon fits no pass that asks for 1 or 2.
    const auto breed =
        kind ? GameData::ChainIdToBreed.find(kind->m_locKey_Chain) : GameData::ChainIdToBreed.end();
    return breed == GameData::ChainIdToBreed.end() ? 0 : breed->second.attributes.size();
}
static int PowerOf(const SaveData_DrawnObject& dragon) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(dragon.m_prefabName);
    return kind ? kind->DragonPower : 0;
}

std::vector<std::uint64_t> MissionPreparation::FindBest() const {
    std::vector<const SaveData_DrawnObject*> picks(assigned.size());
    // Reads picks as they are at the moment of the call, so each pass sees whom the earlier ones
    // took, and nobody is picked twice.
    const auto isFree = [&](const SaveData_DrawnObject& dragon) {
        return Manager::IsDragonAvailable(dragon.m_guid) &&
               std::ranges::none_of(picks,
                                    [&](const auto* pick) { return pick && pick->m_guid == dragon.m_guid; });
    };
    // The strongest come first in each list. 0 elements: any number.
    const auto pick = [&](std::size_t place, std::size_t elements, int strongerThan = -1) {
        // The first match wins. The default of -1 lets even a dragon of power 0 pass, and without
        // a match the place keeps what it had.
        for (const SaveData_DrawnObject& dragon : m_eligible[place])
            if ((elements == 0 || ElementsOf(dragon) == elements) && PowerOf(dragon) > strongerThan &&
                isFree(dragon)) {
                picks[place] = &dragon;
                return;
            }
    };
    std::vector<std::size_t> specific, any;
    for (std::size_t i = 0; i < picks.size(); ++i)
        (m_level.DragonSlots[i] == Any ? any : specific).push_back(i);

    // Who has one element fits in one place only. Those with two fill what is left, first where few can go;
    // then they replace weaker ones. What takes any dragon waits for the rest.
    for (const std::size_t place : specific) pick(place, 1);
    std::vector<std::size_t> filled, scarce;
    for (const std::size_t place : specific) (picks[place] ? filled : scarce).push_back(place);
    // Altars with the shortest lists go first: with 5, 2 and 3 dragons the order is 2, 3, 5.
    // Otherwise an altar with many to choose from could take the only one another can use.
    std::ranges::stable_sort(scarce, {}, [&](std::size_t place) { return m_eligible[place].size(); });
    for (const std::size_t place : scarce) pick(place, 2);
    // Only a strictly stronger dragon replaces: against 12, another 12 changes nothing and 15
    // does. Who is replaced is free again, which is why the places for any element come after
    // this.
    for (const std::size_t place : filled) pick(place, 2, PowerOf(*picks[place]));
    for (const std::size_t place : any) pick(place, 0);

    std::vector<std::uint64_t> best;
    for (const SaveData_DrawnObject* dragon : picks) best.push_back(dragon ? dragon->m_guid : 0);
    return best;
}

void MissionPreparation::Autofill() {
    const std::vector<std::uint64_t> best = FindBest();
    for (std::size_t i = 0; i < assigned.size(); ++i)
        if (best[i] != 0)
            assigned[i] = {best[i], {}};
        else if (std::ranges::count(best, assigned[i].own) > 0) // now it stands elsewhere
            assigned[i] = {};
    Deselect();
}
bool MissionPreparation::CanAutofill() const {
    const std::vector<std::uint64_t> best = FindBest();
    // Altars for which nobody was found don't count, as there is nothing to put there.
    for (std::size_t i = 0; i < best.size(); ++i)
        if (best[i] != 0 && best[i] != assigned[i].own) return true;
    return false;
}

// --- What they bring ---

DragonMissionParams MissionPreparation::Chosen() const {
    DragonMissionParams chosen{.MissionId = m_mission.MissionId};
    // Empty altars get no entry at all. The requirements compare the number of entries with the
    // number of slots, so a gap is enough to refuse the start.
    for (int i = 0; i < Places(); ++i) {
        const Choice& dragon = assigned[std::size_t(i)];
        if (dragon.hired)
            chosen.HiredDragons[i] = *dragon.hired;
        else if (dragon.own)
            chosen.AssignedDragons[i] = dragon.own;
    }
    for (const std::string& booster : boosters)
        if (!booster.empty()) chosen.BoostersUsed.push_back(booster);
    return chosen;
}

bool MissionPreparation::IsFull() const {
    return std::ranges::all_of(assigned, [](const Choice& choice) { return bool(choice); });
}
bool MissionPreparation::CanStart() const {
    const DragonMissionParams chosen = Chosen();
    // Tier 0 means that not even the first mark is reached. Energy, gems and the stock of boosters
    // aren't looked at here; the start itself tests them.
    return Manager::GetSuccessMeterTier(m_mission, m_level, Manager::GetDragonPower(chosen)) > 0 &&
           Manager::DoDragonsSatisfyMissionRequirements(chosen);
}

int MissionPreparation::AssignedPower() const {
    DragonMissionParams chosen = Chosen();
    // With nothing selected the key is -1, which no altar has, so nothing is erased and the whole
    // power is returned. Boosters stay in the sum either way.
    chosen.AssignedDragons.erase(selectedPlace);
    chosen.HiredDragons.erase(selectedPlace);
    return Manager::GetDragonPower(chosen);
}
int MissionPreparation::PowerWithPending() const {
    const MatchObjectDefinition* kind = pending.Kind();
    return AssignedPower() + (kind ? kind->DragonPower : 0);
}
int MissionPreparation::GemCost() const {
    int gems = 0;
    // Sums only confirmed choices; a hired dragon in pending adds nothing until Confirm.
    for (const Choice& choice : assigned) gems += choice.GemCost();
    return gems;
}

} // namespace game
