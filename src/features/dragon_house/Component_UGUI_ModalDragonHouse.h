/*
 * Declares the dragon house's menu as a kind of ShopWindow. The base drives it through the
 * protected overrides, handing over tabs as plain numbers that are cast to Tab here. Goods, badges
 * and seen marks come from DragonHouseMenu_Manager, so the window itself keeps little more than
 * references to its widgets.
 */
#pragma once

#include "features/dragon_house/DragonHouseMenu_Manager.h"
#include "features/shop/window/ShopWindow.h"

namespace game {

// Fixes the name of the menu; the tab and whether the player came because something was too dear
// go on to the base.
struct ModalDragonHouseDefinition : ShopWindowDefinition {
    ModalDragonHouseDefinition(int tab, bool fromCannotAfford)
        : ShopWindowDefinition("ModalDragonHouseMenu", tab, fromCannotAfford) {}
};

// The menu of the dragon house. What comes into its basket stands in the rooms when it closes.
class Component_UGUI_ModalDragonHouse : public ShopWindow {
    COMPONENT(Component_UGUI_ModalDragonHouse, ShopWindow)
public:
    using Tab = DragonHouseMenu_Manager::TabType;

    engine::Ref<engine::Object> Filters, Sets, Chains; // of the player's own things
    engine::Ref<engine::Object> _infoEmpty;            // there are none
    engine::Ref<engine::Object> ZazoAsleep;            // when all deals are sold
    engine::Ref<engine::Label> LimitText;
    FIELDS_WITH_BASE(Component_UGUI_ModalDragonHouse, ShopWindow, Filters, Sets, Chains, _infoEmpty,
                     LimitText, ZazoAsleep)

    void BT_OpenSurprises() { TurnTo(int(Tab::Gacha)); }
    void BT_SeeAll();
    // The first three are not declared here but come from the base class.
    METHODS(Component_UGUI_ModalDragonHouse, BT_Close, BT_BasketTap, BT_HintTap, BT_OpenSurprises, BT_SeeAll)

    std::string GetScrollViewElement(const VGScrollViewElementData& data) override;

protected:
    std::vector<ShopTab> TabsHere() const override;
    int FirstTab(int wanted) const override;
    bool TryOpen(int tab) const override;
    int BadgeOf(int tab) const override { return DragonHouseMenu_Manager::GetBadgeCountForTab(Tab(tab)); }
    // For the inventory this is the filtered list, so an empty result may also mean that nothing
    // fits the filter.
    ShopShelf ItemsOn(int tab) const override { return DragonHouseMenu_Manager::GetVisibleItems(Tab(tab)); }
    Item PinnedOn(int tab) const override;
    ShopShelfLayout LayoutOf(int tab, engine::Vec2 panel) const override;
    bool IsZazoAt(int tab) const override { return Tab(tab) == Tab::DailyDeals; }
    std::string WhatZazoSays() const override;
    // Also decides in OnOpened and OnLeft whether the gem menu is reported as visible or hidden.
    bool SellsGems(int tab) const override { return Tab(tab) == Tab::IAP; }
    std::vector<SaveData_BoughtItem> ThingsInBasket() const override;
    void Begin() override;
    void OnOpened(const ShopTab& tab) override;
    void OnLeft(int tab) override;
    void MarkSeen(int tab) override { DragonHouseMenu_Manager::MarkTabSeen(Tab(tab)); }
    void ShowMore() override;
    void OnClosed() override;

private:
    // Throws away both rows and builds them from the present filter; needed again whenever the set
    // changes.
    void ShowFilters();
    void OnSelectSet(const std::string& setId);
    void OnSelectChain(const std::string& chainId);
};

} // namespace game
