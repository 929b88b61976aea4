#pragma once

#include "engine/object/Ref.h"
#include "engine/object/Routine.h"
#include "engine/ui/CanvasPart.h"
#include "features/daily_streak/DailyStreakManager.h"
#include "ui/popups/DoubleTapGuard.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace engine {
class Label;
class ListView;
class Picture;
class Slider;
class StateSwitch;
} // namespace engine

namespace game {

class Component_UGUI_DrawnObjectIcon;

// A stretch of the way, with the gift at its end.
class DailyStreakMilestoneView : public engine::Component {
    COMPONENT(DailyStreakMilestoneView, engine::Component)
public:
    engine::Ref<engine::Slider> ProgressBar;
    engine::Ref<engine::StateSwitch> StateSwitch; // "complete", "active" or "locked"
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    FIELDS(DailyStreakMilestoneView, ProgressBar, StateSwitch, Icon)

    void ShowGiftInfo();
    METHODS(DailyStreakMilestoneView, ShowGiftInfo)

    void Setup(const DailyStreakMilestone& milestone);

private:
    std::string m_gift;
    int m_giftCount = 0;
};

// All milestones of the group, behind the flame.
class DailyStreakProgressView : public engine::Component {
    COMPONENT(DailyStreakProgressView, engine::Component)
public:
    engine::Ref<engine::ListView> MilestoneViews;
    engine::Ref<engine::Picture> Flame;
    FIELDS(DailyStreakProgressView, MilestoneViews, Flame)

    void Render();
};

class DailyStreakRewardViewCalendar : public engine::Component {
    COMPONENT(DailyStreakRewardViewCalendar, engine::Component)
public:
    engine::Ref<engine::StateSwitch> StateSwitch; // "claimed", "today", "tomorrow" or "hidden"
    engine::Ref<engine::Label> DayLabel, Quantity;
    engine::Ref<engine::Object> IsUniqueBadge, Pedestal;
    engine::Ref<Component_UGUI_DrawnObjectIcon> ItemIcon;
    FIELDS(DailyStreakRewardViewCalendar, StateSwitch, DayLabel, Quantity, IsUniqueBadge, Pedestal, ItemIcon)

    void Setup(const DailyStreakDay& day, int dayNumber);
};

struct DailyStreakDefinition : ModalDialogDefinition {
    DailyStreakDefinition(bool showIntro, bool showCelebration)
        : ModalDialogDefinition("ModalDailyStreak"), ShowIntro(showIntro), ShowCelebration(showCelebration) {}

    bool ShowIntro, ShowCelebration; // today's gift completes a milestone
};

// The calendar. However it closes, the player gets today's gift.
class Component_UGUI_ModalDailyStreak : public ModalView<DailyStreakDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Component_UGUI_ModalDailyStreak, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> SubHeader;
    engine::Ref<engine::ListView> CalendarViews;
    engine::Ref<DailyStreakProgressView> ProgressView;
    engine::Ref<engine::StateSwitch> Pages, Buttons; // "Intro" or "Calendar"; "Claim" or "Okay"
    engine::Ref<engine::Object> MilestoneCelebration;
    FIELDS(Component_UGUI_ModalDailyStreak, SubHeader, CalendarViews, ProgressView, Pages, Buttons,
           MilestoneCelebration)

    void BTN_Okay();
    void BTN_Help();
    METHODS(Component_UGUI_ModalDailyStreak, BTN_Okay, BTN_Help)

    void Tick() override;

protected:
    void Fill(const DailyStreakDefinition& definition) override;
    void OnClosed() override { DailyStreakManager::OnCalendarClosed(); }

private:
    void Render();
    void RenderSubheader();
    void DealNewDays();
    engine::Routine CelebrateLastDay();

    DailyStreakState m_shownState = DailyStreakState::Disabled;
    double m_nextUpdate = 0;
};

struct DailyStreakLostDefinition : ModalDialogDefinition {
    DailyStreakLostDefinition(std::string prefabName, Action lose, Action keep)
        : ModalDialogDefinition(std::move(prefabName)), LoseIt(std::move(lose)), KeepIt(std::move(keep)) {
        CloseWithBackButton = CloseWithExternalTap = false;
    }

    Action LoseIt, KeepIt;
};

// After a missed day: keep the streak, or begin anew. With gems, or in another template with a video.
class Component_UGUI_ModalDailyStreakLost
    : public ModalView<DailyStreakLostDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Component_UGUI_ModalDailyStreakLost, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> HeaderText, RewardCount, Description, BtnGemCost;
    engine::Ref<Component_UGUI_DrawnObjectIcon> RewardImage;
    engine::Ref<DailyStreakProgressView> ProgressView;
    FIELDS(Component_UGUI_ModalDailyStreakLost, HeaderText, RewardCount, Description, BtnGemCost, RewardImage,
           ProgressView)

    void BTN_LoseIt();
    void BTN_Keep();
    METHODS(Component_UGUI_ModalDailyStreakLost, BTN_LoseIt, BTN_Keep)

protected:
    void Fill(const DailyStreakLostDefinition& definition) override;

private:
    DoubleTapGuard m_guard; // since it opened
};

} // namespace game
