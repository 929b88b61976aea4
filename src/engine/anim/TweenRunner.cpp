#include "engine/anim/TweenRunner.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/object/Frame.h"

#include <limits>

namespace engine {
namespace {

constexpr double k_tolerance = 1e-4; // sixtieths of a second don't add up exactly

Vec3 Read(const Object& object, TweenState::Place place) {
    switch (place) {
    case TweenState::Place::WorldPosition:
        return object.Position();
    case TweenState::Place::Scale:
        return object.LocalScale();
    case TweenState::Place::Rotation:
        return object.LocalRotation();
    default:
        return object.LocalPosition();
    }
}
void Write(Object& object, TweenState::Place place, Vec3 value) {
    switch (place) {
    case TweenState::Place::WorldPosition:
        return object.SetPosition(value);
    case TweenState::Place::Scale:
        return object.SetLocalScale(value);
    case TweenState::Place::Rotation: {
        const Vec3 now = object.LocalRotation(); // x and y belong to what turns it round meanwhile
        return object.SetLocalRotation({now.x, now.y, value.z});
    }
    default:
        return object.SetLocalPosition(value);
    }
}

} // namespace

float TweenState::Length() const {
    return IsEndless() ? std::numeric_limits<float>::infinity() : delay + seconds * float(passes);
}

void TweenState::Seek(double newTime) {
    time = newTime;
    const double running = std::max(0.0, time - delay);
    if (!begun) {
        if (time < delay - k_tolerance) return;
        begun = true;
        Begin();
    }

    int done = seconds > 0 ? int((running + k_tolerance) / seconds) : 1;
    const bool over = !IsEndless() && done >= passes;
    if (over) done = passes;
    const bool backwards = pingPong && (over ? done - 1 : done) % 2 == 1;
    const float inPass = over ? seconds : done > 0 ? float(running - double(done) * seconds) : float(running);
    Show(backwards ? seconds - inPass : inPass);

    const int before = std::exchange(passesDone, done);
    for (int pass = before; pass < done && onPass && !stopped && !HasLostItsTarget(); ++pass) onPass();
    if (!over || before >= passes || stopped || HasLostItsTarget()) return;
    stopped = true; // so the callback sees it ended
    if (onComplete) onComplete();
}

void TweenState::Begin() {
    if (place == Place::None) return;
    Object& object = **target;
    start = Read(object, place);
    TweenRunner::Instance().ForEachOn(&object, [&](TweenState& other) {
        if (&other == this || !other.begun || other.place != place) return;
        if (way == Way::Jolt && other.way == Way::Jolt) start = other.start; // the object rests there
        if (way == Way::To && other.way != Way::Jolt && !other.IsEndless()) other.overruled = true;
    });
    if (way != Way::To) {
        end = place == Place::Scale && way == Way::By ? start * amount : start + amount;
    } else {
        end = amount;
        // By whole turns, so that it turns the short way and still ends exactly there.
        if (place == Place::Rotation) start.z += std::round((end.z - start.z) / 360) * 360;
    }
}

void TweenState::Show(float secondsInPass) {
    if (!parts.empty()) return ShowParts(secondsInPass);
    const float time = seconds > 0 ? secondsInPass / seconds : 1;
    const float share = curve ? curve->At(time) : Eased(ease, time);
    if (step)
        step(share);
    else if (place != Place::None && !overruled)
        ShowPlace(share);
}

void TweenState::ShowPlace(float share) {
    Object& object = **target;
    Vec3 value = share == 1 ? end : start + (end - start) * share;
    if (shakes) {
        static Random jitter(1); // not the game's: looks must not change its rolls
        value = start + amount * Vec3{jitter.Float(-1, 1), jitter.Float(-1, 1), 0} * (1 - share);
    }
    if (keepsZ) value.z = Read(object, place).z;
    Write(object, place, value);
}

void TweenState::ShowParts(float secondsInPass) {
    const auto seek = [](TweenState& part, double to) {
        if ((part.begun && part.time == to) || part.HasLostItsTarget()) return;
        part.stopped = false; // over, but a loop may come back to it
        part.Seek(to);
    };
    // Those still to come go back to their start, last first, so that earlier ones have the last word.
    for (auto part = parts.rbegin(); part != parts.rend(); ++part)
        if (secondsInPass < part->start && part->tween->begun) seek(*part->tween, 0);
    for (auto& part : parts)
        if (secondsInPass >= part.start)
            seek(*part.tween, std::min(secondsInPass - part.start, part.tween->Length()));
}

TweenRunner& TweenRunner::Instance() {
    static TweenRunner runner;
    return runner;
}

TweenRunner::TweenRunner() {
    Frame::On(FramePhase::Tweens, {this, &TweenRunner::Advance});
}

int TweenRunner::Add(std::unique_ptr<TweenState> tween) {
    tween->id = ++m_lastId;
    if (tween->target) SetTarget(*tween, *tween->target);
    m_tweens.push_back(std::move(tween));
    return m_lastId;
}

void TweenRunner::SetTarget(TweenState& tween, const Ref<Object>& target) {
    tween.target = target;
    tween.listedUnder = target;
    if (tween.listedUnder) m_byObject[tween.listedUnder].push_back(&tween);
}

void TweenRunner::Unlist(TweenState& tween) {
    const auto found = m_byObject.find(std::exchange(tween.listedUnder, nullptr));
    if (found == m_byObject.end()) return;
    std::erase(found->second, &tween);
    if (found->second.empty()) m_byObject.erase(found);
}

TweenRunner::List::iterator TweenRunner::PlaceOf(int id) {
    const auto found = std::lower_bound(m_tweens.begin(), m_tweens.end(), id,
                                        [](const auto& tween, int wanted) { return tween->id < wanted; });
    return found != m_tweens.end() && (*found)->id == id && !(*found)->stopped ? found : m_tweens.end();
}

TweenState* TweenRunner::Find(int id) {
    const auto found = PlaceOf(id);
    return found == m_tweens.end() ? nullptr : found->get();
}

std::unique_ptr<TweenState> TweenRunner::Take(int id) {
    const auto found = PlaceOf(id);
    if (found == m_tweens.end()) return nullptr;
    auto remains = std::make_unique<TweenState>(); // keeps the place, since the list may be walked right now
    remains->id = id;
    remains->stopped = true;
    Unlist(**found);
    return std::exchange(*found, std::move(remains));
}

void TweenRunner::Advance() {
    // Callbacks start and stop others; those started now take their first step in the next frame.
    const std::size_t count = m_tweens.size();
    for (std::size_t i = 0; i < count; ++i) {
        TweenState& tween = *m_tweens[i];
        if (tween.stopped || tween.paused) continue;
        if (tween.HasLostItsTarget()) {
            tween.stopped = true;
            continue;
        }
        try {
            tween.Seek(tween.time + Time::Delta());
        } catch (const std::exception& error) {
            tween.stopped = true;
            Log::Exception(error, "tween " + tween.name);
        }
    }
    std::erase_if(m_tweens, [this](const auto& tween) {
        if (tween->stopped) Unlist(*tween);
        return tween->stopped;
    });
}

} // namespace engine
