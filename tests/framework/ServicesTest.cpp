/*
 * Checks the service layer: the texts of error codes, the shared context, the event dispatcher,
 * the loading of services, scheduled tasks and pause listeners. The small services declared here
 * note their life-cycle calls in s_calls, so one string shows the order in which the locator woke,
 * started and ended them. Failed loads are told apart by the code of the exception, or by a false
 * result when a service itself throws while starting.
 */
#include "engine/base/Time.h"
#include "engine/object/Frame.h"
#include "framework/services/Context.h"
#include "framework/services/EventDispatcher.h"
#include "framework/services/SceneAttachment.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/TaskSchedulerService.h"
#include "framework/services/VGException.h"
#include "tests/GameTest.h"

namespace game {
namespace {

TEST(VGException, BuildsItsMessageFromTheCodeTheTextAndTheSource) {
    using namespace VGExceptionHelper;
    EXPECT_EQ(CreateErrorMessage(60400008),
              "[60400008] Cannot validate response received. [source:undefined_source]");
    EXPECT_EQ(CreateErrorMessage(60400007, typeid(Context), "no name"),
              "[60400007] Cannot validate parameters passed. Details: no name [source:game.Context]");
    // A text given by the caller replaces the registered one, and then no source is added.
    EXPECT_EQ(CreateErrorMessage(60400016, "Bad {0}", 5), "[60400016] Bad 5");
    // For an unknown code the source is left out, although one was given.
    EXPECT_EQ(CreateErrorMessage(5, typeid(Context)), "[5] [message_not_defined]");
    // The code is taken already, and a second text for it is refused.
    EXPECT_THROW(VGErrorRepository::RegisterError(60400001, "again"), VGException);
}

TEST(Context, TheFirstWriterOfAKeyWins) {
    // The empty value is stored like any other, so ContainsData tells a key that holds nothing
    // from one that is missing.
    ContextBuilder::Create().BeginContext("set").PutData("a", 1).PutData("none", {});
    // The second write is ignored without an error, and "a" keeps the value 1.
    ContextBuilder::Create().BeginContext("set").PutData("a", 2);
    const Context& context = Context::GetInstance();
    EXPECT_EQ(context.GetData("set", "a"), engine::Value(1));
    EXPECT_TRUE(context.ContainsData("set", "none"));
    EXPECT_FALSE(context.ContainsData("set", "b"));
    EXPECT_THROW(ContextBuilder::Create().BeginContext(""), VGException);
}

TEST(EventDispatcher, CallsTheLatestListenerFirstWhateverTheyRemove) {
    std::string heard;
    // Gives back the id by which the listener can be removed. The result is dereferenced, so each
    // registration made here has to succeed.
    const auto listen = [&](char name, bool once = false) {
        return *EventDispatcher::AddEventListener(
            "event", [&heard, name](const std::string&, const EventPayload&) { heard += name; }, once);
    };
    const std::string a = listen('A'), b = listen('B');
    listen('C', true);
    EventDispatcher::DispatchEvent("event");
    EXPECT_EQ(heard, "CBA");

    listen('D');
    // Added last, so it is called first and removes A and B before their turn. C was there for one
    // event only, which leaves D.
    EventDispatcher::AddEventListener("event", [&](const std::string&, const EventPayload&) {
        EventDispatcher::RemoveEventListener("event", a);
        EventDispatcher::RemoveEventListener("event", b);
    });
    heard.clear();
    EventDispatcher::DispatchEvent("event");
    EXPECT_EQ(heard, "D");
}

// Services that note what happens to them.
std::string s_calls;

struct IBottom : IService {};
struct ITop : IService {};
struct IMissing : IService {};

struct Bottom : AbstractService, IBottom {
    void Awake() override { s_calls += "bottom awake,"; }
    void Start() override { s_calls += "bottom start,"; }
    void Destroy() override { s_calls += "bottom end,"; }
};
struct Top : AbstractService, ITop {
    // Has to be filled before Awake runs; Awake writes down which of the two cases it met.
    ServiceDependency<IBottom> bottom{this};
    void Awake() override { s_calls += bottom ? "top awake," : "top has no bottom,"; }
    void Destroy() override { s_calls += "top end,"; }
};
// Offers one interface and needs another. With the same type for both, the service depends on
// itself.
template <class Needed, class Interface> struct Needing : AbstractService, Interface {
    ServiceDependency<Needed> needed{this};
};
struct Broken : AbstractService, IBottom {
    void Start() override { throw engine::InvalidOperation("broken"); }
};

class Services : public GameTest {
protected:
    // Returns 0 if nothing was thrown. Exceptions of other types pass through and fail the test.
    static int CodeOf(const std::function<void()>& call) {
        try {
            call();
        } catch (const VGException& error) {
            return error.ErrorCode();
        }
        return 0;
    }
    ServiceLocator& locator = ServiceLocator::Instance();
};

TEST_F(Services, BootAfterThoseTheyDependOn) {
    // Asked for before any service is loaded, so the callback has to wait; it runs once Top is
    // awake.
    locator.GetServiceAsync<ITop>([](ITop&) { s_calls += "asked,"; });
    // Top is added first although it needs Bottom, so the order of starting must come from the
    // dependencies and not from the map.
    EXPECT_TRUE(locator.LoadServices(
        ServiceMap().Add<ITop>(std::make_shared<Top>()).Add<IBottom>(std::make_shared<Bottom>())));
    EXPECT_EQ(locator.GetServiceStatus<ITop>(), ServiceStatus::Started);
    locator.Destroy();
    // The services end in the order in which they started. Bottom ends before Top, so the Destroy
    // of a service must not count on what it depends on.
    EXPECT_EQ(s_calls, "bottom awake,bottom start,top awake,asked,bottom end,top end,");
    EXPECT_FALSE(locator.HasService<ITop>());
}

TEST_F(Services, SayWhatIsMissing) {
    EXPECT_EQ(CodeOf([&] { locator.GetService<ITop>(); }), 60400003);
    // The interface travels as a std::type_identity value, because the lambda can read a type from
    // an argument without having to create an object of that interface.
    const auto load = [&](auto type, auto service) {
        return CodeOf(
            [&] { locator.LoadServices(ServiceMap().Add<typename decltype(type)::type>(service)); });
    };
    // A need that nobody meets and a service that needs itself give different codes.
    EXPECT_EQ(load(std::type_identity<ITop>(), std::make_shared<Needing<IMissing, ITop>>()), 60400004);
    EXPECT_EQ(load(std::type_identity<IMissing>(), std::make_shared<Needing<IMissing, IMissing>>()),
              60400015);
    // The failed load leaves no trace that a later one could stumble over.
    EXPECT_EQ(load(std::type_identity<IBottom>(), std::make_shared<Bottom>()), 0);
    EXPECT_TRUE(locator.HasService<IBottom>());
}

TEST_F(Services, ALoadWithABrokenServiceFailsAndNamesIt) {
    // An exception from Start does not reach the caller: the load returns false, and the service
    // is not left registered.
    EXPECT_FALSE(locator.LoadServices(ServiceMap().Add<IBottom>(std::make_shared<Broken>())));
    EXPECT_FALSE(locator.HasService<IBottom>());
    EXPECT_NE(LogText().find("These services are missing: game.(anonymous namespace).Broken"),
              std::string::npos);
}

TEST_F(Services, ScheduledTasksFollowTheirClock) {
    std::string ran;
    TaskSchedulerService scheduler;
    // Game time stands still from here on, while real time goes on.
    engine::Time::SetScale(0);
    scheduler.ScheduleTask(1500, [&] { ran += "game "; });
    scheduler.ScheduleTaskRealtime(1500, [&] { ran += "real "; });
    // Scheduling returns a function that cancels the task, and the second pair of brackets calls
    // it at once.
    scheduler.ScheduleTaskRealtime(1500, [&] { ran += "cancelled "; })();
    Run(1.4f);
    EXPECT_EQ(ran, "");
    // Real time has now reached 1.4 + 0.2 = 1.6 seconds, past the 1500 milliseconds. The game task
    // has gained nothing so far and needs the further 1.6 seconds below.
    Run(0.2f);
    EXPECT_EQ(ran, "real ");
    engine::Time::SetScale(1);
    Run(1.6f);
    EXPECT_EQ(ran, "real game ");
}

TEST_F(Services, ThePauseIsToldOnceToEachWhoAsked) {
    // Static, so that the listener can use it without capturing anything.
    static std::string heard;
    const engine::Delegate<void(bool)> listener = [](bool isPaused) {
        heard += isPaused ? "paused " : "back ";
    };
    SceneAttachment::AddPauseListener(listener);
    // Adding the same delegate again has no effect, so one removal is enough to silence it.
    SceneAttachment::AddPauseListener(listener);
    engine::Frame::AnnouncePause(true);
    engine::Frame::AnnouncePause(false);
    SceneAttachment::RemovePauseListener(listener);
    engine::Frame::AnnouncePause(true);
    EXPECT_EQ(heard, "paused back ");
}

} // namespace
} // namespace game
