#pragma once

namespace game {

// The way to the customer support.
class VGHelpshiftUtils {
public:
    static void ShowHelpshift(); // frequent questions, and how to write to us
};

} // namespace game
