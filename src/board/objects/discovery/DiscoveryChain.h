#pragma once

#include "data/containers/UberDictionary.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

namespace game {

class ChainSetDefinition;
class MatchObjectDefinition;

// The kinds of one merge chain in their order: flower 1, 2, 3 ..., or a breed from its egg on.
class DiscoveryChain {
public:
    static constexpr int k_MAX_CHAIN_PLANNED_FOR = 18;

    using Chains = UberDictionary<std::string, std::unique_ptr<DiscoveryChain>>;
    static Chains& DiscoveryChains(); // by the term of the chain's name
    static UberDictionary<std::string, std::shared_ptr<ChainSetDefinition>>& DiscoveryChainSets();

    explicit DiscoveryChain(std::string chainId) : ChainId(std::move(chainId)) {}

    // The kind's chain, made by its first level. Null, and a report, for a place that no chain can have, one
    // that is taken, or a chain without a first level: the kind then belongs to no chain.
    static DiscoveryChain* AddToChain(MatchObjectDefinition& definition);

    MatchObjectDefinition* GetNextAfter(const MatchObjectDefinition& definition) const; // null after the last
    static MatchObjectDefinition* GetChainSiblingAtIndex(const MatchObjectDefinition* definition,
                                                         int chainOrder1Based);

    // Whether the player knows more of the breed than its egg.
    static bool IsDiscoveredBreed(const std::string& chainId);
    static bool HasDiscoveredChain(const std::string& chainId);

    static std::vector<ChainSetDefinition*> FindChainSetsWithTag(const std::string& tag);
    // Of null: the chains that belong to no set.
    static std::vector<DiscoveryChain*> FindChainsWithSet(const ChainSetDefinition* set);

    std::array<MatchObjectDefinition*, k_MAX_CHAIN_PLANNED_FOR> Chain{}; // level 1 first; gaps are null
    int ChainSize = 0;
    std::string ChainId;
    ChainSetDefinition* ChainSet = nullptr;
};

} // namespace game
