#pragma once

#include "engine/json/Json.h"

#include <string>

// The wishing well of an event: what a player has paid, and what he is to merge.
namespace platform::Wishes {

struct Wish {
    std::string goal;
    std::int64_t until = 0; // Unix seconds; 0: there was none yet
    std::int64_t paid = 0;  // coins towards the next one
};
struct Payment {
    std::string chosen;     // the goal that the player picked; "": the well picks
    std::int64_t coins = 0; // with neither, gems were paid
};
// Whether another wish begins.
bool Pay(Wish& wish, const Payment& payment, const engine::Json& well, std::int64_t healedLand,
         std::int64_t score, std::int64_t now);

// One that the game granted before its first score came. It can't last longer than any other.
void Adopt(Wish& wish, const Wish& told, const engine::Json& well, std::int64_t now);

} // namespace platform::Wishes
