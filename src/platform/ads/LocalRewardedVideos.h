#pragma once

#include "engine/object/Component.h"
#include "platform/ads/RewardedVideos.h"

namespace engine {
class Label;
class Object;
class Picture;
} // namespace engine

namespace platform {

// Plays the stand-in: a countdown.
class LocalRewardedVideos : public RewardedVideos {
public:
    bool IsReady() const override { return !m_closed; }
    void Show(const std::string& surface, std::function<void(bool earned)> closed) override;
    void Closed(bool earned); // called by the screen

private:
    std::function<void(bool earned)> m_closed; // while one plays
};

// Counts down on a dark screen instead of a video.
class LocalVideoScreen : public engine::Component {
    COMPONENT(LocalVideoScreen, engine::Component)
public:
    engine::Ref<engine::Label> SecondsLeft;
    engine::Ref<engine::Picture> Ring; // empties
    engine::Ref<engine::Object> Gift;  // for a moment, once it is earned
    FIELDS(LocalVideoScreen, SecondsLeft, Ring, Gift)

    void Close(); // before the end: without a reward
    METHODS(LocalVideoScreen, Close)

    void Tick() override;

    LocalRewardedVideos* Videos = nullptr;

private:
    static constexpr float k_seconds = 10;
    float m_secondsLeft = k_seconds;
};

} // namespace platform
