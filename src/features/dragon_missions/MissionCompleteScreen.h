/*
 * Declares a view that is given a box's state, its reward, a number of gems and the mission
 * through Show, with PlayReveal as a second entry for the reveal. A tap decides nothing here:
 * BT_OnTapToReveal hands it on to whoever has set the callback.
 */
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/ui/widgets/Label.h"
#include "features/dragon_missions/MissionBoxes.h"

#include <functional>

namespace engine {
class StateSwitch;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;
struct DragonMission;

// One box that dragons brought home.
class DragonMissionRewardView : public engine::Component {
    COMPONENT(DragonMissionRewardView, engine::Component)
public:
    engine::Ref<engine::StateSwitch> StateSwitch; // as the states of boxes are called
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon, PremiumIcon;
    engine::Ref<engine::Label> QuantityLabel, PremiumQuantityLabel, PremiumCostLabel, RarityLabel;
    engine::Ref<engine::Graphic> RarityFrame;
    FIELDS(DragonMissionRewardView, StateSwitch, Icon, PremiumIcon, QuantityLabel, PremiumQuantityLabel,
           PremiumCostLabel, RarityLabel, RarityFrame)

    std::function<void()> tapped;
    void Show(MissionBoxes::State state, const SaveData_DragonMissionReward* reward, int gems,
              const DragonMission& mission);
    void PlayReveal(const SaveData_DragonMissionReward& reward, const DragonMission& mission);

    // The owner has to set the callback before a tap can arrive, as calling an empty std::function
    // throws std::bad_function_call.
    void BT_OnTapToReveal() { tapped(); }
    METHODS(DragonMissionRewardView, BT_OnTapToReveal)
};

} // namespace game
