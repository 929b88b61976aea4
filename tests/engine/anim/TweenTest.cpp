#include "engine/anim/Tween.h"

#include "engine/anim/Curve.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "tests/GameTest.h"

#include <nlohmann/json.hpp>

namespace engine {
namespace {

class TweenTest : public GameTest {
protected:
    Object* thing = Object::Create("thing");
    std::string calls;
};

TEST(EaseTest, EveryEaseStartsAndEndsWhereItShould) {
    for (const Ease ease : EnumValues<Ease>()) {
        EXPECT_NEAR(Eased(ease, 1e-5f), 0, 0.005f) << EnumName(ease);
        EXPECT_NEAR(Eased(ease, 1 - 1e-5f), ease == Ease::Punch ? 0 : 1, 0.005f) << EnumName(ease);
    }
    EXPECT_FLOAT_EQ(Eased(Ease::InQuad, 0.25f), 0.0625f);
    EXPECT_FLOAT_EQ(Eased(Ease::OutQuad, 0.25f), 0.4375f);
    EXPECT_FLOAT_EQ(Eased(Ease::InOutCubic, 0.25f), 0.0625f);
    EXPECT_FLOAT_EQ(Eased(Ease::OutBounce, 1 / 2.75f), 1);
    EXPECT_GT(Eased(Ease::OutBack, 0.7f), 1.05f);
    EXPECT_GT(Eased(Ease::Punch, 0.07f), 0.5f);
}

TEST_F(TweenTest, EndsExactlyAtItsTargetAfterItsDelayAndTime) {
    thing->SetLocalPosition({1, 1, 7});
    Tween::MoveTo(thing, Vec2{0.1f, 0.3f}, 0.5f).After(0.5f).OnComplete([&] { calls += "done"; });
    Run(0.4f);
    EXPECT_EQ(thing->LocalPosition(), Vec3(1, 1, 7));
    Run(0.35f);
    EXPECT_NEAR(thing->LocalPosition().x, 1 - 0.9f * 0.75f, 1e-3f); // out-quad unless told otherwise
    EXPECT_EQ(calls, "");
    Run(0.25f);
    EXPECT_EQ(thing->LocalPosition(), Vec3(0.1f, 0.3f, 7));
    EXPECT_EQ(calls, "done");
}

TEST_F(TweenTest, PunchesEndExactlyWhereTheObjectRested) {
    thing->SetLocalScale({1.1f, 0.7f, 1});
    Tween::PunchScale(thing, {0.5f, 0.5f}, 1);
    Run(0.1f);
    EXPECT_GT(thing->LocalScale().x, 1.2f);
    Tween::PunchScale(thing, {0.5f, 0.5f}, 0.5f); // in the middle of the first
    Run(1);
    EXPECT_EQ(thing->LocalScale(), Vec3(1.1f, 0.7f, 1));
}

TEST_F(TweenTest, ALaterMoveTakesOverFromAnEarlierOne) {
    Tween::MoveBy(thing, {5, 0}, 1).OnComplete([&] { calls += "pushed "; });
    Run(0.1f);
    Tween::MoveTo(thing, Vec2{0, 0}, 0.2f).OnComplete([&] { calls += "home "; });
    Run(1);
    EXPECT_EQ(thing->LocalPosition(), Vec3());
    EXPECT_EQ(calls, "home pushed ");
}

TEST_F(TweenTest, TurnsTheShortWay) {
    thing->SetLocalRotation({0, 0, 350});
    Tween::RotateTo(thing, 10, 1).With(Ease::Linear);
    Run(0.5f);
    EXPECT_NEAR(thing->LocalRotation().z, 0, 0.01f);
    Run(0.5f);
    EXPECT_EQ(thing->LocalRotation().z, 10);
}

TEST_F(TweenTest, ATurnLeavesAloneToWhichSideTheThingLooks) {
    Tween::RotateBy(thing, 45, 1);
    Run(0.5f);
    thing->SetLocalRotation({0, 180, thing->LocalRotation().z});
    Run(0.5f);
    EXPECT_EQ(thing->LocalRotation(), Vec3(0, 180, 45));
}

TEST_F(TweenTest, AreCountedAndStoppedByNameAndKind) {
    Tween::MoveTo(thing, Vec2{1, 1}, 1).Named("a").OnComplete([&] { calls += "never"; });
    Tween::MoveBy(thing, {1, 1}, 1).Named("b");
    Tween::PunchScale(thing, {1, 1}, 1).Named("b");
    Tween::ScaleBy(Object::Create("other"), 2, 1).Named("b");
    EXPECT_EQ(Tween::CountKind(thing, "Scale"), 1);
    EXPECT_EQ(Tween::CountKind(thing, "punchpos"), 0);
    EXPECT_EQ(Tween::CountNamed(thing, "b"), 2);
    Tween::StopKind(thing, "MoveBy");
    EXPECT_EQ(Tween::CountNamed(thing, "b"), 1);
    Tween::StopKind(thing, "Move");
    EXPECT_EQ(Tween::CountKind(thing, ""), 1);
    Tween::StopAll(thing);
    Run(2);
    EXPECT_EQ(Tween::CountKind(thing, ""), 0);
    EXPECT_EQ(calls, "");
}

struct Dancer : Component {
    COMPONENT(Dancer, Component)
    std::string heard;
    void OnTurned(const std::string& name) { heard += name + " "; }
    METHODS(Dancer, OnTurned)
};
REGISTER_COMPONENT(Dancer)

TEST_F(TweenTest, APingPongReportsEveryPassAndNeverItsEnd) {
    auto* dancer = Object::Create("dancer")->Add<Dancer>();
    dancer->SetEnabled(false); // tweens go on
    Tween::RotateBy(thing, 90, 0.5f)
        .Loops(TweenLoop::PingPong)
        .SendsOnPass(dancer->Owner(), "OnTurned", "twist")
        .OnComplete([&] { calls += "never"; });
    Run(0.5f);
    EXPECT_NEAR(thing->LocalRotation().z, 90, 0.01f);
    Run(0.5f);
    EXPECT_NEAR(thing->LocalRotation().z, 0, 0.01f);
    EXPECT_EQ(dancer->heard, "twist twist ");
    EXPECT_EQ(calls, "");
}

TEST_F(TweenTest, CallsNothingForADestroyedObject) {
    Tween::Value(thing, 0, 1, 0.1f, [&](float) { calls += "."; }).OnComplete([&] { calls += "end"; });
    const Tween unowned = Tween::Delay(nullptr, 0.1f, [&] { calls += "free"; });
    Destroy(thing);
    Run(0.2f);
    EXPECT_EQ(calls, "free");
    EXPECT_FALSE(unowned.IsRunning());
}

TEST_F(TweenTest, CanFollowACurveAndBePaused) {
    float value = 0;
    Curve curve;
    FromTemplate(nlohmann::ordered_json::parse("[[0, 0], [0.5, 2], [1, 1]]"), curve);
    const Tween tween = Tween::Value(thing, 0, 10, 1, [&](float v) { value = v; }).With(curve);
    Run(0.5f);
    EXPECT_NEAR(value, 20, 1e-3f);
    tween.Pause();
    Run(1);
    tween.Pause(false);
    EXPECT_NEAR(value, 20, 1e-3f);
    Run(0.5f);
    EXPECT_EQ(value, 10);
    tween.Pause(); // harmless now
}

TEST_F(TweenTest, SequencesRunTheirPartsInARowAndSideBySide) {
    Sequence()
        .Append(Tween::ScaleTo(thing, Vec2{2, 2}, 0.2f))
        .Join(Tween::MoveTo(thing, Vec2{1, 0}, 0.1f).After(0.3f))
        .Append(Tween::ScaleTo(thing, Vec2{1, 1}, 0.2f).OnComplete([&] { calls += "part "; }))
        .Wait(0.1f)
        .OnComplete([&] { calls += "all "; });
    Run(0.2f);
    EXPECT_FLOAT_EQ(thing->LocalScale().x, 2);
    EXPECT_EQ(thing->LocalPosition().x, 0);
    Run(0.2f);
    EXPECT_EQ(thing->LocalPosition().x, 1);
    EXPECT_FLOAT_EQ(thing->LocalScale().x, 2);
    Run(0.2f);
    EXPECT_EQ(thing->LocalScale().x, 1);
    EXPECT_EQ(calls, "part ");
    Run(0.1f);
    EXPECT_EQ(calls, "part all ");
}

TEST_F(TweenTest, ASequenceRunsBackwardsToo) {
    const Tween sequence = Sequence()
                               .Append(Tween::ScaleTo(thing, Vec2{2, 2}, 0.2f).With(Ease::Linear))
                               .Append(Tween::ScaleTo(thing, Vec2{4, 4}, 0.2f).With(Ease::Linear))
                               .Loops(TweenLoop::PingPong);
    for (const float expected : {2.f, 4.f, 2.f, 1.f, 2.f}) {
        EXPECT_TRUE(sequence.IsRunning());
        Run(0.2f);
        EXPECT_NEAR(thing->LocalScale().x, expected, 0.01f);
    }
}

Routine Follow(Tween tween, std::string& calls) {
    co_await tween.IsOver();
    calls += "over";
}
TEST_F(TweenTest, ARoutineCanWaitForIt) {
    thing->Add<Dancer>()->StartRoutine(Follow(Tween::MoveTo(thing, Vec2{1, 1}, 0.5f), calls));
    Run(0.4f);
    EXPECT_EQ(calls, "");
    Run(0.2f);
    EXPECT_EQ(calls, "over");
}

} // namespace
} // namespace engine
