/*
 * Draws the gold and the free reward of a season quest and handles taps on them. SetQuestData
 * hands the quest to both items, and each keeps only the quest id and its track, then sets its
 * badges from GetRewardStatus. A tap finds the quest again by that id and works the status out
 * afresh. It then claims, offers the gold pass, shows what a higher beacon would give, or opens a
 * tooltip. The data for the claim popup has to be built before the claim, because it reads the
 * balance the counting starts from.
 */
#include "features/season_pass/views/RoyalPassQuest.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Log.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "features/season_pass/views/SeasonBeaconPopups.h"
#include "features/season_pass/views/SeasonRewardPopups.h"
#include "features/season_pass/views/SeasonTooltips.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"
#include "ui/tooltips/TooltipManager.h"

namespace game {

REGISTER_COMPONENT(RoyalPassQuest)
REGISTER_COMPONENT(RoyalPassQuestRewardItem)

using Item = RoyalPassQuestRewardItem;
using Progress = RoyalPassProgressManager;
using enum SeasonQuestRewardType;

void RoyalPassQuest::SetQuestData(const SeasonQuestData& quest) {
    if (GoldRewardItem) GoldRewardItem->Show(quest, true);
    if (FreeRewardItem) FreeRewardItem->Show(quest, false);
}

// The first match wins, so the order matters. A claimed reward is caught before anything else, and
// a completed quest whose reward can't be claimed falls through to the gold pass status. Only
// quests that aren't completed reach the comparison with the active one.
RewardStatus Item::GetRewardStatus(int questId, bool isGold) {
    if (Progress::IsRewardClaimed(questId, isGold)) return RewardStatus::Claimed;
    if (Progress::CanClaim(questId, isGold)) return RewardStatus::CanClaim;
    if (Progress::IsQuestCompleted(questId)) return RewardStatus::CanClaimAfterGoldPassPurchase;
    const SeasonQuestData* active = Progress::GetActiveQuest();
    return active && active->Id == questId ? RewardStatus::QuestInProgress : RewardStatus::QuestNotReady;
}

// Sums the base boost and the rewards of the same type from both tracks of all quests with a lower
// id, whether claimed or not. With a base of 10 and two earlier rewards of 5, the result is 20.
// The other reward of the same quest is not counted, since the id must be strictly lower.
int Item::GetBoostBefore(const SeasonQuestData& quest, bool isGold) {
    const SeasonQuestRewardType type = quest.GetReward(isGold).Type;
    int percent = RoyalPassConfigManager::Data()->Config.PurchaseInfo.GetBaseBoost(type);
    // Storage is shown as a total and not as an addition, so a sum of 20 becomes 120.
    if (type == StorageBoost) percent += 100;
    for (const SeasonQuestData& earlier : RoyalPassConfigManager::Data()->Quests)
        for (const bool gold : {false, true}) {
            const SeasonQuestRewardData& reward = earlier.GetReward(gold);
            if (earlier.Id < quest.Id && reward.Type == type) percent += reward.Amount;
        }
    return percent;
}

void Item::Show(const SeasonQuestData& quest, bool isGold) {
    // Only the id is kept, not a pointer to the quest; the click handlers look it up again.
    m_questId = quest.Id;
    m_isGold = isGold;
    const SeasonQuestRewardData& reward = quest.GetReward(isGold);
    if (Icon) Icon->CreateLayeredObject(reward.Id, true);
    // A boost shows the running total including this reward, so 20 before and an amount of 5 are
    // formatted as 25. Other rewards show "x3" for three and nothing for a single one.
    UIUtils::SafeSetText(Amount, reward.IsBoost()
                                     ? SeasonUIHelper::FormatBoostValue(
                                           reward.Type, GetBoostBefore(quest, isGold) + reward.Amount)
                                 : reward.Amount > 1 ? "x" + std::to_string(reward.Amount)
                                                     : "");
    // At most one of the next four badges is on, and none for QuestNotReady. Better doesn't depend
    // on the status and can be on together with any of them.
    const RewardStatus status = GetRewardStatus(quest.Id, isGold);
    UIUtils::SafeSetActive(Next.Get(), status == RewardStatus::QuestInProgress);
    UIUtils::SafeSetActive(Claim.Get(), status == RewardStatus::CanClaim);
    UIUtils::SafeSetActive(Taken.Get(), status == RewardStatus::Claimed);
    UIUtils::SafeSetActive(Lock.Get(), status == RewardStatus::CanClaimAfterGoldPassPurchase);
    UIUtils::SafeSetActive(Better.Get(), quest.GetBetterReward(isGold) != nullptr);
    // The amount sits 4 from the edge, and moves up to 62 while the claim button is visible.
    constexpr float k_above = 62, k_below = 4; // the button covers the lower edge
    if (Amount)
        engine::RectTransform::Of(Amount->Owner())
            ->SetAnchoredPosition({-k_below, status == RewardStatus::CanClaim ? k_above : k_below});
}

void Item::OnClick() {
    // The season can end or its data can change while the item is on screen, so both are checked
    // at the tap. An unknown quest makes the tap do nothing.
    const SeasonQuestData* quest = RoyalPassConfigManager::FindQuest(m_questId);
    if (!quest || !RoyalPassManager::IsSeasonRunning()) return;
    // Not remembered from Show, so a reward that was claimed in the meantime isn't claimed again.
    const RewardStatus status = GetRewardStatus(m_questId, m_isGold);
    if (status == RewardStatus::CanClaim) {
        VGAnalyticsHelper::SendUIEvent("SeasonPass", m_isGold ? "ClaimGoldReward" : "ClaimFreeReward");
        ClaimIt(*quest);
    } else if (status == RewardStatus::CanClaimAfterGoldPassPurchase) {
        VGAnalyticsHelper::SendUIEvent("SeasonPass", "GoldRewardLock");
        PopupManager::Show("ModalSeasonPurchase", PopupAdditionMode::STACK);
    } else if (quest->GetBetterReward(m_isGold))
        OnBetterClick();
    else
        TellAbout(*quest);
}
// Reached from its own button as well as from OnClick, so it repeats the checks for the quest, the
// better reward and the running season.
void Item::OnBetterClick() {
    const SeasonQuestData* quest = RoyalPassConfigManager::FindQuest(m_questId);
    const SeasonQuestRewardData* better = quest ? quest->GetBetterReward(m_isGold) : nullptr;
    if (better && RoyalPassManager::IsSeasonRunning())
        PopupManager::Show(
            std::make_shared<SeasonBeaconRewardUpgradeDefinition>(quest->GetReward(m_isGold), *better),
            PopupAdditionMode::STACK);
}

static void SayThatItIsFull(const char* title, const char* text) {
    AudioManager::Play(SoundClipId::SFX_Friend_Profile_ProfanityFound);
    PopupFactory::ShowMessage(title, text);
}

// That could have been claimed before.
static void ClaimEarlierOnes(SeasonQuestRewardType type, int questId) {
    // Goes through both tracks and claims what CanClaim allows among lower ids of this type.
    // Rewards locked behind the gold pass are passed over, and no popup is shown for these claims.
    for (const SeasonQuestData& quest : RoyalPassConfigManager::Data()->Quests)
        for (const bool isGold : {false, true}) {
            const bool isSame = quest.Id < questId && quest.GetReward(isGold).Type == type;
            if (isSame && Progress::CanClaim(quest.Id, isGold)) Progress::ClaimReward(quest.Id, isGold);
        }
}

void Item::ClaimIt(const SeasonQuestData& quest) const {
    // A copy, so the popup data and the messages below don't depend on the quest entry after the
    // claim.
    const SeasonQuestRewardData reward = quest.GetReward(m_isGold);
    // This has to come before the popup data is made: the boost read there then already contains
    // the earlier rewards, and the count starts at the right number.
    if (reward.IsBoost()) ClaimEarlierOnes(reward.Type, quest.Id); // each adds to the one before
    const auto claimed = std::make_shared<SeasonRewardClaimedDefinition>(reward); // with what there is before
    // When the claim fails, the prepared popup data is simply dropped. Coins and stones then get a
    // message that the storage is full, and any other type is only logged.
    if (Progress::ClaimReward(quest.Id, m_isGold)) {
        AudioManager::Play(m_isGold ? SoundClipId::SFX_Zazo_TapGiveButton
                                    : SoundClipId::SFX_VictoryChest_TapCollect);
        PopupManager::Show(claimed, PopupAdditionMode::STACK);
    } else if (reward.Type == Coin)
        SayThatItIsFull("Script/Currency_Coins_Plural", "Script/Storage_CoinsFull");
    else if (reward.Type == Stone)
        SayThatItIsFull("Script/Currency_Stone_Plural", "Script/Storage_StoneFull");
    else
        engine::Log::Error("Failed to claim reward: " + engine::EnumName(reward.Type));
}

void Item::TellAbout(const SeasonQuestData& quest) const {
    // Zero for anything but a boost; the tooltip uses the number only for boosts.
    const int before = quest.GetReward(m_isGold).IsBoost() ? GetBoostBefore(quest, m_isGold) : 0;
    TooltipManager::ShowView<Component_UGUI_ItemRewardTooltip>("TooltipItemReward", quest.GetReward(m_isGold),
                                                               m_isGold, before);
}

} // namespace game
