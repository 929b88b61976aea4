#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Ref.h"

#include <optional>
#include <vector>

namespace game {

class Cell;
class DrawnObject;
class MatchObjectDefinition;

// What the bot may do next.
struct ActionData {
    engine::Ref<DrawnObject> MoveObject; // that is moved, or tapped
    Cell* MoveTarget = nullptr;          // none: it is tapped
};
using PossibleAction = std::optional<ActionData>;

ENUM(ActionType, int,
     None = 0, // nothing was found
     Merge,    // a third one joins two others
     Harvest,  // a dragon is sent
     Tap,
     Pair,    // one moves beside its like
     Floater, // something in the air is caught, or a cloud opened
     Keyhole) // a key comes to its place

// All of a kind, those on dead land by themselves.
struct MergeCandidateGroup {
    const MatchObjectDefinition* Definition = nullptr;
    std::vector<DrawnObject*> Alive, Dead;
};

namespace AutoPlayActions {

std::vector<MergeCandidateGroup> FindAllMergeableGroups(); // the lowest levels first
PossibleAction FindBestMergeInLevel(const std::vector<MergeCandidateGroup>& groups);
PossibleAction FindBestPairInLevel(const std::vector<MergeCandidateGroup>& groups);
PossibleAction FindKeyholeMergeInLevel();
PossibleAction FindBestHarvestInLevel(bool allowHarvest, bool allowTap, bool allowPair);
PossibleAction FindBestFloaterInLevel();

} // namespace AutoPlayActions
} // namespace game
