#pragma once

#include "engine/anim/Tween.h"
#include "engine/ui/SizeRule.h"

namespace game {

// Where a group of the screen stands: one place on wide screens, another on upright ones. It can slide out
// over the nearest edge.
class HudPlace final : public engine::SizeRule {
    COMPONENT(HudPlace, SizeRule)
public:
    engine::Vec2 wide, upright;
    engine::Vec2 wayOut;  // to where nobody sees it
    float freeHeight = 0; // kept below or above a column, which else shrinks a little; 0: any height
    FIELDS(HudPlace, wide, upright, wayOut, freeHeight)

    void Slide(bool out);
    void Arrive(float delay); // slides in from outside

    void Apply(engine::RectTransform& own) override;

private:
    engine::Tween SlideTo(float out, float seconds);

    float m_out = 0; // the share of its way out
};

// In the lowest row: in the middle, unless the groups at its sides need that room. On upright screens it has
// the row above them for itself.
class HudBetween final : public engine::SizeRule {
    COMPONENT(HudBetween, SizeRule)
public:
    float wide = 0, upright = 0; // its width, if there is room
    FIELDS(HudBetween, wide, upright)

    void Apply(engine::RectTransform& own) override;
};

} // namespace game
