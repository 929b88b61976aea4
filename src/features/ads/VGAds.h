#pragma once

#include "engine/base/Event.h"
#include "features/ads/service/AdTypeApi.h"

#include <functional>
#include <string>

namespace game {

// Rewarded videos for all features of the game. One is loaded ahead; children get none.
class VGAds {
public:
    static void Init(); // unless the settings say never
    static void PrepareRewardedVideo();

    static bool CanShowRewardedVideo(); // asked anew every few seconds
    static inline engine::Event<> ReadyChanged;
    // The action runs once the player has earned the reward. Who closed the video early, or gets none, is
    // told so.
    static void ShowRewardedVideo(const std::string& surfaceName, std::function<void()> onEarned);
    static void TellTooLate(); // what a video was for is gone by its end
    // The ad engine learns which offers are seen, by the flags of RewardedAdNotificationType.
    static void NotifyRewardedAd(int flags, const std::string& surfaceName);
};

} // namespace game
