/*
 * Draws a reward's icon and flies it to a target, shrinking on the way.
 */
#include "ui/widgets/VGDoober.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/anim/Tween.h"
#include "engine/object/Register.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(VGDoober)

void VGDoober::Reset() {
    if (!Container) return;
    // A flight still under way would go on moving the container after it was put back.
    Tween::StopAll(Container);
    Container->SetLocalPosition({});
    Container->SetLocalScale(1);
    Container->SetActive(true);
}

void VGDoober::Render(const MatchObjectDefinition* object) {
    if (object) Render(object->PrefabName);
}
void VGDoober::Render(const std::string& prefabName) {
    if (Icon) Icon->CreateLayeredObject(prefabName);
}

// The target's position is read once at the start, so a target that moves isn't followed. The
// tweens run by themselves; the delay of equal length makes the task last as long as they do, and
// `arrived` runs even without a flight.
Task<> VGDoober::Fly(float seconds, Action arrived) {
    if (Container && Target) {
        Tween::MoveTo(Container, Target->Position().XY(), seconds, Space::World).With(Ease::OutExpo);
        Tween::ScaleTo(Container, Vec2{EndScale, EndScale}, seconds).With(Ease::InSine);
        co_await Delay(seconds);
    }
    Run(arrived);
}

} // namespace game
