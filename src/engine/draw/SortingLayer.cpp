#include "engine/draw/SortingLayer.h"

#include "engine/base/Log.h"

#include <array>

namespace engine {
namespace {

const std::array<std::string, 4> kNames{"Default", "Flying Objects", "HUD", "Screen UI"};

} // namespace

SortingLayer::SortingLayer(std::string_view name) {
    const auto found = std::find(kNames.begin(), kNames.end(), name);
    if (found != kNames.end())
        m_index = int(found - kNames.begin());
    else
        Log::Warning("There is no sorting layer \"" + std::string(name) + "\"");
}

const std::string& SortingLayer::Name() const {
    return kNames[m_index];
}

void FromTemplate(const nlohmann::ordered_json& json, SortingLayer& layer) {
    layer = SortingLayer(json.get<std::string>());
}

} // namespace engine
