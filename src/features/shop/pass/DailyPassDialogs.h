/*
 * Declares the two dialogs of the daily pass and the definition that opens the first. The confirm
 * dialog is filled from a pack; its buttons merely close it, and OnClosed acts on the choice. The
 * collect dialog is given no pack and looks at the saved pass when it is set up.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

struct ModalDailyPassConfimationDefinition : ModalDialogDefinition {
    explicit ModalDailyPassConfimationDefinition(PremiumCurrencyPackDefinition pack)
        : ModalDialogDefinition("ModalConfirmDailyPass"), PackDefinition(std::move(pack)) {}

    // Held by value, so the dialog can stay open longer than the pack it was made from.
    PremiumCurrencyPackDefinition PackDefinition;
};

// Says what the pass is before it is paid for.
class Component_NGUI_ModalDailyPassConfirm
    : public ModalView<ModalDailyPassConfimationDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalDailyPassConfirm, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> BodyText, Price;
    FIELDS(Component_NGUI_ModalDailyPassConfirm, BodyText, Price)

    void Event_OkayClicked();
    // Leaves m_isWanted false, which is how OnClosed knows it as a cancel.
    void Event_CancelClicked() { Hide(); }
    METHODS(Component_NGUI_ModalDailyPassConfirm, Event_OkayClicked, Event_CancelClicked)

protected:
    void Fill(const ModalDailyPassConfimationDefinition& definition) override;
    void OnClosed() override;

private:
    // True from a press on okay until the next Fill. OnClosed reads it to tell a purchase from a
    // cancel.
    bool m_isWanted = false;
};

// Shows the gems of today.
class Component_UGUI_ModalCollectDailyGems : public UGUI_ModalDialog {
    COMPONENT(Component_UGUI_ModalCollectDailyGems, UGUI_ModalDialog)
public:
    engine::Ref<engine::Label> _bodyText, _labelPlusGems, _labelOutlook;
    // May be unset; the dialog then leaves out the particles and the growing icon.
    engine::Ref<engine::Object> _giantGemIcon;
    FIELDS(Component_UGUI_ModalCollectDailyGems, _bodyText, _labelPlusGems, _labelOutlook, _giantGemIcon)

    void Event_OkayClicked();
    METHODS(Component_UGUI_ModalCollectDailyGems, Event_OkayClicked)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

} // namespace game
