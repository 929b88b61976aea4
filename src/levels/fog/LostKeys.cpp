#include "levels/fog/LostKeys.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "levels/WindLoot.h"

#include <cmath>

namespace game {

// Three of a level make one of the next.
static bool CanStillBeMade(const MatchObjectDefinition& key) {
    float made = 0;
    for (const DrawnObject* object : DrawnObject::All()) {
        const MatchObjectDefinition* kind = object->Definition;
        if (!kind || object->State() == MatchStateID::Keyhole) continue;
        if (kind == &key) return true;
        const int steps = key.ChainPosition - kind->ChainPosition;
        if (kind->HasChain && kind->m_locKey_Chain == key.m_locKey_Chain && steps > 0)
            made += std::pow(3.f, -float(steps));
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
    for (;;) {
        co_await engine::Seconds{k_secondsBetweenLooks};
        const MatchObjectDefinition* key = Game::IsSimulationPaused() ? nullptr : FindLostKey();
        DrawnObject* another = key ? DrawnObject::Create(key->PrefabName, ItemSource::Untracked) : nullptr;
        if (another) another->Owner()->Add<Component_WindCarried>()->Init(k_speed);
    }
}

} // namespace game
