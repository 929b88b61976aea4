#pragma once

#include "engine/ui/SizeRule.h"

namespace game {

// Before a row and a column layout on one widget: its children stand side by side on a wide screen, one below
// the other on an upright one.
class SideOrBelow final : public engine::SizeRule {
    COMPONENT(SideOrBelow, SizeRule)
public:
    void Apply(engine::RectTransform& own) override;
    // The frame around asks for it first. One that is too narrow for a moment would leave its children so.
    const engine::SizedContent* Content() const override;
};

// The content of a scroll view, with a grid beside it: one row that runs sideways on wide screens, two
// columns that run down on upright ones.
class SidewaysOrDown final : public engine::SizeRule {
    COMPONENT(SidewaysOrDown, SizeRule)
public:
    void Apply(engine::RectTransform& own) override;
};

// A widget of one size on wide screens and of another on upright ones.
class ShapedSize final : public engine::SizeRule {
    COMPONENT(ShapedSize, SizeRule)
public:
    engine::Vec2 wide, upright;
    FIELDS(ShapedSize, wide, upright)

    void Apply(engine::RectTransform& own) override;
};

} // namespace game
