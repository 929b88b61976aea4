/*
 * Draws the cards of the house's menu from the item data bound to them, and turns taps on them
 * into purchases or moves to the basket. Render returns early when the data is missing or of
 * another type, so such a card keeps what it last showed. Both tap handlers work on the same data
 * and then call Render again, because what the player can afford or still owns may have changed.
 * Buying goes through TryPurchase, while moving owned things goes through HouseStorage.
 */
#include "features/dragon_house/HouseCards.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Register.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/HouseGoods.h"
#include "features/dragon_house/HouseStorage.h"
#include "features/dragon_house/HouseSurprises.h"
#include "features/shop/items/ShopPurchase.h"
#include "features/shop/window/ShopV2_ItemInfoView.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(DragonHouseMenu_GachaItemView)
REGISTER_COMPONENT(DragonHouseMenu_InventoryItemView)

static std::string ShortNameOf(const MatchObjectDefinition& kind) {
    // A kind without a short name is shown by its full one.
    const std::string name = kind.NameShort();
    return name.empty() ? kind.Name() : name;
}

// --- Surprises ---

void DragonHouseMenu_GachaItemView::Render() {
    const auto* item = DataAs<DragonHouseMenu_GachaItemData>();
    if (!item) return;
    Owner()->SetName(item->SaveId);
    // Premium counts as affordable whatever the balance, so such a card stays white and isn't
    // greyed. For other currencies the balance decides.
    const bool canAfford =
        item->CostCurrency == CurrencyID::Premium || Currencies::CanAfford(item->CostCurrency, item->Cost);
    if (WorldIconView) WorldIconView->CreateLayeredObject(item->Kind->PrefabName);
    UIUtils::SafeSetText(Name, ShortNameOf(*item->Kind));
    UIUtils::SafeSetText(Cost, std::to_string(item->Cost));
    UIUtils::SafeSetColor(Cost, canAfford ? engine::Color{1, 1, 1} : engine::Color::Rgb(0xff4d3d));
    UIUtils::SafeSetState(Currency, engine::EnumName(item->CostCurrency));
    if (Buy) Buy->SetGrey(!canAfford);
    const auto prizes = item->BestPrizes();
    // The card fixes the number of slots, the tier the number of prizes. With 4 slots and 2
    // prizes, slots 0 and 1 are drawn and slots 2 and 3 hidden; prizes beyond the last slot are
    // left out.
    for (std::size_t i = 0; i < PrizesIcons.size(); ++i) {
        UIUtils::SafeSetActive(PrizesIcons[i], i < prizes.size());
        if (i < prizes.size()) PrizesIcons[i]->CreateLayeredObject(prizes[i]->PrefabName, true);
    }
    // The arrow needs all three: enough money, an empty basket and no first surprise bought yet.
    UIUtils::SafeSetActive(PurchaseArrow.Get(),
                           canAfford && HouseStorage::GetBasketItemCount() == 0 &&
                               !DragonHouseManager::SaveData.Tutorial.DidPurchaseRiggedGacha);
    if (_infoButton) _infoButton->Explain(HouseSurprises::OddsOf(item->GachaDefinition));
}

void DragonHouseMenu_GachaItemView::BT_Tap() {
    const auto item = std::dynamic_pointer_cast<BaseShopItemData>(Data());
    // A tap that comes while the guard is on is dropped, so a quick second tap doesn't buy twice.
    if (!item || m_guard.IsOn()) return;
    m_guard.Begin();
    // If this card is destroyed during the purchase, the Ref turns null and Render isn't called on
    // a dead object.
    const engine::Ref<DragonHouseMenu_GachaItemView> self = this;
    TryPurchase(item);
    if (self) Render();
}

// --- The player's things ---

void DragonHouseMenu_InventoryItemView::Render() {
    const auto item = std::dynamic_pointer_cast<DragonHouseMenu_InventoryItemData>(Data());
    if (!item) return;
    // Reads the amount from the save again, which is why BT_Tap only has to call Render to update
    // the count.
    item->RefreshDynamicProperties();
    Owner()->SetName(item->SaveId);
    if (WorldIconView) WorldIconView->CreateLayeredObject(item->Kind->PrefabName, true);
    UIUtils::SafeSetText(Name, ShortNameOf(*item->Kind));
    UIUtils::SafeSetText(Count, "x" + std::to_string(item->AmountInInventory));
    UIUtils::SafeSetText(Mood, std::to_string(item->Kind->MoodPoints));
}

static std::string RoomInView() {
    const CameraManager* camera = CameraManager::Instance();
    const auto room =
        camera ? VGAnalyticsHelper::GetDragonHomesZone(camera->ScreenCenterWorldCoords()) : std::nullopt;
    // Without a camera, or with its centre outside the known zones, the event still gets a room
    // name.
    return room.value_or("roomNone");
}

void DragonHouseMenu_InventoryItemView::BT_Tap() {
    const auto* item = DataAs<DragonHouseMenu_InventoryItemData>();
    // Any result but Success leaves the card as it was, with no sound and no events.
    if (!item || HouseStorage::TryMoveItemFromInventoryToBasket(*item->Kind) != DropLootResult::Success)
        return;
    AudioManager::Play(SoundClipId::SFX_ObjectGrowsOrMiscAppears);
    VGAnalyticsHelper::SendDragonHouseInventoryEvent("send_item_to_home", item->SaveId, RoomInView());
    VGAnalyticsHelper::SendDHRoomStateEvent();
    Render();
}
void DragonHouseMenu_InventoryItemView::BT_ItemInfoPressed() {
    const auto* item = DataAs<DragonHouseMenu_InventoryItemData>();
    if (!item) return;
    // The info view may outlive this card. Its callback therefore holds a Ref, and does nothing
    // once the card is gone.
    ShopV2_ItemInfoView::ShowIn(*this, *item->Kind, nullptr, [card = engine::Ref(this)] {
        if (card) card->BT_Tap();
    });
}

} // namespace game
