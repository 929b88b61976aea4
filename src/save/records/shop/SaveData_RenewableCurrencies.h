#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/base/Fields.h"

#include <cstdint>
#include <vector>

namespace game {

struct SaveData_RenewableCurrency {
    game::CurrencyID CurrencyID{};
    int Amount = 0;
    std::int64_t LastUpdateTimeS = -1; // when it last grew; -1 while it doesn't
    bool DidInitialize = false;

    FIELDS_NAMED(SaveData_RenewableCurrency, (CurrencyID, "0"), (Amount, "1"), (LastUpdateTimeS, "2"),
                 (DidInitialize, "3"))
};

struct SaveData_RenewableCurrencies {
    std::vector<SaveData_RenewableCurrency> RenewableCurrencies;

    FIELDS_NAMED(SaveData_RenewableCurrencies, (RenewableCurrencies, "0"))
};

} // namespace game
