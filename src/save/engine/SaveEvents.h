#pragma once

#include "engine/base/Event.h"
#include "save/engine/VGSyncAction.h"

namespace game {

// For whoever keeps a copy of the saves somewhere else.
struct SaveEvents {
    // These changes are about to be stored. What a listener adds is stored in the same step.
    static inline engine::Event<VGSyncAction&> Saving;
    // They were stored. The copy may follow now, or wait for the next save that says so.
    static inline engine::Event<bool> Saved;
    // All of them were replaced by those of another game. The player goes on from there.
    static inline engine::Event<> Replaced;
    // The save of that level goes, for its map has changed: who keeps something of it takes it now.
    static engine::Event<const std::string&>& DroppingLevel() {
        static engine::Event<const std::string&> dropping;
        return dropping;
    }
};

} // namespace game
