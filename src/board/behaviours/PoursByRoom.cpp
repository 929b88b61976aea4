/*
 * Prepares what a tap will give according to the free land, so that more room means loot of a
 * higher level. Each tick turns the count of free tiles into a number of levels. When that number
 * changes, or the stored loot no longer agrees with it, the matching child picture is shown and a
 * batch is rolled from the tap behavior, raised and stored in the object's custom bundle. The roll
 * happens ahead of the tap and stays until one of those conditions comes up again.
 */
#include "board/behaviours/PoursByRoom.h"

#include "board/behaviours/LootBundle.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "board/touch/MasterObjectMover.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

#include <algorithm>
#include <utility>

namespace game {

REGISTER_COMPONENT(PoursByRoom)

static int FreeTiles() {
    const Board* board = Board::Instance();
    return board ? int(std::ranges::count_if(board->EmptyLivingCells(),
                                             [](const Cell* cell) { return !cell->IsLockedKeyhole(); }))
                 : 0;
}

// Climbs by the default output of each merge recipe. A kind without a recipe uses up the remaining
// steps unchanged, so the top of a chain stays as it is.
static std::string Raised(std::string kind, int levels) {
    for (; levels > 0; --levels)
        if (const MatchObjectDefinition* lower = MatchObjectDefinition::Find(kind);
            lower && lower->MatchRecipe)
            kind = lower->MatchRecipe->DefaultOutput();
    return kind;
}

void PoursByRoom::Tick() {
    auto* thing = Owner()->GetInParents<DrawnObject>();
    if (!thing || !thing->Definition->TapBehavior) return;
    const auto& pictures = Owner()->Children();
    // With 8 tiles per level, 20 free tiles give 20 / 8 = 2 levels; 40 would give 5, but three
    // pictures cap that at 3. An icon stays at 0.
    const int higher = thing->IsIcon ? 0 : std::min(FreeTiles() / TilesPerLevel, int(pictures.size()));
    LootBundle& inside = thing->CustomLootBundle();
    // The second test notices a bundle that was emptied while the level stayed the same, and lets
    // it be filled again.
    if (higher == m_higher && inside.HasLoot() == (higher > 0)) return;
    // The first pass, with -1 still stored, goes on even during a drag, so that the pictures start
    // out right.
    if (m_higher >= 0 && MasterObjectMover::IsDraggingObject())
        return; // the tile that it left may be its own
    for (int level = 1; const auto& picture : pictures) picture->SetActive(level++ == higher);
    if (std::exchange(m_higher, higher) < higher) engine::Tween::PunchScale(Owner(), {0.2f, 0.2f}, 0.5f);
    // Old loot goes before the return below, or a crowded board would still give the raised batch.
    inside = {};
    if (higher == 0) return; // it gives what it always gives
    for (const std::string& kind : thing->Definition->TapBehavior->RollLoot())
        inside.AddLoot(Raised(kind, higher), thing->Source());
}

} // namespace game
