/*
 * Draws random values from ranges through the random functions of Globals and writes ranges as
 * text for logs and readers.
 */
#include "data/Range.h"

#include "data/Globals.h"
#include "engine/base/TextFormat.h"

namespace game {

int RangeI::Random() const {
    return Globals::RandomInt(Min, Max);
}
std::string RangeI::ToString() const {
    return engine::FormatText("RangeI: [{0}, {1}]", Min, Max);
}
std::string RangeI::ToReadableString() const {
    // Equal ends shrink to one number, so 5 and 5 give "5".
    return Min == Max ? std::to_string(Min) : engine::FormatText("{0}-{1}", Min, Max);
}

float RangeF::Random() const {
    return Globals::Random(Min, Max);
}
std::string RangeF::ToString() const {
    return engine::FormatText("RangeF: ({0}, {1})", Min, Max);
}

} // namespace game
