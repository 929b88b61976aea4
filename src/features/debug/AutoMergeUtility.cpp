/*
 * Plays the current level in a coroutine that decides and acts in turn. Play checks that the level
 * still runs and asks Choice for an action; Choice takes its candidates from AutoPlayActions and
 * remembers which kind came last and how often in a row, which shifts its odds. Do carries the
 * action out through Move or Tap and ends when its effect has had time to show; only then is the
 * next one chosen. One handle stands for the running play, and the public methods and debug
 * commands work through it.
 */
#include "features/debug/AutoMergeUtility.h"

#include "beings/AutonomyLevelID.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/MasterObjectMover.h"
#include "config/switches/DebugCommand.h"
#include "data/Globals.h"
#include "engine/base/Log.h"
#include "engine/object/Routine.h"
#include "features/debug/AutoPlayActions.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/WindLoot.h"
#include "levels/ends/LastStars.h"
#include "ui/popups/PopupManager.h"

namespace game {

using namespace AutoPlayActions;
using engine::Routine, engine::Seconds;

static engine::RoutineHandle s_playing;
static float s_withoutAction = 0; // seconds

// --- What to do next: it stays with a kind of action for a while, and then grows tired of it ---

namespace {
class Choice {
public:
    // The groups are gathered anew for each decision, as the last action changed the board. A
    // keyhole goes first, and in about three rounds of ten a floater is looked for next. If GoOn
    // finds nothing and doesn't end the round, merge, floater and pair are tried in this order.
    PossibleAction Next() {
        m_groups = FindAllMergeableGroups();
        if (const PossibleAction found = FindKeyholeMergeInLevel()) return found;
        if (Draw() < 0.3f)
            if (const PossibleAction found = FindBestFloaterInLevel()) return found;
        bool endsHere = false;
        if (const PossibleAction found = GoOn(endsHere); found || endsHere) return found;
        for (const ActionType type : {ActionType::Merge, ActionType::Floater, ActionType::Pair})
            if (const PossibleAction found = Try(type)) return found;
        // Empty rounds are counted too: after two in a row GoOn turns to harvests and taps.
        Note(ActionType::None);
        return {};
    }

private:
    static float Draw() { return Globals::RandomFloat(); }

    PossibleAction GoOn(bool& endsHere) {
        // No case divides by zero. Only the Merge that a Choice starts with has a count of 0, and
        // that case doesn't use it; Note leaves at least 1 for the others.
        const auto times = float(m_times);
        switch (m_active) {
        case ActionType::None: {
            if (m_times < 2) return {};
            const float share = m_before == ActionType::Harvest ? 0.1f
                                : Game::InAChallengeArea()      ? 0.3f
                                                                : 0.7f;
            // With a share of 0.7 the chance of a harvest is 0.7 after two empty rounds and 0.35
            // after four. If it isn't drawn or finds nothing, a tap is tried.
            if (Draw() < share * 2 / times)
                if (const PossibleAction found = Try(ActionType::Harvest)) return found;
            return Try(ActionType::Tap);
        }
        case ActionType::Merge:
            if (Draw() < 0.3f)
                if (const PossibleAction found = Try(ActionType::Pair)) return found;
            return Try(ActionType::Merge);
        case ActionType::Harvest:
        case ActionType::Tap: {
            const ActionType active = m_active;
            // The longer the row, the likelier the turn to pairs: a harvest goes on with a chance
            // of 1, 1/2, 1/3, a tap with 0.8, 0.4 and about 0.27.
            if (Draw() >= (active == ActionType::Tap ? 0.8f : 1.f) / times) return Try(ActionType::Pair);
            // From here the round ends even with nothing found, so Play waits and no merge is
            // tried. Note counts such a round as well, which lowers the chance of staying with
            // this kind. A tap now leaves out objects that have their like beside them.
            endsHere = true;
            const PossibleAction found = Try(active, false);
            if (!found) Note(active);
            return found;
        }
        case ActionType::Pair:
            // The chance is full for counts 1 and 2, then 0.67 and 0.5. At a count of 5 it is 0.4,
            // and the rest goes to taps; at 3 or 4 the rest falls through to the merges in Next.
            if (Draw() < 2 / times) return Try(ActionType::Pair);
            // In a small room two pairs may push each other about for ever.
            return times > 4 ? Try(ActionType::Tap) : PossibleAction();
        default:
            return {};
        }
    }

