/*
 * Turns layer names into indices of one fixed table and back.
 */
#include "engine/draw/SortingLayer.h"

#include "engine/base/Log.h"

#include <array>

namespace engine {
namespace {

// Layers compare by their place in this list, so its order decides what is in front. The default
// index 0 needs the first entry to be "Default".
const std::array<std::string, 4> k_names{"Default", "Flying Objects", "HUD", "Screen UI"};

} // namespace

SortingLayer::SortingLayer(std::string_view name) {
    const auto found = std::find(k_names.begin(), k_names.end(), name);
    if (found != k_names.end())
        m_index = int(found - k_names.begin());
    else
        Log::Warning("There is no sorting layer \"" + std::string(name) + "\"");
}

const std::string& SortingLayer::Name() const {
    return k_names[m_index];
}

void FromTemplate(const nlohmann::ordered_json& json, SortingLayer& layer) {
    layer = SortingLayer(json.get<std::string>());
}

} // namespace engine
