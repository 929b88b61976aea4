/*
 * Plays named clips by mixing their tracks into shared values, with a time, speed, weight and
 * layer for each clip. Find makes a clip's record when it is first needed, Start binds it to the
 * owner and puts the player on the work list, and Work advances it while it is active and
 * something plays. Advance moves the times and writes the pose before it sends events and reports
 * ends, because those calls may change what is playing.
 */
#include "engine/anim/ClipPlayer.h"

#include "engine/anim/AnimatedValue.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/object/WorkList.h"

#include <cmath>

namespace engine {

REGISTER_COMPONENT(ClipPlayer)

static WorkList<ClipPlayer>& AllPlaying() {
    static WorkList<ClipPlayer> playing(FramePhase::Tweens);
    return playing;
}

// A clip that was played or asked for.
struct ClipPlayer::Played {
    static constexpr double k_tolerance = 1e-4; // sixtieths of a second don't add up exactly

    AnimationClipPtr clip;
    std::vector<AnimatedValue*> values = {}; // one for each track; null where there is nothing to change
    bool isBound = false, isPlaying = false;
    double time = 0;        // over all passes
    double calledUntil = 0; // earlier events were called
    float speed = 1;
    float weight = 1, weightGoal = 1, weightStep = 0; // the step is for a second
    int layer = 0;

    bool Loops() const { return clip->loop != TweenLoop::None && clip->seconds > 0; }
    bool IsOver() const { return !Loops() && time >= clip->seconds - k_tolerance; }
    bool GoesBack(int pass) const { return clip->loop == TweenLoop::PingPong && pass % 2 == 1; }

    // Odd passes of a ping-pong run backwards: in a clip of 2 seconds, a time of 2.5 is 0.5 into
    // pass 1 and gives 1.5.
    float TimeInClip() const {
        if (!Loops()) return float(time);
        const int pass = int(time / clip->seconds);
        const double inPass = time - pass * double(clip->seconds);
        return float(GoesBack(pass) ? clip->seconds - inPass : inPass);
    }

    void FadeTo(float goal, float seconds) {
        weightGoal = goal;
        // The step is meant for the whole way between 0 and 1, so a fade from 0.5 to 0 over 2
        // seconds is done after 1.
        weightStep = seconds > 0 ? 1 / seconds : 0;
        if (seconds <= 0) weight = goal;
    }

    void Advance(float seconds) {
        time = std::max(0.0, time + seconds * speed);
        if (IsOver()) time = clip->seconds;
        weight = MoveTowards(weight, weightGoal, weightStep * seconds);
        // A clip that has faded out just stops playing, so ClipPlayer::Advance reports no end for
        // it.
        if (weight < k_tolerance && weightGoal <= 0) isPlaying = false;
    }

