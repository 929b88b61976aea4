#pragma once

namespace game {

class MatchObjectDefinition;

// One line of a list of odds.
struct LootInfoItem {
    float Probability = 0; // 1: always
    const MatchObjectDefinition* Reward = nullptr;
};

} // namespace game
