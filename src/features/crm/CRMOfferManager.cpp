/*
 * Decides whether an offer can be sold to this player, turns it into pack contents, and sees it
 * through one of two ways of paying. Gems are taken on the spot by BuyForGems, while store
 * purchases come in through the pack kinds at the end, whose hooks look the pending offer up again
 * by its pack. Both ways build on ContentsOf, so what an offer holds is worked out in one place.
 * The offer's claim belongs to the giving itself, and the step that closes the offer comes after
 * it.
 */
#include "features/crm/CRMOfferManager.h"

#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Log.h"
#include "features/crm/CRMEvents.h"
#include "features/crm/CRMOfferManagementService.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/bundles/BundleService.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/land/PremiumLand.h"
#include "game/Game.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

using Pack = PremiumCurrencyPackDefinition;

// The third land lies behind the first.
static bool CanStillBuy(const std::vector<int>& lands) {
    using Shop = ShopSaveManager;
    // Owning even one of the lands rules out the whole offer, and a bundle without lands has
    // nothing to sell.
    if (lands.empty() || std::ranges::any_of(lands, Shop::OwnsPremiumLand)) return false;
    // An offer of land 3 alone passes only when land 1 is owned; an offer of land 2 alone has no
    // such condition.
    return std::ranges::find(lands, 3) == lands.end() || Shop::OwnsPremiumLand(1);
}

// Adds up in 64 bits, since several large int amounts could overflow an int and slip under the
// limit. Money is left out because it makes no objects. Negative amounts count as 0, so 5 and -3
// give 5 and can't hide a surplus.
static std::int64_t CountThings(const HCCRMOffer& offer) {
    std::int64_t count = 0;
    for (const OfferItem& item : offer.OfferedItems)
        if (!item.Money()) count += std::max(item.Amount, 0);
    return count;
}

bool CRMOfferManager::IsValidOffer(const HCCRMOffer& offer) {
    // The pack comes first, as the later checks ask it which kind of offer this is. An ID without
    // a definition ends here without a warning.
    const Pack* pack = Pack::GetDefinitionById(offer.BundleId);
    if (!pack) return false;
    if (CountThings(offer) > Goods::k_mostAtOnce) {
        engine::Log::Warning("The offer " + offer.Id + " holds too many things");
        return false;
    }
    // Zero passes for both the price and the amounts; only values below it are refused.
    if (offer.Price < 0 ||
        std::ranges::any_of(offer.OfferedItems, [](const OfferItem& item) { return item.Amount < 0; })) {
        engine::Log::Warning("The offer " + offer.Id + " costs or holds less than nothing");
        return false;
    }
    // Land offers are judged by their lands alone. They leave before the item IDs are looked up,
    // because their contents come from PremiumLand and not from the offered items.
    if (pack->IsCRMPremiumLandOffer()) return CanStillBuy(CRMOfferConstants::LandsOf(offer.BundleId));
    if (!pack->IsCRMOffer() && !pack->IsBabyDragonOffer()) return false;
    const auto unknown = std::ranges::find_if(
        offer.OfferedItems, [](const OfferItem& item) { return !MatchObjectDefinition::Find(item.ItemId); });
    if (unknown == offer.OfferedItems.end()) return true;
    engine::Log::Warning("'" + unknown->ItemId + "' is not a valid item ID.");
    return false;
}

bool CRMOfferManager::CanShowPopup(const std::string& offerType) {
    if (!Billing::Ready() || PopupManager::CurrentDialog()) return false;
    // In a home area both groups may show, in the world only the second. So "camp_entry_offer" is
    // refused in the world, "level_offer" is accepted in both places, and a type in neither group
    // is refused everywhere.
    const bool isForCamp = offerType == "camp_entry_offer" || offerType == "limited_time_offer";
    const bool isForMap = offerType == "dragon_power_offer" || offerType == "level_offer" ||
                          offerType == "loyalty_offer" || offerType == "welcome_back_offer";
    return (Game::InAHomeArea() && (isForCamp || isForMap)) || (Game::InWorld() && isForMap);
}

