/*
 * Takes a tap on a shelf item through to a paid purchase. TryPurchase refreshes the item and turns
 * down what can't be bought, AskForGems puts the question for gems, and CompletePurchase pays,
 * stores and reports. After the question the item is refreshed again, and the means to pay are
 * checked again just before paying. Payment, basket and counters change inside one saving step;
 * the sound, the events and the success report follow only if it succeeds. Items need a Kind here,
 * so packs of gems, which have none, can't be bought this way.
 */
#include "features/shop/items/ShopPurchase.h"

#include "analytics/Track.h"
#include "board/grid/Board.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HCConsts.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/PurchaseHistoryManager.h"
#include "engine/base/Text.h"
#include "features/shop/ShopEvents.h"
#include "features/shop/items/BaseShopItemData.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

using ItemPtr = std::shared_ptr<BaseShopItemData>;

static void TellStep(const BaseShopItemData& item, const char* step, const char* screen = "") {
    ShopEvents::SendStoreFunnelEvent(item.StoreType(), step, item.Kind, item.Location, screen);
}

// A cost of 0 or less is free and never asks Currencies, so a gift passes whatever its currency
// is.
static bool CanPayFor(const BaseShopItemData& item) {
    return item.Cost <= 0 || Currencies::CanAfford(item.CostCurrency, item.Cost);
}
// The shop and the dragon house have news of their own.
static void Tell(const BaseShopItemData& item, SystemEventType ofShop, SystemEventType ofHouse) {
    SystemEventManager::Instance().RaiseEvent(Game::InADragonHouseArea() ? ofHouse : ofShop, item.Kind);
}
static void RefuseForMoney(const BaseShopItemData& item, const char* screen = "") {
    TellStep(item, HCConsts::STORE_FUNNEL_EVENT_TYPE__FAIL, screen);
    // The base SayWhatIsMissing answers for gems only, so a lack of other currencies is announced
    // by an event instead.
    if (item.CostCurrency != CurrencyID::Premium)
        Tell(item, SystemEventType::ShopV2ItemCannotAfford, SystemEventType::DragonHouseItemCannotAfford);
    item.SayWhatIsMissing();
}

static bool PayAndPutIntoBasket(BaseShopItemData& item, const std::string& levelID) {
    const Price price{.currency = item.CostCurrency,
                      .amount = item.Cost,
                      .type = item.SpendType(),
                      .kind = item.Kind,
                      .location = item.Location};
    // Paying comes first: if it fails, neither the basket nor a counter has been touched.
    if (!price.TryPay()) return false;
    item.PutIntoBasket(levelID);
    item.CountPurchase();
    PurchaseHistoryManager::IncPurchaseCount(item.Kind->PrefabName);
    return true;
}

static void CompletePurchase(const ItemPtr& item) {
    const Level* level = Game::CurrentLevel();
    // The basket belongs to a level, so without one the purchase ends here and nothing is paid.
    if (!level) return;
    if (!CanPayFor(*item)) return RefuseForMoney(*item);
    const std::string levelID = level->ID;
    if (!VGSaveLoad::InOneStep([&] { return PayAndPutIntoBasket(*item, levelID); })) return;

    if (item->Cost > 0) AudioManager::Play(SoundClipId::SFX_BuyFromShop);
    if (item->CostCurrency == CurrencyID::Premium && item->Cost > 0)
        Track::PurchasedStoreOrBuildItem(item->Kind->PrefabName, item->Cost);
    item->OnBought();
    Tell(*item, SystemEventType::ShopV2BasketUpdated, SystemEventType::DragonHouseBasketItemPurchased);
    TellStep(*item, HCConsts::STORE_FUNNEL_EVENT_TYPE__SUCCESS);
    // Without a basket in the window it comes down at once.
    if (!ShopV2Manager::IsEnabled()) ShopV2Manager::FlushPurchasedItemBasket(levelID);
}

// What Zazo has may change while the player reads the question.
static bool IsForSale(BaseShopItemData& item) {
    item.RefreshDynamicProperties();
    return !item.IsSoldOut() && item.State == BaseShopItemData::ItemState::Unlocked;
}

static void AskForGems(const ItemPtr& item) {
    const std::string body = engine::ReplaceAll(Localization::Translate("Script/Dialog_ConfirmPurchase_Body"),
                                                "{NAME}", item->Kind->Name());
    // The callback shares ownership of the item, which keeps it alive until the answer, and
    // remembers the price that was shown.
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           "Script/Dialog_ConfirmPurchase_Header", body, item->CostCurrency, item->Cost, true,
                           item->Kind, true,
                           [item, asked = item->Cost] {
                               if (!IsForSale(*item)) return PopupFactory::ShowNotForSale();
                               // A higher price needs a new yes: asked at 20 and now 25, the
                               // question comes again with 25, while a drop to 15 goes ahead at
                               // 15.
                               item->Cost > asked ? AskForGems(item) : CompletePurchase(item);
                           }),
                       PopupAdditionMode::STACK);
}

void TryPurchase(const ItemPtr& item) {
    if (!IsForSale(*item)) return PopupFactory::ShowNotForSale();
    // A thing priced in gems that costs 0 skips both the check for children and the question.
    const bool isForGems = item->CostCurrency == CurrencyID::Premium && item->Cost > 0;
    if (isForGems && !Game::CanMakePurchase())
        return PopupFactory::ShowMessage("Script/Dialog_CannotSpendGemsChild_Title",
                                         "Script/Dialog_CannotSpendGemsChild_Body");
    const Board* board = Board::Instance();
    if (item->IsConstruction() && board && board->BoardTooFullFor(*item->Kind))
        return PopupFactory::ShowMessage("Script/Dialog_NotEnoughSpace_Title",
                                         "Script/Dialog_NotEnoughSpace_Body");
    // The click is counted after the refusals above but before the money check, so a refusal for
    // money always follows a click in the funnel.
    TellStep(*item, HCConsts::STORE_FUNNEL_EVENT_TYPE__ITEM_CLICKED);
    if (!CanPayFor(*item)) return RefuseForMoney(*item, "shop_ui"); // as the click
    isForGems ? AskForGems(item) : CompletePurchase(item);
}

} // namespace game
