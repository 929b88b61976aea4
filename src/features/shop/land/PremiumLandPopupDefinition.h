#pragma once

#include "ui/popups/ModalDialogDefinition.h"

#include <string>

namespace game {

struct PremiumCurrencyPackDefinition;

// Offers a piece of land in the camp that is sold for money.
class PremiumLandPopupDefinition : public ModalDialogDefinition {
public:
    PremiumLandPopupDefinition(bool isComplete, std::string id, int dragonPower)
        : ModalDialogDefinition("ModalPremiumLand"),
          IsComplete(isComplete),
          Id(std::move(id)),
          DragonPower(dragonPower) {}
    static const PremiumCurrencyPackDefinition* PackOf(const std::string& id); // null: there is no such land

    bool IsComplete; // the goals before it are met, so that it can be bought
    std::string Id;  // "premium_land", "premium_land_2" or "premium_land_3"
    int DragonPower; // from which on it can be bought
};

} // namespace game
