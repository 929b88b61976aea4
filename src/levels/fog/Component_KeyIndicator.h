#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace game {

class DrawnObject;

// The sign over a keyhole that says which key it takes.
class Component_KeyIndicator : public engine::Component {
    COMPONENT(Component_KeyIndicator, engine::Component)

public:
    engine::Color aliveColor, deadColor{0.45f, 0.4f, 0.5f};
    engine::Ref<engine::Object> idleParticles, pendingUnlockParticles;
    engine::Ref<DrawnObject> silhouette; // of its key
    FIELDS(Component_KeyIndicator, aliveColor, deadColor, idleParticles, pendingUnlockParticles)

    void MakeDead() { SetAlive(false); }
    void MakeAlive() { SetAlive(true); }
    void ValidUnlockPending();
    void ValidUnlockPending_Ended();

    void ShowInfoPopup() const;
    void ShowDeadInfoPopup() const; // why it takes none while its land is dead

private:
    void SetAlive(bool alive);
};

} // namespace game
