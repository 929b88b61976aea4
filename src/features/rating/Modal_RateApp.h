/*
 * Declares the rating dialog: two labels that InitFromDefinition fills with text, and three
 * handlers for yes, later and no, each of which ends by hiding it.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// Asks for a rating in the store.
class Modal_RateApp : public NGUI_ModalDialog {
    COMPONENT(Modal_RateApp, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> Header, Body;
    FIELDS(Modal_RateApp, Header, Body)

    void BT_Yes();
    void BT_Later();
    void BT_No();
    METHODS(Modal_RateApp, BT_Yes, BT_Later, BT_No)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

} // namespace game
