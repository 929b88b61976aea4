/*
 * Keeps the progress of one goal: how often it was done, whether it is completed and whether it
 * was viewed.
 */
#pragma once

#include "engine/base/Fields.h"

#include <string>

namespace game {

struct SaveData_Goal {
    static constexpr int k_binaryFormat = 2;

    std::string m_localID;
    int m_timesDoneSoFar = 0;
    bool m_completed = false, m_everViewed = false;

    FIELDS_NAMED(SaveData_Goal, (m_localID, "0"), (m_timesDoneSoFar, "1"), (m_completed, "2"),
                 (m_everViewed, "3"))
};

} // namespace game
