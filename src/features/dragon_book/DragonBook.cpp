#include "features/dragon_book/DragonBook.h"

#include "beings/dragons/Monster.h"
#include "beings/homes/Component_MonsterHome.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "game/Game.h"
#include "levels/goals/Component_NGUI_StarQuestInfoPanel.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>
#include <unordered_map>

namespace game {

using Marks = std::vector<std::string>; // ids of breeds

static bool Contains(const Marks& marks, const std::string& breedId) {
    return std::ranges::find(marks, breedId) != marks.end();
}
static bool Mark(Marks& marks, const std::string& breedId) {
    if (Contains(marks, breedId)) return false;
    marks.push_back(breedId);
    return true;
}

// --- A breed ---

int DragonBookTab::DragonPower() const {
    int power = 0;
    for (const DragonBookItem& item : items) power += item.kind->DragonPower;
    return power;
}

bool DragonBookTab::CanMerge() const {
    return std::ranges::any_of(
        items, [](const DragonBookItem& item) { return item.merge >= (Game::PreferDragonMerge5 ? 5 : 3); });
}

std::vector<int> DragonBookTab::CountPerLevel() const {
    std::vector<int> counts;
    for (const DragonBookItem& item : items) {
        const int level = std::max(item.isDragon ? item.kind->ItemLevel : item.kind->ItemLevel - 1, 0);
        counts.resize(std::max(counts.size(), std::size_t(level) + 1));
        ++counts[std::size_t(level)];
    }
    return counts;
}

// --- Who is on the board ---

const DragonBreed* DragonBook::BreedOf(const DrawnObject& object) {
    if (!object.Definition || !(object.IsAMonster() || object.HasCategory(CategoryID::Eggs))) return nullptr;
    const auto found = GameData::ChainIdToBreed.find(object.Definition->m_locKey_Chain);
    return found == GameData::ChainIdToBreed.end() ? nullptr : &found->second;
}

static std::vector<DrawnObject*> EggsAndDragons() {
    std::vector<DrawnObject*> all = DrawnObject::ObjectsOfCategory(CategoryID::Eggs);
    for (Monster* dragon : Monster::Monsters) all.push_back(dragon);
    std::erase_if(all, [](const DrawnObject* object) {
        return object->Dead() || object->IsDying() || object->State() == MatchStateID::Matching ||
               !DragonBook::BreedOf(*object);
    });
    return all;
}

static bool CanMerge(const DrawnObject& object) {
    return object.Definition->Matchable() && object.IsMergeableFromDragonBookUI();
}

static DragonBookItem ItemOf(const DrawnObject& object) {
    DragonBookItem item{.guid = object.GUID(), .kind = object.Definition, .name = object.Definition->Name()};
    if (const auto* dragon = dynamic_cast<const Monster*>(&object)) {
        item.isDragon = true;
        item.isOnMission = dragon->MonsterState() == MonsterStateID::OnDragonMission;
        item.name = dragon->FirstName;
    }
    return item;
}

void DragonBook::Refresh() {
    const std::vector<DrawnObject*> all = EggsAndDragons();
    std::unordered_map<const MatchObjectDefinition*, int> readyToMerge;
    bool isOneNew = false;
    for (const DragonBreed& breed : GameData::breeds) // known are also those that only ever lived elsewhere
        if (DiscoveryChain::IsDiscoveredBreed(breed.id)) isOneNew |= Mark(m_marks.discoveredBreeds, breed.id);
    for (const DrawnObject* object : all) {
        isOneNew |= Mark(m_marks.discoveredBreeds, BreedOf(*object)->id);
        readyToMerge[object->Definition] += CanMerge(*object);
    }
    if (isOneNew) VGSaveLoad::Save(m_marks);

    m_tabs.clear();
    for (const DragonBreed& breed : GameData::breeds) AddTab(breed);
    for (const DrawnObject* object : all) {
        DragonBookItem& item = FindTab(BreedOf(*object)->id)->items.emplace_back(ItemOf(*object));
        const int alike = CanMerge(*object) ? readyToMerge[object->Definition] : 0;
        item.merge = alike >= 5 ? 5 : alike >= 3 ? 3 : 0;
    }
    for (DragonBookTab& tab : m_tabs)
        std::ranges::stable_sort(tab.items, {},
                                 [](const DragonBookItem& item) { return item.kind->ChainPosition; });
    std::ranges::stable_sort(m_tabs, {}, [](const DragonBookTab& tab) {
        return std::pair(!tab.isDiscovered, tab.breed.sortOrder);
    });
}

void DragonBook::AddTab(const DragonBreed& breed) {
    DragonBookTab& tab = m_tabs.emplace_back();
    tab.breed = breed;
    tab.isDiscovered = Contains(m_marks.discoveredBreeds, breed.id);
    tab.isSeen = Contains(m_marks.seenBreeds, breed.id);
    const auto* chain = DiscoveryChain::DiscoveryChains().Find(breed.id);
    if (chain && (*chain)->Chain[0]) tab.egg = (*chain)->Chain[0]->PrefabName;
}

DragonBookTab* DragonBook::FindTab(const std::string& breedId) {
    const auto found = std::ranges::find(m_tabs, breedId, [](const auto& tab) { return tab.breed.id; });
    return found == m_tabs.end() ? nullptr : &*found;
}
const DragonBookTab* DragonBook::Find(const std::string& breedId) const {
    return const_cast<DragonBook*>(this)->FindTab(breedId);
}

// --- What the player knows ---

// What was found before there was a book is nothing new.
void DragonBook::Load() {
    if (const auto saved = VGSaveLoad::Load<SaveData_DragonBook>()) {
        m_marks = *saved;
        return;
    }
    m_marks = {};
    for (const DragonBreed& breed : GameData::breeds)
        if (DiscoveryChain::IsDiscoveredBreed(breed.id)) Mark(m_marks.seenBreeds, breed.id);
    for (const DrawnObject* object : EggsAndDragons()) Mark(m_marks.discoveredBreeds, BreedOf(*object)->id);
    VGSaveLoad::Save(m_marks);
}

void DragonBook::SetSeen(const std::string& breedId) {
    if (!Mark(m_marks.seenBreeds, breedId)) return;
    VGSaveLoad::Save(m_marks);
    if (DragonBookTab* tab = FindTab(breedId)) tab->isSeen = true;
}

// --- Merging ---

static void CallOut(DrawnObject& object) {
    auto* dragon = dynamic_cast<Monster*>(&object);
    if (!dragon) return;
    if (Component_MonsterHome* home = dragon->HomeCurrentlyInside.Get())
        home->ExitHome(*dragon, ExitHomeMovementTypeID::SwoopNearby, false);
    else
        dragon->SetToIdle();
}

bool DragonBook::TryMerge(std::uint64_t guid, int count) {
    DrawnObject* leader = DrawnObject::GuidExists(guid) ? DrawnObject::TryGetFromGuidMap(guid) : nullptr;
    if (!leader || !CanMerge(*leader)) return false;
    std::vector<DrawnObject*> partners;
    for (DrawnObject* alike : DrawnObject::ObjectsOfKind(*leader->Definition))
        if (alike != leader && int(partners.size()) < count - 1 && CanMerge(*alike))
            partners.push_back(alike);
    if (int(partners.size()) < count - 1) return false;

    CallOut(*leader);
    for (DrawnObject* partner : partners) CallOut(*partner);
    // Who was sent away comes back over the land: the others join him there, and the player wants to see it.
    const Board& board = *Board::Instance();
    if (const engine::Vec2 place = leader->Position2D(); !board.GetCell(place))
        leader->SetRootPosition(board.GetCellNear(place)->Center());
    if (!leader->TryMergeWith(partners)) return false;
    Component_NGUI_StarQuestInfoPanel::HideShown(); // he comes to watch
    CameraManager::Instance()->SetFollowTarget(leader, false, false);
    return true;
}

} // namespace game
