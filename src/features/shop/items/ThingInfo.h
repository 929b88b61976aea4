#pragma once

#include "engine/base/Math.h"

namespace game {

class MatchObjectDefinition;
class TimeLeft;
struct SeasonalOffer;

engine::Color ShelfColorOf(const MatchObjectDefinition& kind); // behind its picture; by rarity
void ShowThingInfo(const MatchObjectDefinition& kind);         // where it is sold with others

// On a card.
void ShowOfferTime(TimeLeft* clock, const SeasonalOffer* offer);

} // namespace game
