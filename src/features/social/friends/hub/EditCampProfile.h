/*
 * Declares the popup for the camp's name and portrait together with the definition that opens it.
 * The values being edited sit in the definition and not in the view, which fills its widgets from
 * them and writes each change back.
 */
#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <vector>

namespace game {

class Portrait;

struct EditCampProfileDefinition : ModalDialogDefinition {
    EditCampProfileDefinition() : ModalDialogDefinition("ModalEditCamp") {}
    // Mutable because the view sees its definition as const. Empty means that nothing was chosen
    // yet, and Fill then puts in the saved value or a default.
    mutable std::string TypedName, Picture; // while another popup covers it
    Action Saved;                           // once the player has read that it is
};

// The camp's name and the face that other players see.
class Component_NGUI_EditCampProfile : public ModalView<EditCampProfileDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_EditCampProfile, NGUI_ModalDialog)
public:
    engine::Ref<engine::InputField> CampNameInput;
    engine::Ref<engine::Label> HowLong;
    engine::Ref<Portrait> Chosen;
    std::vector<engine::Ref<Portrait>> ProfilePics;
    engine::Ref<engine::Object> ChangeLaterReminder, Refused, Waiting;
    engine::Ref<engine::Button> SaveButton;
    FIELDS(Component_NGUI_EditCampProfile, CampNameInput, HowLong, Chosen, ProfilePics, ChangeLaterReminder,
           Refused, Waiting, SaveButton)

    void OnCampProfileSaveClicked();
    void OnExitClicked();
    METHODS(Component_NGUI_EditCampProfile, OnCampProfileSaveClicked, OnExitClicked)

    void SetUpOnCreate() override;

protected:
    void Fill(const EditCampProfileDefinition& definition) override;

private:
    const EditCampProfileDefinition& Own() const;
    void Choose(const std::string& picture);
    void OnNameChanged(const std::string& name);
    void Refuse(bool isRefused);
    void SetPending(bool isPending);
    using Self = engine::Ref<Component_NGUI_EditCampProfile>;
    // Static and given a Ref, since it also has to run when the popup was closed during the
    // profanity check.
    static void Save(const Self& self, const std::string& name, const std::string& picture);

    // Change it through SetPending, which keeps the waiting sign and the save button in step with
    // it.
    bool m_isPending = false;
};

} // namespace game
