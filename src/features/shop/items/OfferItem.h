#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/base/Enum.h"
#include "engine/base/Fields.h"

#include <optional>
#include <string>

namespace game {

ENUM(OfferItemType, int, IN_GAME_ITEM = 0, COIN, STONE, GEM, MONSTER)

// One thing, or some money, in an offer.
struct OfferItem {
    std::string ItemId; // also of money: a kind of object that shows it
    OfferItemType Type = OfferItemType::IN_GAME_ITEM;
    int Amount = 0;

    FIELDS(OfferItem, ItemId, Type, Amount)
    std::optional<CurrencyID> Money() const;
};

} // namespace game
