#pragma once

#include "engine/base/Fields.h"

#include <string>

namespace game {

// An offer that stays for a while and sells so many times.
struct SaveData_TimedShopEntry {
    static constexpr bool k_keepsPlace = true; // each slot sells things of its own price

    std::string m_timedShopId, m_prefabId;
    int m_saleLimit = 0, m_timesPurchased = 0;

    FIELDS_NAMED(SaveData_TimedShopEntry, (m_timedShopId, "0"), (m_prefabId, "1"), (m_saleLimit, "2"),
                 (m_timesPurchased, "3"))

    bool HasPurchasedAll() const { return m_timesPurchased >= m_saleLimit; }
};

} // namespace game
