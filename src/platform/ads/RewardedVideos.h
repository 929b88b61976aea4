#pragma once

#include <functional>
#include <memory>
#include <string>

namespace platform {

// Advertising videos that players watch of their own accord, because they get something for it.
class RewardedVideos {
public:
    virtual ~RewardedVideos() = default;

    virtual bool IsReady() const = 0;
    // On a later frame the video is over; closed too early, it has earned nothing. The surface is the place
    // in the game that offered it.
    virtual void Show(const std::string& surface, std::function<void(bool earned)> closed) = 0;

    static RewardedVideos& Instance();
    static void Use(std::unique_ptr<RewardedVideos> videos);
};

} // namespace platform
