#pragma once

#include "engine/object/Component.h"
#include "platform/ads/RewardedVideos.h"

namespace engine {
class Label;
class Picture;
} // namespace engine

namespace platform {

// Plays the stand-in: a short film of the game's own.
class LocalRewardedVideos : public RewardedVideos {
public:
    bool IsReady() const override { return !m_closed; }
    void Show(const std::string& surface, std::function<void(bool earned)> closed) override;
    void Closed(bool earned); // called by the screen

private:
    std::function<void(bool earned)> m_closed; // while one plays
};

// A dragon brings the gift. The template draws the film; here is how long it takes.
class LocalVideoScreen : public engine::Component {
    COMPONENT(LocalVideoScreen, engine::Component)
public:
    engine::Ref<engine::Label> SecondsLeft;
    engine::Ref<engine::Picture> Ring; // empties
    FIELDS(LocalVideoScreen, SecondsLeft, Ring)

    void Close(); // before the end: without a reward
    METHODS(LocalVideoScreen, Close)

    void Tick() override;

    LocalRewardedVideos* Videos = nullptr;

private:
    static constexpr float k_seconds = 10; // as in the animation GiftFlight
    float m_secondsLeft = k_seconds;
};

} // namespace platform
