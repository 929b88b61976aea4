#pragma once

#include "engine/base/OrderedMap.h"

#include <string>
#include <vector>

namespace game {

// What a watched video takes off prices and times: `_Data_W2E_GemDiscountConfigs` and
// `_Data_W2E_TimeDiscountConfigs`.
class W2EDiscounts {
public:
    void Load();
    bool HasGemConfig(const std::string& id) const { return m_gems.Contains(id); }
    bool HasTimeConfig(const std::string& id) const { return m_times.Contains(id); }

    // The same when there is no such discount.
    int GemCost(const std::string& configId, int cost) const;
    int Seconds(const std::string& configId, int seconds) const;

private:
    struct GemDiscountThreshold {
        int GemThreshold;       // from this price on
        int GemDiscountAmount;  // gems off, when it is 1 or more; else
        int GemDiscountPercent; // what remains of the price, when it is 0 or more; else
        int GemCostOverride;    // the new price
    };
    struct TimeDiscountThreshold {
        int TimeThresholdInHours;
        int TimeSpeedUpPercent; // off
    };
    engine::OrderedMap<std::string, std::vector<GemDiscountThreshold>> m_gems;
    engine::OrderedMap<std::string, std::vector<TimeDiscountThreshold>> m_times;
};

} // namespace game
