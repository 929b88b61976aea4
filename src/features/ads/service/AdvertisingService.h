#pragma once

#include "config/experiments/IKVDService.h"
#include "features/ads/service/ARVOManager.h"
#include "features/ads/service/AdTypeApi.h"
#include "features/ads/service/TargetingApi.h"
#include "features/compliance/IComplianceService.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/services/AbstractService.h"

#include <functional>
#include <memory>
#include <optional>

namespace game {

// The game's way to all ads. It reads the ads' configuration set, and starts the ad engine when the player's
// consent is known where it must be.
class AdvertisingService : public AbstractService, public IService {
public:
    static inline bool IsAdhoc = false; // for testers: each network's own slots, and the engine's debug modes
    static inline void (*Prepare)(ARVOManager& engine) = [](ARVOManager&) {}; // testers change its settings

    void Awake() override;
    void Start() override;
    void Destroy() override;

    ARVOManager Engine; // its events tell of impressions, credits and custom content
    AdSlotManager Slots;
    TargetingApi Targeting;
    AdTypeApiBannerAd BannerAd{*this};
    AdTypeApi InterstitialAd{*this, AdType::InterstitialAd}, PrestitialAd{*this, AdType::PrestitialAd};
    AdTypeApiRewardedAd RewardedAd{*this};
    CustomContentApi CustomContents{*this};

    bool IsContextValid(); // else there will never be ads; it says once what is missing
    bool IsInitialized() const { return Engine.IsInitialized(); }
    // Runs at once when the engine is ready, else when it says so.
    void CreateGuardInitializationZone(std::function<void()> onContinue);

    bool IsDisabled() const { return m_isDisabled; }
    void Disable(); // all but custom content, and those that have loaded go
    void Enable();

    AdSlotPickBehavior PickBehavior() const { return m_pickBehavior; }

private:
    void StartEngine(const std::string& playerId);
    void OnSDKInitialized();
    void OnAd(AdMoment moment, const AdEventArgs& ad);
    void OnConsentChanged(const ComplianceEventArgs&) { Targeting.Update(); }
    void OnLoggedIn(const FacebookLoginEventArgs&) { TellOfFacebook(); }
    void TellOfFacebook();

    ServiceDependency<IKVDService> m_kvdService{this};
    ServiceDependency<IComplianceService> m_compliance{this};
    IFacebookService* m_facebook = nullptr; // once listened to
    AdSlotPickBehavior m_pickBehavior = AdSlotPickBehavior::Ordered;
    std::vector<std::function<void()>> m_waiting;
    std::optional<bool> m_isContextValid;
    bool m_isDisabled = false;
};

} // namespace game
