/*
 * Keeps the table of bundles as one list and takes each bundle from the drop of its chest to its
 * sale. A star count reported for the camp picks the bundles whose chest comes, and the claim in
 * that drop starts the timer on which later questions of sale rest. A purchase ends in
 * OnPurchased, either right after gems were paid or through the contents that ContentsOf gives to
 * the two pack kinds registered here. Bundles are handed out as pointers into the list, so they
 * hold only until Init runs again.
 */
#include "features/shop/bundles/BundleService.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "data/ExcelTextDataObject.h"
#include "data/time/ITimerService.h"
#include "engine/base/Clock.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/gems/PackKind.h"
#include "framework/services/GameStatsService.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/GivenOnce.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>

namespace game {

using Pack = PremiumCurrencyPackDefinition;

ENUM(Data_Bundles, int, Bundle_ID, Chest, Gem_Cost, Seconds, Camp_Stars, Items)

static std::vector<BundleData> s_bundles;
static void OnCampStar(const std::string& key, int stars);

// --- The table ---

void BundleService::Init() {
    using Column = Data_Bundles;
    // A second Init must not double the rows. It also ends the life of the pointers that
    // GetBundle, ChestsBundle and BundleForSale gave out before.
    s_bundles.clear();
    if (IGameStatsService* stats = VGServices::GetGameStatsService())
        stats->TrackStat(IGameStatsService::HomeTotalStar, OnCampStar);
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Bundles>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        BundleData bundle{row[Column::Bundle_ID].String(), row[Column::Chest].String(),
                          row[Column::Gem_Cost].Int32(), row[Column::Seconds].Float(),
                          row[Column::Camp_Stars].Int32()};
        // An unknown item is reported and left out, while the bundle stays for sale with the
        // others. The item is looked up before it is moved from.
        for (std::string& item : row[Column::Items].StringArray())
            if (MatchObjectDefinition::Find(item))
                bundle.Items.push_back(std::move(item));
            else
                row[Column::Items].Report("holds what is no object: " + item);
        // The starter pack takes its time from the configuration, whatever its Seconds cell says.
        // It is also the one bundle that gets Gems here; for the others they stay 0.
        if (bundle.IsStarterPack()) {
            bundle.Seconds = HalcyraAppConfig::STARTER_PACK_EXPIRATION_TIME();
            bundle.Gems = HalcyraAppConfig::STARTER_PACK_GEM_AMOUNT();
        }
        s_bundles.push_back(std::move(bundle));
    }
}

const BundleData* BundleService::GetBundle(const std::string& id) {
    // Of rows with the same ID the first one counts.
    const auto found = std::ranges::find(s_bundles, id, &BundleData::ID);
    return found == s_bundles.end() ? nullptr : &*found;
}
const BundleData* BundleService::ChestsBundle(const DrawnObject& chest) {
    const auto found = std::ranges::find(s_bundles, chest.GetOriginalPrefabName(), &BundleData::Chest);
    return found == s_bundles.end() ? nullptr : &*found;
}

int BundleData::GetPremiumCost() const {
    // State 1 leaves the price of the table, and each state above it adds 100. With a GemCost of
    // 300, state 1 gives 300 and state 3 gives 300 + 300 - 100 = 500.
    return GemCost + 100 * HalcyraAppConfig::PREMIUM_TIMED_BUNDLE_CHESTS_STATE() - 100;
}
const PremiumCurrencyPackDefinition* BundleData::GetPack() const {
    return IsStarterPack() ? PremiumCurrencyPackDefinition::GetStarterPackDefinition()
                           : PremiumCurrencyPackDefinition::GetDefinitionById(ID);
}

// --- Its time ---

