#pragma once

#include "engine/base/Fields.h"
#include "engine/json/Json.h"
#include "framework/infra/VGJson.h"

#include <optional>
#include <string>

namespace game {

// What an experiment may say about energy (chalices). Absent values keep those of the tables.
struct ChaliceTestData {
    std::optional<int> chaliceCap, startingChaliceCount, chaliceRefreshDurationSeconds;
    ReadableMembers<std::string, int> chaliceCostByLevelId;
    FIELDS(ChaliceTestData, chaliceCap, startingChaliceCount, chaliceRefreshDurationSeconds,
           chaliceCostByLevelId)
};

class ChaliceTestManager {
public:
    static const ChaliceTestData* GetChaliceData(); // null without an experiment
    // Keeps the experiment's value for the next start; anything but a JSON object is refused.
    static void SetChaliceData(const engine::Json& abDatumValue);
    static bool HasChaliceData() { return GetChaliceData() != nullptr; }

    static int GetChaliceCap();
    static int GetChaliceStartingCount();
    static int GetChaliceRefreshDurationInSeconds(int defaultDuration);
    static int GetChaliceCostForLevel(const std::string& levelId, int defaultCost);
};

} // namespace game
