#pragma once

#include "framework/services/IService.h"
#include "ui/popups/ModalDialogDefinition.h"

#include <string>
#include <vector>

namespace game {

// Codes and gifts that the maker gives to single players.
class ICRMService : public IService {
public:
    virtual void RedeemPromoCode(const std::string& code, Action succeeded, Action failed) = 0;
    virtual void FinishPromoCode() = 0; // when the game was ended before the answer to the last one came
    virtual void RedeemGift(Action succeeded, Action failed) = 0;             // gives all that wait
    virtual void ValidateRedeemGift(const std::vector<std::string>& ids) = 0; // the player has them
};

} // namespace game
