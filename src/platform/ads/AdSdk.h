#pragma once

#include "engine/base/Event.h"
#include "engine/json/Json.h"

#include <memory>
#include <string>
#include <vector>

namespace platform {

// The advertising SDK. It is called by the names of its methods, and tells later, by name too, what became of
// its ads. What it makes (an ad, a context) is a number; null: it made none.
class AdSdk {
public:
    virtual ~AdSdk() = default;

    virtual engine::Json Call(const std::string& method, const std::vector<engine::Json>& arguments = {}) = 0;
    // Always on a later frame than the call that led to it.
    engine::Event<const std::string& /*message*/, const std::string& /*payload*/> Told;

    static AdSdk& Instance();
    static void Use(std::unique_ptr<AdSdk> sdk);
};

} // namespace platform
