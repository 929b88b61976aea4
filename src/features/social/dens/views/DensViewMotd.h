/*
 * Declares the popup for editing a den's message of the day: the definition that opens it, and the
 * view whose buttons and input field feed one asynchronous save.
 */
#pragma once

#include "engine/object/Task.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

struct DensMotdDefinition : ModalDialogDefinition {
    DensMotdDefinition() : ModalDialogDefinition("Dens-Popup-EditMotd") {}
};

// Changes the message of the day that the members read.
class DensViewMotd : public ModalView<DensMotdDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(DensViewMotd, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::InputField> Message;
    engine::Ref<engine::Label> Length;
    engine::Ref<engine::Button> Save;
    engine::Ref<engine::Object> Waiting;
    FIELDS(DensViewMotd, Message, Length, Save, Waiting)

    void OnSave();
    void OnCancel();
    METHODS(DensViewMotd, OnSave, OnCancel)

    void SetUpOnCreate() override;

protected:
    // Works without a den too: the field is then empty. It also brings the Save button back after
    // an earlier submit had hidden it.
    void Fill(const DensMotdDefinition& definition) override;

private:
    void ShowLength();
    engine::Task<> Submit(std::string message);
};

} // namespace game
