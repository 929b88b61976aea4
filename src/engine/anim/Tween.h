#pragma once

#include "engine/anim/Ease.h"
#include "engine/base/Math.h"
#include "engine/object/Ref.h"
#include "engine/object/Routine.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine {

class Curve;
class Object;
struct TweenState;

enum class Space { Local, World };

// A change that runs over the next frames: of an object's place, or of any value that a function takes.
//
//   Tween::ScaleTo(icon, Vec2{1.2f, 1.2f}, 0.5f).Named("Pop").With(Ease::OutBack).OnComplete([=] { ... });
//   Tween::Value(panel, 0, 1, 0.3f, [=](float share) { ... });
//
// This is a handle, cheap to copy and harmless once the tween has ended. A tween ends with its object, and
// nothing is called then. Of several tweens of one value the latest decides. Moves and scales given in two
// dimensions leave z alone.
class Tween {
public:
    Tween() = default;
    explicit Tween(int id) : m_id(id) {}

    // Another MoveTo, ScaleTo or RotateTo takes the value over from those that run; they still complete.
    static Tween MoveTo(Object* object, Vec2 target, float seconds, Space space = Space::Local);
    static Tween MoveTo(Object* object, Vec3 target, float seconds, Space space = Space::Local);
    static Tween MoveBy(Object* object, Vec2 way, float seconds, Space space = Space::Local);
    static Tween ScaleTo(Object* object, Vec2 target, float seconds);
    static Tween ScaleTo(Object* object, Vec3 target, float seconds);
    static Tween ScaleBy(Object* object, float factor, float seconds);
    static Tween RotateTo(Object* object, float degrees, float seconds); // the short way
    static Tween RotateBy(Object* object, float degrees, float seconds);
    // Jolts that wobble back and end exactly where the object rested.
    static Tween PunchPosition(Object* object, Vec2 amount, float seconds, Space space = Space::Local);
    static Tween PunchScale(Object* object, Vec2 amount, float seconds);
    static Tween ShakePosition(Object* object, Vec2 amount, float seconds, Space space = Space::Local);

    // Ends with the owner; without one, with the app.
    static Tween Value(Object* owner, float from, float to, float seconds, std::function<void(float)> step);
    static Tween Delay(Object* owner, float seconds, std::function<void()> then);
    // From the present value of anything that has one: a picture, a group, a text.
    template <class T> static Tween FadeTo(T* faded, float alpha, float seconds) {
        return Value(faded->Owner(), faded->Alpha(), alpha, seconds, [faded = Ref<T>(faded)](float a) {
            if (faded) faded->SetAlpha(a);
        });
    }

    // Settings, to be chained right after the start.
    Tween& Named(std::string name);
    Tween& After(float delay);
    Tween& With(Ease ease);
    Tween& With(Curve curve);
    // The number of passes; -1 is without end. Each way of a ping-pong is a pass.
    Tween& Loops(TweenLoop loop, int passes = -1);
    Tween& OnPass(std::function<void()> call);     // at the end of every pass
    Tween& OnComplete(std::function<void()> call); // replaces an earlier one
    // Calls a method by name on the receiver's components at the end of every pass, if the receiver still
    // exists.
    Tween& SendsOnPass(Object* receiver, std::string method, std::string argument = {});

    int Id() const { return m_id; } // 0 is no tween
    bool IsRunning() const;         // paused ones too
    void Pause(bool paused = true) const;
    void Stop() const;    // leaves the value where it is and completes nothing
    Until IsOver() const; // co_await tween.IsOver();

    // The tweens of one object. Kinds are "MoveTo", "PunchScale", "ShakePosition" and the like, compared
    // without regard to case: Stop takes those that begin with the text, Count those that contain it.
    static void StopAll(const Object* object, bool withChildren = false);
    static void StopNamed(const Object* object, std::string_view name);
    static void StopKind(const Object* object, std::string_view kind);
    static int CountNamed(const Object* object, std::string_view name);
    static int CountKind(const Object* object, std::string_view kind);

protected:
    TweenState* State() const;

private:
    int m_id = 0;
};

// Tweens in a row or side by side, which run, loop and stop as one:
//
//   Sequence().Append(Tween::ScaleTo(...)).Join(Tween::FadeTo(...)).Wait(0.5f).Append(...).OnComplete(...);
class Sequence : public Tween {
public:
    explicit Sequence(Object* owner = nullptr);
    Sequence& Append(const Tween& tween);
    Sequence& Join(const Tween& tween); // starts together with the last appended one, after its own delay
    Sequence& Wait(float seconds);

private:
    Sequence& Add(const Tween& tween, bool behind);
};

} // namespace engine
