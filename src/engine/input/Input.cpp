/*
 * Holds input still for the length of a frame. Events from outside gather in a second set of
 * values and in a queue of touches; when the input phase begins, they move into the set that the
 * questions in Input read. Answers therefore stay the same during a frame, and what arrives
 * meanwhile shows in a later one. Spend is an exception, as it changes both sets at once, and the
 * caret's place isn't tied to frames at all.
 */
#include "engine/input/Input.h"

#include "engine/object/Frame.h"

#include <algorithm>
#include <set>

namespace engine {
namespace {

struct TouchEvent {
    int id;
    Vec2 position;
    TouchPhase phase;
};

// What a frame can see.
struct FrameInput {
    std::vector<Touch> touches;
    Vec2 pointer, pointerStep, wheel;
    std::set<Key> held, down, up;
    std::vector<KeyPress> presses;
    std::string text, composed;
    std::optional<Input::Gyroscope> gyroscope;
    std::optional<Vec3> acceleration;
};

class State {
public:
    static State& Instance() {
        static State state;
        return state;
    }

    FrameInput now;  // fixed for the frame
    FrameInput next; // gathered meanwhile
    std::vector<TouchEvent> touchEvents;

private:
    State() { Frame::On(FramePhase::Input, {this, &State::BeginFrame}); }

    void BeginFrame() {
        const Vec2 before = now.pointer;
        // Touches come from the queue and not from next, whose list stays empty; they are set
        // aside here so that the copy doesn't wipe them.
        auto touches = std::move(now.touches);
        now = next;
        now.pointerStep = now.pointer - before;
        now.touches = std::move(touches);
        ReadTouches();

        // What happened is cleared, what lasts is kept: held keys, the pointer, composed text and
        // the sensors' values carry over into the following frames.
        next.wheel = {};
        next.down.clear();
        next.up.clear();
        next.presses.clear();
        next.text.clear();
    }

