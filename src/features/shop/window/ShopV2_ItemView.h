#pragma once

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/shop/items/BaseShopItemData.h"
#include "ui/lists/VGScrollViewElement.h"
#include "ui/popups/DoubleTapGuard.h"
#include "ui/widgets/PriceTag.h"
#include "ui/widgets/TimeLeft.h"

namespace game {

// A card of the shop: what it is, and in its last line what a tap does, or what is missing. It is sold for
// coins, stone or gems; gems have a card of their own.
class ShopV2_ItemView : public VGScrollViewElement {
    COMPONENT(ShopV2_ItemView, VGScrollViewElement)
public:
    engine::Ref<engine::Picture> Recess, Lock, LockedIcon;
    engine::Ref<engine::Object> SmallLock; // in the corner of what can be seen, but not bought yet
    engine::Ref<Component_UGUI_DrawnObjectIcon> WorldIconView, SeasonIcon;
    engine::Ref<engine::Label> Name, LockedStarCount, UnlockText, SoldOutText, ItemCount;
    engine::Ref<engine::Label> Words;      // where there is room
    engine::Ref<engine::StateSwitch> Line; // "Price", "Locked", "Unlock", "SoldOut", or "Ticks"
    engine::Ref<PriceTag> Cost, LaterCost; // of what has to be unlocked first
    engine::Ref<engine::Object> PremiumRaysVfx, NewFlag, ItemRemainingBadge, InfoButton, OfferBadge;
    engine::Ref<TimeLeft> OfferTime;
    std::vector<engine::Ref<engine::Object>> MysteryItemSoldChecks;
    FIELDS(ShopV2_ItemView, Recess, Lock, SmallLock, LockedIcon, WorldIconView, SeasonIcon, Name, Words,
           LockedStarCount, UnlockText, SoldOutText, ItemCount, Line, Cost, LaterCost, PremiumRaysVfx,
           NewFlag, ItemRemainingBadge, InfoButton, OfferBadge, OfferTime, MysteryItemSoldChecks)

    void BT_Tap();
    void BT_ItemInfoPressed();
    METHODS(ShopV2_ItemView, BT_Tap, BT_ItemInfoPressed)

    void Render() override;
    void Jiggle(); // to be noticed

private:
    std::shared_ptr<BaseShopItemData> Item() const;
    void ShowObject(const BaseShopItemData& item);
    void ShowLine(const BaseShopItemData& item);
    void ShowMarks(const BaseShopItemData& item);
    void Unlock(BaseShopItemData& item);

    DoubleTapGuard m_guard; // since the last tap
    bool m_isDark = false;  // what it shows
};

} // namespace game
