#include "tests/board/objects/ObjectFixture.h"

#include "board/objects/anim/Component_Blinker.h"
#include "board/objects/anim/Component_RotatesWithMovement.h"
#include "engine/draw/SpriteRenderer.h"

namespace game {
namespace {

class IdleMovements : public ObjectFixture {};

TEST_F(IdleMovements, BeginAfterThreeSecondsAndFiveFramesOfRest) {
    Open(6, 6);
    engine::Template::Define("Dreamflower_1", {{"components",
                                                {{"DrawnObject", nlohmann::ordered_json::object()},
                                                 {"Component_BaseAnimTween", {{"m_TweenPosY", 0.2}}}}}});
    const DrawnObject* object = Put("Dreamflower_1", 2, 2);
    int frames = 0;
    for (; object->DrawnObjectPosition2D() == object->Position2D() && frames < 1000; ++frames) Frames();
    const int springing = 90; // it appears
    EXPECT_NEAR(frames - springing, 3 * 60 + 5, 4);
}

TEST_F(IdleMovements, DragonsTurnToWhereTheyFlyInAFifthOfASecond) {
    Open(6, 6);
    DrawnObject* dragon = Put("Dragon_Crimson_1", 2, 2);
    Run(1);
    const auto angle = [&] { return dragon->Owner()->LocalRotation().y; };
    dragon->SwoopOffGridTo(dragon->X() + 3, dragon->Y(), false, false);
    Frames(7);
    EXPECT_GT(angle(), 0);
    EXPECT_LT(angle(), 180);
    Frames(7);
    EXPECT_EQ(angle(), 180);
    auto* facing = dragon->Get<Component_RotatesWithMovement>();
    facing->FlipTarget = Put("Dreamflower_1", 0, 2);
    Frames(14);
    EXPECT_EQ(angle(), 0) << "it looks at what it works on while it flies to the right";
}

TEST_F(IdleMovements, EyesCloseForAMomentNowAndThen) {
    Open(6, 6);
    DrawnObject* dragon = Put("Dragon_Crimson_1", 2, 2);
    const auto* lids = dragon->Owner()->GetInChildren<Component_Blinker>()->Get<engine::SpriteRenderer>();
    int closed = 0, blinks = 0;
    for (int frame = 0; frame < 60 * 60; ++frame) {
        const bool wasClosed = lids->IsEnabled();
        Frames();
        closed += lids->IsEnabled();
        blinks += lids->IsEnabled() && !wasClosed;
    }
    EXPECT_GE(blinks, 4);
    EXPECT_NEAR(closed, blinks * 12, blinks * 2);

    while (!lids->IsEnabled()) Frames();
    dragon->Root()->SetActive(false); // its popup is covered by another for a while
    dragon->Root()->SetActive(true);
    EXPECT_FALSE(lids->IsEnabled());
    for (int frame = 0; frame < 15 * 60 && !lids->IsEnabled(); ++frame) Frames();
    EXPECT_TRUE(lids->IsEnabled());
}

} // namespace
} // namespace game
