#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

struct PremiumCurrencyPackDefinition;

// The shop for gems.
class Component_NGUI_PremiumCurrencyMenu : public NGUI_ModalDialog {
    COMPONENT(Component_NGUI_PremiumCurrencyMenu, NGUI_ModalDialog)
public:
    engine::Ref<engine::Object> Grid; // of the packs
    FIELDS(Component_NGUI_PremiumCurrencyMenu, Grid)

    void OnCloseButton() { Hide(); }
    METHODS(Component_NGUI_PremiumCurrencyMenu, OnCloseButton)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

// One pack in it.
class Component_NGUI_PremiumMenuScrollItem : public engine::Component {
    COMPONENT(Component_NGUI_PremiumMenuScrollItem, engine::Component)
public:
    engine::Ref<engine::Picture> m_mainIcon;
    engine::Ref<engine::Label> m_premiumCurrencyAmount, m_cost;
    FIELDS(Component_NGUI_PremiumMenuScrollItem, m_mainIcon, m_premiumCurrencyAmount, m_cost)

    void SetInfo(const PremiumCurrencyPackDefinition& pack); // which must outlive it
    void Event_Pressed();
    METHODS(Component_NGUI_PremiumMenuScrollItem, Event_Pressed)

private:
    const PremiumCurrencyPackDefinition* m_packDefinition = nullptr;
};

} // namespace game
