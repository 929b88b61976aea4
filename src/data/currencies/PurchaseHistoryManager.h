#pragma once

#include <string>

namespace game {

struct SaveData_PurchaseHistory;

// How often the player has bought each item of the shops.
class PurchaseHistoryManager {
public:
    static int GetPurchaseCount(const std::string& item);
    static void IncPurchaseCount(const std::string& item);

    static SaveData_PurchaseHistory GetSaveDataObject();
    static void InitFromSaveData(const SaveData_PurchaseHistory& saved);
};

} // namespace game
