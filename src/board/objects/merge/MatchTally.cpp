#include "board/objects/merge/MatchTally.h"

namespace game {

MatchTally MatchTally::Of(int inputs) {
    MatchTally tally{.inputs = inputs, .extraSets = -1}; // the first set isn't an extra one
    while (inputs >= 3) {
        const bool fiveWouldWaste = inputs < 5 || inputs == 6 || inputs == 7 || inputs == 9;
        inputs -= fiveWouldWaste ? 3 : 5;
        ++tally.extraSets;
        if (!fiveWouldWaste) ++tally.bonusSets;
    }
    tally.leftovers = inputs;
    return tally;
}

} // namespace game
