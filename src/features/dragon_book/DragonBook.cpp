#include "features/dragon_book/DragonBook.h"

#include "beings/Monster.h"
#include "beings/homes/Component_MonsterHome.h"
#include "board/grid/CameraManager.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "game/Game.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>
#include <unordered_map>

namespace game {

using Marks = std::vector<std::string>;

static bool Contains(const Marks& marks, const DragonBreed& breed) {
    return std::ranges::find(marks, breed.id) != marks.end();
}
static bool Mark(Marks& marks, const DragonBreed& breed) {
    if (Contains(marks, breed)) return false;
    marks.push_back(breed.id);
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
    std::unordered_map<std::string, DragonBookTab> tabs;
    std::unordered_map<const MatchObjectDefinition*, int> free;
    const std::vector<DrawnObject*> all = EggsAndDragons();
    for (const DrawnObject* object : all) {
        SetDiscovered(*BreedOf(*object));
        free[object->Definition] += CanMerge(*object);
    }
    m_tabs.clear();
    for (const DragonBreed& breed : GameData::breeds) {
        DragonBookTab& tab = m_tabs.emplace_back(MakeTab(breed));
        for (const DrawnObject* object : all) {
            if (BreedOf(*object)->id != breed.id) continue;
            DragonBookItem& item = tab.items.emplace_back(ItemOf(*object));
            const int alike = free[object->Definition];
            if (CanMerge(*object)) item.merge = alike >= 5 ? 5 : alike >= 3 ? 3 : 0;
        }
        std::ranges::stable_sort(tab.items, {},
                                 [](const DragonBookItem& item) { return item.kind->ChainPosition; });
    }
    std::ranges::stable_sort(m_tabs, {}, [](const DragonBookTab& tab) {
        return std::pair(!tab.isDiscovered, tab.breed.sortOrder);
    });
}

DragonBookTab DragonBook::MakeTab(const DragonBreed& breed) const {
    DragonBookTab tab{
        .breed = breed, .isDiscovered = IsDiscovered(breed), .isSeen = Contains(m_marks.seenBreeds, breed)};
    const auto* chain = DiscoveryChain::DiscoveryChains().Find(breed.id);
    if (chain && (*chain)->Chain[0]) tab.egg = (*chain)->Chain[0]->PrefabName;
    return tab;
}

const DragonBookTab* DragonBook::Find(const std::string& breedId) const {
    const auto found = std::ranges::find(m_tabs, breedId, [](const auto& tab) { return tab.breed.id; });
    return found == m_tabs.end() ? nullptr : &*found;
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
        if (DiscoveryChain::IsDiscoveredBreed(breed.id)) Mark(m_marks.seenBreeds, breed);
    for (const DrawnObject* object : EggsAndDragons()) Mark(m_marks.discoveredBreeds, *BreedOf(*object));
    VGSaveLoad::Save(m_marks);
}

// Also those that only ever lived elsewhere.
bool DragonBook::IsDiscovered(const DragonBreed& breed) const {
    return Contains(m_marks.discoveredBreeds, breed) || DiscoveryChain::IsDiscoveredBreed(breed.id);
}

void DragonBook::SetDiscovered(const DragonBreed& breed) {
    if (Mark(m_marks.discoveredBreeds, breed)) VGSaveLoad::Save(m_marks);
}
void DragonBook::SetSeen(const DragonBreed& breed) {
    if (!Mark(m_marks.seenBreeds, breed)) return;
    VGSaveLoad::Save(m_marks);
    const auto tab = std::ranges::find(m_tabs, breed.id, [](const auto& other) { return other.breed.id; });
    if (tab != m_tabs.end()) tab->isSeen = true;
}

// --- Merging ---

static void ComeOutOfHome(DrawnObject& object) {
    auto* dragon = dynamic_cast<Monster*>(&object);
    if (Component_MonsterHome* home = dragon ? dragon->HomeCurrentlyInside.Get() : nullptr)
        home->ExitHome(*dragon, ExitHomeMovementTypeID::SwoopNearby, false);
}

bool DragonBook::TryMerge(std::uint64_t guid, int count) {
    DrawnObject* leader = DrawnObject::GuidExists(guid) ? DrawnObject::TryGetFromGuidMap(guid) : nullptr;
    if (!leader || !CanMerge(*leader)) return false;
    std::vector<DrawnObject*> partners;
    for (DrawnObject* alike : DrawnObject::ObjectsOfKind(*leader->Definition))
        if (alike != leader && int(partners.size()) < count - 1 && CanMerge(*alike))
            partners.push_back(alike);
    if (int(partners.size()) < count - 1) return false;

    ComeOutOfHome(*leader);
    for (DrawnObject* partner : partners) ComeOutOfHome(*partner);
    if (!leader->TryMergeWith(partners)) return false;
    CameraManager::Instance()->SetFollowTarget(leader, false, false);
    return true;
}

} // namespace game
