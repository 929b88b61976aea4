#pragma once

#include "ui/popups/NGUI_ModalDialog.h"

namespace engine {
class Label;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;

// Asks before an object is upgraded for gems, and shows what it will be and what that gives.
class UpgradeConfirmationDefinition : public ModalDialogDefinition {
public:
    // The bonus may be null.
    UpgradeConfirmationDefinition(const MatchObjectDefinition& from, const MatchObjectDefinition& to,
                                  const MatchObjectDefinition* bonusItem, int bonusQuantity, int upgradeCost);

    const MatchObjectDefinition &FromDefinition, &ToDefinition;
    const MatchObjectDefinition* BonusItem;
    int BonusQuantity, UpgradeCost;
};

// Exactly one of the definition's callbacks runs, after the dialog has closed.
class Component_NGUI_ModalUpgradeConfirm : public ModalView<UpgradeConfirmationDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalUpgradeConfirm, NGUI_ModalDialog)

public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> FromItem, ToItem, BonusItem;
    engine::Ref<engine::Label> FromDescription, ToDescription, BonusDescription, UpgradeCostLabel;
    engine::Ref<engine::Object> Bonus; // hidden when there is none
    FIELDS(Component_NGUI_ModalUpgradeConfirm, FromItem, ToItem, BonusItem, FromDescription, ToDescription,
           BonusDescription, UpgradeCostLabel, Bonus)

    void OnClick();
    void OnClose() { Hide(); }
    METHODS(Component_NGUI_ModalUpgradeConfirm, OnClick, OnClose)

protected:
    void Fill(const UpgradeConfirmationDefinition& definition) override;
    void OnClosed() override {
        Run(m_confirmed ? m_definition->ConfirmCallback : m_definition->CloseCallback);
    }

private:
    bool m_confirmed = false;
};

} // namespace game
