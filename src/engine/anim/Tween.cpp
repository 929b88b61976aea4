/*
 * Builds tween states, hands them to TweenRunner and changes them later through handles that hold
 * just an id. Every setting looks its state up again, so a handle whose tween has ended does
 * nothing. Stopping only sets a flag on the state. A Sequence is itself such a state: it takes
 * other tweens out of the runner and keeps them as parts with start times, so a part's length must
 * be settled before it is added.
 */
#include "engine/anim/Tween.h"

#include "engine/anim/TweenRunner.h"
#include "engine/base/Value.h"

#include <algorithm>
#include <cctype>

namespace engine {
namespace {

using Place = TweenState::Place;
using Way = TweenState::Way;

Tween StartOn(Object* object, std::string_view kind, Place place, Way way, Vec3 amount, float seconds,
              bool keepsZ) {
    // Without an object the handle stays empty, so a chain of settings behind it has no effect.
    if (!object) return {};
    auto tween = std::make_unique<TweenState>();
    tween->target = object;
    tween->kind = kind;
    tween->place = place;
    tween->way = way;
    tween->amount = amount;
    tween->seconds = seconds;
    tween->keepsZ = keepsZ;
    // The Punch curve ends at 0, which brings a jolt back to where it began.
    if (way == Way::Jolt) tween->ease = Ease::Punch;
    return Tween(TweenRunner::Instance().Add(std::move(tween)));
}

Place PositionIn(Space space) {
    return space == Space::World ? Place::WorldPosition : Place::LocalPosition;
}

bool SameLetter(char a, char b) {
    // The casts matter: tolower is undefined for negative values, which a plain char can have.
    return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b));
}
bool BeginsWith(std::string_view kind, std::string_view text) {
    // The size is compared first because std::equal would otherwise read past the end of a shorter
    // kind. "move" matches both "MoveTo" and "MoveBy".
    return kind.size() >= text.size() && std::equal(text.begin(), text.end(), kind.begin(), SameLetter);
}
bool Contains(std::string_view kind, std::string_view text) {
    // An empty text is in every kind, even an empty one, for which the search would return the end
    // and look like a failure.
    return text.empty() ||
           std::search(kind.begin(), kind.end(), text.begin(), text.end(), SameLetter) != kind.end();
}

template <class Condition> void StopIf(const Object* object, Condition condition) {
    TweenRunner::Instance().ForEachOn(object, [&](TweenState& tween) {
        if (condition(tween)) tween.stopped = true;
    });
}
template <class Condition> int CountIf(const Object* object, Condition condition) {
    int count = 0;
    // The condition's bool adds 0 or 1.
    TweenRunner::Instance().ForEachOn(object, [&](TweenState& tween) { count += condition(tween); });
    return count;
}

} // namespace

Tween Tween::MoveTo(Object* object, Vec2 target, float seconds, Space space) {
    return StartOn(object, "MoveTo", PositionIn(space), Way::To, Vec3(target), seconds, true);
}
Tween Tween::MoveTo(Object* object, Vec3 target, float seconds, Space space) {
    return StartOn(object, "MoveTo", PositionIn(space), Way::To, target, seconds, false);
}
Tween Tween::MoveBy(Object* object, Vec2 way, float seconds, Space space) {
    return StartOn(object, "MoveBy", PositionIn(space), Way::By, Vec3(way), seconds, true);
}
Tween Tween::ScaleTo(Object* object, Vec2 target, float seconds) {
    return StartOn(object, "ScaleTo", Place::Scale, Way::To, Vec3(target), seconds, true);
}
Tween Tween::ScaleTo(Object* object, Vec3 target, float seconds) {
    return StartOn(object, "ScaleTo", Place::Scale, Way::To, target, seconds, false);
}
Tween Tween::ScaleBy(Object* object, float factor, float seconds) {
    return StartOn(object, "ScaleBy", Place::Scale, Way::By, {factor, factor}, seconds, true);
}
Tween Tween::RotateTo(Object* object, float degrees, float seconds) {
    // The present x and y become part of the target, so only z turns. Null is checked here because
    // the rotation is read before StartOn can refuse it.
    const Vec3 now = object ? object->LocalRotation() : Vec3{};
    return StartOn(object, "RotateTo", Place::Rotation, Way::To, {now.x, now.y, degrees}, seconds, false);
}
Tween Tween::RotateBy(Object* object, float degrees, float seconds) {
    return StartOn(object, "RotateBy", Place::Rotation, Way::By, {0, 0, degrees}, seconds, false);
}
Tween Tween::PunchPosition(Object* object, Vec2 amount, float seconds, Space space) {
    return StartOn(object, "PunchPosition", PositionIn(space), Way::Jolt, Vec3(amount), seconds, true);
}
Tween Tween::PunchScale(Object* object, Vec2 amount, float seconds) {
    return StartOn(object, "PunchScale", Place::Scale, Way::Jolt, Vec3(amount), seconds, true);
}
Tween Tween::ShakePosition(Object* object, Vec2 amount, float seconds, Space space) {
    const Tween tween =
        StartOn(object, "ShakePosition", PositionIn(space), Way::Jolt, Vec3(amount), seconds, true);
    if (TweenState* state = tween.State()) {
        state->shakes = true;
        // Replaces the Punch curve that StartOn has set for a jolt.
        state->ease = Ease::Linear;
    }
    return tween;
}

Tween Tween::Value(Object* owner, float from, float to, float seconds, std::function<void(float)> step) {
    auto tween = std::make_unique<TweenState>();
    // Unlike in StartOn, a missing owner is accepted: the tween then runs without a target.
    if (owner) tween->target = owner;
    tween->seconds = seconds;
    tween->step = [from, to, step = std::move(step)](float share) {
        // The last step passes the exact end value, free of rounding in the interpolation. The
        // function itself may be empty, as it is for Delay.
        if (step) step(share == 1 ? to : Lerp(from, to, share));
    };
    return Tween(TweenRunner::Instance().Add(std::move(tween)));
}

