#include "engine/object/Task.h"
#include "engine/object/Frame.h"

#include <gtest/gtest.h>

#include <string>

namespace engine {
namespace {

Task<int> Double(int n) {
    co_await Delay(0.05f);
    if (n < 0) throw ArgumentError("negative");
    co_return 2 * n;
}
Task<std::string> Describe(int n) {
    try {
        const Task<int> doubled = Double(n);
        co_return std::to_string(co_await doubled);
    } catch (const ArgumentError& error) {
        co_return std::string(error.what());
    }
}

TEST(Task, GoesOnBetweenFramesAndHandsErrorsOn) {
    const Promise<std::string> good = Describe(21), bad = Describe(-1);
    EXPECT_FALSE(good.IsSettled());
    for (int i = 0; i < 3; ++i) Frame::Step();
    EXPECT_EQ(good.Value(), "42");
    EXPECT_EQ(bad.Value(), "negative");
}

TEST(Promise, ChainsResultsPromisesAndErrors) {
    Promise<int> source;
    std::string seen;
    source.Then([](int n) { return Promise<std::string>::Resolved(std::string(std::size_t(n), 'x')); })
        .Then([&](const std::string& text) {
            seen += text;
            throw InvalidOperation("stop");
        })
        .Then([&] { seen += " never"; })
        .Catch([&](std::exception_ptr) { seen += " caught"; });
    source.Resolve(3);
    source.Resolve(9); // too late
    EXPECT_EQ(seen, "xxx caught");
    EXPECT_TRUE(All({}).IsSettled());
}

} // namespace
} // namespace engine
