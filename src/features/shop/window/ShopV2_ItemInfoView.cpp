/*
 * Fills the info panel that a popup keeps among its children, and lets the player buy the thing or
 * take it out from there. ShowIn finds the panel from any view inside the popup and calls Setup,
 * which replaces the item and the callback of the thing shown before. The buttons then act on
 * those two, closing the panel first.
 */
#include "features/shop/window/ShopV2_ItemInfoView.h"

#include "board/objects/discovery/ShowsKind.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "engine/object/Register.h"
#include "features/shop/items/BaseShopItemData.h"
#include "features/shop/items/ShopPurchase.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/IModalDialog.h"

namespace game {

REGISTER_COMPONENT(ShopV2_ItemInfoView)

bool ShopV2_ItemInfoView::ShowIn(const engine::Component& view, const MatchObjectDefinition& kind,
                                 std::shared_ptr<BaseShopItemData> item, std::function<void()> takeOut) {
    const auto* popup = view.Owner()->GetInParents<IModalDialog>();
    auto* info = popup ? popup->Owner()->GetInChildren<ShopV2_ItemInfoView>(true) : nullptr;
    // Neither the panel nor the event is touched then, so the caller can show the thing in another
    // way.
    if (!info) return false;
    info->Setup(kind, std::move(item), std::move(takeOut));
    SystemEventManager::Instance().RaiseEvent(Game::InADragonHouseArea()
                                                  ? SystemEventType::DragonHouseItemInfoPressed
                                                  : SystemEventType::ShopV2ItemInfoPressed,
                                              &kind);
    return true;
}

void ShopV2_ItemInfoView::Setup(const MatchObjectDefinition& kind, std::shared_ptr<BaseShopItemData> item,
                                std::function<void()> takeOut) {
    // Both are replaced even when empty, so a button can't act on the thing shown before.
    m_item = std::move(item);
    m_takeOut = std::move(takeOut);
    Owner()->SetActive(true);
    // Film and icon exclude each other: the film needs both its view and a kind that allows it.
    const bool isFilmed = Film && kind.VideoBoothEnabled;
    UIUtils::SafeSetActive(Film, isFilmed);
    UIUtils::SafeSetActive(Icon, !isFilmed);
    if (isFilmed)
        Film->Render(kind.PrefabName);
    else if (Icon)
        Icon->CreateLayeredObject(kind.PrefabName);
    ShowsKind::ShowIn(*Owner(), &kind);
    // The title is the category, or else the chain's name. If both are empty the kind's own name
    // moves up into the title and the line below stays blank, so it isn't said twice.
    const std::string family = kind.DisplayCategory().empty() ? kind.ChainName() : kind.DisplayCategory();
    UIUtils::SafeSetText(Title, family.empty() ? kind.Name() : family);
    UIUtils::SafeSetText(Name, family.empty() ? "" : kind.Name());
    UIUtils::SafeSetText(Rarity, kind.ItemRarity ? kind.ItemRarity->Name() : "");
    // Without a rarity the old colour stays, but the text is empty then.
    if (kind.ItemRarity) UIUtils::SafeSetColor(Rarity, kind.ItemRarity->PaperColor);
    UIUtils::SafeSetText(Description, m_item && m_item->WhyDearer()
                                          ? kind.DescriptionShort_Base() + "\n" +
                                                Localization::Translate(m_item->WhyDearer())
                                          : kind.DescriptionShort_Base());
    UIUtils::SafeSetActive(BuyButton.Get(), m_item != nullptr);
    UIUtils::SafeSetActive(TakeOutButton.Get(), m_takeOut != nullptr);
    if (Cost && m_item) Cost->Show(m_item->CostCurrency, m_item->Cost);
    if (LootInfoButton) LootInfoButton->Explain(LootInfo::Of(kind));
}

void ShopV2_ItemInfoView::BT_Buy() {
    // The item is moved out of the view, so a second press finds none and buys nothing. The local
    // pointer keeps it alive during the purchase.
    const auto item = std::exchange(m_item, nullptr);
    BT_Close();
    if (item) TryPurchase(item);
}
// Needs a callback from Setup, which shows the button only when there is one.
void ShopV2_ItemInfoView::BT_TakeOut() {
    BT_Close();
    // Moved out before it runs, so the callback may call Setup on this same view. As the panel is
    // already closed, one that it opens again stays open.
    std::exchange(m_takeOut, {})();
}
void ShopV2_ItemInfoView::BT_Close() {
    Owner()->SetActive(false);
}

} // namespace game
