/*
 * Keeps the odds of one surprise and hands them to the shared tooltip at a press.
 */
#include "ui/tooltips/Component_UGUI_LootInfoButton.h"

#include "config/HalcyraAppConfig.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "ui/tooltips/Component_UGUI_OddsTooltip.h"
#include "ui/tooltips/TooltipManager.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_LootInfoButton)

void Component_UGUI_LootInfoButton::Explain(LootInfo info) {
    m_info = std::move(info);
    // An empty list or a switched-off config hides the whole object; a later Explain can show it
    // again.
    Owner()->SetActive(HalcyraAppConfig::Settings.LootInfoEnabled && !m_info.Items.empty());
}

void Component_UGUI_LootInfoButton::ShowLootInfo() {
    TooltipManager::ShowView<Component_UGUI_OddsTooltip>("OddsTooltip", m_info, Owner()->Position().XY());
}

} // namespace game
