#pragma once

#include "data/CurrencyID.h"

#include <cstdint>
#include <vector>

namespace game {

struct SaveData_RenewableCurrency {
    game::CurrencyID CurrencyID{};
    int Amount = 0;
    std::int64_t LastUpdateTimeS = -1; // when it last grew; -1 while it doesn't
    bool DidInitialize = false;
};

struct SaveData_RenewableCurrencies {
    std::vector<SaveData_RenewableCurrency> RenewableCurrencies;
};

} // namespace game
