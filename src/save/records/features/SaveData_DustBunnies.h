#pragma once

#include "engine/base/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct SaveData_DustBunnyItem {
    std::uint64_t objectId = 0; // the object behind which it hides
    std::string bunny;
    int dust = 0;
    bool isHidden = false;
    std::string levelId;

    FIELDS_NAMED(SaveData_DustBunnyItem, (objectId, "0"), (bunny, "1"), (dust, "2"), (isHidden, "3"),
                 (levelId, "4"))
};

struct SaveData_DustBunnies {
    std::uint64_t m_timestamp = 0; // since when new ones are awaited, Unix seconds; 0: never yet
    std::vector<SaveData_DustBunnyItem> o_bunniesData;

    FIELDS_NAMED(SaveData_DustBunnies, (m_timestamp, "0"), (o_bunniesData, "1"))

    int GetVisibleBunniesCount() const;
    int GetBunniesCountForGUID(std::uint64_t guid, bool visibleOnly = true) const;
    bool IsWaitingDustBunniesRespawn() const { return GetVisibleBunniesCount() == 0; }
    std::int64_t GetDustBunniesElapsedTime() const;
    // When they come so many seconds after the last was found. Negative: they should be there.
    std::int64_t GetSecondsUntilNextSpawn(std::int64_t secondsBetween) const {
        return secondsBetween - GetDustBunniesElapsedTime();
    }
};

} // namespace game
