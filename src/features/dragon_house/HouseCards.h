/*
 * Declares two list cards, one that sells a surprise and one that shows something the player owns.
 * The list element base supplies the bound data, Render fills the widgets from it, and the BT_
 * methods answer the buttons. FIELDS and METHODS name the members that are registered, so a widget
 * or handler added here has to be added there too.
 */
#pragma once

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "ui/lists/VGScrollViewElement.h"
#include "ui/popups/DoubleTapGuard.h"
#include "ui/tooltips/Component_UGUI_LootInfoButton.h"

namespace game {

// A surprise, with the best of what may be in it.
class DragonHouseMenu_GachaItemView : public VGScrollViewElement {
    COMPONENT(DragonHouseMenu_GachaItemView, VGScrollViewElement)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> WorldIconView;
    engine::Ref<engine::Label> Name, Cost;
    engine::Ref<engine::StateSwitch> Currency;
    // Greyed when the price can't be paid, but BT_Tap doesn't look at that and still passes the
    // tap to TryPurchase.
    engine::Ref<engine::Button> Buy;
    // Its size limits how many prizes are drawn.
    std::vector<engine::Ref<Component_UGUI_DrawnObjectIcon>> PrizesIcons;
    engine::Ref<engine::Object> PurchaseArrow; // to the first one
    engine::Ref<Component_UGUI_LootInfoButton> _infoButton;
    FIELDS(DragonHouseMenu_GachaItemView, WorldIconView, Name, Cost, Currency, Buy, PrizesIcons,
           PurchaseArrow, _infoButton)

    void BT_Tap();
    METHODS(DragonHouseMenu_GachaItemView, BT_Tap)

    void Render() override;

private:
    // Begun just before a purchase and checked at the start of BT_Tap.
    DoubleTapGuard m_guard;
};

// Some of the player's things. A tap puts one into the basket.
class DragonHouseMenu_InventoryItemView : public VGScrollViewElement {
    COMPONENT(DragonHouseMenu_InventoryItemView, VGScrollViewElement)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> WorldIconView;
    engine::Ref<engine::Label> Name, Count, Mood;
    FIELDS(DragonHouseMenu_InventoryItemView, WorldIconView, Name, Count, Mood)

    void BT_Tap();
    // Opens the item's info view, whose action runs BT_Tap.
    void BT_ItemInfoPressed();
    METHODS(DragonHouseMenu_InventoryItemView, BT_Tap, BT_ItemInfoPressed)

    void Render() override;
};

} // namespace game
