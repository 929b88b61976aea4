#pragma once

#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"

namespace game {

// Leads to what others write about the game. Hidden until somebody shows its container.
class Twitter_Button : public engine::Component {
    COMPONENT(Twitter_Button, engine::Component)
public:
    static constexpr char k_HASHTAG[] = "#halcyra", k_TWITTER[] = "Twitter";

    engine::Ref<engine::Object> ButtonContainerObj;
    FIELDS(Twitter_Button, ButtonContainerObj)

    void BeginOnFirstFrame() override;
    void Event_Pressed();
    METHODS(Twitter_Button, Event_Pressed)

private:
    static void Twitter_Confirmed();
};

} // namespace game
