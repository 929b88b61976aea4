#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Promise.h"
#include "engine/object/Routine.h"

// Where the game asks whether it may follow the player through other programs. Systems that don't want to be
// asked count as a yes: then nothing is shown, and all goes on at once.
namespace game::TrackingConsent {

ENUM(Occasion, int, Regular = 0, Retention, Cloud)

// Settled when the player has answered, whatever it was. Who refused before isn't asked.
engine::Promise<> Ask(Occasion occasion);
engine::Routine AskAfterFirstDay(); // once in an installation

} // namespace game::TrackingConsent
