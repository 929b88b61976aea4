#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "save/records/features/SaveData_BeaconMissionProgress.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;
class MatchObjectDefinition;
class Modal_BeaconUpgrade;

// One task of a beacon's mission.
class Modal_BeaconUpgradeTask : public engine::Component {
    COMPONENT(Modal_BeaconUpgradeTask, engine::Component)
public:
    engine::Ref<engine::Label> Words, ProgressLabel, Joiner;
    engine::Ref<engine::Slider> ProgressSlider;
    engine::Ref<Component_UGUI_DrawnObjectIcon> TargetIcon;
    engine::Ref<engine::StateSwitch> End;        // "Nothing", "Give", "Done"
    engine::Ref<engine::Badge> GiveNumber, Hint; // the board already holds what is needed
    engine::Ref<engine::Object> InfoBtn;         // there is something to see of how it grows
    FIELDS(Modal_BeaconUpgradeTask, Words, ProgressLabel, Joiner, ProgressSlider, TargetIcon, End, GiveNumber,
           Hint, InfoBtn)

    void GivePressed();
    void ShowInfo();
    METHODS(Modal_BeaconUpgradeTask, GivePressed, ShowInfo)

    // The joiner stands between it and the next one: a term, or none.
    void SetData(Modal_BeaconUpgrade& popup, int index, const SaveData_BeaconMissionTask& task,
                 const std::string& joiner);

private:
    engine::Ref<Modal_BeaconUpgrade> m_popup;
    int m_index = 0;
    const MatchObjectDefinition* m_inChain = nullptr;
};

} // namespace game
