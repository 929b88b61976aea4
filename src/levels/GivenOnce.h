#pragma once

#include "save/records/shop/SaveData_GivenOnce.h"

namespace game {

// What came from outside and was given already: purchases, gifts and codes, which others may report again.
// Saved with the player, hence in one step with the goods:
//
//   goods.Give([&] { return GivenOnce::Claim("purchase:" + receipt.transactionId); });
class GivenOnce {
public:
    static bool Claim(const std::string& id) { return s_saved.Ids.Add(id); } // false: it was given
    static bool Has(const std::string& id) { return s_saved.Ids.Contains(id); }

    static const SaveData_GivenOnce& GetSaveDataObject() { return s_saved; }
    static void InitFromSaveData(SaveData_GivenOnce saved) { s_saved = std::move(saved); }

private:
    static inline SaveData_GivenOnce s_saved;
};

} // namespace game
