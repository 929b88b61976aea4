#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "features/social/dens/DensViewPanel.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;
class EmptyNote;
class TimeLeft;
class VGEventDefinition;
class VGScrollView;

// The live event in which the den wins prizes: its next one, and who has won how many points.
class DensViewEvents : public DensViewPanel {
    COMPONENT(DensViewEvents, DensViewPanel)
public:
    engine::Ref<engine::Object> Active;
    engine::Ref<EmptyNote> None; // no event runs
    engine::Ref<engine::Picture> Icon;
    engine::Ref<engine::Label> EventName, Points;
    engine::Ref<TimeLeft> Time;
    engine::Ref<engine::Slider> Bar;
    engine::Ref<Component_UGUI_DrawnObjectIcon> NextReward;
    engine::Ref<VGScrollView> Rows;
    engine::Ref<engine::ListView> Prizes; // all of them, where others leave the room
    FIELDS(DensViewEvents, Active, None, Icon, EventName, Points, Time, Bar, NextReward, Rows, Prizes)

    void SetUpOnCreate() override;
    void Open() override;
    void RefreshMembers() override { Show(); }
    void LeaveGroup() override { Open(); }

private:
    void Show();
    void ShowThatNoneRuns();
    void ShowNextPrize(const VGEventDefinition& event);
    void ShowScores();
};

} // namespace game
