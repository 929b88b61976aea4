/*
 * Keeps a rewarded video loaded ahead and plays it for the feature that asks. Init loads the
 * service and ties its events to the handlers here; a loaded level and the end of a video each
 * prepare the next one. Showing a video parks the reward in s_onEarned, and the handler for its
 * end or failure takes it out again. Whether one is ready is remembered in s_isReady and refreshed
 * by events and by asking.
 */
#include "features/ads/VGAds.h"

#include "config/HalcyraAppConfig.h"
#include "engine/base/Time.h"
#include "features/ads/service/AdvertisingService.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/ServiceLocator.h"
#include "ui/popups/PopupFactory.h"

namespace game {

static std::function<void()> s_onEarned; // while a video is on
static bool s_isReady = false;
static double s_askedAt = 0;

// Null when it can't show anything now.
static AdTypeApiRewardedAd* Videos() {
    ServiceLocator& services = ServiceLocator::Instance();
    if (HalcyraAppConfig::CHILD_MODE_ON() || !services.HasService<AdvertisingService>()) return nullptr;
    auto& ads = services.GetService<AdvertisingService>();
    return ads.IsInitialized() ? &ads.RewardedAd : nullptr;
}

static void SetReady(bool isReady) {
    // The time is renewed even if the answer stays the same, which puts off the next question to
    // the service. ReadyChanged is raised only when the answer differs.
    s_askedAt = engine::Time::RealNow();
    if (std::exchange(s_isReady, isReady) != isReady) VGAds::ReadyChanged();
}

static void Say(const std::string& what) {
    PopupFactory::ShowMessage(what + "_Title", what + "_Body");
}

void VGAds::TellTooLate() {
    PopupFactory::ShowMessage("Ads/NoGift_Title", "Ads/TooLate_Body");
}

static void OnVideoLoaded(const AdEventArgs&) {
    SetReady(Videos() && Videos()->IsAvailable());
}
static void OnVideoDismissed(const AdEventArgs& video) {
    // Emptied before the reward runs, so it can't run twice, and a video started from within it
    // can park its own.
    const auto earned = std::exchange(s_onEarned, nullptr); // an offer may last as long as this does
    if (!video.DidReceiveCredit)
        Say("Ads/NoGift");
    else if (earned)
        earned();
    VGAds::PrepareRewardedVideo(); // last: the gift mustn't depend on it
}
static void OnVideoFailed(const AdEventArgs&) {
    // Only a player who is waiting for a reward is told. With nothing parked, the failure passes
    // without a message.
    const bool isMissed = std::exchange(s_onEarned, nullptr) != nullptr;
    VGAds::PrepareRewardedVideo();
    if (isMissed) Say("Ads/Failed");
}

void VGAds::Init() {
    constexpr int k_never = 2;
    ServiceLocator& services = ServiceLocator::Instance();
    // Once the service is there, later calls end here, so the handlers below are attached only
    // once. If loading failed, a later call tries again.
    if (HalcyraAppConfig::Settings.AdSDKInitOption == k_never || services.HasService<AdvertisingService>())
        return;
    Logger& log = Logger::Factory::Create<VGAds>();
    log.Info("[Ads] Initialising ad service...");
    if (!services.LoadServices(ServiceMap().Add<AdvertisingService>(std::make_shared<AdvertisingService>())))
        return;
    log.Info("[Ads] Ad service is loaded");
    AdTypeApi& videos = services.GetService<AdvertisingService>().RewardedAd;
    videos.OnLoaded += &OnVideoLoaded;
    videos.OnDismissed += &OnVideoDismissed;
    videos.OnFailedToDisplay += &OnVideoFailed;
    videos.OnFailedMemoryThreshold += &OnVideoFailed;
    // This calls Init in turn, which returns early because the service is loaded by now.
    PrepareRewardedVideo();
}

void VGAds::PrepareRewardedVideo() {
    Init(); // the settings may have ads wait for the first place
    ServiceLocator& services = ServiceLocator::Instance();
    if (!services.HasService<AdvertisingService>()) return;
    services.GetService<AdvertisingService>().CreateGuardInitializationZone([] {
        AdTypeApi* videos = Videos();
        // A video that is already available isn't loaded again.
        if (videos && !videos->IsAvailable()) videos->Precache();
    });
}

static void PrepareInLevel(const SystemEvent&) {
    VGAds::PrepareRewardedVideo();
}
// Subscribes while the program's statics are set up; the comma expression only gives the variable
// a value to hold.
static const bool s_preparesVideos =
    (SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded, &PrepareInLevel), true);

bool VGAds::CanShowRewardedVideo() {
    constexpr double k_secondsToTrust = 5;
    // The answer may be up to 5 seconds old. If it was last set at 100, a call at 104 gets the
    // remembered one and a call at 106 asks the service.
    if (engine::Time::RealNow() - s_askedAt > k_secondsToTrust) SetReady(Videos() && Videos()->IsAvailable());
    return s_isReady;
}

void VGAds::ShowRewardedVideo(const std::string& surfaceName, std::function<void()> onEarned) {
    // The remembered answer may be out of date, so Videos is checked too before it is used below.
    if (!CanShowRewardedVideo() || !Videos()) return Say("Ads/Failed");
    s_onEarned = std::move(onEarned);
    NotifyRewardedAd(DidPromptAccept | DidSurfaceClick, surfaceName);
    // The loaded video counts as used from here on, so listeners of ReadyChanged can take back
    // their offers before it plays.
    SetReady(false);
    Videos()->Show(surfaceName);
}

void VGAds::NotifyRewardedAd(int flags, const std::string& surfaceName) {
    if (AdTypeApiRewardedAd* videos = Videos()) videos->Notify(flags, surfaceName);
}

} // namespace game
