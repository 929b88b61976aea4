#pragma once

#include "engine/base/Math.h"

namespace game {

class MatchObjectDefinition;

engine::Color ShelfColorOf(const MatchObjectDefinition& kind); // behind its picture; by rarity
void ShowThingInfo(const MatchObjectDefinition& kind);         // where it is sold with others

} // namespace game
