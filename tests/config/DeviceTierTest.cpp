#include "config/devices/TierBasedTuning.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using namespace TierBasedTuningUtility;
using enum TierBasedTuning::MatchingType;
using enum TierBasedTuning::CoarseTier;

TEST(DeviceTier, FindsTheKnownNameThatIsMostAlike) {
    const struct {
        const char* name;
        TierBasedTuning::MatchingType type;
        int distance, score;
    } cases[] = {{"Snapdragon 888", Original, 0, 158},
                 {"snapdragon 888", Fuzzy, 0, 158},
                 {"Exynos2100", Fuzzy, 1, 156},
                 {"Nine for Snapdragon 865", Fuzzy, 9, 149},
                 {"MT6753", Fuzzy, 1, 42},
                 {"A processor of another time", None, 999, 100},
                 {" ", None, 999, 100}};
    for (const auto& [name, type, distance, score] : cases) {
        const MatchingResult match = TryGetScoreWithBestMatchingName(name, CPUScores());
        EXPECT_EQ(match.MatchingType, type) << name;
        EXPECT_EQ(match.LevenshteinScore, distance) << name;
        EXPECT_EQ(match.ComponentScore, score) << name;
    }
}

TEST(DeviceTier, GradesMemory) {
    const std::pair<int, TierBasedTuning::CoarseTier> cases[] = {
        {512, Low}, {2048, Medium}, {3072, Medium}, {4096, High}, {8192, Ultra}, {16384, Ultra}};
    for (const auto& [megabytes, tier] : cases)
        EXPECT_EQ(GetCoarseGrading(GetMemoryScore(megabytes)), tier) << megabytes;
    EXPECT_EQ(GetCoarseGrading(24), Destitute);
}

} // namespace
} // namespace game
