#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"

#include <optional>
#include <string>

namespace engine {
class SpriteRenderer;
}

namespace game {

class DrawnObject;

// The stone bowl beside the camp, over which the next gift floats. Its flame grows with the streak.
class DailyStreakPlinth : public engine::Component {
    COMPONENT(DailyStreakPlinth, engine::Component)
public:
    std::string lockedSprite, unlockedSprite;
    engine::Ref<engine::Object> FlameAnchor, Rays, ClaimSign; // the last two while a gift waits
    engine::Ref<engine::SpriteRenderer> RewardItem;
    float RewardSize = 0.8f; // the gift fits a square of this size
    FIELDS(DailyStreakPlinth, lockedSprite, unlockedSprite, FlameAnchor, Rays, ClaimSign, RewardItem,
           RewardSize)

    static DrawnObject* CreatePlinth(const char* kind); // where this one and the daily chest's stand
    static void Place(); // in the camp, if the streak is on; one that stands there already stays
    static std::optional<engine::Vec2> GiftPlace();
    static void ShowInView();
    static void ShowOnceIdle(); // the player
    static void PlayGiftBurst();

    void BeginOnFirstFrame() override;

private:
    engine::Routine ShowState();
    void Render();
    void RenderReward(const std::string& kind);
    void RenderFlame(const std::string& flame);
    void RenderMeter(bool isWaitingForPower);
    DrawnObject& Object() const;

    std::string m_reward, m_flame;
    engine::Ref<engine::Object> m_flameObject;
};

} // namespace game
