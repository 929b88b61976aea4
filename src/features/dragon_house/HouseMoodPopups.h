#pragma once

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "features/dragon_house/HouseGifts.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// How much mood opens the next room.
struct Component_UGUI_ModalDragonHouse_MoodPoints_ModalDefinition : ModalDialogDefinition {
    Component_UGUI_ModalDragonHouse_MoodPoints_ModalDefinition(int target, int current)
        : ModalDialogDefinition("ModalDialog_DragonHouse_MoodPoints"),
          moodPointsTarget(target),
          moodPointCur(current) {}

    int moodPointsTarget, moodPointCur;
};

class Component_UGUI_ModalDragonHouse_MoodPoints : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalDragonHouse_MoodPoints, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Slider> Bar; // without a room it doesn't show
    engine::Ref<engine::Label> _moodPoints;
    FIELDS(Component_UGUI_ModalDragonHouse_MoodPoints, Bar, _moodPoints)

    void OnGoClicked() { Hide(); }
    METHODS(Component_UGUI_ModalDragonHouse_MoodPoints, OnGoClicked)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

// The gifts that a cosier house brings to the camp, along a bar.
class Component_UGUI_ModalCampConnectionRewards : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalCampConnectionRewards, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::ListView> Gifts;
    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::RectTransform> scrollViewContent, progressBarFill;
    engine::Ref<engine::Object> lockImage, lockShine; // at the end
    engine::Ref<engine::Object> dustBunnyTextBox;     // what it is about; the player can fold it away
    engine::Ref<engine::Label> Words;
    engine::Ref<engine::Button> claimButton;
    FIELDS(Component_UGUI_ModalCampConnectionRewards, Gifts, scrollRect, scrollViewContent, progressBarFill,
           lockImage, lockShine, dustBunnyTextBox, Words, claimButton)

    void Onclick_OpenRewardsClaimWindow();
    void OnClick_CloseRewardsClaimWindow();
    void ToggleDustWindow();
    METHODS(Component_UGUI_ModalCampConnectionRewards, Onclick_OpenRewardsClaimWindow,
            OnClick_CloseRewardsClaimWindow, ToggleDustWindow)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void OnEnabled() override;

private:
    engine::Routine TugAtLock();
};

// All gifts that wait. The popup may come back from under another one, when they are on their way already.
struct CampConnectionRewardsClaimDefinition : ModalDialogDefinition {
    CampConnectionRewardsClaimDefinition()
        : ModalDialogDefinition("Modal_CampConnectionRewardsClaim_UGUI"),
          gifts(HouseGifts::GetUnclaimedCCRewards()) {}

    const HouseGifts::Gifts gifts;
};

// What goes to the camp now. It is on its way as soon as the popup opens.
class Component_UGUI_ModalCampConnectionRewardsClaim : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalCampConnectionRewardsClaim, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::ListView> _scrollViewGrid;
    engine::Ref<engine::ScrollView> _scrollRect;
    engine::Ref<engine::Button> _leftArrow, _rightArrow; // for more than three
    FIELDS(Component_UGUI_ModalCampConnectionRewardsClaim, _scrollViewGrid, _scrollRect, _leftArrow,
           _rightArrow)

    void OnClick_SendRewardsToCamp() { Hide(); }
    void OnClick_LeftButton() { Page(-1); }
    void OnClick_RightButton() { Page(1); }
    METHODS(Component_UGUI_ModalCampConnectionRewardsClaim, OnClick_SendRewardsToCamp, OnClick_LeftButton,
            OnClick_RightButton)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Tick() override;

private:
    void Page(int way);
};

} // namespace game
