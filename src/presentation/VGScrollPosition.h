#pragma once

#include <memory>

namespace game {

class VGScrollViewElementData;

// Where a recycling list stood.
struct VGScrollPosition {
    std::shared_ptr<VGScrollViewElementData> StartElement, EndElement; // of its window
    float Position = 0;                                                // along its axis, within the window
};

} // namespace game
