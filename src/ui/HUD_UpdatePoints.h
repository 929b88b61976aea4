#pragma once

namespace engine {
class Label;
}

namespace game {

class HUD_UpdatePoints {
public:
    // Moves the shown number a step nearer to the target and writes it: a 25th of the way each frame, but
    // when it falls half the way if asked so. False when it is there already.
    static bool UpdateUINumberIncrementally(engine::Label& label, int& shown, int target,
                                            bool fewerStepsForDecreases);
};

} // namespace game
