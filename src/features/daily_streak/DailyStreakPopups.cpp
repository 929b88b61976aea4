#include "features/daily_streak/DailyStreakPopups.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/anim/StateSwitch.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "features/events/views/ModalEventEntryPortalReward.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/tooltips/TooltipManager.h"

namespace game {

REGISTER_COMPONENT(DailyStreakMilestoneView)
REGISTER_COMPONENT(DailyStreakProgressView)
REGISTER_COMPONENT(DailyStreakRewardViewCalendar)
REGISTER_COMPONENT(Component_UGUI_ModalDailyStreak)
REGISTER_COMPONENT(Component_UGUI_ModalDailyStreakLost)

using engine::Ease;
using engine::Tween;

// --- The way ---

void DailyStreakMilestoneView::Setup(const DailyStreakMilestone& milestone) {
    const auto days = DailyStreakManager::DaysOf(milestone);
    if (days.empty()) return;
    UIUtils::SafeSetSlider(ProgressBar,
                           float(DailyStreakManager::CountAchieved(milestone)) / float(days.size()));
    UIUtils::SafeSetState(StateSwitch, DailyStreakManager::IsCompleted(milestone)               ? "complete"
                                       : DailyStreakManager::GetActiveMilestone() == &milestone ? "active"
                                                                                                : "locked");
    m_gift = days.back()->Reward->PrefabName;
    m_giftCount = days.back()->RewardAmount;
    if (Icon) Icon->CreateLayeredObject(m_gift, {.removeParticleSystems = true, .killTweens = true});
}

void DailyStreakMilestoneView::ShowGiftInfo() {
    if (Icon && !m_gift.empty())
        TooltipManager::ShowView<ModalEventEntryPortalRewardPopup>(
            "EventPortalIteminfoPopup", EventPrizes::Reward{.kind = m_gift, .count = m_giftCount},
            Icon->Owner()->Position().XY());
}

void DailyStreakProgressView::Render() {
    const DailyStreakMilestoneGroup* group = DailyStreakManager::GetActiveMilestoneGroup();
    UIUtils::SafeSetSprite(Flame, DailyStreakManager::GetFlamePrefab());
    if (!group || !MilestoneViews) return;
    MilestoneViews->SetCount(int(group->Milestones.size()));
    for (int i = 0; i < MilestoneViews->Count(); ++i)
        MilestoneViews->RowAs<DailyStreakMilestoneView>(i)->Setup(group->Milestones[std::size_t(i)]);
}

// --- One day ---

void DailyStreakRewardViewCalendar::Setup(const DailyStreakDay& day, int dayNumber) {
    const bool isAchieved = DailyStreakManager::IsAchieved(day),
               isNext = DailyStreakManager::GetActiveDay() == &day;
    const bool isToday = isNext && DailyStreakManager::CurrentState() == DailyStreakState::ReadyToCollect;
    UIUtils::SafeSetState(StateSwitch, isAchieved ? "claimed"
                                       : isToday  ? "today"
                                       : isNext   ? "tomorrow"
                                                  : "hidden");
    UIUtils::SafeSetText(DayLabel, Localization::Translate("Dialogs/DailyStreak_Calendar_Day", dayNumber));
    UIUtils::SafeSetText(Quantity, day.RewardAmount > 1 ? "x" + std::to_string(day.RewardAmount) : "");
    UIUtils::SafeSetActive(IsUniqueBadge.Get(), day.RewardIsUnique);
    UIUtils::SafeSetActive(Pedestal.Get(), day.ShowPedestalInModal);
    if (!ItemIcon || !(isAchieved || isNext)) return;
    ItemIcon->CreateLayeredObject(day.Reward->PrefabName);
    ItemIcon->SetAlpha(isAchieved ? 0.5f : 1);
}

// --- The calendar ---

void Component_UGUI_ModalDailyStreak::Fill(const DailyStreakDefinition& definition) {
    UIUtils::SafeSetState(Pages, definition.ShowIntro ? "Intro" : "Calendar");
    Render();
    if (definition.ShowCelebration) StartRoutine(CelebrateLastDay());
    if (!std::exchange(DailyStreakManager::Saved.HasSeenNewMilestone, true) && !definition.ShowIntro)
        DealNewDays();
}

engine::Routine Component_UGUI_ModalDailyStreak::CelebrateLastDay() {
    if (!MilestoneCelebration || !CalendarViews || CalendarViews->Count() == 0) co_return;
    co_await engine::RealSeconds{0.5f}; // until the window stands
    MilestoneCelebration->SetParent(CalendarViews->Row(CalendarViews->Count() - 1), false);
    MilestoneCelebration->SetActive(true);
}

void Component_UGUI_ModalDailyStreak::Render() {
    m_shownState = DailyStreakManager::CurrentState();
    if (const DailyStreakMilestone* milestone = DailyStreakManager::GetActiveMilestone();
        milestone && CalendarViews) {
        const auto days = DailyStreakManager::DaysOf(*milestone);
        CalendarViews->SetCount(int(days.size()));
        for (int i = 0; i < CalendarViews->Count(); ++i)
            CalendarViews->RowAs<DailyStreakRewardViewCalendar>(i)->Setup(*days[std::size_t(i)], i + 1);
    }
    if (ProgressView) ProgressView->Render();
    UIUtils::SafeSetState(Buttons, m_shownState == DailyStreakState::ReadyToCollect ? "Claim" : "Okay");
    RenderSubheader();
}

void Component_UGUI_ModalDailyStreak::RenderSubheader() {
    const int streak = DailyStreakManager::Saved.GlobalStreak;
    const bool isReady = m_shownState == DailyStreakState::ReadyToCollect;
    UIUtils::SafeSetText(
        SubHeader, !isReady ? Localization::Translate("Dialogs/DailyStreak_Subheader_03",
                                                      DailyStreakManager::GetSecondsRemainingDisplayString())
                   : DailyStreakManager::Saved.TotalProgressionStreak == 0
                       ? Localization::Translate("Dialogs/DailyStreak_Subheader_01")
                       : Localization::Translate("Dialogs/DailyStreak_Subheader_02", streak));
}

// At midnight the next gift opens before the player's eyes, or what he didn't take is gone.
void Component_UGUI_ModalDailyStreak::Tick() {
    if (!IsShowing() || engine::Time::RealNow() < m_nextUpdate) return;
    m_nextUpdate = engine::Time::RealNow() + 1;
    const DailyStreakState state = DailyStreakManager::CurrentState();
    if (state == DailyStreakState::Expired) return Hide();
    if (state != m_shownState) return Render();
    RenderSubheader();
}

void Component_UGUI_ModalDailyStreak::DealNewDays() {
    for (int i = 0; CalendarViews && i < CalendarViews->Count(); ++i) {
        engine::Object* card = CalendarViews->Row(i);
        auto* group = card->GetOrAdd<engine::CanvasGroup>();
        const float delay = 0.3f + 0.1f * float(i);
        group->SetAlpha(0);
        card->SetLocalScale({0.5f, 0.5f, 1});
        Tween::FadeTo(group, 1, 0.5f).After(delay).With(Ease::InOutCubic);
        Tween::ScaleTo(card, engine::Vec2{1, 1}, 0.5f).After(delay).With(Ease::OutBack);
    }
}

void Component_UGUI_ModalDailyStreak::BTN_Okay() {
    const bool isReady = DailyStreakManager::CurrentState() == DailyStreakState::ReadyToCollect;
    VGAnalyticsHelper::SendUIEvent("DailyStreak", isReady ? "Claim" : "Okay");
    Hide();
}
void Component_UGUI_ModalDailyStreak::BTN_Help() {
    VGAnalyticsHelper::SendUIEvent("DailyStreak", "Help");
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
    if (!Pages) return;
    Pages->SetState(Pages->State() == "Intro" ? "Calendar" : "Intro");
    auto* group = Pages->Owner()->GetOrAdd<engine::CanvasGroup>();
    group->SetAlpha(0);
    Tween::FadeTo(group, 1, 0.2f).With(Ease::InCubic);
}

// --- A missed day ---

void Component_UGUI_ModalDailyStreakLost::Fill(const DailyStreakLostDefinition&) {
    const DailyStreakDay* today = DailyStreakManager::GetActiveDay();
    if (!today) return Refuse();
    m_guard.Begin();
    if (ProgressView) ProgressView->Render();
    if (RewardImage) RewardImage->CreateLayeredObject(today->Reward->PrefabName);
    UIUtils::SafeSetText(RewardCount,
                         today->RewardAmount > 1 ? "x" + std::to_string(today->RewardAmount) : "");
    UIUtils::SafeSetText(HeaderText, Localization::Translate("Dialogs/DailyStreak_Lost_Header",
                                                             DailyStreakManager::Saved.GlobalStreak));
    const DailyStreakDay& prize =
        *DailyStreakManager::DaysOf(*DailyStreakManager::GetActiveMilestone()).back();
    const int more = DailyStreakManager::GetDaysLeftInMilestone() - 1;
    UIUtils::SafeSetText(Description, more == 0 ? ""
                                                : Localization::Translate(
                                                      more == 1 ? "Dialogs/DailyStreak_Lost_Info_Singular"
                                                                : "Dialogs/DailyStreak_Lost_Info_Plural",
                                                      more, prize.RewardAmount,
                                                      prize.RewardAmount == 1 ? prize.Reward->Name()
                                                                              : prize.Reward->NamePlural()));
    UIUtils::SafeSetText(BtnGemCost, std::to_string(DailyStreakManager::GetGemCostForDay()));
}

// The calendar that follows waits in the queue until this one is gone.
void Component_UGUI_ModalDailyStreakLost::BTN_LoseIt() {
    if (m_guard.IsOn()) return;
    VGAnalyticsHelper::SendUIEvent("DailyStreakLost", "LoseIt");
    Run(static_cast<const DailyStreakLostDefinition&>(*m_definition).LoseIt);
    Hide();
}
void Component_UGUI_ModalDailyStreakLost::BTN_Keep() {
    if (m_guard.IsOn()) return;
    VGAnalyticsHelper::SendUIEvent("DailyStreakLost", "KeepIt");
    Run(static_cast<const DailyStreakLostDefinition&>(*m_definition).KeepIt);
    Hide();
}

} // namespace game
