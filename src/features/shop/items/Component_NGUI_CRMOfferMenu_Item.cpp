/*
 * Fills one card from an OfferItem: ItemId picks the picture, while Money decides whether the
 * caption names a currency or the kind itself.
 */
#include "features/shop/items/Component_NGUI_CRMOfferMenu_Item.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Register.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_CRMOfferMenu_Item)

void Component_NGUI_CRMOfferMenu_Item::SetInfo(const OfferItem& item, bool isLand) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(item.ItemId);
    UIUtils::SafeSetActive(landPicture, isLand);
    if (itemIcon && kind) itemIcon->CreateLayeredObject(kind->PrefabName, true);
    // Money is named by its currency even when ItemId finds a kind; a thing whose kind is unknown
    // gets an empty caption.
    UIUtils::SafeSetText(m_itemDesc, kind && !item.Money() ? kind->Name()
                                     : item.Money() ? Currencies::GetCurrencyLocKey(*item.Money(), true)
                                                    : "");
    // An amount of 5 reads x5, while 1 or less leaves the label empty.
    UIUtils::SafeSetText(m_itemQuantity, item.Amount > 1 ? "x" + Localization::Number(item.Amount) : "");
}

} // namespace game
