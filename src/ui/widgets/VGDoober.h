#pragma once

#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "engine/object/Task.h"
#include "ui/popups/ModalDialogDefinition.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

// The icon of a reward that flies to where it is kept.
class VGDoober : public engine::Component {
    COMPONENT(VGDoober, engine::Component)
public:
    engine::Ref<engine::Object> Container, Target;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    float EndScale = 0.3f;
    FIELDS(VGDoober, Container, Target, Icon, EndScale)

    void Reset(); // back to where it starts
    void Render(const MatchObjectDefinition* object);
    void Render(const std::string& prefabName);
    // Done when it has arrived; at once without a container or a target.
    engine::Task<> Fly(float seconds, Action arrived = {});
};

} // namespace game
