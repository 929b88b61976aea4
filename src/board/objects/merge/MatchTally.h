#pragma once

namespace game {

// What a merge of so many objects makes: three give one set of outputs, five give two.
struct MatchTally {
    int inputs = 0;
    int extraSets = 0; // besides the first
    int bonusSets = 0; // for groups of five
    int leftovers = 0; // inputs that stay as they were

    static MatchTally Of(int inputs);
    int Consumed() const { return inputs - leftovers; }
};

} // namespace game
