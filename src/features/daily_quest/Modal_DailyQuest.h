#pragma once

#include "engine/object/Ref.h"
#include "ui/popups/DoubleTapGuard.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace engine {
class Label;
class Picture;
class Slider;
class StateSwitch;
} // namespace engine

namespace game {

class Component_UGUI_DrawnObjectIcon;
class TimeLeft;

// What Zazo wants, how much of it he has, and what he gives for it.
class Modal_DailyQuest : public UGUI_UpgradedModalDialog {
    COMPONENT(Modal_DailyQuest, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> questText, requestedItemName, requestedItemProgress, rewardItemName,
        rewardItemCount, bonusChance, helpCount;
    engine::Ref<Component_UGUI_DrawnObjectIcon> requestedItemIcon, rewardItemIcon;
    engine::Ref<engine::Slider> requestedItemProgressBar;
    engine::Ref<engine::Picture> zazo;
    engine::Ref<engine::StateSwitch> nextStep; // "Give", "Claim" or "Wait"
    engine::Ref<TimeLeft> timeRemaining;
    FIELDS(Modal_DailyQuest, questText, requestedItemName, requestedItemProgress, rewardItemName,
           rewardItemCount, bonusChance, helpCount, requestedItemIcon, rewardItemIcon,
           requestedItemProgressBar, zazo, nextStep, timeRemaining)

    void OnGiveNow();
    void OnCollectReward();
    void OnAskHow(); // what merges into the wish
    void OnClose() { Hide(); }
    METHODS(Modal_DailyQuest, OnGiveNow, OnCollectReward, OnAskHow, OnClose)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;

private:
    DoubleTapGuard m_guard; // since it opened
};

} // namespace game
