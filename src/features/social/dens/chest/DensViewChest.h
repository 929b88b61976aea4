#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "features/social/dens/DensViewPanel.h"

namespace game {

class EmptyNote;
class Portrait;
class TimeLeft;
class VGScrollView;

// The chest that the den fills: how far it is, who has brought how much, and what the player may take.
class DensViewChest : public DensViewPanel {
    COMPONENT(DensViewChest, DensViewPanel)
public:
    ENUM_IN_CLASS(DenChestPanelState, int, NotInitialized = 0, NoData, NoEvent, Eligibility, InProgress,
                  ClaimReward, WaitToClaim, ConnectionIssue, LeaveDen)

    engine::Ref<engine::StateSwitch> Face; // "Progress", "Claim", "Full", "Note", "Loading"
    engine::Ref<TimeLeft> Time;
    engine::Ref<Portrait> Me; // until the player is eligible; then the chest that the den has reached
    engine::Ref<engine::Picture> Now, Next, Ready, Full;
    engine::Ref<engine::Label> NowLevel, NextLevel, Points, Words, ReadyText, FullLevel;
    engine::Ref<engine::Slider> Bar;
    engine::Ref<EmptyNote> Note;
    engine::Ref<VGScrollView> Rows;
    engine::Ref<engine::Object> Highlight; // while a tip tells of it
    engine::Ref<engine::ListView> Steps;   // all that it may become, where others leave the room
    FIELDS(DensViewChest, Face, Time, Me, Now, Next, Ready, Full, NowLevel, NextLevel, Points, Words,
           ReadyText, FullLevel, Bar, Note, Rows, Highlight, Steps)

    void OnClaim();
    void OnInfo();
    METHODS(DensViewChest, OnClaim, OnInfo)

    void SetUpOnCreate() override;
    void OnEnabled() override;
    void Open() override;
    void RefreshMembers() override { ShowMembers(); }
    void LeaveGroup() override { Open(); }
    void Tick() override;

private:
    DenChestPanelState FindState() const;
    void ShowState();
    void ShowProgress();
    void ShowMembers();
    void ShowSteps();

    DenChestPanelState m_state = DenChestPanelState::NotInitialized;
    std::int64_t m_shownTotal = -1;
    double m_askedAt = 0, m_nextLook = 0;
};

} // namespace game
