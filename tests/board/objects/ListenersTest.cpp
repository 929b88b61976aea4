#include "board/GameActionHandler.h"
#include "board/behaviours/CustomCalls.h"
#include "engine/object/Register.h"
#include "framework/events/SystemEventManager.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

class Listeners : public ObjectFixture {};

TEST_F(Listeners, ThatFailCostNobodyHisMerge) {
    Open(6, 4);
    for (int x = 1; x <= 2; ++x) Put("Dreamflower_1", x, 1);
    const DrawnObject* third = Put("Dreamflower_1", 5, 3);
    int heard = 0;
    GameActionHandler::OnAction() +=
        [](GameActionTypeID, DrawnObject*, int) { throw engine::NullReference(); };
    GameActionHandler::OnAction() +=
        [&](GameActionTypeID id, DrawnObject*, int) { heard += id == GameActionTypeID::Match; };
    DrawnObject::OnObjectDestroy += [](DrawnObject*) { throw engine::NullReference(); };
    DragTo(*third, 3, 1);
    Run(3);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(Count("Dreamflower_1"), 0);
    EXPECT_EQ(Count("Dreamflower_2"), 1);
}

TEST_F(Listeners, ThatFailDontSpoilTheHealingOfLand) {
    Board& board = Open(5, 5);
    board.GetCell(2, 2)->MakeDead(1);
    DrawnObject* flower = Put("Dreamflower_1", 2, 2);
    flower->TryAddDeathComponents();
    flower->OnDeathComponentRemoved += [](DrawnObject*) { throw engine::NullReference(); };
    int becameAlive = 0, healed = 0;
    DrawnObject::OnBecomeAlive += [&](DrawnObject*) { ++becameAlive; };
    GameActionHandler::OnAction() +=
        [&](GameActionTypeID id, DrawnObject*, int) { healed += id == GameActionTypeID::HealLandCell; };
    board.GetCell(2, 2)->TryInstantHeal();
    Run(2);
    EXPECT_EQ(becameAlive, 1);
    EXPECT_EQ(healed, 1) << "it counts for the level's goal";
}

class ForgetfulListener : public engine::Component {
    COMPONENT(ForgetfulListener, engine::Component)
public:
    static inline int Heard = 0;
    void OnSystemEvent(const SystemEvent&) { ++Heard; }
    void OnAction(GameActionTypeID, DrawnObject*, int) { ++Heard; }
};
REGISTER_COMPONENT(ForgetfulListener)

TEST_F(Listeners, HearNothingAfterTheirEnd) {
    auto* listener = engine::Object::Create("Forgetful")->Add<ForgetfulListener>();
    SystemEventManager::Instance().Subscribe(SystemEventType::DragonPowerIncreased,
                                             {listener, &ForgetfulListener::OnSystemEvent});
    GameActionHandler::OnAction() += {listener, &ForgetfulListener::OnAction};
    const auto tell = [&] {
        GameActionHandler::RegisterAction(GameActionTypeID::Score, nullptr, 1);
        SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonPowerIncreased);
        for (int frame = 0; frame < 3; ++frame) {
            SystemEventManager::Instance().Update();
            Frames(1);
        }
    };
    tell();
    EXPECT_EQ(ForgetfulListener::Heard, 2);
    Destroy(listener->Owner());
    tell();
    EXPECT_EQ(ForgetfulListener::Heard, 2);
}

TEST_F(Listeners, AFailingCustomCallLeavesItsObjectWhole) {
    static const bool s_failingTap =
        CustomCalls::OnObject("Test_Fails", [](DrawnObject*) { throw engine::NullReference(); });
    ASSERT_TRUE(s_failingTap);
    EXPECT_NO_THROW(CustomCalls::FindObjectCall("Test_Fails")(nullptr));
}

} // namespace
} // namespace game
