#pragma once

#include "engine/object/Component.h"

#include <string>
#include <vector>

namespace engine {
class ClipPlayer;
}

namespace game {

// A tower of the zomblins on the world map. Its template binds taps and clips to these methods.
class Component_ZomblinTower : public engine::Component {
    COMPONENT(Component_ZomblinTower, engine::Component)

public:
    int tapCount = 0;
    std::vector<engine::Ref<engine::Object>> TapTexts; // hints that take turns
    FIELDS(Component_ZomblinTower, tapCount, TapTexts)

    void CycleTapText();
    void HideTapText();
    METHODS(Component_ZomblinTower, CycleTapText, HideTapText)
};

class Component_ZomblinTower_Anim : public engine::Component {
    COMPONENT(Component_ZomblinTower_Anim, engine::Component)

public:
    engine::Ref<engine::ClipPlayer> animator;
    std::string TapClip, DestroyClip;
    FIELDS(Component_ZomblinTower_Anim, animator, TapClip, DestroyClip)

    void PlayTapAnim();
    void PlayDestroyAnim();
    METHODS(Component_ZomblinTower_Anim, PlayTapAnim, PlayDestroyAnim)

    void BeginOnFirstFrame() override; // towers don't move in step
};

} // namespace game
