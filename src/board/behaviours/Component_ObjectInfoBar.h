#pragma once

#include "engine/object/Component.h"

namespace engine {
class Button;
class Label;
class Object;
class Picture;
class StateSwitch;
} // namespace engine

namespace game {

class Component_UGUI_DrawnObjectIcon;
class DrawnObject;

// Tells at the lower edge of the screen what the selected object is, and what can be done with it. A tab
// folds it away until the player wants it back.
class Component_ObjectInfoBar : public engine::Component {
    COMPONENT(Component_ObjectInfoBar, engine::Component)

public:
    engine::Ref<engine::Object> Panel;   // hidden while nothing is selected
    engine::Ref<engine::Object> Slide;   // holds the panel and its tab
    engine::Ref<engine::Object> Nothing; // then shown for a while, until the player has met something
    engine::Ref<engine::StateSwitch> ShowHideButton_Look; // "Hide" or "Show"
    engine::Ref<engine::Label> Headline, Description, SellPrice;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    engine::Ref<engine::Button> ChainInfoButton; // hidden for objects that don't grow
    engine::Ref<engine::Button> SellButton;
    engine::Ref<engine::StateSwitch> SellOrTrash; // "Sell" shows the price, "Trash" doesn't
    engine::Ref<engine::Picture> SellCurrency;
    engine::Ref<engine::Button> PutAwayButton, FlipButton; // of furniture
    engine::Ref<engine::Button> ActionButton;              // what a tap does; hidden for kinds that don't say
    engine::Ref<engine::Object> DragonPowerContainer;      // of dragons
    engine::Ref<engine::Label> Label_DragonPower;
    FIELDS(Component_ObjectInfoBar, Panel, Slide, Nothing, ShowHideButton_Look, Headline, Description,
           SellPrice, Icon, ChainInfoButton, SellButton, SellOrTrash, SellCurrency, PutAwayButton, FlipButton,
           ActionButton, DragonPowerContainer, Label_DragonPower)

    static void ShowFor(DrawnObject& object);
    static void ObjectDeselected(const DrawnObject& object);
    // While things of the house are chosen it is never folded away, and no tap's action is offered.
    static void OnInventoryShown(bool isShown);
    static float Top(); // in pixels from the lower edge of the screen; 0 while nothing is selected

    void BT_SellOrTrash();
    void ObjectInfoActionButtonClicked();
    void DragonPowerClicked();
    void ObjectChainInfoButtonClicked();
    void ShowHideButtonPressed();
    void SendToInventoryButtonClicked();
    void FlipSprite();
    METHODS(Component_ObjectInfoBar, BT_SellOrTrash, ObjectInfoActionButtonClicked, DragonPowerClicked,
            ObjectChainInfoButtonClicked, ShowHideButtonPressed, SendToInventoryButtonClicked, FlipSprite)

    void SetUpOnCreate() override;
    void Tick() override; // what can be done with the object changes while it is selected

private:
    void Show(DrawnObject* object);
    void Refresh();
    void ShareLines();
    void Fold(bool away);
    void SlideTo(float out, float seconds); // 1: only the tab shows

    engine::Ref<DrawnObject> m_object;
    float m_headlineWidth = 0; // on one line, in full size
};

} // namespace game
