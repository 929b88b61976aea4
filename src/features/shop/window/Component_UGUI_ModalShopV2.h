/*
 * Turns the general shop window into the shop that ShopV2Manager describes. ShopWindow speaks of
 * tabs by plain numbers; the overrides here cast them to the manager's tab enum and ask it for
 * badges, shelves and pinned things, so this class holds no wares of its own. Whether a tab has
 * Zazo or sells gems follows from its number alone.
 */
#pragma once

#include "features/shop/ShopV2Manager.h"
#include "features/shop/window/ShopWindow.h"
#include "ui/widgets/TimeLeft.h"

namespace game {

struct ModalShopV2Definition : ShopWindowDefinition {
    using Tab = ShopV2Manager::ShopV2_Tab_Behavior;
    ModalShopV2Definition(Tab tab, bool fromCannotAfford, std::string breadcrumb);

    // Mutable, so that it can be changed even through a const definition.
    mutable std::string AnalyticsBreadcrumb; // where the player came from, until he has arrived
};

// The shop of the camp, the levels and the events.
class Component_UGUI_ModalShopV2 : public ShopWindow {
    COMPONENT(Component_UGUI_ModalShopV2, ShopWindow)
public:
    using Tab = ShopV2Manager::ShopV2_Tab_Behavior;

    engine::Ref<TimeLeft> BoutiqueTime;
    FIELDS_WITH_BASE(Component_UGUI_ModalShopV2, ShopWindow, BoutiqueTime)

    void Tick() override;

protected:
    std::vector<ShopTab> TabsHere() const override;
    int FirstTab(int wanted) const override;
    bool TryOpen(int tab) const override;
    // Here and in the one-line overrides below, tab has to be the number of a Tab value, since the
    // cast checks nothing.
    int BadgeOf(int tab) const override { return ShopV2Manager::GetBadgeCountForTab(Tab(tab)); }
    ShopShelf ItemsOn(int tab) const override { return ShopV2Manager::GetVisibleItems(Tab(tab)); }
    Item PinnedOn(int tab) const override { return ShopV2Manager::GetAnchoredItem(Tab(tab)); }
    ShopShelfLayout LayoutOf(int tab, engine::Vec2 panel) const override;
    bool IsZazoAt(int tab) const override { return Tab(tab) == Tab::Zazo; }
    std::string WhatZazoSays() const override;
    bool SellsGems(int tab) const override { return Tab(tab) == Tab::Gems; }
    std::vector<SaveData_BoughtItem> ThingsInBasket() const override;
    void Begin() override;
    void OnOpened(const ShopTab& tab) override;
    void OnLeft(int tab) override;
    void MarkSeen(int tab) override { ShopV2Manager::MarkTabSeen(Tab(tab)); }
    void ShowMore() override;
    void OnClosed() override;

private:
    void JiggleOne();
    void TellThatGemsWereLeft(int tab, const std::string& screen) const;

    double m_nextJiggle = 0;
};

} // namespace game
