/*
 * Holds the price of a new den as a promise in the key-value store until it is known whether the
 * den exists. Promise writes the amount, Pay charges it and Forget sets it to 0, which means that
 * nothing is owed. SettleDenPrice listens to the group service and settles a promise that is still
 * open, also one from an earlier run of the game.
 */
#include "features/social/dens/DenPrice.h"

#include "data/currencies/Currencies.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "framework/services/VGServices.h"
#include "levels/GivenOnce.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/VGSaveLoad.h"

namespace game {

static constexpr char k_promisedPrice[] = "DEN_PRICE_PROMISED";

bool DenPrice::CanPay() {
    return Currencies::CanAfford(CurrencyID::Emblems, VGDenUtils::CREATE_GROUP_COST());
}
void DenPrice::Promise() {
    VGServices::GetDB()->SetInt(k_promisedPrice, VGDenUtils::CREATE_GROUP_COST(), true);
}
void DenPrice::Forget() {
    VGServices::GetDB()->SetInt(k_promisedPrice, 0, true);
}

void DenPrice::Pay(const std::string& denId) {
    // Never more than the player has: with 500 promised and 300 left, 300 are charged. With
    // nothing promised the price is 0, and the den isn't claimed either.
    const int price = std::min(VGServices::GetDB()->GetInt(k_promisedPrice),
                               Currencies::GetCurrencyAmount(CurrencyID::Emblems));
    const bool isPaid = price > 0 && VGSaveLoad::InOneStep([&] {
                            // The claim by den id comes before the charge, so a second call for
                            // the same den charges nothing. Both belong in one step, or a den
                            // could be marked as paid without being so.
                            if (!GivenOnce::Claim("den:" + denId)) return false;
                            Currencies::Charge(CurrencyID::Emblems, price);
                            return true;
                        });
    if (isPaid) VGDenAnalyticsHelper::TrackDenCreateSpend();
    Forget();
}

// The game ended while it waited for the answer, or none came.
static void SettleDenPrice(RpcResponseCode code, const VGNakamaGroupApi::Group* den) {
    // After a failed answer the promise stays, to be settled by a later one.
    if (code != RpcResponseCode::Success || VGServices::GetDB()->GetInt(k_promisedPrice) == 0) return;
    const auto* me = VGNakamaGroupService::MyMember();
    // SuperAdmin is taken as the sign that the player founded this den. A plain member, or a
    // player without a den, owes nothing.
    den&& me && me->Role == VGNakamaGroupApi::Member::Rights::SuperAdmin ? DenPrice::Pay(den->Id)
                                                                         : DenPrice::Forget();
}
static const bool s_denPriceListens = (VGNakamaGroupService::Event_LoadedService += &SettleDenPrice,
                                       VGNakamaGroupService::Event_JoinedGroup += &SettleDenPrice, true);

} // namespace game
