#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Label;
}

namespace game {

// The score of a level, which counts up.
class HUD_UpdatePoints : public engine::Component {
    COMPONENT(HUD_UpdatePoints, engine::Component)
public:
    engine::Ref<engine::Label> ScoreLabel;
    FIELDS(HUD_UpdatePoints, ScoreLabel)

    static void SwapToBonusPointSoundAndVFX() { s_nextIsBonus = true; } // for the next step

    static engine::Object* Place(); // on the screen; null when no score shows

    void SetUpOnCreate() override;
    void Tick() override;

    // Moves the shown number a step nearer to the target and writes it: a 25th of the way each frame, but
    // when it falls half the way if asked so. False when it is there already.
    static bool UpdateUINumberIncrementally(engine::Label& label, int& shown, int target,
                                            bool fewerStepsForDecreases);

private:
    static inline engine::Ref<HUD_UpdatePoints> s_shownScore;
    static inline bool s_nextIsBonus = false;
    int m_shown = 0;
};

} // namespace game
