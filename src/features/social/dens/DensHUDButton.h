#pragma once

namespace game {

// The button that opens the dens.
class DensHUDButton {
public:
    static void Refresh(bool isPanelOpen); // draws the den's emblem anew
};

} // namespace game
