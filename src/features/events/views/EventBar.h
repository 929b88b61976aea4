#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Slider.h"
#include "features/events/EventPrizes.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;
class TimeLeft;

// In an event's level: the points of this stretch, and the next prize.
class EventBar : public engine::Component {
    COMPONENT(EventBar, engine::Component)
public:
    engine::Ref<engine::Object> Coin, DenPrizes;
    engine::Ref<engine::Slider> Bar;
    engine::Ref<engine::Label> Points, RewardCount;
    engine::Ref<Component_UGUI_DrawnObjectIcon> NextReward;
    engine::Ref<engine::ListView> Prizes; // a small mark for each
    engine::Ref<TimeLeft> Time;
    FIELDS(EventBar, Coin, DenPrizes, Bar, Points, RewardCount, NextReward, Prizes, Time)

    void OnClick();
    METHODS(EventBar, OnClick)

    static engine::Object* PlaceOfCoin(); // where points fly to; null where there is no bar
    static void Celebrate(const std::string& kind, int count);
    static void ShowAnew(); // the prizes are others now

    void OnEnabled() override;
    void OnDisabled() override;
    void Tick() override;

private:
    void Show(int points);
    void ShowPrizes(const std::vector<EventPrizes::Step>& steps);

    float m_shown = -1; // it runs after the real ones
    int m_reached = -1; // steps
};

struct Modal_EventRewardDefinition : ModalDialogDefinition {
    Modal_EventRewardDefinition(std::string kind, int count)
        : ModalDialogDefinition("ModalCongratulationReward_UGUI"),
          Kind(std::move(kind)),
          RewardCount(count) {}

    std::string Kind;
    int RewardCount;
};

// "You earned".
class Modal_EventRewardDialog : public ModalView<Modal_EventRewardDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Modal_EventRewardDialog, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> RewardNameText, RewardAmountText;
    engine::Ref<Component_UGUI_DrawnObjectIcon> RewardImage;
    engine::Ref<engine::Object> InCamp; // says that it waits there
    FIELDS(Modal_EventRewardDialog, RewardNameText, RewardAmountText, RewardImage, InCamp)

    void OnOkay() { Hide(); }
    METHODS(Modal_EventRewardDialog, OnOkay)

protected:
    void Fill(const Modal_EventRewardDefinition& definition) override;
};

} // namespace game
