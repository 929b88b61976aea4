#pragma once

#include <nlohmann/json_fwd.hpp>

#include <vector>

namespace engine {

// A value over time, given by keys and smooth between them. Before the first key and after the last one it
// keeps their values. In JSON: [[time, value], ...]; a key may add the slopes before and after it.
class Curve {
public:
    struct Key {
        float time = 0, value = 0;
        float slopeIn = 0, slopeOut = 0;
    };

    Curve() = default;
    explicit Curve(std::vector<Key> keys) : m_keys(std::move(keys)) {}

    float At(float time) const;
    float Length() const { return m_keys.empty() ? 0 : m_keys.back().time; }
    bool IsEmpty() const { return m_keys.empty(); }

private:
    std::vector<Key> m_keys; // sorted by time
};

void FromTemplate(const nlohmann::ordered_json& json, Curve& curve);

} // namespace engine
