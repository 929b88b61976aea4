#pragma once

#include "save/records/shop/SaveData_PermaCostIncs.h"

#include <string>

namespace game {

// What some shop items have become dearer by, for good, with every purchase. Items with the same tag rise
// together.
class PermaCostIncManager {
public:
    static int GetIncrementValue(const std::string& tag) { return s_saved.PermaIncrements.GetOr(tag, 0); }
    static void ItemPurchasedWithIncrementTag(const std::string& tag, int incrementAmount) {
        s_saved.PermaIncrements[tag] += incrementAmount;
    }

    static const SaveData_PermaCostIncs& GetSaveDataObject() { return s_saved; }
    static void InitFromSaveData(SaveData_PermaCostIncs saved) { s_saved = std::move(saved); }

private:
    static inline SaveData_PermaCostIncs s_saved;
};

} // namespace game
