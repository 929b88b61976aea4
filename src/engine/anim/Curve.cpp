/*
 * Reads keys from JSON and computes the values between them with cubic Hermite curves.
 * FromTemplate makes sure that times strictly rise, which At needs for its binary search and for
 * dividing by the gap between two keys. The curve is replaced only once all keys are read, so an
 * error leaves the old one in place.
 */
#include "engine/anim/Curve.h"

#include "engine/base/Errors.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace engine {

float Curve::At(float time) const {
    if (m_keys.empty()) return 0;
    const auto next = std::upper_bound(m_keys.begin(), m_keys.end(), time,
                                       [](float t, const Key& key) { return t < key.time; });
    if (next == m_keys.begin()) return next->value;
    const Key& from = *std::prev(next);
    if (next == m_keys.end()) return from.value;

    const float span = next->time - from.time, t = (time - from.time) / span;
    const float t2 = t * t, t3 = t2 * t;
    // Slopes are per unit of time while t runs from 0 to 1, hence the factor span. Keys (0, 0) and
    // (2, 4) with slopes of 2 give 2 at time 1.
    return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * span * from.slopeOut +
           (3 * t2 - 2 * t3) * next->value + (t3 - t2) * span * next->slopeIn;
}

void FromTemplate(const nlohmann::ordered_json& json, Curve& curve) {
    std::vector<Curve::Key> keys;
    for (const auto& key : json) {
        if (!key.is_array() || key.size() < 2)
            throw FormatError("a curve's key is [time, value], not " + key.dump());
        keys.push_back({key[0], key[1]});
        if (keys.size() > 1 && keys.back().time <= keys[keys.size() - 2].time)
            throw FormatError("a curve's keys must be in order of time: " + json.dump());
    }
    // A key without slopes runs parallel to the line between its neighbours, but never beyond a peak or a
    // plateau.
    for (std::size_t i = 0; i < keys.size(); ++i) {
        const bool inside = i > 0 && i + 1 < keys.size();
        const auto& before = keys[i > 0 ? i - 1 : i];
        const auto& after = keys[std::min(i + 1, keys.size() - 1)];
        // For the keys [0, 0], [1, 1], [3, 2] the middle slope is 2 / 3. If the last value were 0,
        // the middle would be a peak with slope 0.
        const bool turns = inside && (keys[i].value - before.value) * (after.value - keys[i].value) <= 0;
        const float slope =
            turns || keys.size() < 2 ? 0 : (after.value - before.value) / (after.time - before.time);
        keys[i].slopeIn = json[i].size() > 2 ? json[i][2].get<float>() : slope;
        keys[i].slopeOut = json[i].size() > 3 ? json[i][3].get<float>() : keys[i].slopeIn;
    }
    curve = Curve(std::move(keys));
}

} // namespace engine
