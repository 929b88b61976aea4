// A dragon's life: birth, name, home and end, and the list of all dragons.

#include "beings/dragons/Monster.h"

#include "beings/dragons/DragonVisual.h"
#include "beings/dragons/MonsterAnim.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObjectPlaceholderManager.h"
#include "data/Globals.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelDataManager.h"
#include "presentation/BouncingArrow.h"
#include "presentation/Shouts.h"
#include "sound/MusicManager.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Monster)

const MonsterDefinition* Monster::MonsterDef() const {
    return dynamic_cast<const MonsterDefinition*>(Definition);
}
// --- All dragons of the level ---

int Monster::MaxActiveMonsters() {
    return Game::CampAutonomyOn ? 15 : 3;
}
int Monster::ActiveValidMonsterCount() {
    return int(std::ranges::count_if(
        Monsters, [](const Monster* dragon) { return dragon->m_active && !dragon->IsPlaceholder; }));
}
bool Monster::AllMonstersAlseep() {
    return TotalDragonPower() > 0 && std::ranges::none_of(Monsters, &Monster::IsActive) &&
           std::ranges::any_of(Monsters, &Monster::InAHome); // else they are on missions
}

// Sorts the idle dragons outside by the work they have left, least first; equals keep their order
// in Monsters.
std::vector<Monster*> Monster::GetLowestEnergyDragons(int count) {
    std::vector<Monster*> dragons;
    std::ranges::copy_if(Monsters, std::back_inserter(dragons), [](const Monster* dragon) {
        return dragon->m_active && !dragon->IsPlaceholder && dragon->State() == MatchStateID::Idle;
    });
    std::ranges::stable_sort(dragons, {}, &Monster::m_workCapacityLeft);
    // A negative count becomes 0 before the cast, since as a size_t it would turn into a huge
    // number and keep every dragon. With 5 idle dragons a count of 3 keeps 3, and a count of 9
    // keeps 5.
    dragons.resize(std::min(dragons.size(), std::size_t(std::max(count, 0))));
    return dragons;
}

// Of equals any may come first.
std::vector<std::string> Monster::GetBestDragons() {
    // The shuffle decides between equals: the stable sort below keeps their shuffled order, where
    // otherwise those earlier in Monsters would win each time.
    std::vector<Monster*> dragons = Globals::RandomizedListCopy(Monsters);
    // Has to come before the sort, which reads Definition of each dragon left.
    std::erase_if(dragons, [](const Monster* dragon) { return !dragon->Definition; });
    std::ranges::stable_sort(dragons, std::greater(),
                             [](const Monster* dragon) { return dragon->Definition->DragonPower; });
    std::vector<std::string> best;
    // Two dragons of one kind give its name twice, and fewer than three dragons give a shorter
    // list.
    for (std::size_t i = 0; i < std::min<std::size_t>(dragons.size(), 3); ++i)
        best.push_back(dragons[i]->Definition->PrefabName);
    return best;
}

int Monster::GetTotalDragonsDiscovered() {
    return int(std::ranges::count_if(MatchObjectDefinition::Definitions(), [](const auto& entry) {
        return entry.second->IsADragon() &&
               entry.second->DiscoveryState() >= DiscoveryItemStateID::JustDiscoveredAndUnlockable;
    }));
}

// Art follows the state: loaded when the dragon comes out, unloaded when it goes in. The cap isn't
// checked here; CanExitOnToBoard answers that beforehand.
void Monster::SetActiveState(bool active) {
    m_active = active;
    Root()->SetActive(active);
    if (active)
        Dress();
    else if (auto* visual = Get<DragonVisual>())
        visual->Unload();
}
void Monster::Dress() {
    if (auto* visual = Get<DragonVisual>()) visual->Load();
}
bool Monster::IsSilhouette() const {
    const auto* visual = Get<DragonVisual>();
    return IsPlaceholder || (visual && visual->IsSilhouette());
}

// --- Where it belongs ---

bool Monster::IsHome() const {
    return HasAHome() && m_homeLevelID == Game::CurrentLevelId();
}
// A dragon without a home is neither at home nor away, and so CanMergeMonster lets it merge.
bool Monster::AwayFromHome() const {
    return HasAHome() && Game::CurrentLevel() && !IsHome();
}

// The home is set once, in the first place where dragons live, and later camps don't replace it.
// The owned record is updated last, when both IDs are known.
void Monster::InitLevelIDs() {
    m_currentLevelID = Game::CurrentLevelId();
    if (!HasAHome() && PlaceRules::Here().dragonsLiveHere) m_homeLevelID = m_currentLevelID;
    OwnedMonsterManager::UpdateMonsterData(*this);
}

// --- Birth ---

