/*
 * Keeps the dictionaries of chains and chain sets and answers questions about them. AddToChain
 * puts each kind into the slot of its position, and the lookups then find a chain by its id and
 * read its slots. Positions count from 1 but slots from 0. Chains only point to their kinds and
 * don't own them, so the definitions must outlive them.
 */
#include "board/objects/discovery/DiscoveryChain.h"

#include "board/objects/discovery/ChainSetDefinition.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

DiscoveryChain::Chains& DiscoveryChain::DiscoveryChains() {
    // Made on the first call, so code that runs during static initialisation can use it too.
    static Chains chains{"Discovery Chains", "DiscoveryChain"};
    return chains;
}
UberDictionary<std::string, std::shared_ptr<ChainSetDefinition>>& DiscoveryChain::DiscoveryChainSets() {
    static UberDictionary<std::string, std::shared_ptr<ChainSetDefinition>> sets{"Discovery Chain Sets",
                                                                                 "DiscoveryChain"};
    return sets;
}

DiscoveryChain* DiscoveryChain::AddToChain(MatchObjectDefinition& definition) {
    if (!definition.HasChain) return nullptr;
    const int position = definition.ChainPosition;
    const std::string& id = definition.m_locKey_Chain;
    // Reports the reason and gives null, so that each check below can refuse in one return.
    const auto refuse = [&](const std::string& why) {
        GuiManager::ErrorMessage(definition.PrefabName + " belongs to no discovery chain: " + why);
        return nullptr;
    };
    // Keeps the index position - 1 within 0 to 17.
    if (position < 1 || position > k_MAX_CHAIN_PLANNED_FOR)
        return refuse("its Chain_Order is " + std::to_string(position));

    std::unique_ptr<DiscoveryChain>* chain = DiscoveryChains().Find(id);
    if (!chain) {
        // Level 1 must therefore be added before the other levels of its chain.
        if (position != 1) return refuse("\"" + id + "\" has no level 1 before it");
        chain = &DiscoveryChains().Add(id, std::make_unique<DiscoveryChain>(id));
    }
    // A reference to the slot itself, so that the assignment below fills the chain. In a chain
    // just made the slot is empty, so the kind that made it can't be refused here.
    MatchObjectDefinition*& place = (*chain)->Chain[position - 1];
    if (place) {
        GuiManager::ErrorMessage(
            "An object wants to have the same position in a discovery chain as another object: " +
            definition.PrefabName + ". Fix this error in Object Definition data!");
        return nullptr;
    }
    place = &definition;
    // Counts filled slots, not the highest position: levels 1, 2 and 4 give 3.
    ++(*chain)->ChainSize;
    return chain->get();
}

MatchObjectDefinition* DiscoveryChain::GetNextAfter(const MatchObjectDefinition& definition) const {
    // The position counted from 1 is also the index of the follower counted from 0: level 3 is in
    // slot 2 and level 4 in slot 3. Level 18 has no slot after it, and a gap gives null as well.
    const int next = definition.ChainPosition;
    return next >= 1 && next < k_MAX_CHAIN_PLANNED_FOR ? Chain[next] : nullptr;
}

MatchObjectDefinition* DiscoveryChain::GetChainSiblingAtIndex(const MatchObjectDefinition* definition,
                                                              int chainOrder1Based) {
    // No definition or an unknown chain gives null quietly, and so does a gap. Only a level
    // outside 1 to 18 is reported.
    const auto* chain = definition ? DiscoveryChains().Find(definition->m_locKey_Chain) : nullptr;
    if (!chain) return nullptr;
    if (chainOrder1Based < 1 || chainOrder1Based > k_MAX_CHAIN_PLANNED_FOR) {
        GuiManager::ErrorMessage("There is no level " + std::to_string(chainOrder1Based) +
                                 " in chain: " + definition->m_locKey_Chain + " " + definition->ChainName());
        return nullptr;
    }
    return (*chain)->Chain[chainOrder1Based - 1];
}

// An unknown chain counts as no. Gaps are skipped before the test, which can therefore take a
// reference.
template <class Test> static bool AnyInChain(const std::string& chainId, Test test) {
    const auto* chain = DiscoveryChain::DiscoveryChains().Find(chainId);
    return chain &&
           std::ranges::any_of((*chain)->Chain, [&](const auto* kind) { return kind && test(*kind); });
}

bool DiscoveryChain::IsDiscoveredBreed(const std::string& chainId) {
    return AnyInChain(chainId, [](const MatchObjectDefinition& kind) {
        return kind.DiscoveryState() == DiscoveryItemStateID::JustDiscoveredAndUnlockable ||
               (!kind.IsEgg && kind.DiscoveryState() == DiscoveryItemStateID::Discovered);
    });
}
bool DiscoveryChain::HasDiscoveredChain(const std::string& chainId) {
    return AnyInChain(chainId, [](const MatchObjectDefinition& kind) {
        // Relies on the order of the enum's values: this state and those above it count, for eggs
        // too.
        return kind.DiscoveryState() >= DiscoveryItemStateID::JustDiscoveredAndUnlockable;
    });
}

std::vector<ChainSetDefinition*> DiscoveryChain::FindChainSetsWithTag(const std::string& tag) {
    std::vector<ChainSetDefinition*> found;
    for (const auto& [id, set] : DiscoveryChainSets())
        if (std::ranges::find(set->Tags, tag) != set->Tags.end()) found.push_back(set.get());
    return found;
}
std::vector<DiscoveryChain*> DiscoveryChain::FindChainsWithSet(const ChainSetDefinition* set) {
    std::vector<DiscoveryChain*> found;
    for (const auto& [id, chain] : DiscoveryChains())
        if (chain->ChainSet == set) found.push_back(chain.get());
    return found;
}

} // namespace game
