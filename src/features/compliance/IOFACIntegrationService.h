#pragma once

#include "framework/services/IService.h"

#include <functional>
#include <string>

namespace game {

// Asks whether players at an internet address may buy: places under sanctions may not. Whatever goes wrong on
// the way counts as a yes.
class IOFACIntegrationService : public IService {
public:
    using Answer = std::function<void(bool isAllowed)>;

    virtual void CheckIp(const std::string& ip, Answer answer) = 0;
    virtual void CheckStatusForClient(Answer answer) = 0; // this device's own address
};

} // namespace game
