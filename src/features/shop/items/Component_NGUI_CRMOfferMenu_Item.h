/*
 * Keeps the widgets of one card, which SetInfo fills from an item.
 */
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/shop/items/OfferItem.h"

namespace game {

// The card only holds a Ref to it, so the full header is needed in the .cpp alone, where the icon
// is drawn.
class Component_UGUI_DrawnObjectIcon;

// The card of one thing in an offer or a bundle.
class Component_NGUI_CRMOfferMenu_Item : public engine::Component {
    COMPONENT(Component_NGUI_CRMOfferMenu_Item, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> itemIcon;
    engine::Ref<engine::Picture> landPicture;
    engine::Ref<engine::Label> m_itemDesc, m_itemQuantity;
    FIELDS(Component_NGUI_CRMOfferMenu_Item, itemIcon, landPicture, m_itemDesc, m_itemQuantity)

    void SetInfo(const OfferItem& item, bool isLand);
};

} // namespace game
