/*
 * Feeds touch, key, wheel and text events into the input system and checks what each frame
 * reports. Events wait until a frame is run, which turns them into touch phases and key states.
 * The beginning and the end of one touch never share a frame, so a quick gesture is spread over
 * several frames instead of being lost.
 */
#include "engine/input/Input.h"

#include "tests/GameTest.h"

namespace engine {
namespace {

class InputTest : public GameTest {
protected:
    // "0:Began 1:Moved"
    static std::string Phases() {
        std::string text;
        for (const Touch& touch : Input::Touches())
            text += (text.empty() ? "" : " ") + std::to_string(touch.id) + ":" + EnumName(touch.phase);
        return text;
    }
};

TEST_F(InputTest, AShortTapShowsItsBeginningAndItsEnd) {
    InputEvents::TouchDown(0, {10, 20});
    InputEvents::TouchMove(0, {12, 20});
    InputEvents::TouchUp(0, {12, 20});
    InputEvents::TouchDown(0, {50, 50}); // and a second tap at once
    EXPECT_EQ(Phases(), "");
    Frames();
    EXPECT_EQ(Phases(), "0:Began");
    // The move to (12, 20) is held back, so this frame shows where the finger came down.
    EXPECT_EQ(Input::Touches()[0].position, (Vec2{10, 20}));
    EXPECT_TRUE(Input::ButtonWentDown("MainAction"));
    Frames();
    EXPECT_EQ(Phases(), "0:Ended");
    EXPECT_FALSE(Input::IsButtonHeld("MainAction"));
    Frames();
    // The second tap reuses id 0, so its beginning has to wait until the first tap's end was
    // shown.
    EXPECT_EQ(Phases(), "0:Began");
    Frames();
    EXPECT_EQ(Phases(), "0:Stationary");
}

TEST_F(InputTest, FollowsSeveralFingersAndLosesAllAtOnce) {
    InputEvents::TouchDown(1, {10, 10});
    InputEvents::TouchDown(2, {90, 10});
    Frames();
    InputEvents::TouchMove(2, {95, 10});
    Frames();
    EXPECT_EQ(Phases(), "1:Stationary 2:Moved");
    InputEvents::TouchDown(3, {50, 50});
    InputEvents::CancelTouches();
    Frames();
    // Finger 3 came down and was cancelled within the same frame, so its beginning shows first and
    // its end one frame later. The others had begun before and end at once.
    EXPECT_EQ(Phases(), "1:Cancelled 2:Cancelled 3:Began");
    Frames();
    EXPECT_EQ(Phases(), "3:Cancelled");
    Frames();
    EXPECT_EQ(Phases(), "");
}

TEST_F(InputTest, KeysWheelAndTextLastOneFrame) {
    InputEvents::KeyDown({Key::Escape});
    InputEvents::KeyDown({Key::Escape}); // repeats
    InputEvents::Text("é");
    InputEvents::Wheel({0, 2});
    Frames();
    EXPECT_TRUE(Input::WentDown(Key::Escape) && Input::IsHeld(Key::Escape));
    // The repeat is kept as a press of its own.
    EXPECT_EQ(Input::KeyPresses().size(), 2u);
    EXPECT_EQ(Input::TypedText(), "é");
    // The axis gives a tenth of the wheel's movement: 2 becomes 0.2.
    EXPECT_FLOAT_EQ(Input::Axis("MouseScrollWheel"), 0.2f);
    InputEvents::KeyUp(Key::Escape);
    Frames();
    // Escape counts as going back in the frame in which it is released.
    EXPECT_TRUE(Input::WentBack());
    EXPECT_FALSE(Input::WentDown(Key::Escape) || Input::IsHeld(Key::Escape));
    // Joined into one text, this checks both at once: no typed text is left in front of the
    // wheel's 0.
    EXPECT_EQ(Input::TypedText() + std::to_string(Input::Wheel().y), "0.000000");
}

} // namespace
} // namespace engine
