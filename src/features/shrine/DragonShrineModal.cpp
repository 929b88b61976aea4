/*
 * Draws the shrine's window from the state that DragonShrineManager keeps, and turns the player's
 * presses into calls on it. Opening runs in a fixed order: expire what is due, draw the progress,
 * draw the gifts, and only then mark the wishes as seen, because the bar and the flying gifts both
 * start from that older mark. Switching between current gifts and preview redraws the gifts alone,
 * while a successful upgrade redraws everything. Buying the chest passes through a confirmation
 * before gems are checked and the chest is given.
 */
#include "features/shrine/DragonShrineModal.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "data/currencies/Currencies.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "presentation/GiftCelebration.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/Modal_EventRewardDialog.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/PopupManager.h"
#include "ui/tooltips/TooltipManager.h"
#include "ui/widgets/MilestoneBurst.h"
#include "ui/widgets/TimeLeft.h"

namespace game {

REGISTER_COMPONENT(DragonShrineModal)
REGISTER_COMPONENT(DragonShrineRewardSlot)
REGISTER_COMPONENT(DragonShrineRewardPopup)

using Shrine = DragonShrineManager;

static const HudButton s_shrineButton(
    {.look = "hud/DragonShrine",
     .group = HudGroup::Main,
     .order = 6,
     .places = {HudButtonInfo::InHomeCampLevel},
     .applies =
         [] {
             return Shrine::DragonShrineFeatureEnabled &&
                    DrawnObject::GetCampDragonPower() >= Shrine::DRAGON_SHRINE_UNLOCK_DP;
         },
     .clicked =
         [] { PopupManager::Show(std::make_shared<DragonShrineDefinition>(), PopupAdditionMode::STACK); }});

// --- The window ---

void DragonShrineModal::Fill(const DragonShrineDefinition& definition) {
    // Comes before any reading, so that level, progress and chest all belong to the state after
    // the expiry.
    Shrine::ExpireIfDue();
    // Gifts from this level up to the present one are new to the player. With 2 seen and 4 reached
    // now, the gifts at index 2 and 3 are celebrated.
    const int seenLevel = Shrine::GetDragonShrineProgress(Shrine::Saved.m_progressSinceLastChecked).Level;
    UIUtils::SafeSetText(GemsCostText, std::to_string(Shrine::DRAGON_SHRINE_CHEST_COST));
    ShowProgress();
    ShowRewards(definition.IsPreview, seenLevel);
    Shrine::MarkWishesSeen();
}

// From what the player saw last, or from the last gift when he has reached it meanwhile.
void DragonShrineModal::ShowWishes(const Shrine::RewardProgress& progress) {
    if (!EventPointsProgressBar) return;
    const auto shareOf = [](const Shrine::RewardProgress& way) {
        // Converted before dividing, so that 3 of 4 wishes gives 0.75 and isn't cut to a whole
        // number.
        return float(way.Progress) / float(way.WishesRequired);
    };
    const Shrine::RewardProgress seen =
        Shrine::GetDragonShrineProgress(Shrine::Saved.m_progressSinceLastChecked);
    // The bar covers one level at a time. From 3 of 10 to 7 of 10 on the same level it runs from
    // 0.3 to 0.7; if the level has changed since, it starts at 0.
    const float before = seen.Level == progress.Level ? shareOf(seen) : 0;
    // Set at once, since the tween below starts later and the bar would show an outdated value
    // until then.
    EventPointsProgressBar->SetValue(before);
    engine::Tween::Value(EventPointsProgressBar->Owner(), before, shareOf(progress), 1,
                         [bar = EventPointsProgressBar](float share) { bar->SetValue(share); })
        .After(0.5f); // until the window stands
}

void DragonShrineModal::ShowProgress() {
    const Shrine::RewardProgress progress = Shrine::GetDragonShrineProgress(Shrine::Saved.m_progress);
    // The level counts the gifts reached, so it equals their number only when the track is full.
    const bool isAll = progress.Level == Shrine::DRAGON_SHRINE_REWARD_COUNT;
    ShowWishes(progress);
    UIUtils::SafeSetText(
        EventPointsText,
        isAll
            ? Localization::Translate("Dialogs/SB_SR_Fulfilled")
            : engine::FormatText("{0}: {1}/{2}", Localization::Translate("Dialogs/Event_Reward_Popup_Unlock"),
                                 progress.Progress, progress.WishesRequired));
    UIUtils::SafeSetInteractable(PayGems, progress.Level > 0);
    UIUtils::SafeSetActive(Timer, Shrine::IsWaitingForChestToExpire());
    // Handed over as a function, so the time left is worked out whenever it is called and not
    // fixed here.
    if (Timer) Timer->Show([] { return double(Shrine::SecondsUntilChestExpires()); }, true);
    if (!Chest) return;
    Chest->CreateLayeredObject(Shrine::CurrentDragonShrineChestID());
    // Reckoned from 1 and not from the present scale, so repeated redraws don't add up. Level 4
    // gives 1.2.
    Chest->Owner()->SetLocalScale(1 + 0.05f * float(progress.Level)); // it swells with each gift
}

// The order of the tests decides: a chest waiting to expire comes before any hint about upgrades,
// and the highest tier is named only when no upgrade is available. The preview looks at dragon
// power alone.
static const char* WhatToDo(bool isPreview) {
    if (isPreview)
        return Shrine::ReachedDragonPowerForNextLevel() ? "Shrine/ConfirmUpgrade" : "Shrine/MorePower";
    if (Shrine::IsWaitingForChestToExpire()) return "Shrine/OpenNow";
    if (Shrine::IsUpgradeAvailable()) return "Shrine/CanUpgrade";
    return Shrine::IsMaxTier() ? "Shrine/Highest" : "Shrine/OpenToUpgrade";
}

// One after the other. Each shows that it lies in the chest now, and is back in its place.
static void FlyIntoChest(engine::Object& gift, engine::Object& chest, int turn) {
    // Runs after a delay, when the window may be gone; hence references that are tested again
    // instead of the plain ones passed in.
    const auto fly = [gift = engine::Ref(&gift), chest = engine::Ref(&chest)] {
        if (!gift || !chest) return;
        // Read when the flight starts, not when it is planned, so the gift returns to where it
        // lies by then. The way there is in world space, the way back in the gift's own local
        // space.
        const engine::Vec2 home = gift->LocalPosition().XY();
        engine::Tween::MoveTo(gift, chest->Position().XY(), 0.5f, engine::Space::World)
            .With(engine::Ease::InQuad)
            .OnComplete([=] {
                if (chest) PlayMilestoneBurst(*chest);
                if (gift) gift->SetLocalPosition(engine::Vec3(home));
            });
    };
    // Turn 0 starts after 0.8 seconds, turn 2 after 1.3.
    engine::Tween::Delay(&gift, 0.8f + 0.25f * float(turn), fly);
}

void DragonShrineModal::ShowRewards(bool isPreview, int seenLevel) {
    // Fill takes its view from this flag, so filling again from the same definition keeps the view
    // shown last.
    static_cast<DragonShrineDefinition&>(*m_definition).IsPreview = isPreview;
    const int level = Shrine::GetDragonShrineProgress(Shrine::Saved.m_progress).Level;
    const bool isAll = level == Shrine::DRAGON_SHRINE_REWARD_COUNT;
    const Shrine::Rewards& now = Shrine::CurrentRewardList();
    const Shrine::Rewards& then = Shrine::PreviewRewardList();
    // Both lists are compared index by index, so the shorter one sets the number of rows.
    const int count = int(std::min(now.size(), then.size()));
    if (RewardList) RewardList->SetCount(count);
    for (int i = 0; RewardList && i < count; ++i) {
        const SaveData_RewardCount &old = now[std::size_t(i)], &better = then[std::size_t(i)];
        // Another kind of object counts as better whatever its number; the same kind must grow, as
        // from 2 to 3.
        const bool isBetter = old.Name != better.Name || old.Count < better.Count;
        // At level 3 the gifts 0 to 2 are reached and gift 3 is next. In the preview none is,
        // which also keeps it free of bursts and flights.
        const bool isReached = !isPreview && (i < level || isAll);
        RewardList->RowAs<DragonShrineRewardSlot>(i)->SetData(isPreview ? better : old, isPreview && isBetter,
                                                              isReached, !isPreview && i == level);
        if (!isReached || i < seenLevel) continue;
        PlayMilestoneBurst(*RewardList->Row(i));
        // Turns count from the first new gift, so the flights begin without a gap however many
        // were seen before.
        if (auto* icon = RewardList->RowAs<DragonShrineRewardSlot>(i)->RewardIcon.Get(); icon && Chest)
            FlyIntoChest(*icon->Owner(), *Chest->Owner(), i - seenLevel);
    }
    UIUtils::SafeSetState(View, isPreview ? "Preview" : "Current");
    UIUtils::SafeSetText(InfoText, Localization::Translate(WhatToDo(isPreview)));
    // Upgrade merely opens the preview and needs no dragon power. Confirm carries it out and needs
    // both the chance and the power.
    UIUtils::SafeSetInteractable(Upgrade, !Shrine::IsMaxTier());
    UIUtils::SafeSetInteractable(Confirm,
                                 Shrine::IsUpgradeAvailable() && Shrine::ReachedDragonPowerForNextLevel());
    if (DragonPower) DragonPower->SetData(Shrine::DragonPowerRequiredForNextLevel());
}
void DragonShrineModal::ShowView(bool isPreview) {
    // One more than the number of gifts means that all were seen, so switching views doesn't
    // celebrate them again.
    ShowRewards(isPreview, Shrine::DRAGON_SHRINE_REWARD_COUNT + 1);
}

void DragonShrineModal::OnConfirmUpgradePressed() {
    // A refusal leaves the window as it is, still in the preview.
    if (!Shrine::UpgradeDragonShrine()) return;
    ShowProgress();
    ShowView(false);
    if (Chest) PlayMilestoneBurst(*Chest->Owner());
}

// --- The chest ---

static void OpenShrineChest() {
    if (!Currencies::EnsureGems(Shrine::DRAGON_SHRINE_CHEST_COST)) return;
    // Read before the chest is given, so the news names the one paid for, whatever the manager's
    // state is afterwards.
    const std::string kind = Shrine::CurrentDragonShrineChestID();
    DrawnObject* chest = Shrine::RewardDragonShrineChest();
    if (!chest) return;
    auto news = std::make_shared<Modal_EventRewardDefinition>(kind, 1);
    // The dialog may stay open for long, so the callback holds a reference and celebrates only if
    // the chest still exists.
    news->CloseCallback = Action([chest = engine::Ref<DrawnObject>(chest)] {
        if (chest) CelebrateGift(*chest);
    });
    PopupManager::Show(news, PopupAdditionMode::STACK);
}

// Takes no gems itself. OpenShrineChest goes along as the action and looks up the gems and the
// chest's kind anew when it runs.
void DragonShrineModal::PayGemsIsPressed() {
    const MatchObjectDefinition* chest = MatchObjectDefinition::Find(Shrine::CurrentDragonShrineChestID());
    if (!chest) return;
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           "Script/Dialog_ConfirmPurchase_Header", chest->Name(), CurrencyID::Premium,
                           Shrine::DRAGON_SHRINE_CHEST_COST, true, chest, false, Action(OpenShrineChest)),
                       PopupAdditionMode::REPLACE);
}

