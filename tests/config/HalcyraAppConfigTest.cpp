#include "config/HalcyraAppConfig.h"

#include "framework/services/Context.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(HalcyraAppConfigTest, OddSettingsOfATestHarmNothing) {
    Context::GetInstance().CreateContext(HCConsts::SETTINGS__CONTEXT_KEY);
    const auto set = [](const char* key, std::int32_t value) {
        Context::GetInstance().PutData(HCConsts::SETTINGS__CONTEXT_KEY, key, value, true);
    };
    set(HCConsts::AB_TEST_KEY__INITIAL_GEM_AMOUNT, -1); // no change
    EXPECT_EQ(HalcyraAppConfig::INITIAL_GEM_AMOUNT(), 200);
    set(HCConsts::AB_TEST_KEY__ZAZO_REFRESH_TIME, 2'000'000'000);
    EXPECT_EQ(HalcyraAppConfig::ZAZO_REFRESH_TIME(), 365 * 24);
}

} // namespace
} // namespace game
