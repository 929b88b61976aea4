#pragma once

#include <memory>

namespace game {

class VGScrollViewElementData;

// Where a recycling list stood.
struct VGScrollPosition {
    std::shared_ptr<VGScrollViewElementData> StartElement, EndElement; // of its window
    float Position = 0; // from its start, 0, to its end, 1, within the window: whichever way it runs
};

} // namespace game
