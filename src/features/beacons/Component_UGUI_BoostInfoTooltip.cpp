/*
 * Fills a tooltip with the translated name and description of one season boost, then lets the base
 * class place it. Other code enters through the TooltipManager function at the end, which passes
 * the boost, position and alignment to ShowView together with the view's name.
 */
#include "features/beacons/Component_UGUI_BoostInfoTooltip.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"
#include "features/beacons/RoyalPassManager.h"
#include "presentation/Localization.h"
#include "ui/tooltips/TooltipManager.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_BoostInfoTooltip)

void Component_UGUI_BoostInfoTooltip::Show(SeasonQuestRewardType boost, float x, float y,
                                           RectTransformPresets alignment) {
    const auto explain = [this](const char* name, const char* description) {
        UIUtils::SafeSetText(LabelBoostName, Localization::Translate(name));
        UIUtils::SafeSetText(LabelDescription, Localization::Translate(description));
    };
    // Storage and energy are matched by value; whatever else comes in gets the speed texts.
    if (boost == SeasonQuestRewardType::StorageBoost)
        explain("Script/Season_Tooltip_Doublestorage", "Script/Season_Tooltip_Storagedesc");
    else if (boost == SeasonQuestRewardType::EnergyBoost)
        explain("Script/Season_Tooltip_Chaliceboost", "Script/Season_Tooltip_Compassdesc");
    else
        explain("Script/Season_Tooltip_Speedboost", "Script/Season_Tooltip_Speeddesc");
    PENDING("the tip doesn't show how far a season's boost can grow");
    // The labels are filled before the base class shows the tip.
    UGUITooltip::Show(x, y, 0, -50, alignment);
}

void TooltipManager::ShowSeasonBoostInfoTooltip(SeasonQuestRewardType boost, float x, float y,
                                                RectTransformPresets alignment) {
    ShowView<Component_UGUI_BoostInfoTooltip>("TooltipBoostInfo", boost, x, y, alignment);
}

} // namespace game
