/*
 * Gives some merges a second copy of what they made, offered in a glass case. A hook runs after a
 * merge and checks the area, the chance and the room on the board. If all agree, a case of the
 * right size starts at the new object and moves to a free cell, and the case's own component does
 * the rest.
 */
#include "features/dupes/VGProgressionDupeController.h"

#include "board/behaviours/LootBundle.h"
#include "board/grid/Board.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "features/dupes/ProgressionDupe.h"
#include "game/Game.h"

namespace game {

static const bool s_afterMerges =
    (BoardHooks::Merged() += [](DrawnObject& made) { VGProgressionDupeController::TryCreateCase(made); }, true);

bool VGProgressionDupeController::AreDupesAllowed() {
    return Game::InAnEventArea() || Game::InAHomeArea() || Game::InADragonHouseArea();
}

static bool ShouldDupe(const MatchObjectDefinition& kind) {
    const bool event = Game::InAnEventArea();
    return kind.HasDupeChance(event) && Globals::Chance(kind.GetDupeChance(event));
}

void VGProgressionDupeController::TryCreateCase(const DrawnObject& created) {
    const MatchObjectDefinition& kind = *created.Definition;
    // The chance is rolled only where cases are allowed, and a roll won on a full board is lost,
    // not kept for later.
    if (!AreDupesAllowed() || !ShouldDupe(kind) || Board::Instance()->BoardTooFullFor(kind)) return;
    DrawnObject* dupeCase =
        DrawnObject::CreateAtPointAndSwoopToFreeCell(ProgressionDupe::GetPrefabForWidthAndHeight(kind, false),
                                                     created.DrawnCenter().XY(), ItemSource::Untracked);
    // The case sells the first thing in its bundle, so without this it would have no icon and no
    // price.
    if (dupeCase) dupeCase->CustomLootBundle().AddLoot(kind.PrefabName, ItemSource::Untracked);
}

} // namespace game
