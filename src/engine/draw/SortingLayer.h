#pragma once

#include <nlohmann/json_fwd.hpp>

#include <compare>
#include <string>
#include <string_view>

namespace engine {

// The coarsest step of the drawing order. From back to front: "Default", "Flying Objects", "HUD", "Screen
// UI".
class SortingLayer {
public:
    constexpr SortingLayer() = default;
    SortingLayer(std::string_view name); // an unknown one is "Default", with a line in the log
    SortingLayer(const char* name) : SortingLayer(std::string_view(name)) {}

    const std::string& Name() const;
    constexpr int Index() const { return m_index; }
    constexpr auto operator<=>(const SortingLayer&) const = default;

private:
    int m_index = 0;
};

void FromTemplate(const nlohmann::ordered_json& json, SortingLayer& layer);

} // namespace engine
