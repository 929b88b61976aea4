#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class SpriteRenderer;
}

namespace game {

class FlyByShopOrbOffer;
class FlyByShopSetOffer;

// A bubble or balloon that the wind carries over the camp, with an offer inside.
class Component_FlyByShopOrb : public engine::Component {
    COMPONENT(Component_FlyByShopOrb, engine::Component)
public:
    std::vector<engine::Ref<engine::SpriteRenderer>> Things;
    FIELDS(Component_FlyByShopOrb, Things)

    // Without a place it begins beyond the left edge of the screen.
    void Init(FlyByShopOrbOffer& offer, const std::vector<std::string>& things,
              const std::optional<engine::Vec2>& place);
    void Tick() override;

private:
    FlyByShopOrbOffer* m_offer = nullptr;
    double m_destroyAtTime = 0;
};

// A parachute: it comes down or, as an experiment says, from the side, hovers over its place, and floats
// away.
class Component_FlyByShopSetOffer : public engine::Component {
    COMPONENT(Component_FlyByShopSetOffer, engine::Component)
public:
    engine::Ref<engine::SpriteRenderer> Thing;
    FIELDS(Component_FlyByShopSetOffer, Thing)

    void Init(FlyByShopSetOffer& offer, bool fliesIn);
    void FloatOffscreenAndCleanup();
    void Tick() override;

private:
    enum class FlyingState { FlyingIn, Hovering, FlyingOut };

    engine::Vec2 Beginning() const;
    void Fly(float way);

    FlyByShopSetOffer* m_offer = nullptr;
    FlyingState m_flyingState = FlyingState::FlyingIn;
    bool m_comesFromTheSide = false;
    engine::Vec2 m_target;
    double m_destroyAtTime = 0;
};

} // namespace game