Tween Tween::Delay(Object* owner, float seconds, std::function<void()> then) {
    // The call sits in the same place as any OnComplete, so setting another one on the returned
    // tween replaces it.
    return Value(owner, 0, 1, seconds, nullptr).OnComplete(std::move(then));
}

TweenState* Tween::State() const {
    // The pointer is meant for use at once; handles keep the id instead, as the state may be gone
    // later.
    return m_id ? TweenRunner::Instance().Find(m_id) : nullptr;
}

Tween& Tween::Named(std::string name) {
    if (TweenState* state = State()) state->name = std::move(name);
    return *this;
}
Tween& Tween::After(float delay) {
    if (TweenState* state = State()) state->delay = delay;
    return *this;
}
Tween& Tween::With(Ease ease) {
    if (TweenState* state = State()) state->ease = ease;
    return *this;
}
Tween& Tween::With(Curve curve) {
    if (TweenState* state = State()) state->curve = std::make_shared<const Curve>(std::move(curve));
    return *this;
}
Tween& Tween::Loops(TweenLoop loop, int passes) {
    if (TweenState* state = State()) {
        state->pingPong = loop == TweenLoop::PingPong;
        // Without a length, repeated passes would take no time, so there is just one. The length
        // is read now: a sequence should have its parts before it is told to loop.
        state->passes = loop == TweenLoop::None || state->seconds <= 0 ? 1 : passes;
    }
    return *this;
}
Tween& Tween::OnPass(std::function<void()> call) {
    if (TweenState* state = State()) state->onPass = std::move(call);
    return *this;
}
Tween& Tween::OnComplete(std::function<void()> call) {
    if (TweenState* state = State()) state->onComplete = std::move(call);
    return *this;
}
Tween& Tween::SendsOnPass(Object* receiver, std::string method, std::string argument) {
    // This takes the place of an earlier OnPass call, as there is one slot for both. The Ref lets
    // the call notice that the receiver is gone.
    return OnPass(
        [receiver = Ref<Object>(receiver), method = std::move(method), argument = std::move(argument)] {
            if (receiver)
                receiver->SendMessage(method, argument.empty() ? engine::Value() : engine::Value(argument));
        });
}

bool Tween::IsRunning() const {
    return State() != nullptr;
}
void Tween::Pause(bool paused) const {
    if (TweenState* state = State()) state->paused = paused;
}
void Tween::Stop() const {
    if (TweenState* state = State()) state->stopped = true;
}
Until Tween::IsOver() const {
    // The condition has its own copy of the handle, so it can outlive this one. An empty handle
    // counts as over from the start.
    return {[tween = *this] { return !tween.IsRunning(); }};
}

void Tween::StopAll(const Object* object, bool withChildren) {
    StopIf(object, [](const TweenState&) { return true; });
    // Goes down through the whole tree, not just the direct children.
    if (object && withChildren)
        for (const auto& child : object->Children()) StopAll(child.Get(), true);
}
void Tween::StopNamed(const Object* object, std::string_view name) {
    StopIf(object, [&](const TweenState& tween) { return tween.name == name; });
}
void Tween::StopKind(const Object* object, std::string_view kind) {
    StopIf(object, [&](const TweenState& tween) { return BeginsWith(tween.kind, kind); });
}
int Tween::CountNamed(const Object* object, std::string_view name) {
    return CountIf(object, [&](const TweenState& tween) { return tween.name == name; });
}
int Tween::CountKind(const Object* object, std::string_view kind) {
    return CountIf(object, [&](const TweenState& tween) { return Contains(tween.kind, kind); });
}

Sequence::Sequence(Object* owner) {
    auto sequence = std::make_unique<TweenState>();
    if (owner) sequence->target = owner;
    sequence->kind = "Sequence";
    // The id exists only after the runner has taken the state, so the base part is assigned here
    // and not in an initializer.
    static_cast<Tween&>(*this) = Tween(TweenRunner::Instance().Add(std::move(sequence)));
}

Sequence& Sequence::Add(const Tween& tween, bool behind) {
    TweenState* sequence = State();
    if (!sequence) return *this;
    // From here on the sequence owns the part. If the tween can't be taken, for instance because
    // it has ended, the sequence stays unchanged.
    auto part = TweenRunner::Instance().Take(tween.Id());
    if (!part) return *this;
    // Without an owner, the sequence adopts the target of the first part that has one. It is
    // already in the runner, so the change goes through the runner and not straight to the field.
    if (!sequence->target && part->target) TweenRunner::Instance().SetTarget(*sequence, *part->target);
    // A part behind starts when all earlier ones are over, a joined one with the part added last.
    // Append 0.5 seconds, join 1 and append 0.2: they start at 0, 0 and 1, and the sequence lasts
    // 1.2.
    const float start = behind                    ? sequence->seconds
                        : sequence->parts.empty() ? 0
                                                  : sequence->parts.back().start;
    sequence->seconds = std::max(sequence->seconds, start + part->Length());
    sequence->parts.push_back({start, std::move(part)});
    return *this;
}
Sequence& Sequence::Append(const Tween& tween) {
    return Add(tween, true);
}
Sequence& Sequence::Join(const Tween& tween) {
    return Add(tween, false);
}
Sequence& Sequence::Wait(float seconds) {
    // The pause is a part like any other, so a Join right after it starts when the pause begins,
    // not when it ends.
    return Append(Delay(nullptr, seconds, nullptr));
}

} // namespace engine
