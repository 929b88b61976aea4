/*
 * Makes a definition and changes it step by step; the setters return the same object, so calls can
 * be chained.
 */
#include "ui/popups/ModalDialogDefinition.h"

namespace game {

ModalDialogDefinitionPtr ModalDialogDefinition::Create(std::string prefabName) {
    return std::make_shared<ModalDialogDefinition>(std::move(prefabName));
}

ModalDialogDefinitionPtr ModalDialogDefinition::SetCallbacks(Action confirm, Action close) {
    ConfirmCallback = std::move(confirm);
    CloseCallback = std::move(close);
    // Needs an object that a shared_ptr owns already, else it throws std::bad_weak_ptr. The type
    // returned is the base, so setters of a derived definition go before this one in a chain.
    return shared_from_this();
}
ModalDialogDefinitionPtr ModalDialogDefinition::SetExternalTapClose(bool on) {
    CloseWithExternalTap = on;
    return shared_from_this();
}
ModalDialogDefinitionPtr ModalDialogDefinition::SetObscureScreen(bool on) {
    ObscureScreen = on;
    return shared_from_this();
}
ModalDialogDefinitionPtr ModalDialogDefinition::SetIsFullScreen(bool on) {
    IsFullScreen = on;
    return shared_from_this();
}
ModalDialogDefinitionPtr ModalDialogDefinition::SetPersist(bool on) {
    Persist = on;
    return shared_from_this();
}

} // namespace game
