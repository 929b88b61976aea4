/*
 * Builds the analytics events about offers, redeemed codes and rewards. The offer events start
 * with their own fields, let AddOffer fill in what is known of the offer, and leave through
 * SendOfferEvent. The others write out their fields and go to SendEvent directly. Numbers are sent
 * as texts throughout.
 */
#include "features/crm/CRMEvents.h"

#include "analytics/MissingFields.h"
#include "engine/base/NumberText.h"
#include "engine/json/JsonMapping.h"
#include "features/crm/CRMOfferManagementService.h"

namespace game {

using VGAnalyticsHelper::EventFields;
using VGAnalyticsHelper::SendEvent;

// One list of names for the three kinds of event that pass through here, so they stay alike.
static void SendOfferEvent(const std::string& name, const EventFields& fields) {
    SendEvent(name, fields,
              {"offer_type", "offer_id", "items_offered", "currency", "amount", "remaining_time",
               "offer_show_count", "transaction_id"});
}

// The offer may be null: then only the number of offers is set, and the transaction if there is
// one.
static void AddOffer(EventFields& fields, const HCCRMOffer* offer, const std::string& transactionId) {
    if (!transactionId.empty()) fields.Set("transaction_id", transactionId);
    const CRMOfferManagementService& offers = CRMOfferManagementService::Instance();
    fields.Set("number_of_offers", std::to_string(offers.GetOffersCount()));
    if (!offer) return;
    fields.Set("offer_type", offer->OfferType);
    fields.Set("offer_id", offer->Id);
    fields.Set("items_offered", std::to_string(offer->OfferedItems.size()));
    fields.Set("currency", offer->Currency);
    fields.Set("amount", std::to_string(offer->Price));
    fields.Set("remaining_time", engine::ToText(offer->RemainingTime()));
    fields.Set("offer_show_count", std::to_string(offers.GetShowCount(offer->Id)));
}

void CRMEvents::SendCRMOfferEvent(const std::string& step, const HCCRMOffer* offer,
                                  const std::string& transactionId) {
    EventFields fields{{"step", step}};
    // This copy must outlive AddOffer, as the offer may point into it from the next line on.
    const std::vector<HCCRMOffer> all = CRMOfferManagementService::Instance().GetOffers();
    // An opened store shows all offers. With one, that one replaces whatever was passed; with
    // several, none is singled out; with none, the passed offer stays.
    if (step == "store_open" && !all.empty()) offer = all.size() == 1 ? &all[0] : nullptr;
    AddOffer(fields, offer, transactionId);
    // Must follow AddOffer. With three offers the event carries "number_of_offers" 3 and this
    // type, but no id or price.
    if (step == "store_open" && all.size() > 1) fields.Set("offer_type", "multiple_offer");
    SendOfferEvent("crm_offer", fields);
}

void CRMEvents::SendCRMOfferPendingPurchaseEvent(const std::string& type, const std::string& step,
                                                 const HCCRMOffer* offer, const std::string& transactionId) {
    EventFields fields{{"type", type}, {"step", step}};
    AddOffer(fields, offer, transactionId);
    SendOfferEvent("crm_offer_pending_purchase_offer", fields);
}

void CRMEvents::SendCRMOfferPurchaseEvent(const std::string& step, const HCCRMOffer* offer,
                                          const std::string& transactionId) {
    EventFields fields{{"step", step}};
    AddOffer(fields, offer, transactionId);
    SendOfferEvent("crm_offer_purchase", fields);
}

// An offer is no single item with a level, so those fields get "-1" or an empty text.
void CRMEvents::SendCRMOfferEconSpendEvent(const HCCRMOffer& offer) {
    SendEvent("econ_spend", {{"type", "crm_offer"},
                             {"amount", std::to_string(offer.Price)},
                             {"item_id", offer.Id},
                             {"item", ""},
                             {"item_level", "-1"},
                             {"item_fid", ""},
                             {"item_iid", "-1"},
                             {"item_co", "-1"},
                             {"currency", ""},
                             {"level", ""}});
}

// Only the id is known here, so AddOffer is left out and the event goes without price and number
// of offers.
void CRMEvents::SendCRMOfferControlGroupEvent(const std::string& step, const std::string& offerId) {
    SendEvent("crm_offer", {{"offer_id", offerId}, {"step", step}});
}

void CRMEvents::SendCRMCodeEvent(const std::string& name, const std::string& currency, int amount,
                                 const std::string& code) {
    SendEvent(name, {{"currency", currency},
                     {"type", "redeemed_code"},
                     {"redeemed_code", code},
                     {"amount", std::to_string(amount)}});
}

void CRMEvents::SendCRMRedeemItemEvent(const std::string& type,
                                       const engine::OrderedMap<std::string, int>& items) {
    // Without items no event is sent; otherwise they travel together as one JSON text.
    if (!items.IsEmpty())
        SendEvent("redeem_rewards", {{"type", type}, {"payload", engine::JsonText(engine::ToJson(items))}});
}

} // namespace game
