#pragma once

#include "engine/base/Log.h"

// Marks what isn't built yet; says so in the log once. `grep -rn 'PENDING(' src` lists what is left.
#define PENDING(what)                                                                                          \
    do {                                                                                                       \
        static const bool said = (::engine::Log::Warning("Not built yet: " what), true);                       \
        (void)said;                                                                                            \
    } while (false)
