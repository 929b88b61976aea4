#pragma once

#include "beings/actions/BeingAction.h"
#include "engine/base/Math.h"

#include <optional>

namespace game {

// Thinks for a while, chooses a place and goes there without hurry.
class WanderAction : public BeingAction {
public:
    explicit WanderAction(Being& being) : m_being(being) {}
    WanderAction(Being& being, engine::Vec2 destination) : m_being(being), m_destination(destination) {}

    bool Step() override;
    MonsterStateID MonsterState() const override { return MonsterStateID::Wander; }
    bool IsOnTheWay() const { return m_destination.has_value(); }

private:
    Being& m_being;
    std::optional<engine::Vec2> m_destination;
};

} // namespace game