    // Each span begins where the last one ended and reaches slightly past the present time, so an
    // event on the border is called once. In a ping-pong of 2 seconds, an event at 0.5 is due at
    // 0.5, 3.5 and 4.5.
    std::vector<const AnimationClip::Event*> TakeDueEvents() {
        std::vector<const AnimationClip::Event*> due;
        const double from = std::exchange(calledUntil, time + k_tolerance), length = clip->seconds;
        const int firstPass = Loops() ? int(from / length) : 0,
                  lastPass = Loops() ? int(calledUntil / length) : 0;
        for (int pass = firstPass; pass <= lastPass; ++pass)
            for (const auto& event : clip->events) {
                const double at = pass * length + (GoesBack(pass) ? length - event.time : event.time);
                if (at >= from && at < calledUntil) due.push_back(&event);
            }
        return due;
    }
};

ClipPlayer::ClipPlayer() = default;
ClipPlayer::~ClipPlayer() = default;

ClipPlayer::Played* ClipPlayer::FindPlayed(const std::string& name) const {
    const std::string& wanted = name.empty() && !clips.empty() ? clips[0]->name : name;
    for (const auto& played : m_played)
        if (played->clip->name == wanted) return played.get();
    return nullptr;
}

// The player's own clips go before files. If neither has the name, an empty clip stands in, so
// callers get a record and not null.
ClipPlayer::Played& ClipPlayer::Find(const std::string& name) {
    if (Played* played = FindPlayed(name)) return *played;
    AnimationClipPtr clip;
    for (const AnimationClipPtr& own : clips)
        if (!clip && (name.empty() || own->name == name)) clip = own;
    if (!clip && !name.empty()) clip = AnimationClip::Load(name);
    if (!clip) clip = AnimationClip::Parse(name, nlohmann::ordered_json::object());
    // Records are held by pointer, so references to them stay valid when the list grows.
    return *m_played.emplace_back(std::make_shared<Played>(Played{clip}));
}

void ClipPlayer::Bind(Played& played) {
    played.isBound = true;
    for (const AnimationClip::Track& track : played.clip->tracks) {
        AnimatedValue* value = nullptr;
        // Tracks that change the same thing share one value, where Show adds them up by weight
        // before writing once.
        for (const auto& known : m_values)
            if (known->IsFor(track)) value = known.get();
        try {
            if (!value) value = m_values.emplace_back(std::make_unique<AnimatedValue>(*Owner(), track)).get();
        } catch (const KeyNotFound& error) {
            Log::Warning("Animation " + played.clip->name + ": " + error.what());
        }
        // Null is added too, because Show uses one index for tracks and values.
        played.values.push_back(value);
    }
}

void ClipPlayer::Play(const std::string& name) {
    CrossFade(name, 0);
}

void ClipPlayer::CrossFade(const std::string& name, float seconds) {
    Played& played = Find(name);
    for (const auto& other : m_played) {
        if (other.get() == &played || other->layer != played.layer) continue;
        if (seconds > 0)
            other->FadeTo(0, seconds);
        else
            other->isPlaying = false;
    }
    Start(played, seconds);
}

void ClipPlayer::Start(Played& played, float fadeIn) {
    if (!played.isBound) Bind(played);
    played.isPlaying = true;
    played.time = played.calledUntil = 0;
    played.speed = 1;
    // FadeTo raises this to 1 at once if there is no fade. Speed and weight start afresh with each
    // play, while the layer is kept.
    played.weight = 0;
    played.FadeTo(1, fadeIn);
    Show(); // so that no frame shows the state before it
    // An inactive player is left out here; OnEnabled adds it if a clip is still marked as playing.
    if (IsActiveAndEnabled()) AllPlaying().Add(this);
}

void ClipPlayer::Stop(const std::string& name) {
    if (Played* played = FindPlayed(name)) played->isPlaying = false;
}

void ClipPlayer::StopAll() {
    for (const auto& played : m_played) played->isPlaying = false;
}

bool ClipPlayer::IsPlaying() const {
    return std::ranges::any_of(m_played, [](const auto& played) { return played->isPlaying; });
}

bool ClipPlayer::IsPlaying(const std::string& name) const {
    const Played* played = FindPlayed(name);
    return played && played->isPlaying;
}

float ClipPlayer::Length(const std::string& name) {
    return Find(name).clip->seconds;
}

// The time of a looping clip runs over all its passes, so this goes beyond 1: it is 2.5 in the
// middle of the third pass.
float ClipPlayer::ShareDone(const std::string& name) {
    const Played& played = Find(name);
    if (played.clip->seconds <= 0) return 1;
    return float(played.time / played.clip->seconds);
}

void ClipPlayer::SetTime(const std::string& name, float seconds) {
    Played& played = Find(name);
    // Moving both skips the events in between. After a jump to 1 second, an event at 0.5 is not
    // called, but one at exactly 1 still is.
    played.time = played.calledUntil = seconds;
    if (played.isPlaying) Show();
}

void ClipPlayer::SetSpeed(const std::string& name, float speed) {
    Find(name).speed = speed;
}

void ClipPlayer::SetLayer(const std::string& name, int layer) {
    Find(name).layer = layer;
}

void ClipPlayer::SetWeight(const std::string& name, float weight) {
    Find(name).FadeTo(weight, 0);
}

void ClipPlayer::Show() {
    for (const auto& played : m_played) {
        if (!played->isPlaying) continue;
        const float time = played->TimeInClip();
        for (std::size_t i = 0; i < played->values.size(); ++i)
            if (AnimatedValue* value = played->values[i])
                value->Add(played->clip->tracks[i], time, played->weight);
    }
    for (const auto& value : m_values) value->Write();
}

void ClipPlayer::Advance(float seconds) {
    for (const auto& played : m_played)
        if (played->isPlaying) played->Advance(seconds);
    // A clip that has just reached its end still counts as playing here, so its last pose is
    // written.
    Show();

    // What is called may play and stop clips, and destroy this player.
    const Hold<ClipPlayer> self(this);
    // The copied pointers keep the records alive and the loop valid when a called method plays a
    // new clip or destroys the player.
    const auto all = m_played;
    for (const auto& played : all) {
        if (!played->isPlaying) continue;
        for (const auto* event : played->TakeDueEvents())
            if (IsAlive() && played->isPlaying) Owner()->SendMessage(event->method, event->argument);
        if (!IsAlive() || !played->isPlaying || !played->IsOver()) continue;
        // Cleared before the calls, so that a listener can play the same clip again without having
        // it switched off afterwards.
        played->isPlaying = false;
        ended(played->clip->name);
        OnClipEnded(played->clip->name);
    }
}

void ClipPlayer::OnEnabled() {
    if (!playOnStart) {
        if (IsPlaying()) AllPlaying().Add(this);
        return;
    }
    Play();
    static Random random(1); // the game's rules have their own
    if (startsAnywhere) SetTime({}, random.Float(0, Length()));
}

bool ClipPlayer::Work() {
    if (IsActiveAndEnabled()) Advance(Time::Delta());
    // Asked anew, since methods called during Advance may have disabled the player or stopped its
    // clips.
    return IsActiveAndEnabled() && IsPlaying();
}

} // namespace engine