void BundleService::StartBundleTimer(const BundleData& bundle) {
    // The timer goes by the ID of the bundle, and SecondsLeft, TellOfEnd and the events find it by
    // that ID.
    TimerData timer{.ID = bundle.ID, .ActivationTime = engine::Clock::UtcNow(), .Duration = bundle.Seconds};
    VGServices::GetTimerService()->AddTimer(timer, true); // one that runs already goes on
}
void BundleService::TellOfEnd(const BundleData& bundle) {
    // The timer is asked for first, because a claim works once: made for a bundle that never
    // started, it would use up the event for its real end.
    if (VGServices::GetTimerService()->GetTimer(bundle.ID) && GivenOnce::Claim("expired:" + bundle.ID))
        SendTimedBundleEvent(bundle, "expired");
}
// A timer that has run out stays: the clock may have been ahead for a moment.
double BundleService::SecondsLeft(const BundleData& bundle) {
    // Without a timer there are 0 seconds left, so a bundle whose chest hasn't come yet isn't
    // purchasable.
    const TimerData* timer = VGServices::GetTimerService()->GetTimer(bundle.ID);
    return timer ? timer->RemainingTime : 0;
}
bool BundleService::IsPurchased(const BundleData& bundle) {
    // The starter pack has its own mark in the save; the others are kept by ID.
    return bundle.IsStarterPack() ? ShopSaveManager::DidPurchaseStarterPack()
                                  : ShopSaveManager::HasPurchasedTimedBundleChest(bundle.ID);
}
bool BundleService::IsBundlePurchasable(const BundleData& bundle) {
    return !IsPurchased(bundle) && SecondsLeft(bundle) > 0;
}

static std::vector<DrawnObject*> ChestsOf(const BundleData& bundle) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(bundle.Chest);
    return kind ? DrawnObject::ObjectsOfKind(*kind) : std::vector<DrawnObject*>();
}
// Or it would open later, and give all of it once more.
static bool LiesInABubble(const BundleData& bundle) {
    // Looks through the orbs on the board for one that still holds the chest. ContentsOf asks this
    // before it gives the things by themselves.
    return std::ranges::any_of(DrawnObject::ObjectsOfCategory(CategoryID::LootOrbs), [&](DrawnObject* orb) {
        const auto inside = orb->CustomLootBundle().PeekAllPrefabIds();
        return std::ranges::find(inside, bundle.Chest) != inside.end();
    });
}
const BundleData* BundleService::BundleForSale() {
    // The first fitting row of the table wins, so their order decides when several chests stand at
    // once. Bundles without a time are passed over before the board is searched.
    for (const BundleData& bundle : s_bundles)
        if (bundle.Seconds > 0 && !ChestsOf(bundle).empty() && IsBundlePurchasable(bundle)) return &bundle;
    return nullptr;
}

// --- Its chest comes with the stars of the camp ---

static void DropChest(const BundleData& bundle) {
    const Goods chest{.objects = {bundle.Chest}, .source = ItemSource::FromTimedBundle(bundle.ID)};
    // Decides within Give whether the chest may come: a bundle is claimed once, so the same star
    // count reported again brings no second chest.
    const auto claim = [&] {
        if (!GivenOnce::Claim("bundle:" + bundle.ID)) return false;
        BundleService::StartBundleTimer(bundle); // a chest without it would count as too old
        return true;
    };
    // Sent after the claim has started the timer, so that the event carries the time left and not
    // -1.
    if (chest.Give(claim)) BundleService::SendTimedBundleEvent(bundle, "visible");
}

static void OnCampStar(const std::string&, int stars) {
    // Chests are either all for money or all for gems, as the configuration says. In the way for
    // gems, state 0 turns them off altogether.
    const bool isForGems = !HalcyraAppConfig::TIMED_BUNDLE_CHESTS_ENABLED();
    if (!Game::InHomeCampArea() || (isForGems && HalcyraAppConfig::PREMIUM_TIMED_BUNDLE_CHESTS_STATE() == 0))
        return;
    // The count must match exactly: a bundle with CampStars 12 comes with the report of 12, not
    // with that of 13.
    for (const BundleData& bundle : s_bundles)
        if (bundle.CampStars == stars && bundle.CampStars > 0 && bundle.IsForGems() == isForGems)
            DropChest(bundle);
}

// --- Buying ---

void BundleService::OnPurchased(const BundleData& bundle) {
    SendTimedBundleEvent(bundle, "purchase_success"); // with the time that was left
    // The event above reads this timer, so it is stopped only afterwards.
    VGServices::GetTimerService()->StopTimer(bundle.ID);
    // There may be no chest left, and then nothing happens here: ContentsOf has put the things
    // themselves into the goods.
    for (DrawnObject* chest : ChestsOf(bundle)) {
        chest->TryRemoveLock(true);
        chest->DetachProgressBar();
    }
}

