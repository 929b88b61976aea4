#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <string>

namespace engine {
class ClipPlayer;
}

namespace game {

class Being;

// Moves the limbs of a being, or of one that is only scenery: how its kind stands and goes, how it works, and
// what happens to it at a moment. Two that stand side by side never keep step.
class BeingClips : public engine::Component {
    COMPONENT(BeingClips, engine::Component)

public:
    // Before the loops go on. Nothing while the being has no picture.
    static void PlayOnce(const Being& being, const std::string& clip);
    // Over what it does: it nods off on its way.
    static void PlayOver(const Being& being, const std::string& clip);

    void AfterTick() override;

private:
    engine::ClipPlayer* Player(); // of the picture that it has now, or null
    std::string WantedLoop(const Being* being, bool moves) const;
    void PlayLoop(const std::string& clip);
    void LeanAndRaiseDust(const Being& being, float speed);

    engine::Ref<engine::ClipPlayer> m_player;
    std::string m_kind; // what the names of its own clips begin with, as in "Dragon_Leaf_"
    std::string m_loop, m_once;
    float m_pace = 1; // for life
    float m_lean = 0; // in degrees
    float m_secondsToPuff = 0;
    bool m_merges = false;
    engine::Vec2 m_lastPlace;
};

} // namespace game
