#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

ENUM(TouchPhase, int, Began, Moved, Stationary, Ended, Cancelled)

// A finger on the screen, or the pressed mouse. It is listed once more in the frame in which it lifts.
struct Touch {
    int id = 0; // the same from beginning to end
    Vec2 position;
    TouchPhase phase = TouchPhase::Began;
    bool IsDown() const { return phase < TouchPhase::Ended; }
};

ENUM(Key, int, None, Escape, Return, Backspace, Tab, Space, Delete, Left, Right, Up, Down, Home, End, PageUp,
     PageDown, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z)

// A key going down, or repeating while it is held.
struct KeyPress {
    Key key = Key::None;
    bool control = false, shift = false;
};

// What the player does. Read once at the start of a frame and the same until its end. Positions are pixels
// from the lower left of the screen.
namespace Input {

const std::vector<Touch>& Touches(); // in the order in which they began
Vec2 PointerPosition();              // of the mouse, or of the finger that moved last
Vec2 Wheel();                        // notches turned in this frame

bool IsHeld(Key key);
bool WentDown(Key key);
bool WentUp(Key key);
const std::vector<KeyPress>& KeyPresses();
const std::string& TypedText();    // UTF-8
const std::string& ComposedText(); // that an input method still puts together; it isn't typed yet
void Spend(Key key);               // who used this press keeps it from all others, as far as they come later
bool WentBack();                   // Escape or the device's back button was released
void SetCaretPlace(Vec2 place);    // beside which an input method offers its choices
Vec2 CaretPlace();

// By name: the buttons "MainAction" (mouse or finger) and "Spacebar", the axes "MouseX", "MouseY" (pixels)
// and "MouseScrollWheel" (a tenth for each notch). Unknown ones rest.
bool IsButtonHeld(std::string_view button);
bool ButtonWentDown(std::string_view button);
bool ButtonWentUp(std::string_view button);
float Axis(std::string_view axis);

// Sensors that the device may lack.
struct Gyroscope {
    Vec3 rotationRate; // radians per second
    Vec3 attitude;     // degrees
};
const std::optional<Gyroscope>& GetGyroscope();
const std::optional<Vec3>& Acceleration(); // in units of gravity

} // namespace Input

// Where the window, and tests, hand in what happens. It shows from the next frame on. A press and its release
// show in two frames, however short it was.
namespace InputEvents {

constexpr int k_mouse = 0; // the mouse's touch id

void TouchDown(int id, Vec2 position);
void TouchMove(int id, Vec2 position);
void TouchUp(int id, Vec2 position);
void CancelTouches(); // the app lost them, to a call or another window
void PointerMove(Vec2 position);
void Wheel(Vec2 notches);
void KeyDown(KeyPress press);
void KeyUp(Key key);
void Text(std::string_view utf8);
void Compose(std::string_view utf8); // all of it; "" when it was typed or given up
void SetGyroscope(std::optional<Input::Gyroscope> gyroscope);
void SetAcceleration(std::optional<Vec3> acceleration);

} // namespace InputEvents
} // namespace engine