    void ReadTouches() {
        // A finger that was lifted has been visible for one frame by now.
        std::erase_if(now.touches, [](const Touch& touch) { return !touch.IsDown(); });
        for (Touch& touch : now.touches) touch.phase = TouchPhase::Stationary;

        // After a beginning or an end, the rest of that finger's story waits for the next frame.
        std::set<int> settled;
        std::vector<TouchEvent> later;
        // A tap that begins and ends between two frames is Began in the first, Ended in the second
        // and gone in the third. Several moves in a row come down to the last one.
        for (const TouchEvent& event : std::exchange(touchEvents, {})) {
            if (settled.contains(event.id)) {
                later.push_back(event);
                continue;
            }
            auto touch = std::ranges::find(now.touches, event.id, &Touch::id);
            if (touch == now.touches.end()) {
                // A finger that isn't known can do nothing but begin; its other events are
                // dropped.
                if (event.phase != TouchPhase::Began) continue;
                touch = now.touches.insert(touch, Touch{event.id});
            }
            touch->position = event.position;
            touch->phase = event.phase;
            if (event.phase != TouchPhase::Moved) settled.insert(event.id);
        }
        touchEvents = std::move(later);
    }
};

FrameInput& Now() {
    return State::Instance().now;
}
FrameInput& Next() {
    return State::Instance().next;
}

bool AnyTouch(bool (*test)(const Touch&)) {
    return std::ranges::any_of(Now().touches, test);
}

} // namespace

namespace Input {

const std::vector<Touch>& Touches() {
    return Now().touches;
}
Vec2 PointerPosition() {
    return Now().pointer;
}
Vec2 Wheel() {
    return Now().wheel;
}

bool IsHeld(Key key) {
    return Now().held.contains(key);
}
bool WentDown(Key key) {
    return Now().down.contains(key);
}
bool WentUp(Key key) {
    return Now().up.contains(key);
}
const std::vector<KeyPress>& KeyPresses() {
    return Now().presses;
}
const std::string& TypedText() {
    return Now().text;
}
const std::string& ComposedText() {
    return Now().composed;
}
static Vec2 s_caretPlace;
void SetCaretPlace(Vec2 place) {
    s_caretPlace = place;
}
Vec2 CaretPlace() {
    return s_caretPlace;
}
// Since the key is no longer held in next either, KeyUp ignores its release: a dialog that spends
// a held Escape keeps WentBack from answering to it. WentDown isn't affected.
void Spend(Key key) {
    for (FrameInput* frame : {&Now(), &Next()}) {
        frame->held.erase(key);
        frame->up.erase(key);
    }
}
bool WentBack() {
    return WentUp(Key::Escape);
}

bool IsButtonHeld(std::string_view button) {
    if (button == "MainAction") return AnyTouch([](const Touch& touch) { return touch.IsDown(); });
    return button == "Spacebar" && IsHeld(Key::Space);
}
bool ButtonWentDown(std::string_view button) {
    if (button == "MainAction")
        return AnyTouch([](const Touch& touch) { return touch.phase == TouchPhase::Began; });
    return button == "Spacebar" && WentDown(Key::Space);
}
bool ButtonWentUp(std::string_view button) {
    // True for one frame, as ReadTouches drops such touches in the next. Cancelled ones count too.
    if (button == "MainAction") return AnyTouch([](const Touch& touch) { return !touch.IsDown(); });
    return button == "Spacebar" && WentUp(Key::Space);
}
float Axis(std::string_view axis) {
    // Touches move the pointer as well, so a finger put down elsewhere shows as a jump.
    if (axis == "MouseX") return Now().pointerStep.x;
    if (axis == "MouseY") return Now().pointerStep.y;
    if (axis == "MouseScrollWheel") return Now().wheel.y * 0.1f;
    return 0;
}

const std::optional<Gyroscope>& GetGyroscope() {
    return Now().gyroscope;
}
const std::optional<Vec3>& Acceleration() {
    return Now().acceleration;
}

} // namespace Input

namespace InputEvents {

static void Add(int id, Vec2 position, TouchPhase phase) {
    State::Instance().touchEvents.push_back({id, position, phase});
    // The pointer takes the newest place at once, even while the touch event still waits in the
    // queue.
    Next().pointer = position;
}
void TouchDown(int id, Vec2 position) {
    Add(id, position, TouchPhase::Began);
}
void TouchMove(int id, Vec2 position) {
    Add(id, position, TouchPhase::Moved);
}
void TouchUp(int id, Vec2 position) {
    Add(id, position, TouchPhase::Ended);
}
void CancelTouches() {
    auto& events = State::Instance().touchEvents;
    // Gathered apart, because adding to the queue while walking over it would invalidate the loop.
    // Fingers whose beginning is still queued are included: they are Began in one frame and
    // Cancelled in the next.
    std::vector<TouchEvent> cancelled;
    for (const Touch& touch : Now().touches)
        cancelled.push_back({touch.id, touch.position, TouchPhase::Cancelled});
    for (const TouchEvent& event : events)
        cancelled.push_back({event.id, event.position, TouchPhase::Cancelled});
    events.insert(events.end(), cancelled.begin(), cancelled.end()); // those that aren't down ignore it
}
void PointerMove(Vec2 position) {
    Next().pointer = position;
}
void Wheel(Vec2 notches) {
    Next().wheel = Next().wheel + notches;
}

void KeyDown(KeyPress press) {
    Next().presses.push_back(press);
    // Repeats for a held key reach the presses but don't count as going down. A key pressed and
    // released between two frames is in both down and up, yet not held.
    if (Next().held.insert(press.key).second) Next().down.insert(press.key);
}
void KeyUp(Key key) {
    if (Next().held.erase(key)) Next().up.insert(key);
}
void Text(std::string_view utf8) {
    Next().text += utf8;
}
void Compose(std::string_view utf8) {
    // Replaces the former text, unlike Text, and stays until the next call; an empty one ends it.
    Next().composed = utf8;
}
void SetGyroscope(std::optional<Input::Gyroscope> gyroscope) {
    Next().gyroscope = gyroscope;
}
void SetAcceleration(std::optional<Vec3> acceleration) {
    Next().acceleration = acceleration;
}

} // namespace InputEvents
} // namespace engine
