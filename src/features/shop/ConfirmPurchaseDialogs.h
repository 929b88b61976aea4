#pragma once

#include "features/shop/ModalConfirmPurchaseDefinition.h"
#include "ui/popups/DoubleTapGuard.h"
#include "ui/popups/GenericDialogs.h"
#include "ui/tooltips/Component_UGUI_LootInfoButton.h"

namespace engine {
class Button;
class StateSwitch;
} // namespace engine

namespace game {

bool CanPay(const ModalConfirmPurchaseDefinition& definition);
// Runs the confirm callback when the player can pay; else offers gems if those are missing, and runs the
// other one.
void ConfirmPurchase(const ModalConfirmPurchaseDefinition& definition);

// Exactly one of the definition's callbacks runs, after the dialog has closed: confirm, cannot afford, or
// cancelled.
template <class Toolkit>
class ConfirmPurchaseDialog : public MessageDialog<ModalConfirmPurchaseDefinition, Toolkit> {
    using Base = MessageDialog<ModalConfirmPurchaseDefinition, Toolkit>;

public:
    engine::Ref<engine::Label> CostText;
    engine::Ref<engine::StateSwitch> CostCurrencySwitch; // its states are the names of the currencies
    engine::Ref<engine::Button> ConfirmButton;
    engine::Ref<Component_UGUI_LootInfoButton> LootInfoButton; // when a chest is opened or bought
    FIELDS_WITH_BASE(ConfirmPurchaseDialog, Base, CostText, CostCurrencySwitch, ConfirmButton, LootInfoButton)

    void BT_ConfirmButtonPressed() {
        if (m_guard.IsOn()) return;
        m_confirmed = true;
        this->Hide();
    }
    void BT_CloseBoxPressed() { this->Hide(); }
    METHODS(ConfirmPurchaseDialog, BT_ConfirmButtonPressed, BT_CloseBoxPressed)

protected:
    void Fill(const ModalConfirmPurchaseDefinition& definition) override;
    void OnClosed() override {
        const auto& own = static_cast<const ModalConfirmPurchaseDefinition&>(*this->m_definition);
        if (m_confirmed)
            ConfirmPurchase(own);
        else
            Run(own.CloseCallback);
    }

private:
    bool m_confirmed = false;
    DoubleTapGuard m_guard; // since it opened
};

class Component_NGUI_ModalConfirmPurchase : public ConfirmPurchaseDialog<NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalConfirmPurchase, NGUI_ModalDialog)
protected:
    void Fill(const ModalConfirmPurchaseDefinition& definition) override;
};

class Component_UGUI_ModalConfirmPurchase : public ConfirmPurchaseDialog<UGUI_ModalDialog> {
    COMPONENT(Component_UGUI_ModalConfirmPurchase, UGUI_ModalDialog)
public:
    // For windows that keep one inside and show it without the queue.
    class ModalDefinition : public ModalConfirmPurchaseDefinition {
    public:
        ModalDefinition(const std::string& headerText, const std::string& bodyText, CurrencyID currency,
                        int cost, bool obscureScreen, bool closeOnOutsideTap,
                        const MatchObjectDefinition* focalObject, bool showRays, Action confirmed,
                        Action cancelled, Action cannotAfford);
    };
};

// A pack for real money. The close callback also runs after the confirm callback.
class Component_NGUI_ModalConfirmStarterPackPurchase
    : public MessageDialog<ModalConfirmStarterPackDefinition, NGUI_ModalDialog> {
    using Base = MessageDialog<ModalConfirmStarterPackDefinition, NGUI_ModalDialog>;
    COMPONENT(Component_NGUI_ModalConfirmStarterPackPurchase, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> CostText;
    FIELDS_WITH_BASE(Component_NGUI_ModalConfirmStarterPackPurchase, Base, CostText)

    void BT_ConfirmButtonPressed();
    void BT_CloseBoxPressed() { Hide(); }
    METHODS(Component_NGUI_ModalConfirmStarterPackPurchase, BT_ConfirmButtonPressed, BT_CloseBoxPressed)

protected:
    void Fill(const ModalConfirmStarterPackDefinition& definition) override;
    void OnClosed() override { Run(m_definition->CloseCallback); }
};

} // namespace game
