#pragma once

#include "engine/anim/Curve.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"

#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

namespace engine {

// One running tween. Its position is a function of the time alone, so a sequence can run it in both
// directions.
struct TweenState {
    enum class Place { None, LocalPosition, WorldPosition, Scale, Rotation };
    enum class Way { To, By, Jolt }; // a jolt comes back to where it began

    int id = 0;
    std::optional<Ref<Object>> target; // it ends with this
    const Object* listedUnder = nullptr;
    std::string_view kind = "Value";
    std::string name;

    std::function<void(float)> step; // takes the eased share; none for those of an object's place:
    Place place = Place::None;
    Way way = Way::To;
    Vec3 amount, start, end;
    bool keepsZ = false, shakes = false;
    bool overruled = false; // a later one decides the value

    float seconds = 0, delay = 0; // of one pass
    Ease ease = Ease::OutQuad;
    std::shared_ptr<const Curve> curve; // instead of the ease
    bool pingPong = false;
    int passes = 1; // -1: without end
    std::function<void()> onPass, onComplete;

    struct Part {
        float start;
        std::unique_ptr<TweenState> tween;
    };
    std::vector<Part> parts; // of a sequence

    double time = 0; // since its start, the delay included
    int passesDone = 0;
    bool begun = false, paused = false, stopped = false;

    bool IsEndless() const { return passes < 0; }
    bool HasLostItsTarget() const { return target && !*target; }
    float Length() const; // infinite for an endless one

    void Seek(double newTime);

private:
    void Begin();
    void Show(float secondsInPass);
    void ShowParts(float secondsInPass);
    void ShowPlace(float share);
};

// Moves all tweens once a frame.
class TweenRunner {
public:
    static TweenRunner& Instance();

    int Add(std::unique_ptr<TweenState> tween);
    void SetTarget(TweenState& tween, const Ref<Object>& target);
    std::unique_ptr<TweenState> Take(int id); // out of its hands; null when it has ended
    TweenState* Find(int id);

    // Calls visit for each running tween of the object, oldest first.
    template <class Visit> void ForEachOn(const Object* object, Visit visit) {
        const auto found = object ? m_byObject.find(object) : m_byObject.end();
        if (found == m_byObject.end()) return;
        for (TweenState* tween : found->second)
            if (!tween->stopped && tween->target->Get() == object) visit(*tween);
    }

private:
    using List = std::vector<std::unique_ptr<TweenState>>; // by id, so by age

    TweenRunner();
    void Advance();
    List::iterator PlaceOf(int id);
    void Unlist(TweenState& tween);

    List m_tweens;
    std::unordered_map<const Object*, std::vector<TweenState*>> m_byObject; // thousands sway in a full camp
    int m_lastId = 0;
};

} // namespace engine
