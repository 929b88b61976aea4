// Every few seconds some objects on the board of a wishing well glow: merged, they serve the wish.
#include "features/events/well/DenEventHints.h"
#include "board/GameActionHandler.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Routine.h"
#include "engine/object/Template.h"
#include "features/events/VGEventManager.h"
#include "features/events/well/VGEventWishingWell.h"
#include "presentation/HintManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(DenEventHintcontroller)

static engine::Ref<DenEventHintcontroller> s_denHints;
// Any merge counts, whether or not it fitted the wish.
static void ClearHintsAfterMerge(GameActionTypeID action, DrawnObject*, int) {
    if (action == GameActionTypeID::Match && s_denHints) s_denHints->ResetHints();
}
static const bool s_mergesClearHints = (GameActionHandler::OnAction() += ClearHintsAfterMerge, true);

void DenEventHintcontroller::OnEnabled() {
    s_denHints = this;
    StartRoutine(HintSequence());
}
void DenEventHintcontroller::OnDisabled() {
    RemoveAllEffects();
}

// Starting the routine anew makes the delay count from the last merge. With 8 seconds, merges at 0
// and 5 put the next glow at 13 at the earliest.
void DenEventHintcontroller::ResetHints() {
    StopAllRoutines();
    RemoveAllEffects();
    StartRoutine(HintSequence());
}
void DenEventHintcontroller::RemoveAllEffects() {
    // The list is emptied before the first effect is destroyed, and effects that went with their
    // object are skipped.
    for (const engine::Ref<engine::Object>& effect : std::exchange(m_activeEffects, {}))
        if (effect) engine::Destroy(effect.Get());
}

// Keeps m_wish current for HintSequence, and null while hints are off or the event can't be
// played. GoalPtrs are compared by address, so a change to another goal removes the old glow at
// once instead of after the delay.
void DenEventHintcontroller::Tick() {
    const VGEventWishingWell::GoalPtr wish =
        HintManager::GetDenHintsActive() && VGEventManager::IsPlayerInEventLevelAndEventIsPlayable()
            ? VGEventWishingWell::ActiveGoal()
            : nullptr;
    if (std::exchange(m_wish, wish) != wish) RemoveAllEffects();
}

engine::Routine DenEventHintcontroller::HintSequence() {
    while (true) {
        co_await engine::Seconds{delay};
        std::erase_if(m_activeEffects, [](const auto& effect) { return !effect; }); // gone with their things
        // A new group is chosen only when nothing glows any more. If some of the glowing things
        // vanish, the rest keep their glow and the group is not topped up.
        if (m_wish && m_activeEffects.empty()) ShowDenHints();
    }
}

// Picks one group of equal objects to merge. A chain, if the wish names one, decides alone;
// otherwise the category does. The level that the wish asks for plays no part.
DenEventHintcontroller::Group
DenEventHintcontroller::FindTargets(const VGEventWishingWell::GoalConfig& wish) {
    const VGGameActionParams& wanted = wish.ActionParams;
    // A wish that names neither would match every kind, so it gets no hints.
    if (wanted.Chain.empty() && wanted.Category == CategoryID::ANY) return {};
    std::vector<Group> groups;
    for (const auto& [name, kind] : MatchObjectDefinition::Definitions()) {
        const bool isWanted =
            wanted.Chain.empty() ? kind->HasCategory(wanted.Category) : kind->m_locKey_Chain == wanted.Chain;
        if (!isWanted || !kind->Matchable() || !kind->Draggable) continue;
        Group group = DrawnObject::ObjectsOfKind(*kind);
        // Dead objects go before the count: three of a kind with one dead are two, too few to
        // merge.
        std::erase_if(group, [](const DrawnObject* object) { return object->Dead(); });
        if (group.size() >= 3) groups.push_back(std::move(group));
    }
    const auto level = [](const Group& group) { return group.front()->Definition->ItemLevel; };
    // Sorted from low to high, so the search from the back finds the highest group of five or
    // more. With level 1 x3, level 2 x6, level 4 x5 and level 5 x3 it is level 4; without the two
    // larger groups it would be level 1.
    std::ranges::stable_sort(groups, {}, level);
    // Merging five brings most: the highest of these, else the lowest of all.
    const auto five =
        std::find_if(groups.rbegin(), groups.rend(), [](const Group& group) { return group.size() > 4; });
    return five != groups.rend() ? *five : groups.empty() ? Group() : groups.front();
}

// Needs a wish, which HintSequence has checked. With a maximum of 5, a group of 8 gets a glow on
// its first five. Each effect hangs on the root of its object and so disappears with it.
void DenEventHintcontroller::ShowDenHints() {
    for (DrawnObject* target : FindTargets(*m_wish)) {
        if (int(m_activeEffects.size()) >= maximumActiveHints) break;
        if (engine::Object* effect =
                engine::Template::CreateAt(effectPrefab, target->DrawnObjectPosition(), target->Root()))
            m_activeEffects.push_back(effect);
    }
}

} // namespace game
