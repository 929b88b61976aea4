#include "config/experiments/AssignedExperiments.h"

#include <gtest/gtest.h>

namespace game {
namespace {

std::string Nested(int depth) {
    std::string text;
    for (int i = 0; i < depth; ++i) text += R"({"a":)";
    return text + "1" + std::string(depth, '}');
}

TEST(AssignedExperiments, AnAnswerThatIsTooDeepIsPlainText) {
    const auto merge = [](const std::string& first, const std::string& second) {
        const AssignedExperiments assigned(
            {{.experiment = "X", .variant = "main", .variables = {{"data", first}}},
             {.experiment = "X.more", .variant = "main", .variables = {{"data", second}}}});
        return *assigned.experiments.Find("X")->Variables.Find("data");
    };
    EXPECT_EQ(merge(R"({"a":1})", R"({"b":2})"), R"({"a":1,"b":2})");
    const std::string deep = Nested(50'000);
    EXPECT_TRUE(merge(deep, deep) == deep);
}

} // namespace
} // namespace game
