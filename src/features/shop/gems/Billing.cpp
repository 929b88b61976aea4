/*
 * Takes a purchase for real money from the request, through the sanctions check and the store, to
 * the handing over of the goods. Initialize connects to the store and gives it Connected,
 * NotConnected, Bought and NotBought to call. TryMakePurchase sets the running flag, and Bought,
 * NotBought or RefuseBySanctions clears it. Giving then goes on in a routine of its own, which
 * tries again until GivePurchase settles the receipt. The goods are claimed under the transaction
 * id and saved before the store gets its confirmation, so a receipt delivered twice gives once.
 */
#include "features/shop/gems/Billing.h"

#include "analytics/CurrentScreen.h"
#include "analytics/VGAnalyticsHelper.h"
#include "data/InnerMetrics.h"
#include "data/time/TimeStamp.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/crypto/RandomBytes.h"
#include "engine/object/Routine.h"
#include "features/compliance/IOFACIntegrationService.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/gems/PackKind.h"
#include "features/shop/gems/PurchaseEvents.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/GivenOnce.h"
#include "net/ExponentialBackOff.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/store/LocalStore.h"
#include "save/engine/VGSyncManager.h"
#include "texts/LanguageManager.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"

#include <memory>
#include <set>

namespace game {

using engine::Routine;
using engine::Routines::StartPersistent;
using Pack = PremiumCurrencyPackDefinition;
using platform::Store;
using enum Store::PurchaseFailure;

ENUM(BillingStateID, int, Initializing = 0, Ready, Error)

static BillingStateID s_billingState = BillingStateID::Initializing;
// Means something only in the Error state; TryMakePurchase puts it into the reason that it
// reports.
static Store::ConnectFailure s_connectFailure{};
// Lets a late timer or answer see that its purchase is no longer the current one.
static int s_purchase = 0; // counts them
// Covers the time from the accepted request to the store's answer or the refusal, not the giving
// afterwards.
static bool s_isPurchaseRunning = false;

// Gives a copy, so the result doesn't depend on the store's list. It is empty when the store
// doesn't list the id.
static std::optional<platform::StoreProduct> FindProduct(const std::string& id) {
    for (const platform::StoreProduct& product : Billing::Store().Products())
        if (product.Definition.ProductId == id) return product;
    return std::nullopt;
}

// What reports about a purchase say of it.
static ReportKeys KeysOf(const std::string& productId, const std::string& transactionId) {
    const auto product = FindProduct(productId);
    return {{"billing_product_id", productId},
            {"billing_store_id", product ? product->Definition.CurrentStoreProductId() : ""},
            {"billing_product_availability", engine::ToText(product && product->AvailableToPurchase)},
            {"billing_trans_id", transactionId}};
}

static void TellFailure(const Pack& pack, const std::string& reason) {
    const PackKindInfo& kind = PackKind::Of(pack);
    // A failed event offer is counted as "iap", whatever its kind says.
    const std::string storeType = pack.IsEventOffer() ? "iap" : kind.storeType;
    PurchaseEvents::SendStoreFunnelIAPEvent(storeType, "fail", &pack, {}, reason);
    if (kind.notBought) kind.notBought(pack, reason);
}
static void ReportFailure(const Pack& pack, const std::string& message, const std::string& reason) {
    ErrorReporting::RecordException("BillingTryMakePurchase", message, {{"iap_purchase_success", "false"}});
    TellFailure(pack, reason);
}

// --- What was paid for is given ---

static bool IsPlaying() {
    return Game::GameState() == GameStateID::InLevel || Game::InWorld();
}

// What is saved with the goods.
static void CountPurchase(const Pack& pack) {
    // Runs inside the callback of Give, after the claim, so a receipt that was claimed before
    // isn't counted again.
    SaveData_InnerMetrics& metrics = InnerMetrics::Data();
    ++metrics.NumPurchasesMade;
    metrics.TimeStamp_MostRecentSpend = TimeStamp().GetSaveDataObject();
    ShopSaveManager::HardCoinPurchaseMade(pack);
}

// The player has it: nothing that goes wrong from here on may undo that.
static void Announce(const Pack& pack, const Store::Receipt& receipt, const std::string& step,
                     const PackContents& contents) {
    const std::string& transactionId = receipt.transactionId;
    // A restored land offer is reported under a name of its own, even if its kind sends its own
    // success event.
    const bool isLandRestored = step == "restore" && pack.IsCRMPremiumLandOffer();
    try {
        SystemEventManager::Instance().RaiseEvent(SystemEventType::PurchaseCompleted, pack);
        if (const auto product = FindProduct(pack.PackID))
            PurchaseEvents::SendRevenueEvent(pack, *product, receipt);
        if (isLandRestored)
            PurchaseEvents::SendStoreFunnelIAPEvent("crm_premium_land_bundle", step, &pack, transactionId);
        else if (const PackKindInfo& kind = PackKind::Of(pack); !kind.hasOwnSuccessEvent)
            PurchaseEvents::SendStoreFunnelIAPEvent(kind.storeType, step, &pack, transactionId);
        if (pack.IsAnyPremiumLand() || pack.IsTimedBundle() || pack.IsStarterPack())
            PurchaseEvents::SendClaimIAPEvent(pack, transactionId);
        if (contents.sold) contents.sold(transactionId);
        if (contents.given) contents.given();
    } catch (const std::exception& error) {
        // The error ends here. Passed on, it would be reported by GiveOrReport as goods that
        // weren't given, though they are saved and confirmed.
        ErrorReporting::RecordKey("iap_purchase_err2_def", pack.PackID);
        ErrorReporting::RecordKey("iap_purchase_err2_id", receipt.productId);
        ErrorReporting::RecordException(error);
        ErrorReporting::RecordException("PostProcessPurchaseException2", "Failed to complete purchase",
                                        KeysOf(pack.PackID, transactionId));
    }
}

// Settled ends the retries, also for a receipt that can't be given because its pack is unknown.
// NotNow lets the routine wait and try again.
enum class GiveResult { Settled, NotNow };

static GiveResult GivePurchase(const Store::Receipt& receipt, const std::string& step) {
    // Made of the transaction, not of the product: a pack bought twice is given twice, a receipt
    // delivered twice is given once.
    const std::string id = "purchase:" + receipt.transactionId;
    ErrorReporting::RecordKey("iap_purchase_try", receipt.productId);
    ErrorReporting::RecordLog("Billing.tryCompletePurchase: " + receipt.productId +
                              ", TransactionID=" + receipt.transactionId);
    const Pack* pack = Pack::GetDefinitionById(receipt.productId);
    // The goods were given before, but the store delivers again, for example when the game ended
    // between Flush and Confirm. Then just the confirmation is made up for.
    if (GivenOnce::Has(id)) {
        Billing::Store().Confirm(receipt.transactionId);
        return GiveResult::Settled;
    }
    if (!pack) { // the next version may know it
        ErrorReporting::RecordException("UndefinedPremiumCurrencyPackException", "Undefined pack",
                                        {{"billing_product_id", receipt.productId}});
        // Settled but not confirmed: trying again in this session wouldn't help, and the store
        // isn't told that the purchase is done.
        return GiveResult::Settled;
    }
    const PackContents contents = PackKind::ContentsOf(*pack, receipt.purpose);
    // The callback ties the bookkeeping to the goods. If the transaction is claimed already,
    // neither the pack's own claim nor the counters are touched.
    const bool isGiven = !contents.IsNothing() && contents.goods.Give([&] {
        if (!GivenOnce::Claim(id)) return false;
        if (contents.claim) contents.claim();
        CountPurchase(*pack);
        return true;
    });
    ErrorReporting::RecordKey("iap_purchase_success", engine::ToText(isGiven));
    ErrorReporting::RecordLog("Billing.tryAwardPurchasedItems: " + receipt.productId +
                              ", complete=" + engine::ToText(isGiven));
    if (!isGiven) return GiveResult::NotNow;
    // Has to come before Confirm. The other way round, a game that ends between the two would
    // leave a confirmed purchase whose goods were never saved.
    VGSyncManager::Instance()->Flush(); // also a power cut leaves it to the player
    Billing::Store().Confirm(receipt.transactionId);
    Announce(*pack, receipt, step, contents);
    return GiveResult::Settled;
}

// What fails here stays in the store, which delivers it at the next start.
static GiveResult GiveOrReport(const Store::Receipt& receipt, const std::string& step) {
    try {
        return GivePurchase(receipt, step);
    } catch (const std::exception&) {
        ReportKeys keys = KeysOf(receipt.productId, receipt.transactionId);
        keys.Set("billing_product_def", receipt.productId);
        ErrorReporting::RecordException("PostProcessPurchaseException", "Failed to award item", keys);
        // Ends the routine before the transaction leaves s_toGive, so a further delivery in the
        // same session is ignored.
        throw;
    }
}

static void TellThatItWaits(const Pack& pack, const Store::Receipt& receipt) {
    const PackKindInfo& kind = PackKind::Of(pack);
    if (kind.storeType == "event_offer")
        PurchaseEvents::SendStoreFunnelIAPEvent(kind.storeType, "pending", &pack, receipt.transactionId);
    if (kind.waits) kind.waits(pack, receipt.purpose, receipt.transactionId);
}

// The store may deliver while the saves aren't read yet, between two places, or what can't be given now, like
// the offer of a live event that is over. It is tried again until it is given; what is left when the game
// ends the store delivers at the next start.
static Routine GiveAsSoonAsPossible(Store::Receipt receipt, std::string step = "success") {
    // Shared by all routines that run here. If the store delivers a transaction again while the
    // first routine still waits, the second one ends at once.
    static std::set<std::string> s_toGive; // transactions
    if (!s_toGive.insert(receipt.transactionId).second) co_return;
    ExponentialBackOff seconds(5, 20, 2); // who comes home finds what he paid for
    // The flag turns true after the first round, so the player is told once that it waits, however
    // many tries follow.
    for (bool isTold = false;; isTold = true) {
        // Asked anew before each try, since the player may have left the level or the world during
        // the pause.
        co_await engine::Until{IsPlaying};
        if (GiveOrReport(receipt, step) == GiveResult::Settled) break;
        if (const Pack* pack = Pack::GetDefinitionById(receipt.productId); pack && !isTold)
            TellThatItWaits(*pack, receipt);
        co_await engine::RealSeconds{float(seconds.Next())};
    }
    // From here on a repeated delivery is let in again, and GivenOnce recognises it.
    s_toGive.erase(receipt.transactionId);
}

static void NotBought(const std::string& productId, Store::PurchaseFailure reason);

constexpr char k_verificationFailed[] = "iap_verification_failed";

bool Billing::HasVerificationFailed() {
    return VGServices::GetDB()->GetBool(k_verificationFailed);
}

static void Bought(const Store::Receipt& receipt) {
    if (!Billing::Store().IsGenuine(receipt)) {
        // Remembered for HasVerificationFailed; nothing here sets it back. The receipt is neither
        // given nor confirmed, and goes on as a failed purchase.
        VGServices::GetDB()->SetBool(k_verificationFailed, true, true);
        return NotBought(receipt.productId, SignatureInvalid);
    }
    // Cleared before the goods are given, so the player can buy something else while these still
    // wait.
    s_isPurchaseRunning = false;
    StartPersistent(GiveAsSoonAsPossible(receipt));
}

// --- What fails ---

static void NotBought(const std::string& productId, Store::PurchaseFailure reason) {
    s_isPurchaseRunning = false;
    const std::string reasonName = engine::EnumName(reason);
    // A cancelled purchase is no error to record, but it still reaches TellFailure below, as
    // "store_error_usercancelled".
    if (reason != UserCancelled) {
        ReportKeys keys = KeysOf(productId, "");
        keys.Set("billing_fail_reason", reasonName);
        ErrorReporting::RecordException("OnPurchaseFailed", "Failed to purchase the product", keys);
    }
    const Pack* pack = Pack::GetDefinitionById(productId);
    // The store says that the player owns it already. For kinds that are restored this leads to
    // giving instead of a message. The failure brings no transaction id, so a new one is made to
    // serve as the key for the claim.
    if (pack && reason == DuplicateTransaction && PackKind::Of(*pack).isRestored) {
        StartPersistent(GiveAsSoonAsPossible({productId, engine::NewGuid()}, "restore"));
        return;
    }
    if (pack)
        TellFailure(*pack, "store_error_" + engine::ToLower(reasonName));
    else
        ErrorReporting::RecordException("UndefinedPremiumCurrencyPackException", "Invalid pack",
                                        {{"billing_product_id", productId}});

    constexpr const char* k_incomplete = "Script/Dialog_Purchase_Incomplete_Title";
    switch (reason) {
    case PurchasingUnavailable:
        return PopupFactory::ShowMessage(k_incomplete, "Script/Dialog_Purcahse_BillingNotReady_Body");
    case ExistingPurchasePending:
        return PopupFactory::ShowMessage(k_incomplete, "Script/Dialog_Purcahse_StillPending_Body");
    case ProductUnavailable:
        return PopupFactory::ShowNotForSale();
    case UserCancelled: // he knows
        return;
    case PaymentDeclined:
        return PopupFactory::ShowMessage("Script/Dialog_Purcahase_Declined_Title",
                                         "Script/Dialog_Purcahse_Declined_Body");
    // Also reached by a receipt that isn't genuine, and by a duplicate of a pack that isn't
    // restored.
    default:
        return PopupFactory::ShowMessage(k_incomplete, "Script/Dialog_Purcahse_ErrorUnknown_Body");
    }
}

// --- Buying ---

static Routine After(float seconds, std::function<void()> action) {
    co_await engine::RealSeconds{seconds};
    action();
}
// The time in which the player reads the store's own window doesn't count.
static Routine AfterSilence(float seconds, std::function<void()> action) {
    // If the store's window is open when the pause ends, the count starts afresh once it closes.
    // With 60 seconds and a window that opens at 50 and closes at 90, the action comes at 150 at
    // the earliest.
    do {
        co_await engine::Until{[] { return !Billing::Store().IsAsking(); }};
        co_await engine::RealSeconds{seconds};
    } while (Billing::Store().IsAsking());
    action();
}

// Answers once, after half a minute with no. What comes later is only told.
static void CheckSanctions(std::function<void(bool isAllowed)> answer) {
    ServiceLocator& services = ServiceLocator::Instance();
    if (!services.HasService<IOFACIntegrationService>()) return answer(true); // nobody forbids it
    const auto tell = [](const char* event) {
        VGAnalyticsHelper::SendEvent("ofac_iap_status", {{"type", event}});
    };
    // Shared, because the service's answer and the timer both outlive this call and may come in
    // either order. The first to set isAnswered gives the answer.
    const auto isAnswered = std::make_shared<bool>(false), isLate = std::make_shared<bool>(false);
    services.GetService<IOFACIntegrationService>().CheckStatusForClient([=](bool isAllowed) {
        tell(isAllowed ? "iap_ok" : "error");
        if (isAllowed)
            ErrorReporting::RecordLog("[Billing] OFAC passed.");
        else
            ErrorReporting::RecordException("ofac_error", "OFAC error",
                                            {{"ofac_timeout", engine::ToText(*isLate)}});
        // An answer after 35 seconds finds the flag set by the timer at 30. It is still reported,
        // but the caller hears nothing more.
        if (!std::exchange(*isAnswered, true)) answer(isAllowed);
    });
    StartPersistent(After(30, [=] {
        if (std::exchange(*isAnswered, true)) return;
        *isLate = true;
        tell("timed_out");
        ErrorReporting::RecordException("ofac_timed_out", "OFAC request timed out");
        answer(false);
    }));
}

static void RefuseBySanctions(const Pack& pack) {
    // The store hasn't been asked yet, so there is nothing to cancel there.
    s_isPurchaseRunning = false;
    ErrorReporting::RecordException("OfacFailed", "CheckOFAC returned false");
    TellFailure(pack, "ofac");
    // The same words as for an unknown error; that it was the sanctions check stands in the
    // reports alone.
    PopupFactory::ShowMessage("Script/Dialog_Purchase_Incomplete_Title",
                              "Script/Dialog_Purcahse_ErrorUnknown_Body");
}

void Billing::TryMakePurchase(const Pack& pack, const std::string& purpose) {
    // Ignored without a message or a report. The checks below return before the flag is set, so
    // they leave nothing to clear.
    if (s_isPurchaseRunning) return;
    ErrorReporting::RecordKey("iap_purchase_try", pack.PackID);
    ErrorReporting::RecordLog("Billing.TryMakePurchase: " + pack.PackID +
                              ", State=" + engine::EnumName(s_billingState));
    if (s_billingState == BillingStateID::Error) {
        ReportFailure(pack, "Tried to make purchase while Billing State=Error.",
                      "init_error_" + engine::ToLower(engine::EnumName(s_connectFailure)));
        return PopupFactory::ShowMessage("Script/Dialog_Purchase_Error",
                                         "Script/Dialog_Purcahase_NotAvailable_Body");
    }
    if (s_billingState == BillingStateID::Initializing) {
        TellFailure(pack, "initializing");
        return PopupFactory::ShowMessage("Script/Dialog_Purchase_Error",
                                         "Script/Dialog_Purcahase_NotInitialized_Body");
    }
    if (!Store().IsReachable()) return NotBought(pack.PackID, PurchasingUnavailable);
    const auto product = FindProduct(pack.PackID);
    ErrorReporting::RecordKey("billing_product_id", product ? pack.PackID : "null");
    // A pack that would give nothing for this purpose is refused before the player pays, since
    // GivePurchase couldn't hand anything over.
    if (!product || !product->AvailableToPurchase || PackKind::ContentsOf(pack, purpose).IsNothing()) {
        ReportFailure(pack, product ? "Product unavailable" : "Product is null",
                      product ? "product_unavailable" : "null_product");
        return PopupFactory::ShowNotForSale();
    }
    s_isPurchaseRunning = true;
    // Both halves are needed. When purchase 1 has failed and 2 is under way, the flag is true
    // again, but 1 differs from 2, so a late answer for 1 does nothing.
    const auto isRunning = [purchase = ++s_purchase] {
        return s_isPurchaseRunning && purchase == s_purchase;
    };
    // Keeps a silent store from blocking further purchases. The sanctions check gives its answer
    // after 30 seconds at the latest, well before this. A receipt that comes after giving up is
    // still given, because Bought doesn't ask which purchase is running.
    StartPersistent(AfterSilence(60, [isRunning, id = pack.PackID] {
        if (isRunning()) NotBought(id, PurchasingUnavailable);
    }));
    // Pack and purpose are captured as copies, because the answer may come long after this call
    // has returned.
    CheckSanctions([isRunning, pack, purpose](bool isAllowed) {
        // The timer may have given up meanwhile; asking the store now would charge for a purchase
        // already reported as failed.
        if (!isRunning()) return;
        if (!isAllowed) return RefuseBySanctions(pack);
        ErrorReporting::RecordLog("[Billing] Initiating purchase: " + pack.PackID);
        Store().Purchase(pack.PackID, purpose);
    });
}

// --- The store ---

platform::Store& Billing::Store() {
    static platform::LocalStore s_store;
    return s_store;
}

// A change of language before the store is connected does nothing here; Connected calls it again
// once there are products.
static void TellPrices() {
    if (Billing::Ready()) Pack::UpdateWithRemoteStoreData(Billing::Store().Products());
}
// The variable exists for its initialiser, which subscribes at program start. Its value isn't
// used.
static const bool s_pricesInNewLanguage = (LanguageManager::Changed() += TellPrices, true);

static void Connected() {
    engine::Log::Info("Billing OnInitialized: PASS");
    // Set first: TellPrices does nothing unless Ready says yes, and listeners of OnReady may start
    // a purchase at once.
    s_billingState = BillingStateID::Ready;
    TellPrices();
    Billing::OnReady();
}

static void NotConnected(Store::ConnectFailure reason) {
    s_billingState = BillingStateID::Error;
    s_connectFailure = reason;
    ErrorReporting::LogErrorToAnalytics("OnInitializeFailed", engine::EnumName(reason), "Billing");
    // Purchasing that is unavailable goes to the analytics alone, the other reasons also to the
    // error reports.
    if (reason != Store::ConnectFailure::PurchasingUnavailable)
        ErrorReporting::RecordException("BillingOnInitializeFailed", "Error while initializing Billing.",
                                        {{"billing_error", engine::EnumName(reason)}});
}

void Billing::Initialize() {
    // Has to come first, as the products asked of the store are made from these definitions.
    Pack::LoadDefinitions();
    std::vector<platform::StoreProductDefinition> wanted;
    for (const Pack& pack : Pack::Definitions)
        wanted.push_back({pack.PackID, pack.ProductType, pack.AppleProductID, pack.GooglePlayProductID});
    Store().Connect(
        std::move(wanted),
        {.connected = Connected, .notConnected = NotConnected, .bought = Bought, .notBought = NotBought});
}

bool Billing::Ready() {
    return s_billingState == BillingStateID::Ready;
}
bool Billing::TransactionInProgress() {
    return s_isPurchaseRunning;
}

void Billing::HandleFailBillingNotReady(PopupAdditionMode mode) {
    // There is no pack to name at this point, so the event carries the active screen instead.
    PurchaseEvents::SendStoreFunnelIAPEvent("iap", "fail", nullptr, {}, "not_ready_store", {},
                                            VGAnalyticsHelper::GetActiveScreenName());
    PopupFactory::ShowGenericPurchaseFailed(true, mode);
}

} // namespace game