static Goods GoodsOf(const HCCRMOffer& offer) {
    Goods goods{
        .source = ItemSource::FromCrm(offer.Id), .isUnlocked = true, .earned = EnumEconEarnType::CRM_OFFER};
    if (!Game::InAHomeArea()) {
        goods.bubbleLabel = "Script/Offer_OrbLootLabel";
        goods.bubbleSource = LootOrbSource::CRM;
    }
    for (const OfferItem& item : offer.OfferedItems) {
        // Money is sorted out before the definition is looked up, so it becomes currency and not
        // an object.
        if (const auto money = item.Money()) {
            goods.currencies.push_back({*money, item.Amount});
            continue;
        }
        const MatchObjectDefinition* kind = MatchObjectDefinition::Find(item.ItemId);
        // Without custom loot the ID and the amount are enough. An unknown ID takes this way too,
        // since there is no definition to build an object from.
        if (!kind || offer.CustomLootBundleItems.empty()) {
            goods.AddEarned(item.ItemId, item.Amount); // it may have been paid for before an update
            continue;
        }
        // Custom loot hangs on the single object, so each one is built by itself: an amount of 3
        // makes three instances with the same loot list. An amount of 0 makes none.
        for (int i = 0; i < item.Amount; ++i) {
            SaveData_DrawnObject thing = DrawnObjectCreation::Create_SaveData(*kind, goods.source);
            thing.m_onTapCostPaid = true;
            thing.m_customLootData = {offer.CustomLootBundleItems, {}};
            goods.instances.push_back(std::move(thing));
        }
    }
    return goods;
}

PackContents CRMOfferManager::ContentsOf(const HCCRMOffer& offer) {
    PackContents contents;
    if (CRMOfferConstants::IsPremiumLand(offer.BundleId))
        contents = PremiumLand::ContentsOf(CRMOfferConstants::LandsOf(offer.BundleId));
    else
        contents.goods = GoodsOf(offer);
    // Contents with nothing in them go back without the closing step below, so callers ask
    // IsNothing before they run it.
    if (contents.IsNothing()) return contents;
    // The offer is captured by value, as these contents may outlive the caller's offer. A step
    // that the land contents brought along is kept and runs first; assigning without it would lose
    // it.
    contents.given = [offer, given = contents.given] {
        if (given) given();
        CRMEvents::SendCRMOfferEvent("claim", &offer);
        CRMOfferManagementService::Instance().OnOfferPurchased(offer.Id);
    };
    return contents;
}

bool CRMOfferManager::BuyForGems(const HCCRMOffer& offer) {
    const PackContents contents = ContentsOf(offer);
    // The gems are charged inside the giving, and false from the callback means that nothing was
    // bought. The balance is checked before the charge, and the offer is claimed right after it,
    // so paying and claiming go together.
    const bool isBought = !contents.IsNothing() && contents.goods.Give([&] {
        if (!Currencies::CanAfford(CurrencyID::Premium, offer.Price)) return false;
        Currencies::Charge(CurrencyID::Premium, offer.Price); // an event of its own tells of it
        if (contents.claim) contents.claim();
        CRMOfferManagementService::Instance().ClaimPurchase(offer);
        return true;
    });
    if (!isBought) return false;
    // Success is reported only once the goods are given, and the closing step comes last. It is
    // set here, because empty contents never get this far.
    CRMEvents::SendCRMOfferEvent("success", &offer);
    CRMEvents::SendCRMOfferEconSpendEvent(offer);
    CRMEvents::SendCRMOfferPurchaseEvent(offer.Name, &offer);
    contents.given();
    return true;
}

// --- Those that the store sells ---

