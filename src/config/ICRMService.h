#pragma once

#include "framework/services/IService.h"
#include "ui/popups/ModalDialogDefinition.h"

#include <string>

namespace game {

// Offers, gifts and codes that the maker gives to single players.
class ICRMService : public IService {
public:
    virtual void RedeemPromoCode(const std::string& code, Action succeeded, Action failed) = 0;
};

} // namespace game
