/*
 * Shows two season tooltips, one for a boost and one for a reward of the track. The boost tooltip
 * sets the current value against the highest the season can give, and remembers which boost it
 * shows so that a second request for the same one closes it. The reward tooltip gets its data from
 * the caller, including the boost collected before, and places itself by its owner's parent.
 */
#include "features/season_pass/views/SeasonTooltips.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "engine/object/Register.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "texts/Localization.h"
#include "ui/popups/PopupManager.h"
#include "ui/tooltips/TooltipManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_UGUI_BoostInfoTooltip)
REGISTER_COMPONENT(Component_UGUI_ItemRewardTooltip)

using Config = RoyalPassConfigManager;
using enum SeasonQuestRewardType;

// --- Boosts ---

static int HighestBoost(SeasonQuestRewardType boost) {
    const RoyalPassExperimentData* season = Config::Data();
    if (!season) return 0;
    // Adds up the base boost and all rewards of this type on both tracks, as if the player had the
    // gold pass and had claimed everything. Base 20 with three rewards of 10 gives 50.
    int percent = season->Config.PurchaseInfo.GetBaseBoost(boost);
    for (const SeasonQuestData& quest : season->Quests)
        for (const bool isGold : {false, true})
            if (const SeasonQuestRewardData& reward = quest.GetReward(isGold); reward.Type == boost)
                percent += reward.Amount;
    return percent;
}

void Component_UGUI_BoostInfoTooltip::Show(SeasonQuestRewardType boost, float x, float y,
                                           RectTransformPresets alignment) {
    // Clearing m_shown on hiding lets the same boost be opened again later; otherwise the next
    // request would be taken for a second tap and only hide it.
    OnHide = Action([this] { m_shown.reset(); });
    if (m_shown == boost) return Hide();
    m_shown = boost;
    // Storage is labelled as a total, so its scale starts at 100 and not at 0.
    const int none = boost == StorageBoost ? 100 : 0, highest = HighestBoost(boost);
    const int current = RoyalPassManager::GetBoostMultiplier(boost);
    UIUtils::SafeSetText(LabelBoostName, Localization::Translate(SeasonUIHelper::BoostTitle(boost)));
    UIUtils::SafeSetText(LabelDescription, Localization::Translate(SeasonUIHelper::BoostDescription(boost)));
    UIUtils::SafeSetText(LabelBoost, SeasonUIHelper::FormatBoost(boost));
    const int last = int(LabelBoostPercent.size()) - 1;
    // Spreads the scale evenly over the labels. With four labels and a highest value of 50 the
    // step is 50 / 3 = 16, which gives 0, 16, 32 and 50, or 100, 116, 132 and 150 for storage. The
    // last label takes the highest value directly, so the rounding never shows at the end. The max
    // keeps a single label from dividing by zero.
    for (int i = 0; i <= last; ++i)
        UIUtils::SafeSetText(LabelBoostPercent[std::size_t(i)],
                             SeasonUIHelper::FormatBoostValue(
                                 boost, none + (i == last ? highest : highest / std::max(last, 1) * i)));
    // A season without any boost of this type leaves the bar empty instead of dividing by zero. A
    // current value of 20 out of 50 fills it to 0.4.
    UIUtils::SafeSetSlider(ProgressBar, highest > 0 ? float(current) / float(highest) : 0);
    // The gold pass is offered only while it can still matter: the season runs and the player
    // doesn't have it.
    UIUtils::SafeSetActive(ContentGoldPassInactive.Get(),
                           RoyalPassManager::IsSeasonRunning() && !RoyalPassProgressManager::HasGoldPass());
    UGUITooltip::Show(x, y, 0, -50, alignment);
}

void Component_UGUI_BoostInfoTooltip::OnClickGoldPass() {
    Hide();
    // Everything else is closed before the purchase dialog is shown, so this call can't take the
    // new dialog with it.
    PopupManager::CloseAll();
    PopupManager::Show("ModalSeasonPurchase", PopupAdditionMode::STACK);
}

void TooltipManager::ShowSeasonBoostInfoTooltip(SeasonQuestRewardType boost, float x, float y,
                                                RectTransformPresets alignment) {
    ShowView<Component_UGUI_BoostInfoTooltip>("TooltipBoostInfo", boost, x, y, alignment);
}

// --- Rewards ---

void Component_UGUI_ItemRewardTooltip::Show(const SeasonQuestRewardData& reward, bool isGold,
                                            int boostBefore) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(reward.Id);
    // Without an object definition there is neither a description nor a rarity to fall back on, so
    // the tooltip hides.
    if (!kind) return Hide();
    if (Icon) Icon->CreateLayeredObject(reward.Id, true);
    UIUtils::SafeSetText(LabelTitle, SeasonUIHelper::NameOf(reward));
    // Boosts use the text of their type. Other rewards use their own description, and that of the
    // object when theirs is empty.
    const std::string description = reward.IsBoost() ? SeasonUIHelper::BoostDescription(reward.Type)
                                    : reward.Description.empty() ? kind->m_locKey_Description
                                                                 : reward.Description;
    UIUtils::SafeSetText(LabelDescription, Localization::Translate(description));
    // A boost shows the step it brings: with 20 before and an amount of 5, the values for 20 and
    // 25 with an arrow between them. Other rewards show the bare amount.
    std::string level = reward.IsBoost()
                            ? SeasonUIHelper::FormatBoostValue(reward.Type, boostBefore) + " → " +
                                  SeasonUIHelper::FormatBoostValue(reward.Type, boostBefore + reward.Amount)
                            : std::to_string(reward.Amount);
    // Camp objects replace the amount with their rarity, or with nothing if they have none.
    if (reward.Type == CampObject) level = kind->ItemRarity ? kind->ItemRarity->Name() : "";
    UIUtils::SafeSetText(LabelLevel, level);
    UIUtils::SafeSetActive(ContainerRequiresGoldPass.Get(),
                           isGold && !RoyalPassProgressManager::HasGoldPass());
    OnHide = Action([] { VGAnalyticsHelper::SendUIEvent("SeasonReward", "Close"); });
    // An owner without a parent puts the tooltip at the origin.
    const engine::Vec3 middle = Owner()->Parent() ? Owner()->Parent()->Position() : engine::Vec3();
    UGUITooltip::Show(middle.x, middle.y);
}

} // namespace game
