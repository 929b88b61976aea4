/*
 * Fills the popup for the active season quest and handles its buttons. The definition carries only
 * the mode; the quest, progress and cost are read from the managers when the popup is filled. In
 * one mode it just explains the quest, in the other it offers to finish it at a price.
 */
#include "features/season_pass/views/SeasonQuestPopup.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/currencies/Currencies.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalSeasonQuest)

void Component_UGUI_ModalSeasonQuest::Fill(const SeasonQuestDefinition& definition) {
    const SeasonQuestData* quest = RoyalPassProgressManager::GetActiveQuest();
    // The quest may be done or the season over by the time the popup gets its turn, and then there
    // is nothing to show.
    if (!quest || !RoyalPassManager::IsSeasonRunning()) return Refuse();
    UIUtils::SafeSetSprite(QuestIcon, engine::SpriteLibrary::Get(SeasonUIHelper::IconOf(*quest)));
    UIUtils::SafeSetText(LabelName,
                         Localization::Translate(definition.FinishNowMode ? "Script/Season_UI_Gemfinish"
                                                                          : "Script/Season_UI_Seasonquest"));
    UIUtils::SafeSetText(LabelBody, quest->Words());
    // Progress is visible only when finishing is on offer. The text is set in both modes, for
    // example "3 / 10".
    UIUtils::SafeSetActive(LabelQuestProgress, definition.FinishNowMode);
    UIUtils::SafeSetText(LabelQuestProgress,
                         std::to_string(RoyalPassProgressManager::Saved.m_activeQuestProgress) + " / " +
                             std::to_string(quest->Target));
    UIUtils::SafeSetText(LabelFinishNowCost,
                         std::to_string(RoyalPassManager::GetActiveQuestFastFinishCost()));
    // The state names must match those set up in the switch.
    UIUtils::SafeSetState(Ways, definition.FinishNowMode ? "FinishNow" : "Okay");
}

void Component_UGUI_ModalSeasonQuest::OnCloseClicked() {
    VGAnalyticsHelper::SendUIEvent("SeasonQuest", "Close");
    Hide();
}
void Component_UGUI_ModalSeasonQuest::OnFinishNowClicked() {
    VGAnalyticsHelper::SendUIEvent("SeasonQuest", "FinishNow");
    // The order of the conditions matters: without an active quest the popup closes and no payment
    // is tried. If there is one and the payment succeeds, it closes too. Only a failed payment
    // gets past this and leads to the message about missing currency, with the popup still open.
    if (!RoyalPassProgressManager::GetActiveQuest() || RoyalPassManager::FastFinishActiveQuest())
        return Hide();
    Currencies::ShowNotEnoughPremiumCurrency();
}

} // namespace game
