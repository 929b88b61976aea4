/*
 * Turns a preset, or a template's JSON, into two anchor points. The arithmetic relies on the
 * numeric order of AnchorPreset, so reordering its names changes the results.
 */
#include "engine/ui/Anchors.h"

#include "engine/base/Errors.h"

#include <nlohmann/json.hpp>

namespace engine {

Anchors::Anchors(AnchorPreset preset) {
    const int number = int(preset);
    const auto column = [](int place) { return place * 0.5f; };  // left, centre, right
    const auto row = [](int place) { return 1 - place * 0.5f; }; // top, middle, bottom
    if (preset == AnchorPreset::Stretch) {
        min = {0, 0};
        max = {1, 1};
    } else if (preset >= AnchorPreset::StretchLeft) {
        const float x = column(number - int(AnchorPreset::StretchLeft));
        min = {x, 0};
        max = {x, 1};
    } else if (preset >= AnchorPreset::StretchTop) {
        const float y = row(number - int(AnchorPreset::StretchTop));
        min = {0, y};
        max = {1, y};
    } else {
        // MiddleRight is 5: column 2 gives x = 1, row 1 gives y = 0.5.
        min = max = {column(number % 3), row(number / 3)};
    }
}

void FromTemplate(const nlohmann::ordered_json& json, Anchors& anchors) {
    if (json.is_array() && json.size() == 4) {
        anchors = {{json[0], json[1]}, {json[2], json[3]}};
        return;
    }
    const auto preset = json.is_string() ? EnumParse<AnchorPreset>(json.get<std::string>()) : std::nullopt;
    if (!preset) throw FormatError(json.dump() + " isn't an anchor preset like \"TopCenter\"");
    anchors = *preset;
}

} // namespace engine
