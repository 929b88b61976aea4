#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// How much energy there is, when the next comes, and a refill for gems.
class Component_UGUI_ModalEnergyInfo : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalEnergyInfo, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> EnergyCount, EnergyCountdown, CountdownWords;
    engine::Ref<engine::Button> ButtonRefill;
    std::vector<engine::Ref<engine::Object>> GoldPassObjects;
    engine::Ref<engine::Label> GoldenPassBuffPercentage;
    FIELDS(Component_UGUI_ModalEnergyInfo, EnergyCount, EnergyCountdown, CountdownWords, ButtonRefill,
           GoldPassObjects, GoldenPassBuffPercentage)

    void Event_OkayClicked();
    void Event_RefillClicked();
    METHODS(Component_UGUI_ModalEnergyInfo, Event_OkayClicked, Event_RefillClicked)

    void BeginOnFirstFrame() override;
    void Tick() override;
};

} // namespace game
