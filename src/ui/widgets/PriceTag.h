#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Label;
class StateSwitch;
} // namespace engine

namespace game {

// What something costs in the game's own money. Too dear shows red; gems never do, since they can be bought.
class PriceTag : public engine::Component {
    COMPONENT(PriceTag, engine::Component)
public:
    engine::Ref<engine::Label> Price;
    engine::Ref<engine::StateSwitch> Currency, Look; // "CanAfford" or "CannotAfford"
    FIELDS(PriceTag, Price, Currency, Look)

    void Show(CurrencyID currency, int price); // nothing is free
};

} // namespace game
