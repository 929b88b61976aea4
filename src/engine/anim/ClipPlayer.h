#pragma once

#include "engine/anim/AnimationClip.h"
#include "engine/base/Event.h"
#include "engine/object/Component.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

class AnimatedValue;
template <class T> class WorkList;

// Plays animation clips on its object and what is below. Clips are named; an empty name is the first of the
// list. They run, call their methods and end whether or not anything is drawn. A clip that doesn't exist ends
// at once.
class ClipPlayer : public Component {
    COMPONENT(ClipPlayer, Component)
public:
    std::vector<AnimationClipPtr> clips; // others are found by their file name
    bool playOnStart = false;            // whenever it becomes active
    bool startsAnywhere = false;         // then at a random moment, so that a crowd doesn't move in step
    FIELDS(ClipPlayer, clips, playOnStart, startsAnywhere)

    Event<const std::string&> ended; // with the clip's name; not for one that is stopped

    ClipPlayer();
    ~ClipPlayer() override;

    // From the beginning. The other clips of its layer stop, or fade out over the seconds.
    void Play(const std::string& clip = {});
    void CrossFade(const std::string& clip, float seconds);
    void Stop(const std::string& clip);
    void StopAll();
    METHODS(ClipPlayer, Play, Stop, StopAll)

    bool IsPlaying() const; // any
    bool IsPlaying(const std::string& clip) const;
    float Length(const std::string& clip = {});    // in seconds
    float ShareDone(const std::string& clip = {}); // of its length; 1 once it has ended

    void SetTime(const std::string& clip, float seconds);
    void SetSpeed(const std::string& clip, float speed); // until it is played again
    void SetLayer(const std::string& clip, int layer);
    // Clips that run together are mixed by their weights.
    void SetWeight(const std::string& clip, float weight);

    void Advance(float seconds); // beside the frames' own time
    void Show();                 // the present pose, at once

    void OnEnabled() override;

protected:
    virtual void OnClipEnded(const std::string&) {}

private:
    friend class WorkList<ClipPlayer>;
    struct Played;

    Played* FindPlayed(const std::string& clip) const;
    Played& Find(const std::string& clip);
    void Start(Played& played, float fadeIn);
    void Bind(Played& played);
    bool Work();

    std::vector<std::shared_ptr<Played>> m_played;
    std::vector<std::unique_ptr<AnimatedValue>> m_values;
};

} // namespace engine
