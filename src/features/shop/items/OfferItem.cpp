/*
 * Maps an offer item's type to the currency it pays out, or to nothing for objects and monsters.
 */
#include "features/shop/items/OfferItem.h"

namespace game {

std::optional<CurrencyID> OfferItem::Money() const {
    switch (Type) {
    case OfferItemType::COIN:
        return CurrencyID::Emblems;
    case OfferItemType::STONE:
        return CurrencyID::Stone;
    case OfferItemType::GEM:
        return CurrencyID::Premium;
    default:
        return std::nullopt;
    }
}

} // namespace game
