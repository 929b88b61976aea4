#include "presentation/hints/HintController.h"

#include "board/GameActionHandler.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Routine.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "levels/map/CloudDungeon.h"
#include "presentation/TomeTipManager.h"
#include "presentation/hints/Calls.h"
#include "presentation/hints/Ghost.h"
#include "presentation/hints/MergeCluster.h"
#include "ui/hud/HudFrame.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <limits>
#include <map>
#include <unordered_set>

namespace game {

using namespace engine;

REGISTER_COMPONENT(HintController)

// --- When ---

void HintController::OnEnabled() {
    GameActionHandler::OnAction() += {this, &HintController::OnGameAction};
    RestartHint();
}
void HintController::OnDisabled() {
    GameActionHandler::OnAction() -= {this, &HintController::OnGameAction};
}

void HintController::OnGameAction(GameActionTypeID id, DrawnObject*, int) {
    if (id == GameActionTypeID::Match) RestartHint();
}

// With the next frame, if the player is idle then.
void HintController::RestartHint() {
    ClearActiveHints();
    StopAllRoutines();
    m_isPlayerIdle = false;
}
void HintController::ClearActiveHints() {
    Owner()->DestroyChildren();
}

// The first levels teach to merge, those after them when and where. In all that follow, that is the player's
// question.
static auto HintedLevelNumber(const Level& level) {
    const auto& all = LevelDataManager::All(); // begins with the camp
    return std::ranges::find(all, level.ID, [](const auto& data) { return data->LevelID; }) - all.begin();
}
static bool IsPuzzle(const Level& level) {
    constexpr int k_levelsThatTeach = 10;
    return HintedLevelNumber(level) > k_levelsThatTeach;
}
static float DelayIn(const Level& level, const MergeHintConfig& config) {
    constexpr int k_levelsThatTeachToMerge = 3;
    if (IsPuzzle(level)) return config.PuzzleDelay;
    return HintedLevelNumber(level) > k_levelsThatTeachToMerge ? config.PractiseDelay : config.Delay;
}

// In the camp there is time, and nothing to win. Only the first dragon is helped out of its egg.
static bool WantsHints(const Level& level) {
    return !level.Data->IsAHomeArea || Calls::IsFirstDragonToCome();
}
// Who holds something has an idea of his own, and who looks around in a puzzle thinks.
static bool IsPlayerBusy(const Level& level) {
    return MasterObjectMover::IsDraggingObject() || (InputManager::MainActionDown() && IsPuzzle(level));
}
// Nor does the hand point elsewhere while somebody tells him what to do.
static bool IsPlayerIdle() {
    const Level* level = Game::CurrentLevel();
    return level && Game::TutorialOn && level->State() == LevelStateID::Playing &&
           level->ShouldSimulateLevel() && WantsHints(*level) && !IsPlayerBusy(*level) &&
           !Component_FogArea::AnyCallsForTap();
}

void HintController::Tick() {
    if (IsPlayerIdle() == m_isPlayerIdle) return;
    const bool isIdle = !m_isPlayerIdle;
    RestartHint();
    m_isPlayerIdle = isIdle;
    if (isIdle) StartRoutine(ShowHintSequence());
}

static bool IsInView(const DrawnObject* object) {
    constexpr float k_placeBesideIt = 1;
    const CameraManager& camera = *CameraManager::Instance();
    const Vec2 way = object->Position2D() - camera.ScreenCenterWorldCoords(),
               half = camera.ScreenSizeInWorldCoords() * 0.5f;
    return std::abs(way.x) < half.x - k_placeBesideIt && std::abs(way.y) < half.y - k_placeBesideIt;
}

static constexpr float k_onItsWay = 1; // seconds for the view

// Where all that he sees is merged, he may not know that there is more land. In a puzzle he looks where he
// likes.
Routine HintController::ShowPlaceOf(const Hint& hint) const {
    constexpr float k_around = 0.7f;
    if (IsPuzzle(*Game::CurrentLevel()) || InputManager::MainActionDown()) co_return;
    Bounds place = Bounds::FromCenter(hint.moved->DrawnObjectPosition(), {});
    place.Encapsulate(Vec3(hint.target));
    HudFrame::BringIntoView({place.min.x - k_around, place.min.y - k_around, place.Size().x + 2 * k_around,
                             place.Size().y + 2 * k_around});
    co_await Seconds{k_onItsWay};
}

static const DrawnObject* GateThatIsLeft() {
    const std::vector<Goal*>* stars = GoalManager::StarGoals();
    const std::string& gate = Game::CurrentLevel()->Data->LevelCompletion_PrefabName;
    if (!stars || std::ranges::any_of(
                      *stars, [&](const Goal* star) { return !star->Complete && star->PrefabName != gate; }))
        return nullptr;
    const std::vector<DrawnObject*> all = DrawnObject::All();
    const auto found = std::ranges::find_if(all, [&](const DrawnObject* object) {
        return object->Definition && object->Definition->PrefabName == gate && object->Dead();
    });
    return found == all.end() ? nullptr : *found;
}

// A narrow screen may have lost the gate when nothing else is left to do. The view goes there once, and hints
// go on from there.
Routine HintController::ShowLastGoal() {
    const DrawnObject* gate = GateThatIsLeft();
    if (!gate || IsInView(gate) || IsPuzzle(*Game::CurrentLevel()) || InputManager::MainActionDown() ||
        std::exchange(m_hasShownLastGoal, true))
        co_return;
    const Bounds picture = gate->DrawnBounds();
    HudFrame::BringIntoView({picture.min.x, picture.min.y, picture.Size().x, picture.Size().y});
    co_await Seconds{k_onItsWay};
}

// The first time that nothing merges on living land alone, he must know that the grey land helps.
bool HintController::ExplainsGreyLand(const Hint& hint) const {
    std::map<const MatchObjectDefinition*, int> living;
    for (const DrawnObject* object : DrawnObject::All())
        if (object->Definition && object->m_metaCell && !object->Dead() && MayHint(*object->Definition) &&
            ++living[object->Definition] == 3)
            return false;
    return hint && std::ranges::any_of(hint.members, [](const auto& member) { return member->Dead(); }) &&
           TomeTipManager::ShowDialog("Tip_GreyLand");
}

Routine HintController::ShowHintSequence() {
    const float delay = DelayIn(*Game::CurrentLevel(), Config);
    bool hasLedThere = false; // since he merged or dragged; then he may look elsewhere
    for (;;) {
        co_await Seconds{0.5f};
        for (int hint = 0; hint < Config.LoopFor && Config.Enabled; ++hint) {
            co_await Seconds{delay};
            ClearActiveHints();
            co_await ShowLastGoal();
            Hint found = FindHint();
            if (ExplainsGreyLand(found)) continue;
            if (found && !IsInView(found.moved) && !std::exchange(hasLedThere, true))
                co_await ShowPlaceOf(found);
            if (found) co_await Visualise(std::move(found));
        }
    }
}

// --- What ---

// Merged away it would be missing for a star.
static bool WantsItBroken(const Goal* star, const MatchObjectDefinition& kind) {
    return !star->Complete && star->GoalType == GameActionTypeID::DestroyFromNoHP &&
           star->PrefabName == kind.PrefabName;
}
static bool IsKeptForStar(const MatchObjectDefinition& kind) {
    const std::vector<Goal*>* stars = GoalManager::StarGoals();
    return stars && std::ranges::any_of(*stars, [&](const Goal* star) { return WantsItBroken(star, kind); });
}

// Each harvest counts for a star, and the guide asks for it while the hand is there.
static bool IsHarvestedForStar(const MatchObjectDefinition& kind) {
    const std::vector<Goal*>* stars = GoalManager::StarGoals();
    return stars && kind.HarvestLoot() && std::ranges::any_of(*stars, [&](const Goal* star) {
               return !star->Complete && star->GoalType == GameActionTypeID::HarvestFrom &&
                      (star->PrefabName == kind.PrefabName || star->TargetCategory == CategoryID::ANY ||
                       kind.HasCategory(star->TargetCategory));
           });
}

static bool StarAsksForFive() {
    const std::vector<Goal*>* stars = GoalManager::StarGoals();
    return stars && std::ranges::any_of(*stars, [](const Goal* star) {
               return !star->Complete && star->GoalType == GameActionTypeID::Match5Plus;
           });
}

bool HintController::MayHint(const MatchObjectDefinition& kind) const {
    return kind.Matchable() && kind.Draggable && (kind.IsEgg || !Game::InHomeCampArea()) &&
           !IsKeptForStar(kind) && (Config.PrefabName.empty() || Config.PrefabName == kind.PrefabName) &&
           (Config.ChainName.empty() || Config.ChainName == kind.m_locKey_Chain) &&
           (Config.Category == CategoryID::ANY || kind.HasCategory(Config.Category));
}

static constexpr int k_partnersInThree = 2, k_partnersInFive = 4;

// Its clouds hide land that needs life. Until they are open, more merges waste what they set free.
HintController::Hint HintController::FindKey(const std::vector<DrawnObject*>& all) {
    if (Game::InHomeCampArea()) return {};
    for (const Cell* cell : Board::Instance()->AllCells()) {
        if (!cell->IsLockedKeyhole() || !cell->KeyObjectDefinition) continue;
        const MetaCell keyhole(cell->XIndex(), cell->YIndex(), *cell->KeyObjectDefinition);
        const auto key = std::ranges::find_if(all, [&](const DrawnObject* object) {
            return CloudDungeon::FitsKeyhole(*object, *cell) && object->m_metaCell && !object->Dead() &&
                   object->IsInADraggableState();
        });
        if (keyhole.Alive() && key != all.end()) return {*key, keyhole.Center(), {}};
    }
    return {};
}

// What a star wants harvested is merged only where nothing else is left to merge.
HintController::Hint HintController::FindHint() const {
    const std::vector<DrawnObject*> all = DrawnObject::All();
    std::vector<DrawnObject*> others = all;
    std::erase_if(others, [](const DrawnObject* object) {
        return object->Definition && IsHarvestedForStar(*object->Definition);
    });
    if (Hint hint = FindHintAmong(others)) return hint;
    return others.size() < all.size() ? FindHintAmong(all) : Hint{};
}

// A narrow screen shows a part of the land, and a hand beyond it helps nobody.
HintController::Hint HintController::FindHintAmong(const std::vector<DrawnObject*>& all) const {
    std::vector<DrawnObject*> inView;
    std::ranges::copy_if(all, std::back_inserter(inView), IsInView);
    if (Hint key = FindKey(inView)) return key;
    // Three more or less are easily had. These five may lie together only once.
    if (StarAsksForFive())
        if (Hint five = FindHintAmong(inView, k_partnersInFive)) return five;
    const int partners = Config.Merge5Only ? k_partnersInFive : k_partnersInThree;
    if (Hint hint = FindHintAmong(inView, partners)) return hint;
    return FindHintAmong(all, partners);
}

// Nothing helps as much as a dragon. Then comes what lies on dead land: it heals it, and the dearest heals
// the most. All others come in the order in which they were made.
static std::vector<const MatchObjectDefinition*> KindsByUse(const std::vector<DrawnObject*>& all) {
    std::vector<const MatchObjectDefinition*> kinds;
    for (const DrawnObject* object : all)
        if (std::ranges::find(kinds, object->Definition) == kinds.end()) kinds.push_back(object->Definition);
    std::ranges::stable_sort(kinds, std::greater{}, [&](const MatchObjectDefinition* kind) {
        if (!kind) return 0;
        if (kind->IsEgg) return std::numeric_limits<int>::max();
        const bool heals = std::ranges::any_of(
            all, [&](const DrawnObject* object) { return object->Definition == kind && object->Dead(); });
        return heals ? kind->ItemLevel : 0;
    });
    return kinds;
}

HintController::Hint HintController::FindHintAmong(const std::vector<DrawnObject*>& all, int partners) const {
    Hint firstStep; // where nothing merges with one move
    for (const MatchObjectDefinition* kind : KindsByUse(all)) {
        if (!kind || !MayHint(*kind)) continue;
        std::vector<DrawnObject*> objects;
        std::ranges::copy_if(all, std::back_inserter(objects), [kind](const DrawnObject* object) {
            return object->Definition == kind && object->m_metaCell; // dragons hover
        });
        if (!Config.IncludeDeadLand && !Config.RequireDeadLand)
            std::erase_if(objects, std::mem_fn(&DrawnObject::Dead));
        if (objects.size() < 3) continue;
        if (Hint hint = FindMerge(objects, partners)) return hint;
        if (!firstStep && Config.ShowTwoSteps && partners == k_partnersInThree)
            firstStep = FindFirstStep(std::move(objects));
    }
    return firstStep;
}

HintController::Hint HintController::FindMerge(std::vector<DrawnObject*> objects, int partners) const {
    std::vector<DrawnObject*> unseen = objects;
    while (const MergeCluster cluster = MergeCluster::TakeFrom(unseen, Config.RequireDeadLand))
        if (Hint hint = FindMergeWith(cluster, objects, partners)) return hint;
    Globals::LogEngineMessage("no merge cluster for " + objects.front()->Definition->PrefabName);
    return {};
}

HintController::Hint HintController::FindMergeWith(const MergeCluster& cluster,
                                                   std::vector<DrawnObject*> others, int partners) const {
    const auto isBuried = [](const DrawnObject* object) { return !object->m_metaCell.Alive(); };
    std::erase_if(others, [&](DrawnObject* object) {
        return isBuried(object) || std::ranges::count(cluster.members, object) > 0;
    });
    int membersNeeded = partners;
    if (others.empty()) {
        others = cluster.movable;
        std::erase_if(others, isBuried);
        ++membersNeeded;
    }
    if (int(cluster.members.size()) < membersNeeded || others.empty()) return {};

    const Vec3 center = cluster.DrawnCenter();
    DrawnObject* moved = *std::ranges::min_element(
        others, {}, [&](const DrawnObject* object) { return Distance(object->DrawnCenter(), center); });
    const Cell* target = NearestPlaceToMerge(*moved, cluster.placements, partners);
    if (!target) return {};
    Hint hint{moved, target->Center(), {}};
    for (DrawnObject* member : cluster.members)
        if (member != moved) hint.members.emplace_back(member);
    return hint;
}

// A free one, if there is any.
Cell* HintController::NearestPlaceToMerge(DrawnObject& moved, std::vector<Cell*> placements,
                                          int partners) const {
    std::erase_if(placements, [&](const Cell* place) { return !WouldMerge(moved, *place, partners); });
    const auto found = std::ranges::min_element(placements, {}, [&](const Cell* place) {
        return std::pair(place->Occupant() != nullptr, Distance(place->Center(), moved.m_metaCell.Center()));
    });
    return found == placements.end() ? nullptr : *found;
}

bool HintController::WouldMerge(DrawnObject& moved, const Cell& target, int partners) const {
    const MetaCell place(target.XIndex(), target.YIndex(), *moved.Definition);
    if (!place || place.IsOverlapObject(&moved)) return false;
    if (!place.CanBeOccupiedBy(moved) &&
        (Config.EmptyCellsOnly || !place.OccupantsCanBePushedOutAndOccupiedBy(moved)))
        return false;
    std::vector<Ref<DrawnObject>> found;
    std::unordered_set<const Cell*> looked;
    place.FindAvailableMatchesFor_Recursive_NoReservation(*moved.Definition, found, moved, looked);
    return int(found.size()) >= partners;
}

// Brings two of them together.
HintController::Hint HintController::FindFirstStep(std::vector<DrawnObject*> objects) const {
    std::ranges::stable_partition(objects, std::mem_fn(&DrawnObject::Dead));
    DrawnObject* moved = objects.back();
    if (moved->Dead()) return {};
    for (const DrawnObject* object : objects)
        if (object != moved)
            for (const Cell* place : MergeCluster::PlacesBeside(*object))
                if (!place->Occupant()) return {moved, place->Center(), {}};
    return {};
}

// --- How it looks ---

static constexpr Vec2 k_beside{-0.1f, 0};

static void FadeAway(Ghost* ghost, float delay) {
    Tween::FadeTo(ghost, 0, 0.5f).After(delay);
}

void HintController::LeanTowards(Vec2 target, const DrawnObject& member) {
    Ghost* ghost = Ghost::Of(member, Owner());
    const Vec2 place = member.m_metaCell.Center(), way = target - place;
    Tween::MoveTo(ghost->Owner(), place + way * (0.4f / std::max(way.Length(), 0.4f)), 0.5f, Space::World)
        .With(Ease::OutQuad)
        .Loops(TweenLoop::PingPong, 2);
    Tween::ScaleBy(ghost->Owner(), 1.15f, 0.5f).With(Ease::OutQuad).Loops(TweenLoop::PingPong, 2);
    FadeAway(ghost, 0.5f);
}

Routine HintController::Visualise(Hint hint) {
    Object* hand =
        Template::CreateAt("Hint_Hand", hint.moved->DrawnObjectPosition() + Vec3(k_beside), Owner());
    if (!hand) co_return;
    co_await Seconds{0.2f};
    if (!hint.moved) co_return;
    Ghost* ghost = Ghost::Of(*hint.moved, Owner());
    for (Object* dragged : {hand, ghost->Owner()})
        Tween::MoveTo(dragged, hint.target, 0.8f, Space::World).With(Ease::InCubic);
    FadeAway(ghost, 2.8f);
    co_await Seconds{0.8f};
    for (const Ref<DrawnObject>& member : hint.members)
        if (member) LeanTowards(hint.target, *member);
}

} // namespace game
