#include "engine/object/Layers.h"

#include <array>
#include <utility>

namespace engine {

int LayerNumber(std::string_view name) {
    static constexpr std::array<std::pair<std::string_view, int>, 7> layers{{{"Default", 0},
                                                                             {"UI", 5},
                                                                             {"Background", 8},
                                                                             {"VideoBooth", 12},
                                                                             {"VideoBooth_Hidden", 13},
                                                                             {"Snapshot", 14},
                                                                             {"Dens_UI", 15}}};
    for (const auto& [known, number] : layers)
        if (known == name) return number;
    return -1;
}

} // namespace engine
