#pragma once

#include "engine/object/Ref.h"

#include <vector>

namespace game {

class DrawnObject;
struct MatchTally;

// Ends a merge whose inputs have come together: destroys them, and makes what the recipe gives for them where
// the leader stands. False, and nothing changes, when the recipe gives nothing that exists.
bool FinishMatch(DrawnObject& leader, const std::vector<engine::Ref<DrawnObject>>& partners,
                 const MatchTally& tally);

} // namespace game
