#include "features/ads/VGAds.h"

#include "platform/ads/RewardedVideos.h"

namespace game {

bool VGAds::CanShowRewardedVideo() {
    return platform::RewardedVideos::Instance().IsReady();
}

void VGAds::ShowRewardedVideo(const std::string& surfaceName, std::function<void()> onEarned) {
    if (!CanShowRewardedVideo()) return;
    platform::RewardedVideos::Instance().Show(surfaceName, [onEarned = std::move(onEarned)](bool earned) {
        if (earned) onEarned();
    });
}

} // namespace game
