#pragma once

#include "engine/base/Enum.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

ENUM(AdType, int, BannerAd, InterstitialAd, PrestitialAd, RewardedAd, CustomContent)
ENUM(AdMoment, int, Loaded, Displayed, Clicked, Dismissed, Skipped, FailedToDisplay, FailedToLoad,
     FailedMemoryThreshold)
ENUM(BannerPosition, int, TopCenter, Centered, BottomCenter)

// What became of an ad. The engine says only a part of it, by its type and the moment; the rest is empty.
struct AdEventArgs {
    game::AdType AdType{};
    std::string SlotName;
    std::string SurfaceName; // the place in the game that showed it
    std::string ImpressionId;
    bool DidReceiveCredit = false;   // the video was seen to its end
    std::string Stage, ErrorMessage; // when it failed
};

// Whether the engine's server believes that a reward was earned.
struct AdCreditEventArgs {
    std::string SlotName, SurfaceName;
    std::string RewardType, RewardValue, RewardValidity, RewardValiditySignature; // success
    std::string ErrorCode, ErrorMessage;                                          // failure
};

// Something that the game draws itself. The engine hears of it what it would see of its own ads.
class CustomContent {
public:
    CustomContent(std::string lineItemId, std::string slotName, std::string payloadJson)
        : LineItemId(std::move(lineItemId)),
          SlotName(std::move(slotName)),
          PayloadJsonString(std::move(payloadJson)) {}
    ~CustomContent();
    CustomContent(const CustomContent&) = delete;
    CustomContent& operator=(const CustomContent&) = delete;

    const std::string LineItemId, SlotName, PayloadJsonString;

    void TrackDisplayed() const;
    void TrackFailedToDisplay(const std::string& message) const;
    void TrackClicked(const std::string& url) const;
    void TrackAndHandleClicked(const std::string& url) const; // opens it too
};

struct CustomContentEventArgs {
    std::string SlotName, LineItemId, UrlString, ErrorMessage;
    std::vector<std::shared_ptr<const CustomContent>> Contents;
};

// What the engine wants to have counted.
struct TrackCallEventArgs {
    std::string Counter, Kingdom, Phylum, Clazz, Family, Genus, Value, Milestone;
};

} // namespace game
