#pragma once

#include "features/events/VGEventDefinition.h"

// What a live event brings along.
namespace game::EventContent {

// The small one, which ships with the game and runs as long as the main one. Null: there is none.
EventPtr LoadQuickEvent(const VGEventDefinition& main);
void AddShouts(const VGEventDefinition& event);
void Fetch(const EventPtr& event); // pictures and bundles, before the player sees its windows

} // namespace game::EventContent
