#include "levels/fog/LostKeys.h"

#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/WindLoot.h"

#include <cmath>
#include <map>

namespace game {

// How many merges lead from one kind to the key; less than one: none does.
static int MergesUntil(const MatchObjectDefinition& key, const MatchObjectDefinition& kind) {
    const auto stepsFrom = [&](const MatchObjectDefinition* start) {
        const bool isAkin = start && start->HasChain && start->m_locKey_Chain == key.m_locKey_Chain;
        return isAkin ? key.ChainPosition - start->ChainPosition : -1;
    };
    const int steps = stepsFrom(&kind);
    if (steps > 0 || !kind.MatchRecipe) return steps;
    return stepsFrom(MatchObjectDefinition::Find(kind.MatchRecipe->DefaultOutput())) + 1;
}

// How much of the key it is: three of a level make one of the next.
static float ShareOf(const MatchObjectDefinition& key, const MatchObjectDefinition& kind) {
    const int merges = &kind == &key ? 0 : MergesUntil(key, kind);
    return &kind == &key || merges > 0 ? std::pow(3.f, -float(merges)) : 0;
}

// What taps can still bring out of it.
static float StillInside(const DrawnObject& object, const MatchObjectDefinition& key) {
    const auto& taps = object.Definition->TapBehavior;
    if (!taps || object.m_tapsLeft < 1) return 0;
    float perThing = 0;
    for (const LootInfoItem& loot : taps->GetLootInfo())
        perThing += loot.Probability * ShareOf(key, *loot.Reward);
    return perThing * float(object.m_tapsLeft * taps->LootCount().Min);
}

// Three of a level make one of the next. Of those that others join, one of the three is enough.
static bool CanStillBeMade(const MatchObjectDefinition& key) {
    float made = 0;
    std::map<CategoryID, int> joining; // that nobody has counted yet
    for (const DrawnObject* object : DrawnObject::All()) {
        const MatchObjectDefinition* kind = object->Definition;
        if (!kind || object->State() == MatchStateID::Keyhole) continue;
        if (kind == &key) return true;
        made += StillInside(*object, key);
        const int merges = MergesUntil(key, *kind);
        if (merges < 1) continue;
        if (kind->Event_AdjacentTileRestored && Board::Instance()->HasDeadCells()) return true; // it grows
        float share = std::pow(3.f, -float(merges));
        if (kind->MatchRecipe && kind->MatchRecipe->HasInputCategory()) {
            const CategoryID others = kind->MatchRecipe->InputCategory();
            int& left =
                joining.try_emplace(others, int(DrawnObject::ObjectsOfCategory(others).size())).first->second;
            share = left >= 3 ? share * 3 : 0;
            left -= 3;
        }
        made += share;
    }
    return made > 0.99f;
}

static const MatchObjectDefinition* FindLostKey() {
    for (const Cell* cell : Board::Instance()->AllCells())
        if (cell->IsLockedKeyhole() && !cell->Dead() && cell->KeyObjectDefinition &&
            !CanStillBeMade(*cell->KeyObjectDefinition))
            return cell->KeyObjectDefinition;
    return nullptr;
}

engine::Routine BringLostKeys() {
    constexpr float k_secondsBetweenLooks = 8, k_speed = 0.8f;
    constexpr int k_looks = 4; // a wasted key costs time, or wasting it would be a shortcut
    for (int lost = 0;;) {
        co_await engine::Seconds{k_secondsBetweenLooks};
        if (Game::IsSimulationPaused()) continue;
        const MatchObjectDefinition* key = FindLostKey();
        lost = key ? lost + 1 : 0;
        if (lost < k_looks) continue;
        lost = 0;
        if (DrawnObject* another = DrawnObject::Create(key->PrefabName, ItemSource::Untracked))
            another->Owner()->Add<Component_WindCarried>()->Init(k_speed);
    }
}

} // namespace game
