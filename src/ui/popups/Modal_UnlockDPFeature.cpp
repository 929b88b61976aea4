/*
 * Fills the popup of a locked feature and keeps its meter up to date. Fill hands the needed power
 * to the meter through SetData; from then on Tick compares the camp's power with the value drawn
 * last and rewrites bar and label only after a change.
 */
#include "ui/popups/Modal_UnlockDPFeature.h"

#include "board/objects/DrawnObjectLists.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupFactory.h"
#include "ui/tooltips/TooltipManager.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_DragonPowerUnlockMeter)
REGISTER_COMPONENT(Modal_UnlockDPFeature)

void Component_NGUI_DragonPowerUnlockMeter::SetData(int needed) {
    m_needed = needed;
    // Forgets the power drawn last, so that the Tick below redraws for a new need even when the
    // power is the same.
    m_shown = -1;
    Tick();
}
std::string Component_NGUI_DragonPowerUnlockMeter::WordsFor(int needed) {
    const int power = DrawnObjectLists::GetCampDragonPower();
    return power >= needed ? Localization::Translate("Script/TapToUnlock")
                           : Localization::Translate("Script/Den_DP_ToUnlock_Short",
                                                     std::to_string(power) + "/" + std::to_string(needed));
}
void Component_NGUI_DragonPowerUnlockMeter::Tick() {
    const int power = DrawnObjectLists::GetCampDragonPower();
    // The exchange stores the new power and returns the old one, so 50 after 50 stops here. A need
    // of 0 stops earlier, which keeps it out of the division below.
    if (m_needed <= 0 || std::exchange(m_shown, power) == power) return;
    UIUtils::SafeSetSlider(bar, float(power) / float(m_needed));
    UIUtils::SafeSetText(label, WordsFor(m_needed));
}

void Modal_UnlockDPFeature::Fill(const UnlockDPFeatureDefinition& definition) {
    if (!definition.Title.empty())
        UIUtils::SafeSetText(TitleLabel, Localization::Translate(definition.Title));
    if (DescLabel) {
        // Without a message the label's own text is used as the pattern that receives the number.
        const std::string words =
            definition.Message.empty() ? DescLabel->Text() : Localization::Translate(definition.Message);
        DescLabel->SetText(
            Localization::Translate(words, "<b>" + Localization::Number(definition.DP) + "</b>"));
    }
    if (Meter) Meter->SetData(definition.DP);
}

void Modal_UnlockDPFeature::OnClick_TooltipButton() {
    if (Meter)
        TooltipManager::ShowTooltip("TooltipDragonPower", Meter->Owner()->Position().XY(), {0, 40},
                                    RectTransformPresets::BottomCenter);
}

void Modal_UnlockDPFeature::OnGetDragonsClick() {
    Hide();
    PopupFactory::OpenEggShop("get_dragons");
}

} // namespace game
