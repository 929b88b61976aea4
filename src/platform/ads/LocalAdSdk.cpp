#include "platform/ads/LocalAdSdk.h"

#include "engine/base/MainThread.h"
#include "platform/ads/RewardedVideos.h"

using engine::Json;

namespace platform {

static std::unique_ptr<AdSdk> s_adSdk;

AdSdk& AdSdk::Instance() {
    if (!s_adSdk) s_adSdk = std::make_unique<LocalAdSdk>();
    return *s_adSdk;
}
void AdSdk::Use(std::unique_ptr<AdSdk> sdk) {
    s_adSdk = std::move(sdk);
}

void LocalAdSdk::Tell(const std::string& message, const std::string& payload) {
    engine::MainThread::Post([this, isAlive = std::weak_ptr(m_isAlive), message, payload] {
        if (!isAlive.expired()) Told(message, payload);
    });
}

Json LocalAdSdk::Call(const std::string& method, const std::vector<Json>& arguments) {
    if (method == "start") Tell("OnMediatorSdkInitializationFinished", "gam:ready");
    if (method == "version") return "local";
    if (method == "validateCredit")
        Tell("OnValidationSuccess",
             Json{{"impressionId", arguments.at(0)},
                  {"reward",
                   {{"type", "gift"}, {"value", "1"}, {"validity", "local"}, {"validitySignature", ""}}}}
                 .dump());

    for (const char* kind : {"InterstitialAd", "PrestitialAd", "RewardedAd"})
        if (method == std::string("create") + kind) {
            m_ads.Set(++m_lastHandle, {kind, arguments.at(0).get<std::string>()});
            return m_lastHandle;
        }
    if (arguments.empty() || !arguments[0].is_number_integer()) return {};
    const int handle = arguments[0];
    Ad* ad = m_ads.Find(handle);
    if (!ad) return {};
    if (method == "precache" + ad->kind) {
        ad->isLoaded = true;
        Tell("On" + ad->kind + "Loaded", std::to_string(handle) + ":" + std::to_string(m_lastImpression + 1));
    } else if (method == "isAvailable" || method == "is" + ad->kind + "Available") {
        return ad->isLoaded && RewardedVideos::Instance().IsReady();
    } else if (method == "show" + ad->kind || method == "showIfAvailable") {
        Show(handle, arguments.size() > 1 && arguments[1].is_string() ? arguments[1].get<std::string>() : "");
    } else if (method == "destroy" + ad->kind) {
        m_ads.Erase(handle);
    }
    return {};
}

void LocalAdSdk::Show(int handle, const std::string& surface) {
    Ad& ad = m_ads.Get(handle);
    const std::string impression = std::to_string(++m_lastImpression), start = std::to_string(handle) + ":";
    const std::string told = start + surface + ":" + impression;
    if (!ad.isLoaded || !RewardedVideos::Instance().IsReady())
        return Tell("On" + ad.kind + "FailedToDisplay", told);
    ad.isLoaded = false;
    Tell("On" + ad.kind + "Displayed", told);
    RewardedVideos::Instance().Show(surface, [=, this, shown = ad](bool earned) {
        if (shown.kind != "RewardedAd") return Tell("On" + shown.kind + "Dismissed", start + surface);
        Tell("OnRewardedAdDismissed", start + (earned ? "1:" : "0:") + surface + ":" + impression);
        if (earned) TellCredit(shown, surface, impression);
    });
}

void LocalAdSdk::TellCredit(const Ad& ad, const std::string& surface, const std::string& impression) {
    Tell("OnCreditAvailable",
         Json{{"impressionId", impression}, {"slotName", ad.slot}, {"surfaceName", surface}}.dump());
}

} // namespace platform
