#include "data/time/TimerService.h"

#include "engine/base/Clock.h"
#include "engine/net/HttpServer.h"
#include "framework/services/ServiceLocator.h"
#include "persistence/keyvalue/PersistencyService.h"
#include "persistence/keyvalue/PlayerPrefsAdapter.h"
#include "tests/Answers.h"
#include "tests/GameTest.h"

using engine::TimeSpan;

namespace game {
namespace {

class TimerServiceTest : public GameTest {
protected:
    TimerServiceTest() { Start(); }
    ~TimerServiceTest() override { ServiceLocator::Instance().Destroy(); }

    static void Start() {
        auto store = std::make_shared<PersistencyService>(std::make_shared<PlayerPrefsAdapter>());
        ServiceLocator::Instance().LoadServices(
            ServiceMap().Add<IPersistencyService>(store).Add<ITimerService>(
                std::make_shared<TimerService>()));
    }
    static ITimerService& Timers() { return ServiceLocator::Instance().GetService<ITimerService>(); }
    // The clock stands still while an answer is on its way.
    template <class Condition> int FramesUntil(Condition condition) {
        for (int frames = 0; frames < 5000; ++frames) {
            if (condition()) return frames;
            Frames();
            AwaitAnswers(k_untilAnswered);
        }
        ADD_FAILURE() << "waited in vain";
        return 0;
    }
};

TEST_F(TimerServiceTest, TimersRunOnThroughARestart) {
    Timers().AddTimer({.ID = "offer", .Duration = 90.7}, true);
    Timers().AddTimer({.ID = "offer", .Duration = 5}, true); // the name is taken
    ServiceLocator::Instance().Destroy();
    engine::Clock::Advance(TimeSpan::FromSeconds(60));
    Start();
    EXPECT_EQ(Timers().GetTimer("offer")->RemainingTime, 30);
    engine::Clock::Advance(TimeSpan::FromSeconds(29.5));
    EXPECT_EQ(Timers().GetTimer("offer")->Status, EnumTimerStatus::EXPIRED);
    Timers().StopTimer("offer");
    EXPECT_EQ(ServiceLocator::Instance().GetService<IPersistencyService>().GetString("hc__timermanager"), "");
}

TEST_F(TimerServiceTest, ATimerNeverHasMoreLeftThanItsLength) {
    Timers().AddTimer({.ID = "chest", .Duration = 90}, true);
    engine::Clock::Advance(TimeSpan::FromSeconds(-86400)); // the clock was ahead, and is set right
    EXPECT_EQ(Timers().GetTimer("chest")->RemainingTime, 90);
    engine::Clock::Advance(TimeSpan::FromSeconds(60));
    EXPECT_EQ(Timers().GetTimer("chest")->RemainingTime, 30);
}

TEST_F(TimerServiceTest, TwoListenersDontMakeATimerFaster) {
    Timers().AddTimer({.ID = "chest", .Duration = 5, .RemoteSyncFlag = true}, true);
    std::vector<double> told[2];
    for (auto& list : told)
        EXPECT_TRUE(Timers().AddListener("chest", [&](const std::string&, double, double remaining,
                                                      EnumTimerStatus) { list.push_back(remaining); }));
    Run(2.5f);
    EXPECT_EQ(told[0].size(), 2u);
    EXPECT_EQ(Timers().GetTimer("chest")->Status, EnumTimerStatus::STARTED);
    Run(5);
    EXPECT_EQ(told[0], told[1]);
    EXPECT_EQ(told[0].back(), 0);
    EXPECT_FALSE(Timers().HasListener("chest"));
    EXPECT_FALSE(Timers().AddListener("chest", [](const std::string&, double, double, EnumTimerStatus) {}));
}

TEST_F(TimerServiceTest, TheServersTimeIsAskedForUntilItComes) {
    std::atomic<int> requests = 0;
    const engine::HttpServer server([&](const engine::HttpCall&) -> engine::HttpReply {
        switch (++requests) {
        case 1:
            return {500, ""};
        case 2:
            return {200, "{}"}; // no time in it
        case 3:
            return {200, "no JSON"};
        default:
            return {200, R"({"status": "ok", "responseTimestamp": 1717243800})"}; // ten minutes ahead
        }
    });
    setenv("HALCYRA_TIME_URL", server.Address().c_str(), 1);
    Timers().UpdateRemoteTime();
    FramesUntil([&] { return requests == 1; });
    EXPECT_GE(FramesUntil([&] { return requests == 2; }), 55);
    EXPECT_GE(FramesUntil([&] { return requests == 3; }), 55);
    EXPECT_TRUE(Timers().IsRemoteTimeDirty());
    EXPECT_GE(FramesUntil([&] { return requests == 4; }), 115);
    FramesUntil([&] { return !Timers().IsRemoteTimeDirty(); });
    EXPECT_NEAR(double(Timers().UtcNow().UnixSeconds()), 1717243800, 2);
}

TEST_F(TimerServiceTest, WithoutAnAddressThisMachinePlaysTheServer) {
    unsetenv("HALCYRA_SERVER");
    Timers().UpdateRemoteTime();
    FramesUntil([&] { return !Timers().IsRemoteTimeDirty(); });
    EXPECT_NEAR(Timers().RemoteLocalTimeDelta(), 0, 1);
}

} // namespace
} // namespace game
