#pragma once

#include "engine/object/Component.h"
#include "ui/popups/ModalDialogDefinition.h"

namespace game {

// Closes its popup, calls back or, without either, destroys its object when the back key is released. Of
// several the one enabled last acts: one press closes one thing. Menus outside the popup queue that carry one
// also carry a ModalDialogCounter.
class CloseWithBackButton : public engine::Component {
    COMPONENT(CloseWithBackButton, engine::Component)
public:
    Action HideCallback;
    bool OnlySwallows = false; // the key does nothing, to what lies below neither
    FIELDS(CloseWithBackButton, HideCallback, OnlySwallows)

    static bool WasUsedInThisFrame(); // the press is spent

    void SetUpOnCreate() override;
    void OnEnabled() override;
    void AfterTick() override;
    void OnDisabled() override;

private:
    int m_madeInFrame = -1;
};

} // namespace game
