#pragma once

#include "framework/services/IService.h"

#include <string>

namespace game {

// Knows who the player is to the maker's services.
class IUserService : public IService {
public:
    virtual std::string GetUserId() = 0; // never empty
    virtual bool IsFirstInstall() const = 0;
};

} // namespace game
