#pragma once

#include "engine/object/Component.h"

namespace game {

// Shows how many eggs the bank holds, and opens it.
class EggBankButton : public engine::Component {
    COMPONENT(EggBankButton, engine::Component)
public:
    static engine::Object* Place(); // to which eggs fly; null where there is none
    static void ShowFullStatus();   // for a moment: nothing more goes in

    void SetUpOnCreate() override;
};

} // namespace game
