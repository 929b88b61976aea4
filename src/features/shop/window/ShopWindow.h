#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/shop/items/ShopOrder.h"
#include "features/shop/window/ShopBasket.h"
#include "features/shop/window/ShopV2TabView.h"
#include "framework/events/SystemEventManager.h"
#include "ui/lists/VGScrollView.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <map>
#include <optional>

namespace game {

struct ShopShelfLayout;

struct ShopWindowDefinition : ModalDialogDefinition {
    static constexpr int k_noTab = -1; // the shop chooses

    ShopWindowDefinition(std::string prefabName, int tab, bool fromCannotAfford);

    // Where the player is in the shop: the window goes while another popup covers it.
    mutable int OpenTab;
    mutable bool ShowCannotAffordRedirect;
    mutable std::optional<VGScrollPosition> Place;
    mutable std::optional<std::size_t> InBasket;           // things that it shows
    mutable std::map<int, std::vector<std::string>> Order; // of the cards on each tab that was seen
};

// The window of a shop: its tabs, the shelf of the one that is open, and the basket. Each shop says what lies
// there.
class ShopWindow : public ModalView<ShopWindowDefinition, UGUI_ModalDialog>, public IVGScrollViewDelegate {
    COMPONENT(ShopWindow, UGUI_ModalDialog)
public:
    using Item = std::shared_ptr<BaseShopItemData>;

    engine::Ref<engine::Object> Panel, Tabs, Pinned, Zazo, BasketTip, Hint, Celebration;
    engine::Ref<VGScrollView> List;
    engine::Ref<engine::Label> ZazoTime, CelebrationText;
    engine::Ref<engine::Picture> CelebrationPicture;
    engine::Ref<ShopBasket> Basket;
    FIELDS(ShopWindow, Panel, Tabs, Pinned, Zazo, BasketTip, Hint, Celebration, List, ZazoTime,
           CelebrationText, CelebrationPicture, Basket)

    void BT_Close() { Hide(); }
    void BT_BasketTap();
    void BT_HintTap();
    METHODS(ShopWindow, BT_Close, BT_BasketTap, BT_HintTap)

    int OpenTab() const { return m_open; }
    void TurnTo(int tab, bool fromCannotAfford = false); // when it can be opened now

    std::string GetScrollViewElement(const VGScrollViewElementData& data) override;
    void SetUpOnCreate() override;
    void OnDestroyed() override;
    void Tick() override;

protected:
    // --- What each shop says ---

    virtual std::vector<ShopTab> TabsHere() const = 0;
    virtual int FirstTab(int wanted) const = 0;
    virtual bool TryOpen(int tab) const = 0; // else it has said why not
    virtual int BadgeOf(int tab) const = 0;
    virtual ShopShelf ItemsOn(int tab) const = 0;
    virtual Item PinnedOn(int tab) const = 0; // stays beside the others; or null
    virtual ShopShelfLayout LayoutOf(int tab, engine::Vec2 panel) const = 0;
    virtual bool IsZazoAt(int tab) const = 0;
    virtual std::string WhatZazoSays() const = 0;
    virtual bool SellsGems(int tab) const = 0;
    virtual std::vector<SaveData_BoughtItem> ThingsInBasket() const = 0;
    virtual void Begin() {}                          // before anything is looked at
    virtual void OnOpened(const ShopTab& /*tab*/) {} // by the player
    virtual void OnLeft(int /*tab*/) {}
    virtual void MarkSeen(int tab) = 0;
    virtual void ShowMore() {} // once a second

    void Fill(const ShopWindowDefinition& definition) override;
    static void ExplainClosedStore(); // nothing can be bought for money now
    void ShowTabAnew();               // what lies there has changed

private:
    void ShowTabs();
    void Tapped(int tab);
    void Open(int tab);
    void Arrange();                   // for the tab and the shape of the screen
    ShopShelf ShelfOf(int tab) const; // without what is pinned beside it
    void ShowShelf(const std::optional<VGScrollPosition>& place);
    void ShowPinned(const Item& item);
    void ShowHint();
    void Say(const std::string& term);
    bool HasOldGoods() const;
    void Refresh();
    void ShowTimes();
    void FillBasket();
    void OnGemsPurchased(const SystemEvent& event);

    const ShopWindowDefinition* m_shop = nullptr;
    std::vector<engine::Ref<ShopV2TabView>> m_tabs;
    int m_open = ShopWindowDefinition::k_noTab;
    engine::Vec2 m_arrangedFor; // the panel's size
    double m_nextRefresh = 0;
};

} // namespace game
