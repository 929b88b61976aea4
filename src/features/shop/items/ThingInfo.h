#pragma once

#include "engine/base/Math.h"

namespace game {

class MatchObjectDefinition;
class TimeLeft;
struct SeasonalOffer;

engine::Color ShelfColorOf(const MatchObjectDefinition& kind); // behind its picture; by rarity
void ShowThingInfo(const MatchObjectDefinition& kind);         // where it is sold with others

// On a card, which shows it again as time goes by: whole days, then hours and minutes, then minutes.
void ShowOfferTime(TimeLeft* clock, const SeasonalOffer* offer);

} // namespace game
