#pragma once

#include "engine/base/OrderedMap.h"
#include "platform/ads/AdSdk.h"

namespace platform {

// Shows the stand-in for videos in place of every ad that fills the screen. It knows no other ads, and wants
// to know nothing of the player.
class LocalAdSdk : public AdSdk {
public:
    engine::Json Call(const std::string& method, const std::vector<engine::Json>& arguments) override;

private:
    struct Ad {
        std::string kind, slot; // "RewardedAd"
        bool isLoaded = false;
    };
    void Show(int handle, const std::string& surface);
    void TellCredit(const Ad& ad, const std::string& surface, const std::string& impression);
    void Tell(const std::string& message, const std::string& payload);

    engine::OrderedMap<int, Ad> m_ads;
    int m_lastHandle = 0, m_lastImpression = 0;
    std::shared_ptr<bool> m_isAlive = std::make_shared<bool>(true);
};

} // namespace platform
