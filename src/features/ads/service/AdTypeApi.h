#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Promise.h"
#include "features/ads/service/AdSlots.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game {

class AdvertisingService;

// All ads of one type, in the slot that is in use. While there can't be any, and while they are disabled, it
// does nothing and answers false.
class AdTypeApi {
public:
    AdTypeApi(AdvertisingService& service, AdType type) : Type(type), m_service(service) {}
    AdTypeApi(const AdTypeApi&) = delete;
    AdTypeApi& operator=(const AdTypeApi&) = delete;

    const AdType Type;

    engine::Event<const AdEventArgs&> OnLoaded, OnDisplayed, OnClicked, OnDismissed, OnSkipped,
        OnFailedToDisplay, OnFailedToLoad, OnFailedMemoryThreshold;

    void Precache();
    bool IsAvailable() const;
    void Show(const std::string& surfaceName = {});
    bool ShowIfAvailableOrPrecache(const std::string& surfaceName = {}); // true: it shows
    bool Exists() const;
    void Destroy();

    // The same, with one answer about how it ended. Without an ad it comes at once.
    using OnFinalize = std::function<void(bool wasDismissed, const AdEventArgs* about)>;
    void ShowGuarded(const std::string& surfaceName, OnFinalize onFinalize);
    void ShowGuardedOrPrecache(const std::string& surfaceName, OnFinalize onFinalize);

    // A picture with which the game can offer the ad.
    std::string GetOfferImageUrl() const;
    engine::Promise<engine::SpritePtr> GetOfferImageSprite() const; // null when it can't be had

    // Another slot from now on. What the last one has loaded goes with the next show, precache or destroy.
    bool NextAdSlot(std::optional<AdSlotPickBehavior> behavior = {}, const std::string& group = {});
    bool SetActiveAdSlot(const std::string& slot);

    void Hear(AdMoment moment, const AdEventArgs& ad); // called by the service

protected:
    std::string SlotInUse() const; // "" when nothing may be done
    void DestroyReplaced();

    AdvertisingService& m_service;

private:
    engine::Event<const AdEventArgs&>& EventOf(AdMoment moment);
    bool MayAct() const;
    void Replace(const std::string& slot);

    std::vector<std::string> m_replaced;  // slots whose ads are to be destroyed
    std::vector<std::string> m_precached; // the latest goes when an ad has ended
    std::vector<OnFinalize> m_guards;
    bool m_isOn = false; // until its end is told
};

class AdTypeApiBannerAd : public AdTypeApi {
public:
    explicit AdTypeApiBannerAd(AdvertisingService& service) : AdTypeApi(service, AdType::BannerAd) {}

    void Show();
    void SetPosition(BannerPosition position);
    void Hide();

private:
    std::optional<BannerPosition> m_position; // else the context's
};

// About the offer that the game made to the player.
enum RewardedAdNotificationType {
    DidPrompt = 1,
    DidPromptAccept = 2,
    DidSurface = 4,
    DidSurfaceClick = 8,
    DidNotOfferAd = 16
};

class AdTypeApiRewardedAd : public AdTypeApi {
public:
    explicit AdTypeApiRewardedAd(AdvertisingService& service) : AdTypeApi(service, AdType::RewardedAd) {}

    void Notify(int flags, const std::string& surfaceName);
};

class CustomContentApi : private AdTypeApi {
public:
    explicit CustomContentApi(AdvertisingService& service) : AdTypeApi(service, AdType::CustomContent) {}

    void Load();
    void Destroy();
    using AdTypeApi::Exists, AdTypeApi::NextAdSlot, AdTypeApi::SetActiveAdSlot;
};

} // namespace game
