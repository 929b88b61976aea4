#pragma once

#include "engine/base/Log.h"
#include "framework/logging/ErrorReporting.h"
#include "save/engine/VGSyncObject.h"

namespace game {

// What `read` gives for a save. A value that can't be read costs no other: `mend` takes it out of the
// document, or answers false when the rest is worth nothing without it. Then this throws the SaveError.
template <class Read, class Mend>
auto ReadWithoutDamage(const std::string& file, VGSyncObject document, Read read, Mend mend) {
    constexpr int k_mostDamaged = 100;
    for (int damaged = 0;; ++damaged) {
        try {
            return read(document);
        } catch (const SaveError& error) {
            if (damaged == k_mostDamaged) throw;
            engine::Log::Error("Left out of the save " + file + ": " + error.what());
            if (!mend(document, error.place)) throw;
            ErrorReporting::RecordException(error);
        }
    }
}

} // namespace game
