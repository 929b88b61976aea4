#pragma once

#include "save/records/SaveData_InnerMetrics.h"

namespace game {

// What the player has done over all sessions: others choose their offers by it.
class InnerMetrics {
public:
    // To be read and changed by everyone.
    static SaveData_InnerMetrics& Data() {
        static SaveData_InnerMetrics s_metrics;
        return s_metrics;
    }
};

} // namespace game
