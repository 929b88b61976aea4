/*
 * Declares the dialog for choosing what an egg becomes, the definition that opens it and the slot
 * shown for each choice. The opener puts the egg's kind, the offers and a callback into the
 * definition. The dialog fills its slots from that and writes the selection back into it, while a
 * slot knows only its dialog and its own index. Nothing is decided until the player confirms.
 */
#pragma once

#include "engine/object/Object.h"
#include "engine/ui/widgets/Label.h"
#include "features/egg_bank/VGDecisionEggManager.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

class Component_DecisionEggSelection;
class Component_UGUI_DrawnObjectIcon;

// Carries the input of the dialog as well as its changing state. The choices are held by value, so
// they stay the same even if the manager's cache is cleared while the dialog is open.
struct ModalDecisionEggDefinition : ModalDialogDefinition {
    ModalDecisionEggDefinition(std::string egg, VGDecisionEggManager::Choices choices,
                               std::function<void(const std::string&)> decide)
        : ModalDialogDefinition("ModalDialog_DecisionEgg"),
          HeaderIcon(std::move(egg)),
          Choices(std::move(choices)),
          Decide(std::move(decide)) {}

    std::string HeaderIcon; // the egg's kind
    VGDecisionEggManager::Choices Choices;
    std::function<void(const std::string& kind)> Decide;
    // An index into Choices; -1 until the player has selected something, and confirming does
    // nothing until then.
    int Selected = -1;
};

// The player takes one of three things.
class Modal_DecisionEgg : public ModalView<ModalDecisionEggDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Modal_DecisionEgg, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Object> OkayButton; // once something is chosen
    engine::Ref<Component_UGUI_DrawnObjectIcon> HeaderIcon;
    // In the order of the definition's Choices: the index of a slot is the index of its kind.
    std::vector<engine::Ref<Component_DecisionEggSelection>> Choices;
    FIELDS(Modal_DecisionEgg, OkayButton, HeaderIcon, Choices)

    void Select(int choice);

    void OnConfirmClick();
    void OnClose() { Hide(); }
    METHODS(Modal_DecisionEgg, OnConfirmClick, OnClose)

protected:
    void Fill(const ModalDecisionEggDefinition& definition) override;

private:
    // The cast relies on this dialog being opened with a ModalDecisionEggDefinition and no other.
    // It is writable because Select stores the index there.
    ModalDecisionEggDefinition& Own() { return static_cast<ModalDecisionEggDefinition&>(*m_definition); }
    void ShowSelection();
};

class Component_DecisionEggSelection : public engine::Component {
    COMPONENT(Component_DecisionEggSelection, engine::Component)
public:
    engine::Ref<engine::Object> SelectionBackground;
    engine::Ref<engine::Label> Title, Rarity;
    engine::Ref<Component_UGUI_DrawnObjectIcon> ItemIcon;
    FIELDS(Component_DecisionEggSelection, SelectionBackground, Title, Rarity, ItemIcon)

    void SetData(Modal_DecisionEgg& dialog, int choice, const std::string& kind);

    void OnClick();
    METHODS(Component_DecisionEggSelection, OnClick)

private:
    // Null until SetData has run; clicks before that are ignored.
    engine::Ref<Modal_DecisionEgg> m_dialog;
    int m_choice = 0;
};

} // namespace game
