#pragma once

#include "engine/object/Component.h"
#include "platform/ads/RewardedVideos.h"

namespace engine {
class Label;
}

namespace platform {

// Counts down on a dark screen instead of a video.
class LocalRewardedVideos : public RewardedVideos {
public:
    bool IsReady() const override { return !m_closed; }
    void Show(const std::string& surface, std::function<void(bool earned)> closed) override;
    void Closed(bool earned); // called by the screen

private:
    std::function<void(bool earned)> m_closed; // while one plays
};

class LocalVideoScreen : public engine::Component {
    COMPONENT(LocalVideoScreen, engine::Component)
public:
    engine::Ref<engine::Label> SecondsLeft;
    FIELDS(LocalVideoScreen, SecondsLeft)

    void Close(); // before the end: without a reward
    METHODS(LocalVideoScreen, Close)

    void Tick() override;

    LocalRewardedVideos* Videos = nullptr;

private:
    float m_secondsLeft = 10;
};

} // namespace platform
