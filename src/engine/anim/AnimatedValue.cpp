#include "engine/anim/AnimatedValue.h"

#include "engine/object/TemplateReader.h"

#include <algorithm>

namespace engine {

AnimatedValue::AnimatedValue(Object& root, const AnimationClip::Track& track)
    : m_child(track.child),
      m_component(track.component),
      m_name(track.field),
      m_object(root.Find(track.child)) {
    if (!m_object) throw KeyNotFound("\"" + root.Name() + "\" has no child \"" + m_child + "\"");
    if (m_component.empty()) return;
    const ComponentType* wanted = ComponentType::Find(m_component);
    for (const auto& component : m_object->Components())
        if (wanted && component->GetType().IsA(*wanted)) m_target = component.Get();
    if (m_target) m_field = m_target->GetType().fields.Find(m_name);
    if (!m_field) throw KeyNotFound("\"" + m_object->Name() + "\" has no " + m_component + "." + m_name);
}

bool AnimatedValue::IsFor(const AnimationClip::Track& track) const {
    return m_child == track.child && m_component == track.component && m_name == track.field;
}

void AnimatedValue::Add(const AnimationClip::Track& track, float time, float weight) {
    if (track.curves.empty()) {
        for (const auto& [at, value] : track.steps)
            if (at <= time || !m_step) m_step = &value;
        return;
    }
    weight = std::max(weight, 1e-4f); // one that fades in alone shows at once
    const auto add = [&](std::size_t place, float value) {
        m_sum[place] += value * weight;
        m_weight[place] += weight;
        m_width = std::max(m_width, place + 1);
    };
    if (track.axis >= 0) return add(track.axis, track.curves[0].At(time));
    if (track.curves.size() == 1 && m_name == "rotation" && !m_field) return add(2, track.curves[0].At(time));
    for (std::size_t i = 0; i < std::min(track.curves.size(), m_sum.size()); ++i)
        add(i, track.curves[i].At(time));
    if (track.curves.size() == 1 && m_name == "scale" && !m_field) add(1, track.curves[0].At(time));
}

// What no clip mentions stays as it is.
static void WritePlace(Object& object, const std::string& name, const std::array<float, 4>& sum,
                       const std::array<float, 4>& weight) {
    const auto mixed = [&](Vec3 now) {
        return Vec3{weight[0] > 0 ? sum[0] / weight[0] : now.x, weight[1] > 0 ? sum[1] / weight[1] : now.y,
                    weight[2] > 0 ? sum[2] / weight[2] : now.z};
    };
    if (name == "position") object.SetLocalPosition(mixed(object.LocalPosition()));
    if (name == "scale") object.SetLocalScale(mixed(object.LocalScale()));
    if (name == "rotation") object.SetLocalRotation(mixed(object.LocalRotation()));
}

void AnimatedValue::Write() {
    const auto sum = std::exchange(m_sum, {}), weight = std::exchange(m_weight, {});
    const std::size_t width = std::exchange(m_width, 0);
    const auto* step = std::exchange(m_step, nullptr);
    if (!m_object || (m_field && !m_target) || (!step && width == 0)) return;

    TemplateReader reader(*m_object);
    if (step) {
        if (step == std::exchange(m_writtenStep, step)) return;
        if (m_field)
            m_field->read(*m_target, *step, reader);
        else if (m_name == "active")
            m_object->SetActive(step->get<bool>());
    } else if (m_field) {
        nlohmann::ordered_json numbers;
        for (std::size_t i = 0; i < width; ++i) numbers.push_back(sum[i] / weight[i]);
        m_field->read(*m_target, width == 1 ? numbers[0] : numbers, reader);
    } else {
        WritePlace(*m_object, m_name, sum, weight);
    }
}

} // namespace engine
