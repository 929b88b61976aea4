#pragma once

#include "engine/anim/Curve.h"
#include "engine/anim/Ease.h"
#include "engine/base/Value.h"

#include <nlohmann/json.hpp>

#include <memory>
#include <string>
#include <vector>

namespace engine {

class AnimationClip;
using AnimationClipPtr = std::shared_ptr<const AnimationClip>;

// How places and fields below an object change over time, and which methods are called on the way. Described
// in content/animations:
//
//   { "loop": "PingPong",
//     "curves": { "Panel:position.x": [[0, -400], [0.3, 0]], "scale": [[0, 0.5], [0.2, 1]],
//                 "Panel/Glow:Image.color": [[0, "#ffffff00"], [0.3, "#ffffff"]],
//                 "Panel/Badge:active": [[0, false], [0.3, true]] },
//     "events": [[0.3, "AnimEvent_DoneOpening"], [0.1, "PlaySound", "ui/pop"]] }
//
// Numbers, lists of numbers and colours move smoothly; other values jump at their keys. Places are position,
// rotation and scale (one number turns about z and scales evenly), each also by axis.
class AnimationClip {
public:
    struct Track {
        std::string child;     // path from the animated object; empty: itself
        std::string component; // empty: the object's own place or activity
        std::string field;
        int axis = -1;             // 0 to 2 for a single one of a place
        std::vector<Curve> curves; // one for each number of the value; else
        std::vector<std::pair<float, nlohmann::ordered_json>> steps;
    };
    struct Event {
        float time;
        std::string method;
        Value argument;
    };

    std::string name;
    float seconds = 0; // the last key's or event's time, unless given as "length"
    TweenLoop loop = TweenLoop::None;
    std::vector<Track> tracks;
    std::vector<Event> events; // in order of time

    // By its file name without the ending. Null, and a line in the log, when there is none.
    static AnimationClipPtr Load(const std::string& name);
    // Throws FormatError.
    static AnimationClipPtr Parse(const std::string& name, const nlohmann::ordered_json& json);
    static void Define(const std::string& name, AnimationClipPtr clip); // in place of a file
};

// A name, or the description itself.
void FromTemplate(const nlohmann::ordered_json& json, AnimationClipPtr& clip);

} // namespace engine
