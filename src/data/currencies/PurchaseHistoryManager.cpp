/*
 * Counts purchases per item in one map held in memory, which is saved and replaced through the two
 * functions given to s_purchaseFile.
 */
#include "data/currencies/PurchaseHistoryManager.h"

#include "save/engine/PlayerFile.h"
#include "save/records/shop/SaveData_PurchaseHistory.h"

namespace game {

static const PlayerFile s_purchaseFile(PurchaseHistoryManager::GetSaveDataObject,
                                       PurchaseHistoryManager::InitFromSaveData);

static engine::OrderedMap<std::string, int> s_counts;

int PurchaseHistoryManager::GetPurchaseCount(const std::string& item) {
    return s_counts.GetOr(item, 0);
}
void PurchaseHistoryManager::IncPurchaseCount(const std::string& item) {
    ++s_counts[item];
}

SaveData_PurchaseHistory PurchaseHistoryManager::GetSaveDataObject() {
    SaveData_PurchaseHistory saved;
    // With no purchases the field stays unset.
    if (!s_counts.IsEmpty()) saved.PurchaseCounts = s_counts;
    return saved;
}
void PurchaseHistoryManager::InitFromSaveData(const SaveData_PurchaseHistory& saved) {
    // Saved data without counts empties the map, so counts from before the load don't stay.
    s_counts = saved.PurchaseCounts.value_or(decltype(s_counts)());
}

} // namespace game
