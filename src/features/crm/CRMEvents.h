#pragma once

#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

struct HCCRMOffer;

// What the statistics hear of offers, codes and gifts.
namespace CRMEvents {

// "first_popup", "popup_shown", "visible", "store_open", "click", "item_click", "success", "fail", "claim",
// "expired", "control"
void SendCRMOfferEvent(const std::string& step, const HCCRMOffer* offer,
                       const std::string& transactionId = {});
void SendCRMOfferPendingPurchaseEvent(const std::string& type, const std::string& step,
                                      const HCCRMOffer* offer, const std::string& transactionId = {});
void SendCRMOfferPurchaseEvent(const std::string& step, const HCCRMOffer* offer,
                               const std::string& transactionId = {});
void SendCRMOfferEconSpendEvent(const HCCRMOffer& offer);
void SendCRMOfferControlGroupEvent(const std::string& step, const std::string& offerId);
void SendCRMCodeEvent(const std::string& name, const std::string& currency, int amount,
                      const std::string& code);
void SendCRMRedeemItemEvent(const std::string& type, const engine::OrderedMap<std::string, int>& items);

} // namespace CRMEvents
} // namespace game
