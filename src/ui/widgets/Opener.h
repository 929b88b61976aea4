#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Object;
}

namespace game {

// Shows something at a press and hides it at the next.
class Opener : public engine::Component {
    COMPONENT(Opener, engine::Component)
public:
    engine::Ref<engine::Object> opened;
    FIELDS(Opener, opened)

    void Toggle();
    METHODS(Opener, Toggle)
};

} // namespace game
