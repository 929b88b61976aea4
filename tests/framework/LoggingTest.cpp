/*
 * Checks the lines that a logger builds and the level from which it writes at all. Collecting is
 * an appender that formats each entry and keeps the result, so the tests can compare whole lines.
 * The clock and the local offset are fixed before each test, which makes the time in the lines
 * predictable.
 */
#include "engine/base/Clock.h"
#include "framework/logging/Appender.h"

#include <gtest/gtest.h>

namespace game {
namespace {

class Collecting : public IAppender {
public:
    explicit Collecting(Formatter formatter = {}) : m_formatter(formatter) {}
    void Write(const LogData& data) override { lines.push_back(m_formatter.Build(data)); }
    std::vector<std::string> lines;

private:
    Formatter m_formatter;
};

class Logging : public testing::Test {
protected:
    void SetUp() override {
        engine::Clock::Set(engine::DateTime(2024, 5, 1, 8, 30, 5));
        engine::Clock::SetLocalOffset({});
        // Set on the global logger alone; the named loggers have no appender of their own here and
        // still write to it.
        Logger::Global().SetAppender(output);
    }
    std::shared_ptr<Collecting> output = std::make_shared<Collecting>();
};

TEST_F(Logging, WritesOneLineWithTheErrorAtItsEnd) {
    Logger& logger = Logger::Factory::Create("A.B.C");
    // One name must give one logger, or a level set through one reference would be missed by the
    // other.
    EXPECT_EQ(&logger, &Logger::Factory::Create("A.B.C"));
    // The error is not a value for the text: it is added in brackets at the end.
    logger.Warn("x {0}", 5, engine::FormatError("bad"));
    // Without values the text stays as it is, braces included. With one value, as in the next
    // call, {0:n0} is filled and {1} stays.
    logger.Error("{\"as\": {0} it stands}");
    logger.Error("{0:n0} of {1}", 1234);
    const std::vector<std::string> expected = {
        "<color=#ffff00ff>[VG] [WARN] [2024-05-01 08:30:05] [A.B.C] x 5 (FormatError:bad)</color>",
        "<color=#ffffffff>[VG] [ERROR] [2024-05-01 08:30:05] [A.B.C] {\"as\": {0} it stands}</color>",
        "<color=#ffffffff>[VG] [ERROR] [2024-05-01 08:30:05] [A.B.C] 1,234 of {1}</color>"};
    EXPECT_EQ(output->lines, expected);
}

TEST_F(Logging, TakesItsLevelFromTheNearestCategoryThatHasOne) {
    Logger& parent = Logger::Factory::Create("Shop");
    // No logger "Shop.Basket" is made in between, yet this one has to follow the level of "Shop".
    Logger& child = Logger::Factory::Create("Shop.Basket.Row");
    child.Info("dropped");
    parent.SetLevel(LogLevel::All);
    child.Trace("written");
    // All serves as a threshold for SetLevel, not as a level to write at, so this adds no line.
    child.Log(LogLevel::All, "never");
    parent.SetLevel(LogLevel::Off);
    child.Fatal("silenced");
    ASSERT_EQ(output->lines.size(), 1u);
    EXPECT_THROW(Logger::Factory::Create("Shop."), engine::ArgumentError);
}

} // namespace
} // namespace game
