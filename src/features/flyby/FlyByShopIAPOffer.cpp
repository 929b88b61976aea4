/*
 * Offers one pack for real money in an orb over the camp. Generate draws a pack that suits the
 * player's experiment, and Purchase hands it to the store and ends the offer without waiting for
 * the outcome. Success arrives separately as a system event, which a subscription made during
 * static initialisation turns into a funnel event.
 */
#include "features/flyby/FlyByShopIAPOffer.h"

#include "data/Globals.h"
#include "engine/base/Text.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/pass/DailyPass.h"
#include "framework/events/SystemEventManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace game {

using IAPOffer = FlyByShopIAPOffer;
using Pack = PremiumCurrencyPackDefinition;

IAPOffer& IAPOffer::Instance() {
    static IAPOffer s_offer;
    return s_offer;
}
std::vector<std::string> IAPOffer::ThingsInside() const {
    // Needs a pack: the orb is created after Generate has succeeded, so m_pack is set by then.
    return {m_pack->IconPrefab};
}

static constexpr const char* k_unknownCost = "???"; // the store hasn't told it

static bool IsForBalloons(const Pack& pack, const std::vector<std::string>& tags) {
    const auto hasTag = [&](const std::string& tag) {
        return std::ranges::find(pack.Tags, tag) != pack.Tags.end();
    };
    // A pack needs the general tag, at least one tag from the player's list, and a price known
    // from the store. With an empty list any_of is false and nothing qualifies.
    return hasTag("flybyshops") && std::ranges::any_of(tags, hasTag) && pack.LocalizedCost != k_unknownCost;
}

// Another one than last time, if there is one.
bool IAPOffer::Generate() {
    auto& saved = FlyByShopsManager::SaveData;
    const auto tags = engine::Split(saved.IAPOfferExperimentData._iapTags, ',');
    std::vector<const Pack*> packs;
    for (const Pack& pack : Pack::Definitions)
        if (IsForBalloons(pack, tags)) packs.push_back(&pack);
    // A lone pack may come twice running; removing it would leave no offer. With two packs, the
    // one shown last is dropped and the other comes.
    if (packs.size() > 1)
        std::erase_if(packs, [&](const Pack* pack) { return pack->SaveID == saved.IAPLastOfferId; });
    m_pack = Globals::RandomElement(packs);
    if (m_pack) saved.IAPLastOfferId = m_pack->SaveID;
    return m_pack != nullptr;
}

void IAPOffer::Purchase() {
    if (!IsActive() || !FlyByShopsManager::CanShowIAP()) return;
    if (m_pack->IsSubscription())
        DailyPass::AskToBuy(*m_pack);
    else
        Billing::TryMakePurchase(*m_pack);
    End();
}

static void Describe(const Pack& pack, FlyByShopBaseOffer::EventFields& fields) {
    fields.Set("offer_id", pack.PackID);
    fields.Set("price", fmt::format("{}", pack.Cost));
}
FlyByShopBaseOffer::EventFields IAPOffer::DescribeForStats() const {
    EventFields fields = FlyByShopOrbOffer::DescribeForStats();
    if (m_pack) Describe(*m_pack, fields);
    return fields;
}

// Describes the pack that was bought, not m_pack, since the offer has ended by then and another
// may have been drawn. Hence the call to the base class's description.
void IAPOffer::MysticOfferPurchaseSuccess(const Pack& pack) const {
    EventFields fields = FlyByShopOrbOffer::DescribeForStats();
    Describe(pack, fields);
    fields.Set("item_id", pack.SaveID);
    SendFunnelEvent("success", fields);
}
static void HearOfPurchase(const SystemEvent& event) {
    const auto* pack = event.DataAs<Pack>();
    if (pack && pack->IsFBSMysticOffer()) IAPOffer::Instance().MysticOfferPurchaseSuccess(*pack);
}
// The comma expression subscribes and then yields true; the variable exists just to run it.
static const bool s_balloonPurchases =
    (SystemEventManager::Instance().Subscribe(SystemEventType::PurchaseCompleted, HearOfPurchase), true);

} // namespace game
