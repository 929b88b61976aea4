#pragma once

#include "engine/base/Errors.h"

namespace game {

struct VGLiveEventResponse;

// It names things that this game doesn't have.
struct MissingKind : engine::Error {
    using Error::Error;
};

// A live event comes from a server: its names become files, its numbers objects and gems. Throws an Error
// that says what in it can't be played, before anything is done with it. Only overrides to things that this
// game lacks are left out of it: all else can be played without them.
void CheckLiveEvent(VGLiveEventResponse& event);

} // namespace game
