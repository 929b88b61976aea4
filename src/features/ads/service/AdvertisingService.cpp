#include "features/ads/service/AdvertisingService.h"

#include "analytics/IAnalyticsService.h"
#include "features/ads/service/AdsContext.h"
#include "framework/services/Context.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"

namespace game {

static engine::Value AdSetting(const char* key) {
    return Context::GetInstance().GetData(AdsContext::Name, key);
}

static void LogContents(Logger& log, const AdSlotRepository& slots, bool isTest) {
    for (const AdType type : engine::EnumValues<AdType>())
        if (const int count = slots.GetCount(type); count > 0)
            log.Debug("'{0}' context has {1} AdSlot declared for AdType '{2}'. (TestMode={3})",
                      AdsContext::Name, count, type, isTest);
        else
            log.Debug("'{0}' context has no AdSlots for AdType '{1}'. (TestMode={2})", AdsContext::Name, type,
                      isTest);
}

void AdvertisingService::Awake() {
    if (IsAdhoc) AdsContext::AppendTestSlots();
    const AdSlots* slots = AdsContext::GetAdSlots(AdsContext::KeyAdSlots);
    if (!slots) throw engine::InvalidOperation("adSlots is required for AdsContext");
    const AdSlots* testSlots = AdsContext::GetAdSlots(AdsContext::KeyTestAdSlots);
    Slots = {AdSlotRepository(*slots), AdSlotRepository(testSlots ? *testSlots : AdSlots())};
    LogContents(Log(), Slots.Repository, false);
    if (IsAdhoc) LogContents(Log(), Slots.TestRepository, true);
    m_pickBehavior = AdSlotPickBehavior(
        AdSetting(AdsContext::KeyAdSlotPickBehavior).AsOr(std::int32_t(AdSlotPickBehavior::Ordered)));
}

bool AdvertisingService::IsContextValid() {
    if (m_isContextValid) return *m_isContextValid;
    std::string missing;
    for (const char* key :
         {AdsContext::KeyARVOAppId, AdsContext::KeyAdmobAppIdentifier, AdsContext::KeyApplovinSdkKey})
        if (AdSetting(key).AsOr(std::string()).empty())
            missing += (missing.empty() ? "" : ", ") + std::string(key);
    if (!missing.empty()) {
        Log().Error("Following fields are mandatory that should be provided via Context: {0}", missing);
        Log().Error("ATTENTION: ADVERTISING SERVICE CANNOT WORK DUE TO ERROR MESSAGE(S) ABOVE!");
    }
    m_isContextValid = missing.empty();
    return *m_isContextValid;
}

void AdvertisingService::Start() {
    if (!IsContextValid()) return;
    Engine.OnSDKInitialized += {this, &AdvertisingService::OnSDKInitialized};
    Engine.OnAd += {this, &AdvertisingService::OnAd};
    for (auto* changed : {&m_compliance->OnCCPAConsentChanged, &m_compliance->OnGDPRConsentChanged})
        *changed += {this, &AdvertisingService::OnConsentChanged};

    AdClientConfigOptions& options = Engine.Options;
    options.DevelopmentModeEnabled = options.MoPubDebugLogEnabled = IsAdhoc;
    options.BannerHiddenLoadEnabled = AdSetting(AdsContext::KeyConfigBannerHiddenLoad).AsOr(false);
    options.AdaptiveBannerRotateEnabled = AdSetting(AdsContext::KeyConfigAdapterBannerRotate).AsOr(false);
    options.ContinueLoadingI12Enabled =
        AdSetting(AdsContext::KeyConfigContinueLoadingInterstitial).AsOr(false);
    Engine.DefaultMediator = AdSetting(AdsContext::KeyConfigDefaultMediator).AsOr(Engine.DefaultMediator);
    Prepare(Engine);

    m_kvdService->GetKVD()
        .Then([this, isAlive = m_isAlive](const std::string& id) {
            if (!*isAlive) return;
            if (id.empty()) Log().Debug("KVD retrieval has failed");
            m_compliance->SetKvdAndSyncConsentIfNecessary(id)
                .Then([=, this](bool isSynced) {
                    if (*isAlive) Log().Debug("Synchronization consent with Kvd success: {0}.", isSynced);
                })
                .Catch([](const std::exception_ptr&) {}) // there are ads without it
                .Then([=, this] {
                    if (*isAlive) StartEngine(id);
                })
                .Forget();
        })
        .Forget();
}

// Without an id the ads are chosen for nobody.
void AdvertisingService::StartEngine(const std::string& playerId) {
    constexpr int k_phone = 3, k_tablet = 13;
    Targeting.SetPlayerId(playerId);
    try {
        Engine.InitializeSDK(IsTabletScreen() ? k_tablet : k_phone,
                             AdSetting(AdsContext::KeyARVOAppId).As<std::string>(), Targeting.Context());
    } catch (const std::exception& error) { // the SDK's mistake: there are no ads
        Log().Error("ARVO initialization has failed with an exception.", error);
    }
}

void AdvertisingService::Destroy() {
    if (!m_compliance) return;
    for (auto* changed : {&m_compliance->OnCCPAConsentChanged, &m_compliance->OnGDPRConsentChanged})
        *changed -= {this, &AdvertisingService::OnConsentChanged};
    if (!m_facebook) return;
    m_facebook->OnLoggedIn -= {this, &AdvertisingService::OnLoggedIn};
    m_facebook->OnLoggedOut -= {this, &AdvertisingService::TellOfFacebook};
}

void AdvertisingService::OnSDKInitialized() {
    if (!m_facebook && (m_facebook = VGServices::GetFacebookAdapter())) {
        m_facebook->OnLoggedIn += {this, &AdvertisingService::OnLoggedIn};
        m_facebook->OnLoggedOut += {this, &AdvertisingService::TellOfFacebook};
        if (m_facebook->IsLoggedIn()) TellOfFacebook();
    }
    for (const auto& next : std::exchange(m_waiting, {})) next();
}

void AdvertisingService::TellOfFacebook() {
    const auto token = m_facebook->IsLoggedIn() ? m_facebook->GetCurrentToken() : std::nullopt;
    Targeting.SetFacebookInfo(m_facebook->IsLoggedIn() ? m_facebook->GetUserId() : "",
                              token ? token->text : "");
}

void AdvertisingService::CreateGuardInitializationZone(std::function<void()> onContinue) {
    if (IsInitialized())
        onContinue();
    else
        m_waiting.push_back(std::move(onContinue));
}

void AdvertisingService::Disable() {
    if (m_isDisabled) return;
    for (AdTypeApi* api :
         std::initializer_list<AdTypeApi*>{&BannerAd, &InterstitialAd, &PrestitialAd, &RewardedAd})
        if (IsInitialized() && api->Exists()) api->Destroy();
    m_isDisabled = true;
    Log().Debug("Ads are DISABLED. Cannot make API calls from now on.");
}
void AdvertisingService::Enable() {
    if (std::exchange(m_isDisabled, false)) Log().Debug("Ads are ENABLED. Can make API calls from now on.");
}

static void TellAnalytics(AdType type, const char* what) {
    static const engine::OrderedMap<AdType, std::string> k_units{{AdType::BannerAd, "BANNER"},
                                                                 {AdType::InterstitialAd, "INTERSTITIAL"},
                                                                 {AdType::PrestitialAd, "PRESTITIAL"},
                                                                 {AdType::RewardedAd, "REWARDED_VID"}};
    ServiceLocator& services = ServiceLocator::Instance();
    if (!services.HasService<IAnalyticsService>())
        return Logger::Factory::Create<AdvertisingService>().Error(
            "Analytics Service is not READY when Ads Framework needed it. Please contact with Infra Team.");
    services.GetService<IAnalyticsService>().TrackEvent(
        "ad_request", {{"type", what}, {"ad_unit_id", k_units.Get(type)}, {"network_type", ""}});
}

void AdvertisingService::OnAd(AdMoment moment, const AdEventArgs& ad) {
    AdTypeApi* const apis[]{&BannerAd, &InterstitialAd, &PrestitialAd, &RewardedAd};
    apis[std::size_t(ad.AdType)]->Hear(moment, ad);
    if (moment == AdMoment::Displayed || moment == AdMoment::Clicked) TellAnalytics(ad.AdType, "impression");
    if (moment == AdMoment::FailedToDisplay && ad.AdType != AdType::BannerAd)
        TellAnalytics(ad.AdType, "failedToPlay");
}

} // namespace game