// --- The gifts ---

void DragonShrineRewardSlot::SetData(const SaveData_RewardCount& reward, bool isBetter, bool isReached,
                                     bool isNext) {
    m_reward = reward;
    if (RewardIcon) RewardIcon->CreateLayeredObject(reward.Name, true);
    // A single object gets no number; three are shown as "x3".
    UIUtils::SafeSetText(RewardAmountText, reward.Count > 1 ? "x" + std::to_string(reward.Count) : "");
    UIUtils::SafeSetActive(RewardUpgradeIcon.Get(), isBetter);
    UIUtils::SafeSetActive(Reached.Get(), isReached);
    UIUtils::SafeSetActive(Next.Get(), isNext);
}
void DragonShrineRewardSlot::ShowInfoForItem() {
    TooltipManager::ShowView<DragonShrineRewardPopup>("DragonShrine_ItemInfoPopup", m_reward,
                                                      Owner()->Position().XY());
}

// Hides the base method of the same name, which is therefore called by its full name, after the
// labels are filled. If the kind isn't found, it returns before that call.
void DragonShrineRewardPopup::Show(const SaveData_RewardCount& reward, const engine::Vec2& position) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(reward.Name);
    if (!kind) return;
    if (RewardImage) RewardImage->CreateLayeredObject(reward.Name, true);
    UIUtils::SafeSetText(LabelName, kind->InfoPanelHeadlineText() +
                                        (reward.Count > 1 ? " x" + std::to_string(reward.Count) : ""));
    UIUtils::SafeSetText(LabelRarity, kind->ItemRarity ? kind->ItemRarity->Name() : "");
    UIUtils::SafeSetText(LabelDescription, kind->DescriptionShort_Base());
    UGUITooltip::Show(position.x, position.y);
}

} // namespace game