bool BundleService::BuyForGems(const BundleData& bundle) {
    const Price price{CurrencyID::Premium, bundle.GetPremiumCost(), EnumEconSpendType::BUY_BUNDLE};
    // Check, payment and mark belong to one step of the save. Payment is tried last in the
    // condition, so a bundle that is owned already costs nothing. The chests open only once the
    // step has succeeded.
    const bool isBought = VGSaveLoad::InOneStep([&] {
        if (IsPurchased(bundle) || !price.TryPay()) return false;
        ShopSaveManager::PurchasedTimedBundleChest(bundle.ID);
        return true;
    });
    if (isBought) OnPurchased(bundle);
    return isBought;
}

// For money: its chest opens or, where none stands any more, the things come by themselves. Only the camp
// tells which, so an answer that comes elsewhere waits until the player is home.
PackContents BundleService::ContentsOf(const BundleData* bundle) {
    if (!bundle || !Game::InHomeCampArea()) return {};
    // Both functions keep the bare pointer, so the bundle has to stay in the list until they have
    // run. The claim marks the purchase in the save; what follows from it, the event and the open
    // chests, waits for given.
    PackContents contents{
        .goods = {.source = ItemSource::FromTimedBundle(bundle->ID), .earned = bundle->GemsCountAs()},
        .claim =
            [bundle] {
                bundle->IsStarterPack() ? ShopSaveManager::OwnStarterPack()
                                        : ShopSaveManager::PurchasedTimedBundleChest(bundle->ID);
            },
        .given = [bundle] { OnPurchased(*bundle); }};
    // While a chest stands or waits in a bubble, the goods stay empty, since the chest itself
    // gives the things. Filling them here too would give everything twice.
    if (ChestsOf(*bundle).empty() && !LiesInABubble(*bundle)) {
        contents.goods.objects = bundle->Items;
        if (bundle->Gems > 0) contents.goods.currencies = {{CurrencyID::Premium, bundle->Gems}};
        contents.goods.bubbleLabel = "Script/Offer_OrbLootLabel";
        contents.goods.bubbleSource = LootOrbSource::IAP;
    }
    return contents;
}
static PackKindInfo BundleKind(bool (Pack::*applies)() const, const char* storeType,
                               const BundleData* (*bundleOf)(const Pack&)) {
    // Makes the two kinds of pack alike but for their test, their store type and the way to their
    // bundle. The comparison gives an own success event to the timed bundle alone.
    return {.applies = applies,
            .storeType = storeType,
            .hasOwnSuccessEvent = applies == &Pack::IsTimedBundle,
            .contents = [bundleOf](const Pack& pack) { return BundleService::ContentsOf(bundleOf(pack)); },
            .notBought =
                [bundleOf](const Pack& pack, const std::string&) {
                    // The table may lack a bundle for this pack, and then there is nothing to
                    // report.
                    if (const BundleData* bundle = bundleOf(pack))
                        BundleService::SendTimedBundleEvent(*bundle, "purchase_fail");
                }};
}
// Built before main, when Init hasn't filled the list yet. So the bundle is looked up at each call
// and not kept here.
static const PackKind s_bundlePack(BundleKind(&Pack::IsTimedBundle, "timedbundlechest", [](const Pack& pack) {
    return BundleService::GetBundle(pack.PackID);
}));
static const PackKind s_starterPack(BundleKind(&Pack::IsStarterPack, "starter_pack", [](const Pack&) {
    return BundleService::GetBundle("starter_pack_bundle");
}));

void BundleService::SendTimedBundleEvent(const BundleData& bundle, const char* step) {
    // A bundle without a timer is sent with -1, which tells it from one whose time has just run
    // out at 0.
    const TimerData* timer = VGServices::GetTimerService()->GetTimer(bundle.ID);
    VGAnalyticsHelper::SendEvent(
        "offers", {{"offer_type", bundle.IsStarterPack() ? "starter_pack" : "timed_bundle"},
                   {"step", step},
                   {"chest_id", bundle.IsStarterPack() ? "starter_pack" : engine::ToLower(bundle.ID)},
                   {"chest_cooldown", engine::ToText(timer ? timer->RemainingTime : -1)}});
}

} // namespace game
