/*
 * Lowers gem costs and waiting times by steps read from two tables. Load groups the rows by config
 * ID and sorts them by threshold; the lookups rely on that order. For an ID without rows, cost and
 * time come back unchanged.
 */
#include "features/ads/W2EDiscounts.h"

#include "data/ExcelTextDataObject.h"

#include <algorithm>
#include <cmath>

namespace game {

ENUM(Data_W2E_GemDiscountConfigs, int, ConfigId, GemThreshold, Gem_Discount_Amount, Gem_Discount_Percent,
     Gem_Cost_Override)
ENUM(Data_W2E_TimeDiscountConfigs, int, ConfigId, TimeThresholdInH, Time_Speed_Up_Percent)

void W2EDiscounts::Load() {
    // Without this, loading again would add every step a second time.
    m_gems.Clear();
    m_times.Clear();
    if (const auto* table = ExcelTextDataObject::Find<Data_W2E_GemDiscountConfigs>())
        for (const ExcelRowData& row : table->Rows) {
            using Column = Data_W2E_GemDiscountConfigs;
            m_gems[row[Column::ConfigId].String()].push_back(
                {row[Column::GemThreshold].Int32(), row[Column::Gem_Discount_Amount].Int32(),
                 row[Column::Gem_Discount_Percent].Int32(), row[Column::Gem_Cost_Override].Int32()});
        }
    if (const auto* table = ExcelTextDataObject::Find<Data_W2E_TimeDiscountConfigs>())
        for (const ExcelRowData& row : table->Rows) {
            using Column = Data_W2E_TimeDiscountConfigs;
            m_times[row[Column::ConfigId].String()].push_back(
                {row[Column::TimeThresholdInH].Int32(), row[Column::Time_Speed_Up_Percent].Int32()});
        }
    // The sort is stable, so rows with equal thresholds keep their table order and the last of
    // them is the one Reached picks.
    for (auto& [id, thresholds] : m_gems)
        std::ranges::stable_sort(thresholds, {}, &GemDiscountThreshold::GemThreshold);
    for (auto& [id, thresholds] : m_times)
        std::ranges::stable_sort(thresholds, {}, &TimeDiscountThreshold::TimeThresholdInHours);
}

// The highest that is reached, else the lowest.
template <class Threshold, class Value>
static const Threshold* Reached(const std::vector<Threshold>* sorted, int Threshold::* limit, Value value) {
    if (!sorted) return nullptr;
    // A list exists only because Load put a row into it, so there is a first entry. With
    // thresholds 10, 50 and 100, a value of 70 takes the step of 50, and a value of 5 takes that
    // of 10.
    const Threshold* reached = &sorted->front();
    for (const Threshold& threshold : *sorted)
        if (threshold.*limit <= value) reached = &threshold;
    return reached;
}

static int PercentOf(int value, int percent) {
    // Multiplied as a double, so large values don't overflow an int. 25 at 50 percent is 12.5 and
    // becomes 12.
    return int(std::nearbyint(double(value) * percent / 100)); // halves go to the even neighbour
}

int W2EDiscounts::GemCost(const std::string& configId, int cost) const {
    const auto* discount = Reached(m_gems.Find(configId), &GemDiscountThreshold::GemThreshold, cost);
    if (!discount) return cost;
    // The first rule that applies wins: an amount of 1 or more, then a percentage of 0 or more,
    // then the override. The percentage is the part still to be paid: at a cost of 200, an amount
    // of 30 gives 170, while 40 percent gives 80. The override therefore needs a negative
    // percentage.
    if (discount->GemDiscountAmount >= 1) return std::max(cost - discount->GemDiscountAmount, 0);
    if (discount->GemDiscountPercent >= 0) return PercentOf(cost, discount->GemDiscountPercent);
    return std::max(discount->GemCostOverride, 0);
}

int W2EDiscounts::Seconds(const std::string& configId, int seconds) const {
    // Divided as a double so that parts of hours count: 5400 seconds are 1.5 hours, which reaches
    // a threshold of 1 but not of 2. Here the percentage is what is taken off, so 25 percent
    // leaves 4050 seconds.
    const auto* discount =
        Reached(m_times.Find(configId), &TimeDiscountThreshold::TimeThresholdInHours, seconds / 3600.0);
    return discount ? std::max(seconds - PercentOf(seconds, discount->TimeSpeedUpPercent), 0) : seconds;
}

} // namespace game
