/*
 * Fills the popup that sells the gold pass: it adds up what the season's quests give and shows the
 * sums beside the price and the season's own words. InitFromDefinition does this once, and Tick
 * afterwards just decides whether the popup may stay. A purchase is handed to RoyalPassManager,
 * and the close button leads back to the season's window.
 */
#include "features/season_pass/views/ModalSeasonPurchase.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "features/season_pass/views/ModalRoyalPass.h"
#include "features/shop/gems/Billing.h"
#include "game/Game.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalSeasonPurchase)

using enum SeasonQuestRewardType;

// Of both tracks.
static int SumOfRewards(const RoyalPassExperimentData& season, SeasonQuestRewardType type) {
    // For boosts the amounts are percents: 5 on the free track and 10 on the gold one add 15. A
    // type that no quest gives stays at 0.
    int sum = 0;
    for (const SeasonQuestData& quest : season.Quests)
        for (const bool isGold : {false, true})
            if (const SeasonQuestRewardData& reward = quest.GetReward(isGold); reward.Type == type)
                sum += reward.Amount;
    return sum;
}
// Counts quests and not eggs: one with an egg on both tracks counts once, and the amounts play no
// part.
static auto QuestsWithSeasonEgg(const RoyalPassExperimentData& season) {
    return std::ranges::count_if(season.Quests, [](const SeasonQuestData& quest) {
        return quest.GetReward(false).Id == "Season_Egg" || quest.GetReward(true).Id == "Season_Egg";
    });
}
void Component_UGUI_ModalSeasonPurchase::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const RoyalPassExperimentData* season = RoyalPassConfigManager::Data();
    // The texts and sums below all read the season's data, so without it nothing can be filled.
    if (!season || !RoyalPassManager::IsSeasonRunning()) return Refuse();
    const SeasonPurchaseInfoData& info = season->Config.PurchaseInfo;
    // Also while the beacon can grow: a buyer reads here what he pays for.
    UIUtils::SafeSetText(LabelHeader, Localization::Translate("Script/Season_Purchase_Seasontitle",
                                                              season->Config.LocalizedName()));
    // A text key either way; the season's own goes before the common one.
    const std::string details =
        info.QuestPurchaseDetails.empty() ? "Script/Season_Purchase_Desc_5" : info.QuestPurchaseDetails;
    std::string words; // a season may bring its own
    // An empty text is left out together with its line break, so it leaves no blank line.
    for (const SeasonPurchaseInfoTextData& own : {info.Header, info.Description})
        if (!own.Text.empty()) words += own.GetFormattedText() + "\n";
    UIUtils::SafeSetText(LabelRewardsBody, words +
                                               Localization::Translate("Script/Season_Purchase_Desc_3",
                                                                       int(QuestsWithSeasonEgg(*season))) +
                                               "\n" + Localization::Translate(details));
    // The base boosts alone; the labels further down add what the quests give.
    UIUtils::SafeSetText(LabelFooter, Localization::Translate("Script/Season_Purchase_Desc_bottom",
                                                              info.BaseSpeedBoost, info.BaseChaliceBoost));

    const int coins = SumOfRewards(*season, Coin), stones = SumOfRewards(*season, Stone);
    // A reward that the season doesn't give is hidden whole, so the "0+" written into its label is
    // not seen.
    UIUtils::SafeSetActive(ContainerRewardCoins.Get(), coins > 0);
    UIUtils::SafeSetText(LabelRewardCoins, engine::FormatText("{0}+", coins));
    UIUtils::SafeSetActive(ContainerRewardStones.Get(), stones > 0);
    UIUtils::SafeSetText(LabelRewardStones, engine::FormatText("{0}+", stones));
    // The base comes with the pass and the rest from quests: a base of 10 and rewards of 15 read
    // "+25%". Storage is a percentage here too, not a factor.
    const auto boost = [&](SeasonQuestRewardType type) {
        return engine::FormatText("+{0}%", info.GetBaseBoost(type) + SumOfRewards(*season, type));
    };
    UIUtils::SafeSetText(LabelsSpeed, boost(SpeedBoost));
    UIUtils::SafeSetText(LabelBoostCompass, boost(EnergyBoost));
    UIUtils::SafeSetText(LabelBoostResource, boost(StorageBoost));

    if (ButtonBuy) ButtonBuy->SetText(RoyalPassManager::GoldPassPrice());
    // Tick reads this state back to learn whether the popup was opened to sell.
    UIUtils::SafeSetState(Ways, RoyalPassProgressManager::HasGoldPass() ? "Activated" : "Buy");
    // The template is looked up before the children go, so an unknown one leaves the present
    // picture in place.
    if (ContainerSeasonCreatureImage && engine::Template::Exists(season->Config.SeasonDragonImage)) {
        ContainerSeasonCreatureImage->DestroyChildren();
        engine::Template::Create(season->Config.SeasonDragonImage, ContainerSeasonCreatureImage);
    }
}

// It goes when the season ends, or when the pass is bought: then another popup says so.
void Component_UGUI_ModalSeasonPurchase::Tick() {
    // For an owner the state is "Activated", and the popup stays until the season ends or it is
    // closed. Without this condition it would hide again right after opening.
    const bool isWanted = Ways && Ways->State() == "Buy";
    if (IsShowing() &&
        (!RoyalPassManager::IsSeasonRunning() || (isWanted && RoyalPassProgressManager::HasGoldPass())))
        Hide();
}

void Component_UGUI_ModalSeasonPurchase::OnBuyClicked() {
    // A second tap during a purchase neither starts another nor reaches the analytics.
    if (Billing::TransactionInProgress()) return;
    VGAnalyticsHelper::SendUIEvent("SeasonPurchase", "Buy");
    // Where purchases are not possible, a message with one button takes the place of this popup.
    if (Game::CanMakePurchase()) return RoyalPassManager::BuyGoldPass();
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Script/Dialog_PurchaseFail_NoPurchaseMode_Title",
                           "Script/Dialog_PurchaseFail_NoPurchaseMode_Body"),
                       PopupAdditionMode::REPLACE);
}
void Component_UGUI_ModalSeasonPurchase::OnCloseClicked() {
    VGAnalyticsHelper::SendUIEvent("SeasonPurchase", "Close");
    Hide();
    // When this popup was stacked on the season's window, that one is still in the queue and a
    // second must not be added. Opened from elsewhere, it leads there now.
    if (!PopupManager::IsInQueue<ModalRoyalPassDefinition>()) SeasonUIHelper::ShowSeason();
}

} // namespace game
