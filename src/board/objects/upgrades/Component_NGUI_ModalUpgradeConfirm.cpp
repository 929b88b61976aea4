/*
 * Fills the dialog from its definition and remembers how it was left. OnClick notes the consent
 * and hides; OnClosed, in the header, reads that note to choose the callback, so Fill has to clear
 * it first.
 */
#include "board/objects/upgrades/Component_NGUI_ModalUpgradeConfirm.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "texts/Localization.h"
#include "ui/popups/GenericDialogs.h"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalUpgradeConfirm)

UpgradeConfirmationDefinition::UpgradeConfirmationDefinition(const MatchObjectDefinition& from,
                                                             const MatchObjectDefinition& to,
                                                             const MatchObjectDefinition* bonusItem,
                                                             int bonusQuantity, int upgradeCost)
    : ModalDialogDefinition("ModalUpgradeConfirm"),
      FromDefinition(from),
      ToDefinition(to),
      BonusItem(bonusItem),
      BonusQuantity(bonusQuantity),
      UpgradeCost(upgradeCost) {}

// Gives two lines, the name and below it the translated level in brackets.
static std::string NameAndLevel(const MatchObjectDefinition& kind) {
    const std::string level = Localization::Translate("Script/ObjectLevelLabel_WithNumber");
    return fmt::format("{}\n({})", kind.Name(), engine::FormatText(level, kind.ItemLevel));
}

void Component_NGUI_ModalUpgradeConfirm::Fill(const UpgradeConfirmationDefinition& definition) {
    // A yes from an earlier showing would otherwise turn a mere close into a confirmation.
    m_confirmed = false;
    ShowFocalObject(FromItem, &definition.FromDefinition);
    ShowFocalObject(ToItem, &definition.ToDefinition);
    UIUtils::SafeSetText(FromDescription, NameAndLevel(definition.FromDefinition));
    UIUtils::SafeSetText(ToDescription, NameAndLevel(definition.ToDefinition));

    const MatchObjectDefinition* bonus = definition.BonusItem;
    // Hides the whole group when there is no bonus, so the description can keep its old text
    // unseen.
    UIUtils::SafeSetActive(Bonus, bonus != nullptr);
    ShowFocalObject(BonusItem, bonus);
    if (bonus)
        UIUtils::SafeSetText(BonusDescription,
                             fmt::format("{} x{}", bonus->Name(), definition.BonusQuantity));

    UIUtils::SafeSetText(UpgradeCostLabel, std::to_string(definition.UpgradeCost));
    // White if the player can pay, red if not. Red is only a hint: the button still confirms, and
    // whoever gets the callback has to check the gems.
    UIUtils::SafeSetColor(UpgradeCostLabel, Currencies::CanAfford(CurrencyID::Premium, definition.UpgradeCost)
                                                ? engine::Color{1, 1, 1}
                                                : engine::Color{1, 0, 0});
}

void Component_NGUI_ModalUpgradeConfirm::OnClick() {
    // Must be set before hiding, because the closing reads it.
    m_confirmed = true;
    Hide();
}

} // namespace game
