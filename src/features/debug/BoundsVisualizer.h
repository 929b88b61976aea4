#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>
#include <vector>

namespace engine {
class Label;
class Object;
} // namespace engine

namespace game {

// A developer's note on an object of a template; it is read while the overlays are on.
class Note : public engine::Component {
    COMPONENT(Note, engine::Component)
public:
    std::string text;
    FIELDS(Note, text)
};

// Overlays for developers: a frame around each board object, with its note. Its object is active while they
// show.
class BoundsVisualizer : public engine::Component {
    COMPONENT(BoundsVisualizer, engine::Component)
public:
    static inline bool IsOn = false;

    void AfterTick() override;

private:
    std::vector<engine::Ref<engine::Object>> m_frames;
};

// Takes components off its object when it starts: what a template made from another one has too many of.
class EditorComponentDisabler : public engine::Component {
    COMPONENT(EditorComponentDisabler, engine::Component)
public:
    std::vector<std::string> ComponentsToDisable; // their classes
    FIELDS(EditorComponentDisabler, ComponentsToDisable)

    void BeginOnFirstFrame() override;
};

// Taps its board object in each frame.
class DebugAutoTapper : public engine::Component {
    COMPONENT(DebugAutoTapper, engine::Component)
public:
    bool On = false;
    FIELDS(DebugAutoTapper, On)

    void Tick() override;
};

} // namespace game
