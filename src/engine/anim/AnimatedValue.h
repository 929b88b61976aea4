#pragma once

#include "engine/anim/AnimationClip.h"
#include "engine/object/ComponentType.h"
#include "engine/object/Object.h"

#include <array>

namespace engine {

// One thing below an object that clips change: its place, its activity or a component's field. Clips that run
// at the same time are mixed by their weights.
class AnimatedValue {
public:
    // Throws KeyNotFound when there is no such thing.
    AnimatedValue(Object& root, const AnimationClip::Track& track);
    bool IsFor(const AnimationClip::Track& track) const;

    void Add(const AnimationClip::Track& track, float time, float weight);
    void Write(); // what was added since the last time

private:
    std::string m_child, m_component, m_name;
    Ref<Object> m_object;
    Ref<Component> m_target;
    const ComponentType::Field* m_field = nullptr; // null for the object's own

    std::array<float, 4> m_sum{}, m_weight{};
    std::size_t m_width = 0;
    const nlohmann::ordered_json *m_step = nullptr, *m_writtenStep = nullptr;
};

} // namespace engine
