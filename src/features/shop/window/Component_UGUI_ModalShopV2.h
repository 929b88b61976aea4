#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/window/ShopBasket.h"
#include "features/shop/window/ShopV2TabView.h"
#include "features/shop/window/ShopV2_ItemInfoView.h"
#include "game/SystemEventManager.h"
#include "ui/lists/VGScrollView.h"
#include "ui/popups/NGUI_ModalDialog.h"
#include "ui/widgets/TimeLeft.h"

#include <optional>

namespace game {

struct ModalShopV2Definition : ModalDialogDefinition {
    using Tab = ShopV2Manager::ShopV2_Tab_Behavior;
    ModalShopV2Definition(Tab tab, bool fromCannotAfford, std::string breadcrumb);

    std::string AnalyticsBreadcrumb; // where the player came from

    // Where the player is in the shop: the window goes while another popup covers it.
    mutable Tab OpenTab; // NUM_BEHAVIORS: the shop chooses
    mutable bool ShowCannotAffordRedirect;
    mutable std::optional<VGScrollPosition> Place;
};

// The shop: its tabs, the shelf of the one that is open, and the basket.
class Component_UGUI_ModalShopV2 : public ModalView<ModalShopV2Definition, UGUI_ModalDialog>,
                                   public IVGScrollViewDelegate {
    COMPONENT(Component_UGUI_ModalShopV2, UGUI_ModalDialog)
public:
    using Tab = ShopV2Manager::ShopV2_Tab_Behavior;

    engine::Ref<engine::Object> Panel, Tabs, Pinned, Zazo, BasketTip, Hint, Celebration;
    engine::Ref<VGScrollView> List;
    engine::Ref<engine::Label> ZazoTime, CelebrationText;
    engine::Ref<engine::Picture> CelebrationPicture;
    engine::Ref<TimeLeft> BoutiqueTime;
    engine::Ref<ShopBasket> Basket;
    engine::Ref<ShopV2_ItemInfoView> ItemInfoPopUp;
    FIELDS(Component_UGUI_ModalShopV2, Panel, Tabs, Pinned, Zazo, BasketTip, Hint, Celebration, List,
           ZazoTime, CelebrationText, CelebrationPicture, BoutiqueTime, Basket, ItemInfoPopUp)

    void BT_Close() { Hide(); }
    void BT_BasketTap();
    void BT_HintTap();
    METHODS(Component_UGUI_ModalShopV2, BT_Close, BT_BasketTap, BT_HintTap)

    void TurnTo(Tab tab, bool fromCannotAfford = false); // when it can be opened now
    void ShowInfo(const MatchObjectDefinition& kind, std::shared_ptr<BaseShopItemData> item);

    std::string GetScrollViewElement(const VGScrollViewElementData& data) override;
    void SetUpOnCreate() override;
    void OnDestroyed() override;
    void Tick() override;

protected:
    void Fill(const ModalShopV2Definition& definition) override;
    void OnClosed() override;

private:
    void ShowTabs();
    Tab FirstTab() const;
    void Tapped(Tab tab);
    void Open(Tab tab);
    void Arrange(); // for the tab and the shape of the screen
    std::string StatsNameOf(Tab tab) const;
    void ShowShelf(const std::optional<VGScrollPosition>& place);
    void ShowPinned(const ShopV2Manager::Item& item);
    void ShowHint();
    bool HasOldGoods() const;
    void Refresh();
    void ShowTimes();
    void FillBasket();
    void OnGemsPurchased(const SystemEvent& event);
    void JiggleOne();

    const ModalShopV2Definition* m_shop = nullptr;
    std::vector<engine::Ref<ShopV2TabView>> m_tabs;
    Tab m_open = Tab::NUM_BEHAVIORS;
    engine::Vec2 m_arrangedFor; // the panel's size
    std::size_t m_inBasket = 0; // things that it shows
    double m_nextRefresh = 0, m_nextJiggle = 0;
};

} // namespace game