static PackContents PendingContents(const Pack& pack, const std::string& offerId) {
    // The pending offer comes first, then a bundle with the same pack ID, then the catalogue.
    // Bundles are looked up only when no offer is pending, so an offer wins over a bundle that
    // shares its pack.
    const auto offer = CRMOfferManagementService::Instance().GetPendingPurchaseOffer(pack.PackID, offerId);
    const BundleData* bundle = offer ? nullptr : BundleService::GetBundle(pack.PackID);
    if (bundle) return BundleService::ContentsOf(bundle);
    if (!offer) return PackKind::CatalogueContentsOf(pack); // a pack that is sold elsewhere, too
    PackContents contents = CRMOfferManager::ContentsOf(*offer);
    if (contents.IsNothing()) return contents;
    // Contents of land may have a claim of their own, which runs before the offer is claimed. Both
    // are captured by value, since this runs after the function has returned.
    contents.claim = [offer, claim = contents.claim] {
        if (claim) claim();
        CRMOfferManagementService::Instance().ClaimPurchase(*offer);
    };
    contents.sold = [offer](const std::string& transactionId) {
        CRMEvents::SendCRMOfferEvent("success", &*offer, transactionId);
        CRMEvents::SendCRMOfferPurchaseEvent(offer->Name, &*offer, transactionId);
        CRMEvents::SendCRMOfferPendingPurchaseEvent("reset", "tryAwardPurchasedItems", &*offer,
                                                    transactionId);
    };
    return contents;
}

static void TellThatOfferWaits(const Pack& pack, const std::string& offerId,
                               const std::string& transactionId) {
    // Only reports. The offer is not ended here, in contrast to TellThatOfferFailed.
    const auto offer = CRMOfferManagementService::Instance().GetPendingPurchaseOffer(pack.PackID, offerId);
    if (!offer)
        return CRMEvents::SendCRMOfferPendingPurchaseEvent("fail", "no_pending_offer", nullptr,
                                                           transactionId);
    CRMEvents::SendCRMOfferEvent("fail", &*offer, transactionId);
    CRMEvents::SendCRMOfferPurchaseEvent("give_items", &*offer, transactionId);
}

static void TellThatOfferFailed(const Pack& pack, const std::string& reason) {
    // There is no offer ID to go by here, so the pack alone finds the offer. Without one the
    // events are still sent, with a null offer, and only the call that ends the purchase is left
    // out.
    const auto pending = CRMOfferManagementService::Instance().GetPendingPurchaseOffer(pack.PackID);
    const HCCRMOffer* offer = pending ? &*pending : nullptr;
    if (offer) CRMOfferManagementService::Instance().OnOfferNotPurchased(offer->Id);
    // The event names the step that ended the purchase, chosen by the reason.
    // "store_error_duplicatetransaction" gives "OnPurchaseFailed" and, further down, also a
    // "restore_fail"; a reason without that prefix, other than "ofac", gives the billing error.
    const char* endedBy = reason.starts_with("store_error_") ? "OnPurchaseFailed"
                          : reason == "ofac"                 ? "ClearPendingCrmOfferIfAny"
                                                             : "RecordPremiumPackBillingError";
    CRMEvents::SendCRMOfferEvent("fail", offer);
    CRMEvents::SendCRMOfferPendingPurchaseEvent("reset", endedBy, offer);
    if (reason == "store_error_duplicatetransaction")
        CRMEvents::SendCRMOfferPurchaseEvent("restore_fail", offer);
}

static PackKindInfo OfferKind(bool (Pack::*applies)() const, bool isRestored = false) {
    return {.applies = applies,
            .storeType = "crm",
            .hasOwnSuccessEvent = true,
            .contentsFor = PendingContents,
            .notBought = TellThatOfferFailed,
            .waits = TellThatOfferWaits,
            .isRestored = isRestored};
}
// These three tests are the same that IsValidOffer accepts, so a new kind of offer needs a place
// in both. The kinds share all hooks and differ in the test, and in that land offers are marked as
// restored.
static const PackKind s_offers(OfferKind(&Pack::IsCRMOffer));
static const PackKind s_babyDragons(OfferKind(&Pack::IsBabyDragonOffer));
static const PackKind s_landOffers(OfferKind(&Pack::IsCRMPremiumLandOffer, true));

} // namespace game
