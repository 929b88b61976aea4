#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "levels/ends/BringHomeMenuDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

// One offer. A tap ticks it.
class Component_NGUI_BringHomeMenuItem : public engine::Component {
    COMPONENT(Component_NGUI_BringHomeMenuItem, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> m_drawnMainIcon;
    engine::Ref<engine::Label> m_labelName, m_labelLevel, m_countLabel, m_labelCost;
    engine::Ref<engine::Object> m_objCost, m_labelFree, m_labelVictoryChestCollected, m_iconCheckMark,
        m_zazoNeeds, m_goalNeeds;
    FIELDS(Component_NGUI_BringHomeMenuItem, m_drawnMainIcon, m_labelName, m_labelLevel, m_countLabel,
           m_labelCost, m_objCost, m_labelFree, m_labelVictoryChestCollected, m_iconCheckMark, m_zazoNeeds,
           m_goalNeeds)

    void SetInfo(const BringHomeOffer& offer);
    void Event_Pressed();
    METHODS(Component_NGUI_BringHomeMenuItem, Event_Pressed)

    engine::Delegate<void()> Pressed;
};

class Component_NGUI_BringHomeMenu : public ModalView<BringHomeMenuDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_BringHomeMenu, NGUI_ModalDialog)
public:
    engine::Ref<engine::ListView> Grid;
    engine::Ref<engine::Label> SelectedObjectCount;
    engine::Ref<engine::Object> ChestPlace; // where a won chest goes
    FIELDS(Component_NGUI_BringHomeMenu, Grid, SelectedObjectCount, ChestPlace)

    void DoneWithBringHomeMenuClicked() { Hide(); }
    METHODS(Component_NGUI_BringHomeMenu, DoneWithBringHomeMenuClicked)

protected:
    void Fill(const BringHomeMenuDefinition& menu) override;

private:
    void Toggle(int index);
    void ShowCount(const BringHomeMenuDefinition& menu);
    engine::Routine SendToItsPlace(int index);
};

} // namespace game
