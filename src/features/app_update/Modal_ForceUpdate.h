#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

ENUM(ForceUpdateType, int, NONE = 0, Blocking = 1, Show = 2, ShowBlocking = 3)

class Modal_ForceUpdateDefinition : public ModalDialogDefinition {
public:
    explicit Modal_ForceUpdateDefinition(bool isBlocking);
    bool IsBlocking; // the game can't go on as it is
};

// There is a newer version of the game.
class Modal_ForceUpdate : public ModalView<Modal_ForceUpdateDefinition, NGUI_ModalDialog> {
    COMPONENT(Modal_ForceUpdate, NGUI_ModalDialog)
public:
    static ForceUpdateType FindOut(); // by the remote settings
    static bool TryAddToPopupQueue(ForceUpdateType forceUpdateType);

    engine::Ref<engine::Label> Header, Description, Needed;
    engine::Ref<engine::Button> GotoStoreButton, CloseButton;
    FIELDS(Modal_ForceUpdate, Header, Description, Needed, GotoStoreButton, CloseButton)

    void Close() { Hide(); }
    void GotoStore(); // and the popup stays
    METHODS(Modal_ForceUpdate, Close, GotoStore)

protected:
    void Fill(const Modal_ForceUpdateDefinition& definition) override;
};

} // namespace game
