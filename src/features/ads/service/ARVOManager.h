#pragma once

#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "engine/json/Json.h"
#include "features/ads/service/AdEvents.h"
#include "features/ads/service/BannerRectangle.h"

#include <array>
#include <string>

namespace game {

// The switches of the ad engine, by its names for them.
struct AdClientConfigOptions {
    bool DevelopmentModeEnabled = false, MoPubDebugLogEnabled = false, MopubTracingEnabled = false;
    bool AdaptiveBannerRotateEnabled = false, BannerHiddenLoadEnabled = false;
    bool ContinueLoadingI12Enabled = false; // interstitials
    bool NetworksTestModeEnabled = false, TeskEnabled = false;
    FIELDS_NAMED(AdClientConfigOptions, (DevelopmentModeEnabled, "setDevelopmentModeEnabled"),
                 (MoPubDebugLogEnabled, "setMoPubDebugLogEnabled"),
                 (MopubTracingEnabled, "setMopubTracingEnabled"),
                 (AdaptiveBannerRotateEnabled, "setAdaptiveRotateEnabled"),
                 (BannerHiddenLoadEnabled, "setBannerHiddenLoadEnabled"),
                 (ContinueLoadingI12Enabled, "setContinueLoadingEnabled"),
                 (NetworksTestModeEnabled, "setNetworksTestModeEnabled"), (TeskEnabled, "setTeskEnabled"))
};

// The ad engine's session, and one ad for each slot. An ad is made when it is first asked for, and tells what
// becomes of it until it is destroyed.
class ARVOManager {
public:
    static constexpr char ClientVersion[] = "10.0.3";

    ARVOManager();
    ~ARVOManager();
    ARVOManager(const ARVOManager&) = delete;
    ARVOManager& operator=(const ARVOManager&) = delete;

    AdClientConfigOptions Options;
    std::string Environment = "production", DefaultMediator = "gam";
    std::string GameName = "Halcyra", GameVersion; // for the SDK's experiments
    std::string TeskConfig; // JSON, of the maker's own ad exchange, when that is enabled

    // Once; a second session would double every event. The user context is the SDK's object.
    void InitializeSDK(int clientID, const std::string& appID, const engine::Json& userContext);
    void EndSession(); // another may begin; the ads stay
    bool IsInitialized() const { return m_isInitialized; }

    // Nothing happens before it is initialized.
    void Pause();
    void Resume();
    bool IsStarted() const;
    bool IsPaused() const;
    // The SDK's own affairs, at any time. What it makes of them, it knows alone.
    void StartStandInAdLoad();                              // ads of its own, until others have loaded
    void SetArvoAppLoadId(std::int64_t id);                 // names this run of the game
    void SetLogging(bool isOn, bool withMemory);            // into the system's log
    void SetMemoryThreshold(bool isOn, std::int64_t value); // an ad that finds less memory fails
    std::string GetAnonymousKvd() const;                    // its ids of the player; "": it has none
    std::string GetPlayerId() const;

    // What the SDK knows of the ad that was seen last; null: none was.
    engine::Json GetLastBannerImpressionDetails() const;
    engine::Json GetLastFullScreenImpressionDetails() const;

    bool Exists(AdType type, const std::string& slot) const { return AdsOf(type).Contains(slot); }
    void Create(AdType type, const std::string& slot) { FindOrCreate(type, slot); }
    bool IsAvailable(AdType type, const std::string& slot) const;
    std::string GetOfferImageUrl(AdType type, const std::string& slot) const;
    void Precache(AdType type, const std::string& slot); // custom content is loaded so
    void Show(AdType type, const std::string& slot, const std::string& surface = {});
    void Destroy(AdType type, const std::string& slot);
    void PlaceBanner(const std::string& slot, const BannerRectangle& place);
    void HideBanner(const std::string& slot);
    // "didPrompt" and the like, about the game's own offers for rewarded ads.
    void Notify(const std::string& slot, const std::string& what, const std::string& surface);

    engine::Event<> OnSDKInitialized;
    // Of each network behind it ("gam"), before that.
    engine::Event<bool /*isGood*/, const std::string& /*sdk*/, const std::string& /*message*/> OnSessionStart;
    engine::Event<std::uint64_t /*status*/> OnRequestIDFATrackingAuthorizationCompletion;
    engine::Event<const std::string& /*json*/, const std::string& /*source*/> OnDidTrackImpression;
    engine::Event<const TrackCallEventArgs&> OnMakeTrackCall;
    engine::Event<AdMoment, const AdEventArgs&> OnAd;
    engine::Event<const AdCreditEventArgs&> OnCreditValidationSuccess, OnCreditValidationFailure;
    engine::Event<const CustomContentEventArgs&> OnCustomContentLoaded, OnCustomContentFailedToLoad,
        OnCustomContentHandledClick, OnCustomContentFailedHandleClick;

private:
    using Ads = engine::OrderedMap<std::string, engine::Json>; // the SDK's objects, by slot

    Ads& AdsOf(AdType type) { return m_ads[std::size_t(type)]; }
    const Ads& AdsOf(AdType type) const { return m_ads[std::size_t(type)]; }
    engine::Json Find(AdType type, const std::string& slot) const;
    engine::Json FindOrCreate(AdType type, const std::string& slot);
    std::string SlotOf(AdType type, const std::string& handle) const; // "": it was destroyed

    void Hear(const std::string& message, const std::string& payload);
    bool HearOfAd(const std::string& message, const std::string& payload);
    bool HearOfCustomContent(const std::string& message, const std::string& payload);
    bool HearOfCredit(const std::string& message, const std::string& payload);
    void CheckCredit(const engine::Json& available);
    void SettleCredit(const std::string& message, const engine::Json& answer);

    std::array<Ads, 5> m_ads;
    engine::OrderedMap<std::string, AdCreditEventArgs> m_credits; // being checked, by impression
    bool m_isStarted = false, m_isInitialized = false;
};

} // namespace game
