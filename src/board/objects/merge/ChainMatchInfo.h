#pragma once

#include "engine/base/Math.h"
#include "engine/object/Ref.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;

// A chain of merges: one that the player began, and those that its outputs go on to make. It ends, and is
// celebrated, when nothing that it made can merge any more.
class ChainMatchInfo {
public:
    static void MasterCreatedAMatch(const DrawnObject& leader);
    static void MatchOutputCreated(DrawnObject& output); // may go on with the chain
    // The leader of a chain merge is done, and its outputs are known.
    static void MatchLeaderRetired(const DrawnObject& leader);
    // It rests without merging, went into another's merge, or is gone.
    static void ObjectFailedToChain(DrawnObject& object);

    static int RunningChains();

private:
    static void PrintRunningChains(); // for developers
    void Remove(const DrawnObject& object);
    void ChainEndCelebration() const;

    std::string m_originatorPrefabName;
    engine::Vec2 m_mostRecentMatchLeaderPosition;
    int m_chainCount = 0; // merges so far
    std::vector<engine::Ref<DrawnObject>> m_activePotentialMatchers;
};

} // namespace game
