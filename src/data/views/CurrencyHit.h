#pragma once

#include "data/currencies/CurrencyID.h"

namespace engine {
class Object;
}

namespace game {

// A currency's icon jumps, sparkles and sounds: its amount has changed.
void PlayCurrencyHit(engine::Object* icon, CurrencyID currency);

} // namespace game
