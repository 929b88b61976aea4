/*
 * Works out what shelf items have in common: the lock, the badge, the running offer and their part
 * in a purchase. Subclasses can call RefreshCommon and RefreshLock while they refresh, and badges,
 * lock texts and purchases then read the fields these leave behind. What Unlock or a purchase
 * saves therefore shows in those fields only after the next refresh.
 */
#include "features/shop/items/BaseShopItemData.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "features/shop/ShopSaveManager.h"
#include "levels/data/LevelDataManager.h"

#include <typeinfo>

namespace game {

bool BaseShopItemData::Equals(const VGScrollViewElementData& other) const {
    // The exact types are compared first, which makes the cast valid and keeps an egg and a
    // building with the same SaveId apart.
    return typeid(other) == typeid(*this) && static_cast<const BaseShopItemData&>(other).SaveId == SaveId;
}

bool BaseShopItemData::ShouldBadge() const {
    return State == ItemState::TapToUnlock || (State == ItemState::Unlocked && !HasSeen) || m_isOfferNew;
}
bool BaseShopItemData::IsNamed(const std::string& id) const {
    return Kind && Kind->PrefabName == id;
}

void BaseShopItemData::RefreshCommon(ShopV2Manager::ShopV2_Tab_Behavior tab, const SeasonalOffer* offer) {
    // The offer is copied, so a purchase can still read its id after the pointer has gone stale.
    Offer = offer ? std::optional(*offer) : std::nullopt;
    m_isOfferNew = offer && SeasonalOffersManager::ShouldBadge(tab);
}

// Enough stars, and then a tap, open it for good.
void BaseShopItemData::RefreshLock(int starsToUnlock) {
    StarsToUnlock = starsToUnlock;
    // With 10 stars needed, 9 earned gives Locked and 10 gives TapToUnlock; a saved tap keeps it
    // Unlocked whatever the star count says.
    State = starsToUnlock < 1 || ShopSaveManager::DidPlayerActivateUnlock(SaveId) ? ItemState::Unlocked
            : LevelDataManager::TotalStarsEarned() >= starsToUnlock               ? ItemState::TapToUnlock
                                                                                  : ItemState::Locked;
}
void BaseShopItemData::Unlock() {
    ShopSaveManager::NewUnlockActivated(SaveId);
    ShopV2Manager::MarkItemSeen(SaveId);
}

std::string BaseShopItemData::LockText() const {
    return std::to_string(LevelDataManager::TotalStarsEarned()) + " / " + std::to_string(StarsToUnlock);
}

void BaseShopItemData::PutIntoBasket(const std::string& levelId) const {
    ShopV2Manager::AddPurchasedItemToBasket(levelId, Kind->PrefabName, IsConstruction());
}
void BaseShopItemData::SayWhatIsMissing() const {
    if (CostCurrency == CurrencyID::Premium) Currencies::ShowNotEnoughPremiumCurrency();
}
void BaseShopItemData::CountPurchase() {
    if (Offer) SeasonalOffersManager::OnSeasonalOfferPurchased(Offer->OfferId);
}
void BaseShopItemData::OnBought() {
    if (Offer) SeasonalOffersManager::TellOfOffer("success", Offer->OfferId, Offer->SecondsLeft());
}

} // namespace game
