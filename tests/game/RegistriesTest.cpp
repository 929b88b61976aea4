/*
 * Checks containers and registries: the dictionary, system events, singleton components, object
 * pools, the queue for work from other threads and the comparison of versions. Row is a bare
 * component that serves both the singleton test and the ordered pool. Events and queued actions
 * are carried out as frames pass, so the tests run frames before they look at the result.
 */
#include "data/containers/ObjectPool.h"
#include "data/containers/OrderedObjectPool.h"
#include "data/containers/UberDictionary.h"
#include "engine/object/Frame.h"
#include "engine/object/Register.h"
#include "framework/events/SystemEventManager.h"
#include "framework/infra/Singleton.h"
#include "framework/infra/VGUtils.h"
#include "framework/services/ThreadQueueSystem.h"
#include "game/Game.h"
#include "tests/GameTest.h"

#include <gmock/gmock.h>
#include <thread>

using engine::Object;
using testing::ElementsAre;
using testing::HasSubstr;

namespace game {
namespace {

struct Row : LazySingleton<Row> {
    COMPONENT(Row, engine::Component)
};
REGISTER_COMPONENT(Row)

struct RegistriesTest : GameTest {
    SystemEventManager& Events() { return SystemEventManager::Instance(); }
};

TEST_F(RegistriesTest, AMissingKeyReadsAsDefaultAndADoubleOneThrows) {
    UberDictionary<std::string, int> prices("Prices", "Shop");
    EXPECT_EQ(prices["hat"], 0);
    // Reading a missing key does not add it, unlike the operator[] of std::map.
    EXPECT_EQ(prices.Count(), 0);
    prices.Add("hat", 5);
    EXPECT_THROW(prices.Add("hat", 6), engine::ArgumentError);
    EXPECT_EQ(prices["hat"], 5);
}

TEST_F(RegistriesTest, EventsWaitWhileAScreenLoads) {
    Object::Create("Game")->Add<Game>();
    std::string heard;
    // Kept in a variable because Unsubscribe needs the same listener that was subscribed.
    const SystemEventManager::SystemEventListener late = [&](const SystemEvent&) { heard += "late "; };
    Events().Subscribe(SystemEventType::LevelWin, [&](const SystemEvent&) {
        heard += "first ";
        Events().Unsubscribe(SystemEventType::LevelWin, late); // from the next event on
        throw engine::InvalidOperation("a listener's fault");
    });
    Events().Subscribe(SystemEventType::LevelWin, late);
    Events().RaiseEvent(SystemEventType::LevelWin);
    // The event has been raised but not yet handed out, so it has to outlast the five frames of
    // loading.
    Game::SetGameState(GameStateID::LoadingLevel);
    Frames(5);
    EXPECT_EQ(heard, "");
    Game::SetGameState(GameStateID::WorldMap);
    Frames(2);
    // The second listener still hears this event, although the first one removed it and then
    // threw. The exception is caught and logged for each listener, so it doesn't end the round.
    EXPECT_EQ(heard, "first late ");
    EXPECT_THAT(LogText(), HasSubstr("Caught exception raising System Event LevelWin"));
    Events().RaiseEvent(SystemEventType::LevelWin);
    Frames(2);
    EXPECT_EQ(heard, "first late first ");
}

TEST_F(RegistriesTest, ASingletonIsFoundAgainAfterItsEnd) {
    EXPECT_EQ(Row::Instance(), nullptr);
    EXPECT_THAT(LogText(), HasSubstr("Row is needed in the scene, but there is none."));
    Row::CreateIfNotExist(false);
    Row* first = Row::Instance();
    // One exists already, so this call must not replace it.
    Row::CreateIfNotExist(false);
    EXPECT_EQ(Row::Instance(), first);
    Destroy(first->Owner());
    EXPECT_FALSE(Row::Exists());
}

TEST_F(RegistriesTest, PoolsUseTheirCopiesAgain) {
    engine::Template::Define("Copy", {{"components", {{"Row", nlohmann::ordered_json::object()}}}});
    Object* parent = Object::Create("parent");
    ObjectPool pool(parent, "Copy", 1);
    Object* first = pool.Request();
    Object* second = pool.Request();
    EXPECT_TRUE(first->IsActive());
    pool.Return(second);
    pool.Return(first);
    // Copies are given out in the order of their return, the longest idle first.
    EXPECT_EQ(pool.Request(), second);

    int created = 0;
    Object* list = Object::Create("list");
    // The callback counts copies that are really made; it stays at 3 although rows are asked for
    // more often.
    OrderedObjectPool<Row> rows("Copy", list, {}, [&](Row*) { ++created; });
    for (int i = 0; i < 3; ++i) rows.GetPooledObject();
    Row* third = rows.GetActiveObjectAtIndex(2);
    rows.ReturnMoreObjectsThan(2);
    EXPECT_FALSE(third->Owner()->IsActive());
    // Only two rows are in use, so index 5 lies beyond them. The idle row is taken into use again,
    // and no new one is made.
    EXPECT_EQ(rows.GetActiveObjectAtIndex(5), third);
    rows.ReturnAll();
    EXPECT_EQ(rows.GetPooledObject(), third);
    EXPECT_EQ(third->Owner()->SiblingIndex(), 2);
    EXPECT_EQ(created, 3);
}

TEST_F(RegistriesTest, WorkOfOtherThreadsRunsInOrderAndAFailurePutsOffTheRest) {
    VellHandler::Init();
    auto* queue = VellHandler::GetSystem<ThreadQueueSystem>();
    std::string done;
    // Joined at once, so all three actions are queued, in this order, before the next frame runs.
    std::jthread([&] {
        EXPECT_FALSE(queue->IsMainThread());
        queue->PushAction([&] { done += "first "; });
        queue->PushAction([] { throw engine::InvalidOperation("an action's fault"); });
        queue->PushAction([&] {
            done += "third ";
            queue->PushAction([&] { done += "pushed "; });
        });
    }).join();
    Frames();
    // The second action throws, which ends the work of this frame; the third stays queued for the
    // next one.
    EXPECT_EQ(done, "first ");
    Frames();
    // An action pushed by a running action is still carried out in the same frame.
    EXPECT_EQ(done, "first third pushed ");
}

TEST_F(RegistriesTest, Versions) {
    // Parts are compared as numbers, so 10 is above 9, though as text it would come first.
    EXPECT_GT(VGUtils::CompareAppVersions("1.10.0", "1.9.5"), 0);
    // A version with fewer parts is the lower one, even if the extra part is 0.
    EXPECT_LT(VGUtils::CompareAppVersions("1.2", "1.2.0"), 0);
    EXPECT_EQ(VGUtils::CompareAppVersions("", ""), 0);
    EXPECT_THROW(VGUtils::CompareAppVersions("1.x", ""), engine::FormatError);
}

} // namespace
} // namespace game
