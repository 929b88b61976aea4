#pragma once

#include "features/crm/HCCRMOffer.h"
#include "features/shop/gems/PackKind.h"

namespace game {

// What offers may do and what they hold.
namespace CRMOfferManager {

bool IsValidOffer(const HCCRMOffer& offer); // it can be sold to this player, and all of it can be given
bool CanShowPopup(const std::string& offerType);

PackContents ContentsOf(const HCCRMOffer& offer);
// For those that cost gems. False when the player lacks them.
bool BuyForGems(const HCCRMOffer& offer);

} // namespace CRMOfferManager
} // namespace game
