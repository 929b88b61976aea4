#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/dragon_missions/MissionPreparation.h"

#include <functional>

namespace engine {
class StateSwitch;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;
class DragonAttributeView;
class DragonAttributeViewSet;

// Where a dragon stands before a mission, with the element that is asked for.
class DragonMissionsDragonSlotView : public engine::Component {
    COMPONENT(DragonMissionsDragonSlotView, engine::Component)
public:
    ENUM_IN_CLASS(State, int, Empty = 0, Selected, Assigned)

    engine::Ref<engine::StateSwitch> SlotStateSwitch;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Dragon;
    engine::Ref<engine::Label> DragonPowerLabel, GemCostLabel;
    engine::Ref<engine::Object> Power, Gems, TapArrow;
    engine::Ref<DragonAttributeView> AttributeView;
    FIELDS(DragonMissionsDragonSlotView, SlotStateSwitch, Dragon, DragonPowerLabel, GemCostLabel, Power, Gems,
           TapArrow, AttributeView)

    std::function<void()> tapped;
    void Show(State state, const MissionPreparation::Choice& dragon, DragonMissionDragonAttribute element);

    void BT_OnAddDragonTapped() { tapped(); }
    METHODS(DragonMissionsDragonSlotView, BT_OnAddDragonTapped)

private:
    std::string m_shown;
};

// A dragon that may go: one of the player's, or one for hire.
class DragonMissionsDragonCard : public engine::Component {
    COMPONENT(DragonMissionsDragonCard, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> Dragon;
    engine::Ref<engine::Label> DragonNameLabel, DragonLevelLabel, DragonPowerLabel, GemCostLabel;
    engine::Ref<engine::StateSwitch> SelectedStateSwitch; // "Selected", "Unselected"
    engine::Ref<engine::Object> UnavailabilityScrim, Gems;
    engine::Ref<DragonAttributeViewSet> AttributeViews;
    FIELDS(DragonMissionsDragonCard, Dragon, DragonNameLabel, DragonLevelLabel, DragonPowerLabel,
           GemCostLabel, SelectedStateSwitch, UnavailabilityScrim, Gems, AttributeViews)

    std::function<void()> tapped;
    // A reason says in the place of the name why it can't go.
    void Show(const MissionPreparation::Choice& dragon, const std::string& name, bool isSelected,
              const std::string& reasonTerm = {});

    void BT_OnDragonCardTapped() { tapped(); }
    METHODS(DragonMissionsDragonCard, BT_OnDragonCardTapped)
};

// A flask on its place beside the altars, or in the list of all.
class DragonMissionsBoosterCard : public engine::Component {
    COMPONENT(DragonMissionsBoosterCard, engine::Component)
public:
    engine::Ref<engine::StateSwitch> StatusStateSwitch; // "Empty", "Selected", "Filled"
    engine::Ref<engine::Label> BoosterSizeText, InventoryCountLabel, GemCostLabel;
    engine::Ref<engine::Object> Gems;
    FIELDS(DragonMissionsBoosterCard, StatusStateSwitch, BoosterSizeText, InventoryCountLabel, GemCostLabel,
           Gems)

    std::function<void()> tapped;
    void Show(const std::string& boosterId, bool isSelected, int left = -1); // negative: doesn't matter

    void BT_OnBoosterCardTapped() { tapped(); }
    METHODS(DragonMissionsBoosterCard, BT_OnBoosterCardTapped)
};

} // namespace game
