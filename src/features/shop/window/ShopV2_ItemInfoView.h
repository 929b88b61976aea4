#pragma once

#include "assets/VideoBoothObjectView.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/ui/widgets/Label.h"
#include "ui/tooltips/Component_UGUI_LootInfoButton.h"
#include "ui/widgets/PriceTag.h"

#include <functional>
#include <memory>

namespace game {

class BaseShopItemData;
class MatchObjectDefinition;

// Tells more of a thing before it is bought.
class ShopV2_ItemInfoView : public engine::Component {
    COMPONENT(ShopV2_ItemInfoView, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    engine::Ref<VideoBoothMatchObjectView> Film; // instead, for kinds with an effect of their own
    engine::Ref<engine::Label> Title, Name, Rarity, Description;
    engine::Ref<PriceTag> Cost;
    engine::Ref<engine::Object> BuyButton, TakeOutButton;
    engine::Ref<Component_UGUI_LootInfoButton> LootInfoButton; // for surprises
    FIELDS(ShopV2_ItemInfoView, Icon, Film, Title, Name, Rarity, Description, Cost, BuyButton, TakeOutButton,
           LootInfoButton)

    void BT_Buy();
    void BT_TakeOut();
    void BT_Close();
    METHODS(ShopV2_ItemInfoView, BT_Buy, BT_TakeOut, BT_Close)

    // In the popup that holds the view; false when it has none.
    static bool ShowIn(const engine::Component& view, const MatchObjectDefinition& kind,
                       std::shared_ptr<BaseShopItemData> item, std::function<void()> takeOut = {});
    // Without an item it isn't sold alone. What the player has already, he may take out.
    void Setup(const MatchObjectDefinition& kind, std::shared_ptr<BaseShopItemData> item,
               std::function<void()> takeOut);

private:
    std::shared_ptr<BaseShopItemData> m_item;
    std::function<void()> m_takeOut;
};

} // namespace game
