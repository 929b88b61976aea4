#pragma once

#include "config/IABTestService.h"
#include "engine/base/Enum.h"

namespace game {

// What the game does for a test that needs more than its settings. Configured as "testimplementations".
class IABTest {
public:
    virtual ~IABTest() = default;
    virtual std::string TestSlug() const = 0;
    virtual void RegisterSuccessHandler(const ABTestInstanceData& test) = 0;
    virtual void ExitTestHandler(const std::string& testKey) = 0;
};

// Weak: the player joins any test that has settings. Strict: only those for which there is an IABTest.
ENUM(TestImplPolicy, int, Weak = 0, Strict)

} // namespace game
