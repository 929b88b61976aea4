#pragma once

#include "engine/object/Promise.h"
#include "framework/services/IService.h"

#include <string>

namespace game {

// Knows the player's id at the parent company's services.
class IKVDService : public IService {
public:
    virtual engine::Promise<std::string> GetKVD() = 0; // "" when it can't be had now; asking again tries anew
};

} // namespace game