void Monster::MainInitialization() {
    // A second run would put the dragon into Monsters twice, and every count and sum over that
    // list would be wrong.
    if (IsInitialized()) return;
    Being::MainInitialization();
    // Without a level, a place that can be saved or a kind, it stops before it joins Monsters and
    // gets neither a home nor a birth.
    if (!Game::CurrentLevel() || !HasSavablePosition() || !Definition) return;
    Monsters.push_back(this);
    // One from a save keeps the state and capacity it has. For a new one the capacity must be
    // filled before JustBorn, whose extra actions are added on top and would be overwritten by a
    // later refresh.
    if (!LoadedFromSave) {
        m_active = true;
        RefreshWorkCapacity(0);
    }
    InitLevelIDs();
    FindTemporaryHomeObject();
    if (!LoadedFromSave) JustBorn();
    OnObjectSpawn(this);
}

// Picks any house as a stand-by home, unless it has one already. ExitedHome later replaces it with
// the home the dragon came out of.
void Monster::FindTemporaryHomeObject() {
    if (PlaceRules::Here().dragonsLiveHere && !m_beingHomeObject)
        m_beingHomeObject = Globals::RandomElement(ObjectsOfCategory(CategoryID::MonsterHouse));
}

void Monster::JustBorn() {
    if (!CreatedByMatch) MonsterAnim::PlayBirth(*this); // merges show it at once
    TryShowGreeting();
    MusicManager::TryStartOrContinueTrack();
    BouncingArrow::Disable(HelpArrowTypeID::ExitLevel);
    if (FirstName.empty()) TakeName();
    TryAddExtraActionsOnBeingHatched();
}

void Monster::TryShowGreeting() {
    constexpr float k_chanceOfDragonGreeting = 0.3f;
    // In camps each newborn greets. Elsewhere about 3 in 10 do, and only there is the chance
    // rolled.
    if (!Game::InLevelOrHome() ||
        !(PlaceRules::Here().dragonsLiveHere || Globals::Chance(k_chanceOfDragonGreeting)))
        return;
    // The dragon may be merged or destroyed during these two seconds, so the lambda holds a Ref
    // that it can test, where a plain pointer would dangle.
    Globals::WaitThenDo(
        2,
        [dragon = engine::Ref<Monster>(this)] {
            if (dragon && !dragon->Selected())
                Shouts::Shout(ShoutCategoryID::Hi, ShoutPrefabID::FloatingTextPro_ShoutYelloPurple, *dragon);
        },
        true);
}

// The first dragon has none until its player has won a level.
void Monster::TakeName() {
    constexpr int k_maxDragonNameIndex = 279;
    const int name = Globals::RandomInt(0, k_maxDragonNameIndex);
    if (LevelDataManager::GetNumLevelsWon() > 0)
        FirstName = Localization::Translate("DragonName/Name_" + std::to_string(name));
}

// While a camp has few dragons its hatchlings can do more.
void Monster::TryAddExtraActionsOnBeingHatched() {
    if (!PlaceRules::Here().dragonsLiveHere || Definition->ItemLevel != 1) return;
    const int power = TotalDragonPower(); // with its own
    m_workCapacityLeft += power <= 1 ? 8 : power == 2 ? 7 : power < 10 ? 6 : 5;
    // The initial value rises as well, so that the info bar shows 17 of 17 and
    // GetTotalWorkCapacity counts the extra.
    m_workCapacityInitial = m_workCapacityLeft;
}

// --- The end ---

void Monster::DestroyDrawnObject(DeathReasonID reason) {
    // One that couldn't be restored stays theirs, for a version that can.
    if (IsInitialized() && reason != DeathReasonID::UnSummoned) OwnedMonsterManager::TryRemoveMonster(*this);
    // OnDestroyed erases it again, for objects that end without passing through here. Erasing one
    // that is no longer listed does nothing.
    std::erase(Monsters, this);
    Being::DestroyDrawnObject(reason);
}
void Monster::OnDestroyed() {
    std::erase(Monsters, this);
    Being::OnDestroyed();
}

// --- As a board object ---

bool Monster::TryClaimForMatch(DrawnObject& requester) {
    // The dragon's own conditions come first, so that Being claims nothing for a dragon that is
    // then refused: one away from its camp, in or entering a home, or on a mission.
    return CanMergeMonster() && !InAHome() && MonsterState() != MonsterStateID::OnDragonMission &&
           Being::TryClaimForMatch(requester);
}

void Monster::Select() {
    // One without its art gets a popup instead and is not selected at all.
    if (IsSilhouette()) return DrawnObjectPlaceholderManager::ShowTemporaryObjectPopupFor(*this);
    Being::Select();
    SetToIdleIfInterruptible(true);
    SetLabel(FirstName);
}
void Monster::Deselect() {
    Being::Deselect();
    SetLabel("");
}

std::string Monster::GetDescriptionForInfoBar() const {
    // The total is the larger of the initial capacity and that of its kind. With an initial 17 and
    // a kind of 10 it shows 17; with an initial 0 it shows 10.
    const std::string jobs =
        PlaceRules::Here().dragonsLiveHere
            ? Localization::Translate(
                  "Script/Dragon_ActionsLeft_Counted", m_workCapacityLeft,
                  std::max(m_workCapacityInitial, MonsterDef() ? MonsterDef()->WorkCapacity : 0))
            : Localization::Translate("Script/Dragon_ActionsLeft_Unlimited");
    return jobs + " " + Being::GetDescriptionForInfoBar();
}

} // namespace game
