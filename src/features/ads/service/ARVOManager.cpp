/*
 * Drives the platform's ad SDK by method names and JSON arguments and turns its text messages into
 * typed events. Ads are kept per type and slot: calls go from slot to ad, and messages come back
 * with the ad's number, which SlotOf turns into the slot again. Hear tries session, credit, custom
 * content and ad messages in that order, and logs and drops what it can't read. InitializeSDK has
 * to come first; Pause and Resume do nothing until the SDK has told that it is initialized.
 */
#include "features/ads/service/ARVOManager.h"

#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/crypto/Encoding.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/logging/Logger.h"
#include "platform/ads/AdSdk.h"

#include <algorithm>

using engine::Json;

namespace game {

static Logger& AdLog() {
    static Logger& s_log = Logger::Factory::Create<ARVOManager>();
    return s_log;
}

static Json CallSdk(const std::string& method, const std::vector<Json>& arguments = {}) {
    return platform::AdSdk::Instance().Call(method, arguments);
}
// Of an object that the SDK didn't make nothing is asked.
static Json CallOn(const Json& object, const std::string& method, std::vector<Json> arguments = {}) {
    // The null given back counts as false, as empty text or as nothing made, so the callers
    // needn't check the object themselves.
    if (object.is_null()) return {};
    arguments.insert(arguments.begin(), object);
    return CallSdk(method, arguments);
}
// Nobody waits for this, but for what follows.
static void Release(const std::string& method, const Json& what) {
    // ~CustomContent comes through here, and an exception that left a destructor would end the
    // program.
    try {
        CallOn(what, method);
    } catch (const std::exception& error) {
        AdLog().Error("{0} {1} failed", method, what.dump(), error);
    }
}
static Json OrNull(const std::string& text) {
    return text.empty() ? Json() : Json(text);
}

// What the SDK calls what can be done with each type, in the order of the types.
struct AdMethods {
    const char *create, *precache, *isAvailable, *show, *destroy;
};
// MethodsOf takes the type's number as the index without a check, so a new AdType needs its row at
// the same place. Custom content has its loading under precache.
static const AdMethods k_adMethods[]{
    {"createBannerView", "", "", "showBannerAd", "destroyBannerAd"},
    {"createInterstitialAd", "precacheInterstitialAd", "isInterstitialAdAvailable", "showInterstitialAd",
     "destroyInterstitialAd"},
    {"createPrestitialAd", "precachePrestitialAd", "isPrestitialAdAvailable", "showIfAvailable",
     "destroyPrestitialAd"},
    {"createRewardedAd", "precacheRewardedAd", "isAvailable", "showRewardedAd", "destroyRewardedAd"},
    {"createCustomContentLoader", "loadCustomContent", "", "", "destroyCustomContentLoader"}};
static const AdMethods& MethodsOf(AdType type) {
    return k_adMethods[std::size_t(type)];
}

// --- The session ---

ARVOManager::ARVOManager() : GameVersion(ApplicationInfo::Version()) {
    platform::AdSdk::Instance().Told += {this, &ARVOManager::Hear};
}
ARVOManager::~ARVOManager() {
    platform::AdSdk::Instance().Told -= {this, &ARVOManager::Hear};
}

void ARVOManager::InitializeSDK(int clientID, const std::string& appID, const Json& userContext) {
    // Checked before the flag is set, so that a later call with a proper id can still start the
    // SDK.
    if (appID.empty()) return AdLog().Error("Empty appID passed.");
    if (std::exchange(m_isStarted, true)) return AdLog().Warn("The ad engine was started already.");
    const Json app = CallSdk("AXOContext");
    CallOn(app, "addAttribute", {"name", GameName});
    CallOn(app, "addAttribute", {"version", GameVersion});
    CallOn(app, "addAttribute", {"engine_version", ApplicationInfo::Version()}); // they grow together
    const Json exchange = Options.TeskEnabled ? CallSdk("TeskContext", {"", TeskConfig}) : Json();
    // The arguments go by place: the two nulls keep places free, and exchange is null too when
    // TeskEnabled is off.
    const Json context = CallSdk("ArvoContext", {userContext, Json(), Json(), exchange, app});
    const Json options = CallSdk("ClientConfigOptions");
    // The text that comes with each option is called as a method on the options object, so it has
    // to match the SDK's name for it.
    engine::VisitFields(Options, [&](const char* set, bool isOn) { CallOn(options, set, {isOn}); });
    CallSdk("setEnvironment", {Environment});
    CallSdk("setDefaultMediator", {DefaultMediator});
    CallOn(userContext, "addCustomTargetingParameterToUserContext", {"client_version", ClientVersion});
    // Start comes last, after the context, options, environment and mediator it works with have
    // been set. It doesn't make the SDK ready at once: m_isInitialized waits for
    // OnMediatorSdkInitializationFinished.
    CallSdk("start", {context, appID, clientID, options, ApplicationInfo::Version()});
    AdLog().Debug("ARVO SDK version: {0}", CallSdk("version").dump());
}

// Only the flags are cleared and the SDK isn't told; ads made before stay in their slots, while
// InitializeSDK may run again.
void ARVOManager::EndSession() {
    m_isStarted = m_isInitialized = false;
}

void ARVOManager::Pause() {
    if (m_isInitialized) CallSdk("pause");
}
void ARVOManager::Resume() {
    if (m_isInitialized) CallSdk("resume");
}
// Asks the SDK instead of m_isStarted, which is set before InitializeSDK has called the SDK at
// all. An answer other than true counts as no.
bool ARVOManager::IsStarted() const {
    return CallSdk("isStarted") == true;
}
bool ARVOManager::IsPaused() const {
    return CallSdk("isPaused") == true;
}

void ARVOManager::StartStandInAdLoad() {
    CallSdk("startStandInAdLoad");
}
void ARVOManager::SetArvoAppLoadId(std::int64_t id) {
    CallSdk("setArvoAppLoadId", {id});
}
void ARVOManager::SetLogging(bool isOn, bool withMemory) {
    CallSdk("enableLog", {isOn});
    CallSdk("enableMemoryLog", {withMemory});
}
void ARVOManager::SetMemoryThreshold(bool isOn, std::int64_t value) {
    // The value goes first, so that the check isn't switched on with an old one.
    CallSdk("setMemoryThresholdValue", {value});
    CallSdk("enableMemoryThreshold", {isOn});
}
// Null or any other kind of answer becomes empty text, so the callers can't tell a missing text
// from an empty one.
static std::string TextOrNone(const Json& text) {
    return text.is_string() ? text.get<std::string>() : "";
}
std::string ARVOManager::GetAnonymousKvd() const {
    return TextOrNone(CallSdk("getAnonymousKvd"));
}
std::string ARVOManager::GetPlayerId() const {
    return TextOrNone(CallSdk("getPlayerId"));
}

// It comes as a text.
static Json ImpressionDetails(const char* method) {
    const Json text = CallSdk(method);
    return text.is_string() ? engine::ParseJson(text.get<std::string>(), method) : Json();
}
Json ARVOManager::GetLastBannerImpressionDetails() const {
    return ImpressionDetails("getLastBannerImpressionDetails");
}
Json ARVOManager::GetLastFullScreenImpressionDetails() const {
    return ImpressionDetails("getLastFullScreenImpressionDetails");
}

// --- Ads by slot ---

Json ARVOManager::Find(AdType type, const std::string& slot) const {
    // Makes nothing: an unknown slot gives null, on which CallOn does nothing. Questions, banner
    // moves and notices use this, so that they don't create an ad.
    return AdsOf(type).GetOr(slot, {});
}
Json ARVOManager::FindOrCreate(AdType type, const std::string& slot) {
    if (slot.empty()) {
        AdLog().Warn("{0}: null or empty Ad Slot.", type);
        return {};
    }
    if (const Json* known = AdsOf(type).Find(slot)) return *known;
    // Interstitial, prestitial and rewarded ads take just the slot. Custom content takes no
    // argument here and gets its slot when it is loaded, in Precache.
    std::vector<Json> arguments{slot};
    if (type == AdType::BannerAd) arguments = {slot, -1, -1}; // of any size
    if (type == AdType::CustomContent) arguments = {};
    const Json ad = CallSdk(MethodsOf(type).create, arguments);
    if (!ad.is_null()) AdsOf(type).Set(slot, ad); // else it is tried again with the next call
    return ad;
}

// False too for a slot without an ad: asking doesn't make one.
bool ARVOManager::IsAvailable(AdType type, const std::string& slot) const {
    return CallOn(Find(type, slot), MethodsOf(type).isAvailable) == true;
}
std::string ARVOManager::GetOfferImageUrl(AdType type, const std::string& slot) const {
    return TextOrNone(CallOn(Find(type, slot), "getOfferImageURL"));
}

// Makes the ad if needed. Custom content names its slot here because creating it took no argument.
void ARVOManager::Precache(AdType type, const std::string& slot) {
    std::vector<Json> arguments;
    if (type == AdType::CustomContent) arguments = {slot};
    CallOn(FindOrCreate(type, slot), MethodsOf(type).precache, arguments);
}
void ARVOManager::Show(AdType type, const std::string& slot, const std::string& surface) {
    std::vector<Json> arguments;
    if (type == AdType::InterstitialAd || type == AdType::RewardedAd) arguments = {OrNull(surface)};
    CallOn(FindOrCreate(type, slot), MethodsOf(type).show, arguments);
}
void ARVOManager::Destroy(AdType type, const std::string& slot) {
    // The ad is read before its entry goes, and given back only if there was an entry. Messages
    // that still come for it find no slot and are dropped.
    const Json ad = Find(type, slot);
    if (AdsOf(type).Erase(slot)) Release(MethodsOf(type).destroy, ad);
}

void ARVOManager::PlaceBanner(const std::string& slot, const BannerRectangle& place) {
    CallOn(Find(AdType::BannerAd, slot), "setFrame", {place.X, place.Y, place.Width, place.Height});
}
void ARVOManager::HideBanner(const std::string& slot) {
    CallOn(Find(AdType::BannerAd, slot), "hide");
}
// The text in what is itself the name of the SDK method. didNotOfferAd goes without a surface, and
// for a slot without a rewarded ad nothing is sent.
void ARVOManager::Notify(const std::string& slot, const std::string& what, const std::string& surface) {
    std::vector<Json> arguments;
    if (what != "didNotOfferAd") arguments = {OrNull(surface)};
    CallOn(Find(AdType::RewardedAd, slot), what, arguments);
}

// --- What the SDK tells ---

// A payload is split at each separator, into so many fields at most. One that has fewer is refused.
static std::vector<std::string> Fields(const std::string& payload, char separator, std::size_t count) {
    std::vector<std::string> fields;
    std::size_t start = 0;
    // The last field takes the whole rest: "a:b:c" with a count of 2 gives "a" and "b:c", so a
    // closing message may hold the separator itself. "a" alone throws.
    for (std::size_t end; fields.size() + 1 < count; start = end + 1) {
        end = payload.find(separator, start);
        if (end == payload.npos) throw engine::FormatError("an ad's message has too few fields: " + payload);
        fields.push_back(payload.substr(start, end - start));
    }
    fields.push_back(payload.substr(start));
    return fields;
}

static std::string TrackText(const std::vector<std::string>& fields) {
    static const char* const k_names[]{"counter", "kingdom", "phylum", "class",
                                       "family",  "genus",   "value",  "milestone"};
    std::string text;
    for (std::size_t i = 0; i < std::size(k_names); ++i)
        text += (i ? " " : "") + std::string(k_names[i]) + ":" + fields[i];
    return text;
}

// The catch also takes what the event handlers throw, so that it doesn't go back into the SDK;
// such a message is logged and given up. An unknown name ends in HearOfAd, whose answer is
// ignored.
void ARVOManager::Hear(const std::string& message, const std::string& payload) {
    try {
        if (message == "OnMediatorSdkInitializationFinished") {
            const auto fields = Fields(payload, ':', 2);
            // Set after the payload was split, so that a broken message doesn't count, and before
            // the event, so that its handlers can already pause or resume.
            m_isInitialized = true;
            AdLog().Debug("{0} Initialized. Message: {1} and IsInitialized: {2}", fields[0], fields[1],
                          m_isInitialized);
            OnSDKInitialized();
        } else if (message == "OnSessionStartSuccess" || message == "OnSessionStartFailure") {
            const auto fields = Fields(payload, ':', 2);
            OnSessionStart(message == "OnSessionStartSuccess", fields[0], fields[1]);
        } else if (message == "OnRequestIDFATrackingAuthorizationCompletion") {
            // An empty payload counts as status 0, while text that isn't a number drops the
            // message.
            const auto status = engine::ParseNumber<std::uint64_t>(payload.empty() ? "0" : payload);
            if (!status) throw engine::FormatError("no status: " + payload);
            OnRequestIDFATrackingAuthorizationCompletion(*status);
        } else if (message == "OnDidTrackImpression") {
            // The source comes first and the data second, with any further colons kept in the
            // data; the handler gets them the other way round.
            const auto fields = Fields(payload, ':', 2);
            AdLog().Debug("Impression Data: {0} and Source: {1}", fields[1], fields[0]);
            OnDidTrackImpression(fields[1], fields[0]);
        } else if (message == "OnMakeTrackCall") {
            const auto f = Fields(payload, ':', 8);
            AdLog().Debug("TrackContext: {0}", TrackText(f));
            OnMakeTrackCall({f[0], f[1], f[2], f[3], f[4], f[5], f[6], f[7]});
        } else if (!HearOfCredit(message, payload) && !HearOfCustomContent(message, payload))
            HearOfAd(message, payload);
    } catch (const std::exception& error) { // the SDK's mistake
        AdLog().Error("{0} was dropped", message, error);
    }
}

// What a message tells after the ad's number, in its order.
enum class AdField { Surface, Impression, Credit, Stage };
// A wrong order in fields raises no error: the values just land in the wrong members of the event,
// since HearOfAd goes by position.
struct AdMessage {
    const char* name;
    AdType type;
    AdMoment moment;
    std::vector<AdField> fields = {};
};
static const AdMessage* FindAdMessage(const std::string& name) {
    using enum AdType;
    using enum AdMoment;
    using enum AdField;
    static const AdMessage s_messages[]{
        {"OnBannerAdDisplayed", BannerAd, Displayed},
        {"OnBannerAdClicked", BannerAd, Clicked},
        {"OnBannerAdFailedToDisplay", BannerAd, FailedToDisplay},
        {"OnBannerAdFailedMemoryThreshold", BannerAd, FailedMemoryThreshold, {Stage}},
        {"OnInterstitialAdLoaded", InterstitialAd, Loaded},
        {"OnInterstitialAdDisplayed", InterstitialAd, Displayed, {Surface}},
        {"OnInterstitialAdClicked", InterstitialAd, Clicked, {Surface}},
        {"OnInterstitialAdDismissed", InterstitialAd, Dismissed, {Surface}},
        {"OnInterstitialAdSkipped", InterstitialAd, Skipped},
        {"OnInterstitialAdFailedToLoad", InterstitialAd, FailedToLoad},
        {"OnInterstitialAdFailedToDisplay", InterstitialAd, FailedToDisplay, {Surface}},
        {"OnInterstitialAdFailedMemoryThreshold", InterstitialAd, FailedMemoryThreshold, {Stage, Surface}},
        {"OnPrestitialAdLoaded", PrestitialAd, Loaded},
        {"OnPrestitialAdDisplayed", PrestitialAd, Displayed},
        {"OnPrestitialAdClicked", PrestitialAd, Clicked},
        {"OnPrestitialAdDismissed", PrestitialAd, Dismissed},
        {"OnPrestitialAdSkipped", PrestitialAd, Skipped},
        {"OnPrestitialAdFailedToLoad", PrestitialAd, FailedToLoad},
        {"OnPrestitialAdFailedToDisplay", PrestitialAd, FailedToDisplay},
        {"OnPrestitialAdFailedMemoryThreshold", PrestitialAd, FailedMemoryThreshold, {Stage}},
        {"OnRewardedAdLoaded", RewardedAd, Loaded, {Impression}},
        {"OnRewardedAdDisplayed", RewardedAd, Displayed, {Surface, Impression}},
        {"OnRewardedAdClicked", RewardedAd, Clicked, {Surface, Impression}},
        {"OnRewardedAdDismissed", RewardedAd, Dismissed, {Credit, Surface, Impression}},
        {"OnRewardedAdFailedToLoad", RewardedAd, FailedToLoad},
        {"OnRewardedAdFailedToDisplay", RewardedAd, FailedToDisplay, {Surface, Impression}},
        {"OnRewardedAdFailedMemoryThreshold", RewardedAd, FailedMemoryThreshold, {Stage, Surface}}};
    const auto* found = std::ranges::find(s_messages, name, &AdMessage::name);
    return found == std::end(s_messages) ? nullptr : found;
}

// Only the three failures have a message, so an empty one means that nothing failed. A memory
// failure of a rewarded ad at stage x reads "RewardedAd failed to display due to low memory at
// stage 'x'. Please check the logs."
static std::string MessageFor(AdMoment moment, const AdEventArgs& ad) {
    const char* what = moment == AdMoment::FailedToLoad      ? "failed to load due to an unknown reason"
                       : moment == AdMoment::FailedToDisplay ? "failed to display due to an unknown reason"
                       : moment == AdMoment::FailedMemoryThreshold ? "failed to display due to low memory"
                                                                   : nullptr;
    if (!what) return "";
    const std::string stage = ad.Stage.empty() ? "" : " at stage '" + ad.Stage + "'";
    return engine::EnumName(ad.AdType) + " " + what + stage + ". Please check the logs.";
}

// Ads are kept by slot, so the way back is a search for the number the SDK gave the ad. Handles
// that are no number or not known give an empty slot, which can't be mistaken for a real one, as
// FindOrCreate refuses empty names.
std::string ARVOManager::SlotOf(AdType type, const std::string& handle) const {
    const auto number = engine::ParseNumber<int>(handle);
    for (const auto& [slot, ad] : AdsOf(type))
        if (number && ad == *number) return slot;
    return "";
}

bool ARVOManager::HearOfAd(const std::string& name, const std::string& payload) {
    const AdMessage* message = FindAdMessage(name);
    if (!message) return false;
    const auto fields = engine::Split(payload, ':');
    // The handle comes on top of the listed fields: OnRewardedAdDismissed lists three and needs
    // four parts, such as "7:1:shop:abc" for ad 7 with credit, surface shop and impression abc.
    // Further parts are ignored.
    if (fields.size() <= message->fields.size())
        throw engine::FormatError("an ad's message has too few fields: " + payload);
    AdEventArgs ad{.AdType = message->type, .SlotName = SlotOf(message->type, fields[0])};
    if (ad.SlotName.empty()) { // it was destroyed meanwhile
        AdLog().Debug("RaiseEventForNativeMessage() {0} handle not found.", ad.AdType);
        return true;
    }
    for (std::size_t i = 0; i < message->fields.size(); ++i) {
        const std::string& field = fields[i + 1];
        switch (message->fields[i]) {
        case AdField::Surface:
            ad.SurfaceName = field;
            break;
        case AdField::Impression:
            ad.ImpressionId = field;
            break;
        case AdField::Credit:
            ad.DidReceiveCredit = field == "1";
            break;
        case AdField::Stage:
            ad.Stage = field;
            break;
        }
    }
    // Comes after the loop because the text uses the stage read there.
    ad.ErrorMessage = MessageFor(message->moment, ad);
    OnAd(message->moment, ad);
    return true;
}

// --- Credits: the server is asked whether a reward was earned ---

static std::string TextIn(const Json& json, const char* member) {
    return TextOrNone(json.value(member, Json()));
}
// Also sent for final refusals, so it tells the SDK that the credit is settled and not that a
// reward was given.
static void NotifyGranted(const std::string& impression) {
    AdLog().Debug("ARVO: method={0} msg=impressionId={1}", "NotifyGranted", impression);
    CallSdk("notifyCreditProcessed", {impression});
}

bool ARVOManager::HearOfCredit(const std::string& message, const std::string& payload) {
    if (message == "OnCreditAvailable")
        CheckCredit(engine::ParseJson(payload, message));
    else if (message == "OnValidationSuccess" || message == "OnValidationFailure")
        SettleCredit(message, engine::ParseJson(payload, message));
    else
        return false;
    return true;
}

void ARVOManager::CheckCredit(const Json& available) {
    const std::string impression = TextIn(available, "impressionId");
    if (impression.empty())
        return AdLog().Warn("ARVO: method={0} msg=impressionId is null or empty", "Validate");
    AdLog().Debug("ARVO: method={0}, msg=msgType=CreditAvailable impressionId={1}", "OnCreditAvailable",
                  impression);
    // Stored before the SDK is asked, so that an answer that comes during the call finds it.
    // SettleCredit takes the slot and surface from here and not from the answer.
    m_credits.Set(impression, {.SlotName = TextIn(available, "slotName"),
                               .SurfaceName = TextIn(available, "surfaceName")});
    CallSdk("validateCredit", {impression});
}

void ARVOManager::SettleCredit(const std::string& message, const Json& answer) {
    const std::string impression = TextIn(answer, "impressionId");
    if (!m_credits.Contains(impression))
        return AdLog().Warn("ARVO: method={0} msg=credit is null, impressionId={1}", message, impression);
    // Copied and erased before any event, so that a second answer for the same impression can't
    // give the reward again.
    AdCreditEventArgs credit = m_credits.Get(impression);
    m_credits.Erase(impression);

    const bool isGood = message == "OnValidationSuccess";
    // A success without a reward object falls through to the failure below and is logged as
    // "Reward is null".
    const Json reward = isGood ? answer.value("reward", Json()) : Json();
    if (reward.is_object()) {
        credit.RewardType = TextIn(reward, "type");
        credit.RewardValue = TextIn(reward, "value");
        credit.RewardValidity = TextIn(reward, "validity");
        credit.RewardValiditySignature = TextIn(reward, "validitySignature"); // never logged
        AdLog().Debug(
            "ARVO: method={0} msg=ValidationSuccess impressionId={1} type={2} value={3} surface={4}", message,
            impression, credit.RewardType, credit.RewardValue, credit.SurfaceName);
        NotifyGranted(impression);
        return OnCreditValidationSuccess(credit);
    }

    const std::string code = TextIn(answer, "errorCode");
    AdLog().Error(
        "ARVO: method={0} msg=credit validation fails, impressionId={1}, errorCode={2} errorMessage={3}",
        message, impression, code, isGood ? "Reward is null" : TextIn(answer, "errorMsg"));
    // Too many, a wrong signature, too late, claimed already: asking again won't help.
    const bool isFinal = code == "40961" || code == "40962" || code == "40963" || code == "40964";
    // Other failures aren't reported as processed, but the entry in m_credits is gone all the
    // same: only a new OnCreditAvailable starts another check.
    if (isFinal) NotifyGranted(impression);
    credit.ErrorMessage = "Validation Error";
    OnCreditValidationFailure(credit);
}

// --- Custom content ---

static void AddContent(CustomContentEventArgs& loaded, const std::string& field) {
    try {
        // Three parts, the last one in Base64, which uses neither ':' nor '|', so that the data
        // can't upset either split.
        const auto parts = Fields(field, ':', 3);
        loaded.Contents.push_back(
            std::make_shared<CustomContent>(parts[0], parts[1], engine::FromBase64(parts[2])));
    } catch (const std::exception& error) { // the others are shown
        AdLog().Error("Content for {0} was dropped", loaded.SlotName, error);
    }
}

bool ARVOManager::HearOfCustomContent(const std::string& message, const std::string& payload) {
    const bool isLoaded = message == "OnCustomContentLoaded", isHandled = message == "OnHandledClick";
    const bool isLoadFailure = message == "OnCustomContentFailedToLoad";
    if (!isLoaded && !isHandled && !isLoadFailure && message != "OnFailedHandleClick") return false;
    const auto fields = engine::Split(payload, '|');
    CustomContentEventArgs content{.SlotName = SlotOf(AdType::CustomContent, fields[0])};
    // The first field is the loader's handle; if its slot was destroyed meanwhile, the message is
    // dropped but counts as heard.
    if (content.SlotName.empty()) return true;
    if (isLoaded || isLoadFailure) {
        // From here on the slot is the one the SDK names. A missing field makes at() throw, and
        // Hear drops the message.
        content.SlotName = fields.at(1);
        if (isLoadFailure) content.ErrorMessage = fields.at(2);
        // The contents start at the third field: "5|home|a:b:QUJD" gives slot home and one content
        // with the data ABC.
        for (std::size_t i = 2; isLoaded && i < fields.size(); ++i) AddContent(content, fields[i]);
    } else if (fields.size() == (isHandled ? 4 : 5)) { // an address may hold the separator: then nobody knows
        content = {fields[1], fields[2], fields[3], isHandled ? "" : fields[4], {}};
    }
    (isLoaded        ? OnCustomContentLoaded
     : isLoadFailure ? OnCustomContentFailedToLoad
     : isHandled     ? OnCustomContentHandledClick
                     : OnCustomContentFailedHandleClick)(content);
    return true;
}

// Contents are held by shared_ptr, so this runs when the last holder lets go; whoever still shows
// one has to keep its pointer.
CustomContent::~CustomContent() {
    Release("destroyCustomContent", LineItemId);
}
// The tracking calls name the line item itself and need no ad object, hence CallSdk and not
// CallOn.
void CustomContent::TrackDisplayed() const {
    CallSdk("trackDisplayedCustomContent", {LineItemId});
}
void CustomContent::TrackFailedToDisplay(const std::string& message) const {
    CallSdk("trackFailedToDisplayCustomContent", {LineItemId, message});
}
void CustomContent::TrackClicked(const std::string& url) const {
    CallSdk("trackClickedCustomContent", {LineItemId, url});
}
void CustomContent::TrackAndHandleClicked(const std::string& url) const {
    CallSdk("trackAndHandleClickedCustomContent", {LineItemId, url});
}

} // namespace game
