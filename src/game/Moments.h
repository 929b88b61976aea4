#pragma once

#include "engine/base/Enum.h"

#include <vector>

namespace game {

// The points at which many have something to do, each in its turn. Who they are stands in
// assembly/Moments.cpp.
ENUM(MomentID, int, Frame, FrameOfPlay, EnteredCamp, EnteredDragonHouse, EnteredWorldMap, Leaving, Paused,
     Resumed, Ending)

// Tells everybody on a moment's list. An error of one is logged and stops nobody else.
class Moments {
public:
    struct Task {
        const char* what;
        void (*run)();
    };
    Moments(MomentID moment, std::vector<Task> tasks);

    static void Run(MomentID moment);
};

} // namespace game
