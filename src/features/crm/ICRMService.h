#pragma once

#include "engine/json/Json.h"
#include "engine/object/Promise.h"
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
    // What the server knows of the player, by name; an empty object when it doesn't say.
    virtual engine::Promise<engine::Json> GetServerUserAttributes() = 0;
};

} // namespace game
