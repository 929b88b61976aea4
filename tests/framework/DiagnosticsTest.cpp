/*
 * Checks the ways in which problems are written down and passed on: crash reports, the runtime log
 * files, preconditions, the start-up label and the OvLogger library. FakeReporter takes the place
 * of the crash service and keeps what it was sent for the tests to read. Reporting is not ready as
 * soon as Init returns, so the tests run a frame before they expect a report. The OvLogger tests
 * send messages to an appender of their own or ask a set of rules how many appenders would hear a
 * message.
 */
#include "config/HalcyraAppConfig.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "engine/ui/widgets/Label.h"
#include "framework/logging/BugSnagAdapter.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/logging/Preconditions.h"
#include "framework/logging/RuntimeLogger.h"
#include "framework/logging/VGStartupLoggingUI.h"
#include "framework/logging/ovlogger/Logger.h"
#include "platform/crash/CrashReporter.h"
#include "tests/GameTest.h"

namespace game {
namespace {

// Holds just the last handled report, but adds up the custom keys in the order in which they come,
// so a test can compare the whole sequence.
class FakeReporter : public platform::CrashReporter {
public:
    // Answers through the main thread's queue and not at once, so Init can report readiness only
    // after a frame has run.
    void CheckDependencies(std::function<void(const std::string&)> answer) override {
        engine::MainThread::Post([answer] { answer("available"); });
    }
    void SetCollectionEnabled(bool) override {}
    void SetCustomKey(const std::string& key, const std::string&) override { keys += key + " "; }
    void SetUserId(const std::string&) override {}
    void Log(const std::string&) override {}
    void ReportHandled(const std::string& text, const std::string& callStack) override {
        message = text;
        stack = callStack;
    }
    std::string keys, message, stack;
};

class Diagnostics : public GameTest {};

} // namespace

// Outside the anonymous namespace, so that stacks know its name.
void FailInTheShop() {
    ErrorReporting::RecordException("X", "Y", {{"item", "egg"}});
}

namespace {

TEST_F(Diagnostics, ProblemsAreReportedFromWhereTheyHappened) {
    auto owned = std::make_unique<FakeReporter>();
    // Taken before the move, because owned is null once Use has been given the pointer.
    FakeReporter& reporter = *owned;
    platform::CrashReporter::Use(std::move(owned));
    FailInTheShop();
    EXPECT_EQ(reporter.message, "") << "nothing may be sent before the reporter is ready";

    bool isReady = false;
    ErrorReporting::Init([&](bool ready) { isReady = ready; });
    Frames(1);
    ASSERT_TRUE(isReady);
    // The exact match also shows that the key "item", from the failure recorded before Init, has
    // not been set by now.
    EXPECT_EQ(reporter.keys, "device_id lang_sys android_is_emu android_device_info ");

    // Turning the custom keys off must not stop the report itself; just its "item" key is held
    // back.
    HalcyraAppConfig::Settings.CrashlyticsConfig.EnableCustomKeys = false;
    FailInTheShop();
    EXPECT_EQ(reporter.message, "X -- Y");
    // The first line of the stack has to be the function that called RecordException, not a
    // function of the reporting code.
    EXPECT_EQ(reporter.stack.substr(0, reporter.stack.find('\n')), "game.FailInTheShop");
    EXPECT_EQ(reporter.keys.find("item"), std::string::npos);
}

TEST_F(Diagnostics, TheLocalReportersWriteReportsDown) {
    BugSnagAdapter::Initialise();
    ErrorReporting::Init();
    Frames(1);
    ErrorReporting::RecordException("X", "Y");
    ErrorReporting::LeaveBreadcrumb("opened the shop");
    // Three equal exceptions in a row add a single report, so the file has two lines in all. The
    // breadcrumb was left after the first report and is therefore looked for in the second.
    for (int i = 0; i < 3; ++i) engine::Log::Exception(engine::InvalidOperation("again and again"));

    const auto reports = engine::Files::ReadLines(DataFolder() / "crash_reports.jsonl");
    ASSERT_EQ(reports.size(), 2u);
    EXPECT_NE(reports[0].find("\"message\":\"X -- Y\""), std::string::npos);
    EXPECT_NE(reports[1].find("again and again"), std::string::npos);
    EXPECT_NE(reports[1].find("\"breadcrumbs\":[\"opened the shop\"]"), std::string::npos);
}

TEST_F(Diagnostics, TheLogOfTheRunBeforeIsKept) {
    const auto folder = DataFolder() / "logs";
    engine::Files::Write(folder / "hc_runtime_prev.log", "two runs ago");
    engine::Files::Write(folder / "hc_runtime.log", "the run before");
    RuntimeLogger::StartLogging(folder);
    engine::Log::Warning("careful");
    Run(1);

    // The list runs from the newest to the oldest: the log just begun, the one of the run before,
    // and the one from two runs ago, which by now has a time stamp in its name.
    const auto files = RuntimeLogger::GetLogFiles(RuntimeLogger::LogFileOption::All);
    ASSERT_EQ(files.Size(), 3u);
    auto file = files.begin();
    EXPECT_NE(file->second.find("[12:00:00.0000] [Warning] careful\n"), std::string::npos);
    EXPECT_EQ((++file)->second, "the run before");
    EXPECT_EQ(*++file,
              (std::pair<const std::string, std::string>("hc_runtime_240601_120000.log", "two runs ago")));
}

TEST_F(Diagnostics, AFailedCheckReportsAndGoesOn) {
    std::string told;
    // A failed check returns false and hands its text to this callback; it doesn't throw, so the
    // caller goes on.
    Preconditions::EnablePreconditionFailCallback([&](const std::string& message) { told = message; });
    const int* nothing = nullptr;
    EXPECT_FALSE(Preconditions::NotNull(nothing));
    EXPECT_EQ(told, "Precondition Failed! Object is null when it's supposed to be not null. ");
    // The text has two places and just one value, which must do no harm when the check passes.
    EXPECT_TRUE(Preconditions::True(true, "{0} {1}", 1));
    const char* noText = nullptr;
    // A null pointer counts as empty text and is not an error here.
    EXPECT_TRUE(Preconditions::NullOrEmpty(noText));
    EXPECT_FALSE(Preconditions::NotNullOrEmpty(std::string()));

    MultiPreconditions checks;
    // Makes 18 failures. The joined text lists the first 16 and sums up the rest as a number, 18 -
    // 16 = 2.
    for (int i = 1; i <= 18; ++i) checks.Add(Preconditions::True(false, "number {0}", i));
    const std::string text = checks.ErrorMessage();
    EXPECT_NE(text.find("number 16\n2 additional error messages not included"), std::string::npos);
    EXPECT_EQ(text.find("number 17"), std::string::npos);
}

TEST_F(Diagnostics, TheStartUpScreenShowsTheLatestLine) {
    engine::Object* screen =
        engine::Template::CreateFrom({{"components", {{"VGStartupLoggingUI", {}}}}}, "Screen");
    auto* lines = screen->Get<VGStartupLoggingUI>();
    EXPECT_EQ(lines->LogLabel->Text(), "");
    lines->Log("first");
    // Reaches the same method through its name as text. The new line takes the place of the old
    // one and isn't added to it.
    lines->CallByName("Log", "second");
    EXPECT_EQ(lines->LogLabel->Text(), "second");
}

// The parent company's logging library.
struct Kept : OvLogger::IAppender {
    // The text arrives with its values already filled in. The exception comes separately and may
    // be null, which is kept as an empty text.
    void WriteMessage(const OvLogger::LogMessage& message) override {
        text = message.message;
        error = message.exception ? message.exception->what() : "";
        OvLogger::Log<Kept>::Error("from inside an appender"); // dropped, or this would never end
    }
    std::string text, error;
};

TEST_F(Diagnostics, OvLoggerPutsValuesAndErrorsIntoPlace) {
    const auto kept = std::make_shared<Kept>();
    // Called just for its effect, as the result is dropped; the appender is registered after that.
    OvLogger::Config::Current();
    OvLogger::Config::RegisterAppender(" Console ", kept);
    const engine::InvalidOperation e1("e1");
    const engine::ValueList list = {1, engine::ValueList{2}};
    using Log = OvLogger::Log<Diagnostics>;

    // Values are put in only if there are enough of them: "{0} and {1}" with one value stays as it
    // is. An exception before or after the values is taken out and not numbered, so in "v {1}"
    // with e1 and 7 the 7 is value 0 and {1} stays unfilled. A function given as a value is called
    // and its result is written.
    const struct {
        std::function<void()> log;
        const char *text, *error;
    } cases[] = {
        {[] { Log::Info("a {0} b", 5); }, "a 5 b", ""},
        {[] { Log::Info("a {0} b"); }, "a {0} b", ""},
        {[] { Log::Info("{0} and {1}", 1); }, "{0} and {1}", ""},
        {[&] { Log::Info("v {1}", e1, 7); }, "v {1}", "e1"},
        {[&] { Log::Info("v {0}", 7, e1); }, "v 7", "e1"},
        {[&] { Log::Warn(e1, "v {0}", 7); }, "v 7", "e1"},
        {[&] { Log::Info("{0}", list); }, "[ { 1 } { [ { 2 } ] } ]", ""},
        {[] { Log::Info("{0}", std::map<std::string, engine::Value>{{"a", 1}, {"b", {}}}); },
         "[ { a=1 }, { b=(null) } ]", ""},
        {[] { Log::Info("{0}", [] { return "asked"; }); }, "asked", ""},
    };
    // Kept remembers just the latest message, so it has to be compared right after each call.
    for (const auto& c : cases) {
        c.log();
        EXPECT_EQ(kept->text, c.text);
        EXPECT_EQ(kept->error, c.error);
    }
}

TEST_F(Diagnostics, OvLoggerRulesDecideWhoHears) {
    using namespace OvLogger;
    EXPECT_EQ(Config::Current()->GetAppenders("Any", LogLevel::Info), 1u);
    EXPECT_EQ(Config::Current()->GetAppenders("Any", LogLevel::Debug), 0u);
    EXPECT_FALSE(Log<Diagnostics>::Instance().IsEnabled(LogLevel(7)));

    // A rule names an action, a level, a pattern for the category, an appender and, if wanted, the
    // players it holds for. The levels and appenders are written in mixed case on purpose: "info"
    // and "Console" load as well as "Info" and "console".
    const auto rules = Config::Load({"|enable|Debug|.*|console", "|disable|info|^Noisy|Console",
                                     "|short|Info|.*", "|enable|Trace|Secret|console|p1, p2"});
    ASSERT_TRUE(rules.IsSuccessful());
    EXPECT_EQ(rules.Config->GetAppenders("Noisy.Thing", LogLevel::Info), 0u);
    // The disabling rule for Info takes that level away from Noisy.Thing but leaves Warn, which
    // the first rule lets through.
    EXPECT_EQ(rules.Config->GetAppenders("Noisy.Thing", LogLevel::Warn), 1u);
    EXPECT_EQ(rules.Config->GetAppenders("Secret", LogLevel::Trace), 0u);
    // The rules are not loaded again after this, so the player is compared when the appenders are
    // asked for. Blanks around the ids in "p1, p2" don't matter.
    Config::SetPlayerId("p2");
    EXPECT_EQ(rules.Config->GetAppenders("Secret", LogLevel::Trace), 1u);

    // An unknown level and a pattern that is no valid regular expression, here a lone bracket,
    // give the same error.
    EXPECT_EQ(Config::Load({"|enable|Loud|.*|console"}).Error, OvLoggerLoadError::InvalidFormat);
    EXPECT_EQ(Config::Load({"|enable|Info|(|console"}).Error, OvLoggerLoadError::InvalidFormat);
    EXPECT_EQ(Config::LoadFromFile("missing").Error, OvLoggerLoadError::NotFound);
}

} // namespace
} // namespace game
