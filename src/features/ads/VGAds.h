#pragma once

#include <functional>
#include <string>

namespace game {

// Rewarded videos for all features of the game.
class VGAds {
public:
    static bool CanShowRewardedVideo();
    // The action runs once the player has earned the reward. Without that, and when no video is ready, it is
    // dropped.
    static void ShowRewardedVideo(const std::string& surfaceName, std::function<void()> onEarned);
};

} // namespace game
