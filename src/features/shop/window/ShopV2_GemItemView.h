#pragma once

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "ui/lists/VGScrollViewElement.h"
#include "ui/widgets/TimeLeft.h"

namespace game {

// A pack of gems for real money, with the things that come with it.
class ShopV2_GemItemView : public VGScrollViewElement {
    COMPONENT(ShopV2_GemItemView, VGScrollViewElement)
public:
    engine::Ref<engine::Picture> Icon;
    engine::Ref<engine::Label> Name, Description, GemAmountLabel, PriceLabel, ItemCount;
    engine::Ref<engine::Object> ValueMultiplierBadgeContainer, ItemRemainingBadge;
    engine::Ref<engine::StateSwitch> Line; // "Money" or "SoldOut"
    engine::Ref<TimeLeft> OfferTime;
    std::vector<engine::Ref<engine::Object>> BonusObjects; // each with an icon and the number
    FIELDS(ShopV2_GemItemView, Icon, Name, Description, GemAmountLabel, PriceLabel, ItemCount,
           ValueMultiplierBadgeContainer, ItemRemainingBadge, Line, OfferTime, BonusObjects)

    void BT_Tap();
    void BT_BonusItem(int slot);
    METHODS(ShopV2_GemItemView, BT_Tap, BT_BonusItem)

    void Render() override;

private:
    void ShowBonus(std::size_t slot);
};

} // namespace game
