#pragma once

#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// The gem shop of those who don't have the newer shop. Its cards are the same.
class Component_NGUI_PremiumCurrencyMenu : public NGUI_ModalDialog {
    COMPONENT(Component_NGUI_PremiumCurrencyMenu, NGUI_ModalDialog)
public:
    engine::Ref<engine::Object> Grid; // of the packs
    FIELDS(Component_NGUI_PremiumCurrencyMenu, Grid)

    void OnCloseButton() { Hide(); }
    METHODS(Component_NGUI_PremiumCurrencyMenu, OnCloseButton)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;

protected:
    void OnClosed() override;
};

} // namespace game
