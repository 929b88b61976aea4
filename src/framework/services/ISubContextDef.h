#pragma once

#include <string>

namespace game {

// A service's check of the configuration set that it needs, made before the service wakes.
class ISubContextDef {
public:
    virtual ~ISubContextDef() = default;
    // When it answers false, it says why.
    virtual bool Validate(std::string& reason) const = 0;
};

} // namespace game