    PossibleAction Try(ActionType type, bool allowTapPair = true) {
        PossibleAction found = Find(type, allowTapPair);
        if (found) Note(type);
        return found;
    }
    PossibleAction Find(ActionType type, bool allowTapPair) const {
        switch (type) {
        case ActionType::Merge:
            return FindBestMergeInLevel(m_groups);
        case ActionType::Pair:
            return FindBestPairInLevel(m_groups);
        case ActionType::Harvest:
            return FindBestHarvestInLevel(true, false, true);
        case ActionType::Tap:
            return FindBestHarvestInLevel(false, true, allowTapPair);
        case ActionType::Floater:
            return FindBestFloaterInLevel();
        default:
            return {};
        }
    }
    void Note(ActionType type) {
        // A floater doesn't break the row: the count of the former kind goes on after it.
        if (type == ActionType::Floater) return;
        if (type != m_active) {
            m_before = std::exchange(m_active, type);
            m_times = 0;
        }
        ++m_times;
    }

    std::vector<MergeCandidateGroup> m_groups;
    ActionType m_active = ActionType::Merge, m_before = ActionType::None;
    int m_times = 0; // in a row
};
} // namespace

// --- Its hand ---

static bool Move(DrawnObject& object, const MetaCell& target) {
    if (!target || !object.IsInADraggableState()) return false;
    object.UpdateDragOrClickTargetCell(target);
    MasterObjectMover::Instance().DeselectActiveObject();
    return true;
}
// What needs no cell flies to the cell's position and isn't refused. The rest needs a MetaCell for
// its own definition, and gets false if there is none.
static bool Move(DrawnObject& object, const Cell& target) {
    if (!object.RequiresCellPlacement()) {
        object.SwoopOffGridTo(target.X(), target.Y(), false, true);
        return true;
    }
    return Move(object, MetaCell(target.XIndex(), target.YIndex(), *object.Definition));
}

// What stands there goes first.
static bool MakeRoom(DrawnObject& occupant) {
    const Board::MetaCellSearch search{.width = occupant.Definition->WidthInTiles,
                                       .height = occupant.Definition->HeightInTiles,
                                       .allowSticky = false};
    // If the search comes back empty, Move returns false and the occupant stays where it is.
    return Move(occupant, Board::Instance()->GetMetaCellNear(occupant.m_metaCell, search));
}

static float Tap(DrawnObject& object) {
    if (object.Get<Component_WindCarried>()) { // a finger would hold it
        object.SwoopToFreeMetaCell();
        return 0.5f;
    }
    const bool isHarvest = object.Harvest_IsAvailable(AutonomyLevelID::UserDirected);
    // A harvest gets a double tap, and so does an object without taps left; the rest get a single
    // one. The result is the pause that Do makes: 2 seconds for a harvest, else 0.5.
    if (isHarvest || object.m_tapsLeft < 1)
        object.DoubleTapped();
    else
        object.Tapped();
    return isHarvest ? 2 : 0.5f;
}

static void LogAction(const ActionData& action) {
    engine::Log::Info("[Automation] " + action.MoveObject->ToString() +
                      (action.MoveTarget ? " to " + action.MoveTarget->ToString() : " is tapped"));
}

// Such an occupant is a partner for the merge, so Do must not push it out of the way.
static bool Merges(const DrawnObject& object, const DrawnObject& other) {
    return &other != &object &&
           (other.Definition == object.Definition || object.IsValidInputCategoryMatch(other));
}

// Ends when its effect can be seen.
static Routine Do(ActionData action) {
    // The action is passed by value, so it lives in the coroutine across its waits. The object may
    // be gone after a wait: this reference serves only up to the first one, and later steps ask
    // the Ref again.
    DrawnObject& object = *action.MoveObject;
    if (!action.MoveTarget) {
        const float pause = Tap(object);
        co_await Seconds{pause};
        co_return;
    }
    DrawnObject* occupant = action.MoveTarget->Occupant();
    const bool isInTheWay = occupant && !Merges(object, *occupant) && object.RequiresCellPlacement();
    if (isInTheWay && MakeRoom(*occupant)) co_await Seconds{0.5f}; // on full land they change places
    if (!action.MoveObject || !Move(*action.MoveObject, *action.MoveTarget)) co_return;
    co_await Seconds{0.8f};
    // From far off it takes longer. Sent elsewhere on its way, it would never arrive.
    while (action.MoveObject && action.MoveObject->State() == MatchStateID::SwoopingToCell)
        co_await engine::NextFrame{};
}

static Routine Play() {
    Choice choice;
    for (;;) {
        // A frame passes before each round, and the level is then looked up anew, since it may
        // have ended during the last action.
        co_await engine::NextFrame{};
        const Level* level = Game::CurrentLevel();
        if (!level || level->State() != LevelStateID::Playing) {
            engine::Log::Warning("[Automation] Level is not active. Stop playing.");
            co_return;
        }
        if (VictoryWaits()) { // it doesn't stay for stars
            PopupManager::CloseAll();
            Game::Instance()->LevelCompleted();
            co_return;
        }
        if (Game::IsSimulationPaused()) {
            co_await Seconds{1};
            continue;
        }
        const PossibleAction action = choice.Next();
        if (!action) {
            constexpr float k_pause = 1.5f;
            // Added before the wait, so SecondsWithoutAction gives 1.5 as soon as one round fails
            // and 4.5 at the third in a row. Rounds spent in a paused simulation don't count.
            s_withoutAction += k_pause;
            co_await Seconds{k_pause};
            continue;
        }
        s_withoutAction = 0;
        if (AutoMergeUtility::AutoPlayLogging) LogAction(*action);
        co_await Do(*action);
    }
}

static const DebugCommand s_autoPlay("AutoMergeUtility: AutoPlayLevel",
                                     [](const std::string&) { AutoMergeUtility::AutoPlayLevel(); });
static const DebugCommand s_stopAutoPlay("AutoMergeUtility: StopAutoPlay",
                                         [](const std::string&) { AutoMergeUtility::StopAutoPlay(); });
static const DebugCommand s_autoPlayLogging("AutoMergeUtility: AutoPlayLogging", [](const std::string&) {
    AutoMergeUtility::AutoPlayLogging = !AutoMergeUtility::AutoPlayLogging;
});
// Only logs what a new Choice, without a history, would do on the present board; nothing is moved.
static const DebugCommand s_findMerge("AutoMergeUtility: FindMergeOrHarvest", [](const std::string&) {
    if (const PossibleAction action = Choice().Next()) LogAction(*action);
});

bool AutoMergeUtility::IsPlaying() {
    return s_playing.IsRunning();
}
float AutoMergeUtility::SecondsWithoutAction() {
    return s_withoutAction;
}
// A second call during a play does nothing. It would overwrite the only handle, and StopAutoPlay
// could no longer reach the first play.
void AutoMergeUtility::AutoPlayLevel() {
    if (IsPlaying()) return;
    s_withoutAction = 0;
    engine::Log::Warning("[Automation] Start playing.");
    s_playing = engine::Routines::StartPersistent(Play());
}
void AutoMergeUtility::StopAutoPlay() {
    if (!IsPlaying()) return;
    engine::Log::Warning("[Automation] Stop playing.");
    engine::Routines::Stop(s_playing);
}

} // namespace game
