/*
 * Keeps the running merge chains in one map, keyed by the GUID of the object whose merge began
 * each chain. Every merge raises its chain's count, and each output that could merge again is put
 * on that chain's list. Objects leave the list when they retire or fail to chain, and a failure
 * that empties it ends the chain, with a celebration from two merges up. A merge has to be counted
 * before its outputs are listed, and its leader retired after them.
 */
#include "board/objects/merge/ChainMatchInfo.h"

#include "board/objects/BoardHooks.h"
#include "board/objects/BoardObjects.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "presentation/FloatingText.h"
#include "sound/AudioManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_map>

namespace game {

static std::unordered_map<std::uint64_t, ChainMatchInfo>& Chains() {
    return BoardObjects::Here().mergeChains;
}

// An object that no merge made has originator 0, so its own GUID becomes the key. Finale works out
// the same key for the outputs, and the two must agree.
static std::uint64_t ChainOf(const DrawnObject& leader) {
    return leader.MatchChainOriginatorGuid != 0 ? leader.MatchChainOriginatorGuid : leader.GUID();
}

void ChainMatchInfo::MasterCreatedAMatch(const DrawnObject& leader) {
    ChainMatchInfo& chain = Chains()[ChainOf(leader)];
    // The lookup above creates the entry on the first merge, so a count of 0 marks a new chain.
    if (chain.m_chainCount == 0) chain.m_originatorPrefabName = leader.Definition->PrefabName;
    chain.m_mostRecentMatchLeaderPosition = leader.Position2D();
    ++chain.m_chainCount;
}

void ChainMatchInfo::MatchOutputCreated(DrawnObject& output) {
    if (output.Definition->Matchable())
        Chains()[output.MatchChainOriginatorGuid].m_activePotentialMatchers.push_back(&output);
}

void ChainMatchInfo::MatchLeaderRetired(const DrawnObject& leader) {
    const auto chain = Chains().find(leader.MatchChainOriginatorGuid);
    if (chain != Chains().end()) chain->second.Remove(leader);
}

void ChainMatchInfo::PrintRunningChains() {
    for (const auto& [guid, chain] : Chains()) {
        Globals::LogEngineMessage(fmt::format(">>> Remaining Match Chain Info for originator: {} ({})",
                                              chain.m_originatorPrefabName,
                                              chain.m_activePotentialMatchers.size()));
        for (const auto& object : chain.m_activePotentialMatchers)
            if (object) Globals::LogEngineMessage(object->ToString());
    }
}

void ChainMatchInfo::ObjectFailedToChain(DrawnObject& object) {
    // The link is cleared first, so a second call for the same object no longer reaches the chain.
    const std::uint64_t originator = std::exchange(object.MatchChainOriginatorGuid, 0);
    const auto found = Chains().find(originator);
    if (found == Chains().end()) return;
    found->second.Remove(object);
    if (!found->second.m_activePotentialMatchers.empty()) return;
    // Moved out and erased before anything is told, so RunningChains() no longer counts this chain
    // when the hook runs.
    const ChainMatchInfo ended = std::move(found->second);
    Chains().erase(found);
    if (DebugSwitches::PrintMatchChains)
        Globals::LogEngineMessage(fmt::format("[{}] Match Chain Length from Originator [{}] for guid: {}",
                                              ended.m_chainCount, ended.m_originatorPrefabName, originator));
    if (DebugSwitches::CheckErrors_ThisIsASlowOperation) PrintRunningChains();
    ended.ChainEndCelebration();
    if (ended.m_chainCount >= 2) BoardHooks::ChainEnded()(ended.m_chainCount);
}

void ChainMatchInfo::Remove(const DrawnObject& object) {
    // Also sweeps out references whose object is gone, which would otherwise keep the list from
    // becoming empty.
    std::erase_if(m_activePotentialMatchers,
                  [&](const auto& other) { return !other || other.Get() == &object; });
}

void ChainMatchInfo::ChainEndCelebration() const {
    constexpr int k_lastRow = 8;
    if (m_chainCount < 2) return;
    const char variant = "ABC"[Globals::RandomInt(0, 2)];
    // The text row stops at 8 while the number doesn't: a chain of 11 uses a Combo_8 text but
    // still passes 11.
    FloatingText::CreateChainText(fmt::format("Misc/Combo_{}{}", std::min(m_chainCount, k_lastRow), variant),
                                  m_chainCount, engine::Vec3(m_mostRecentMatchLeaderPosition, -2));
}

int ChainMatchInfo::RunningChains() {
    return int(Chains().size());
}

} // namespace game
