#pragma once

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/SizeRule.h"

namespace game {

// Makes its widget a part of the screen's size, or a multiple.
class ApplyScreenSize : public engine::SizeRule {
    COMPONENT(ApplyScreenSize, engine::SizeRule)
public:
    engine::Vec2 Scale{1, 1};
    FIELDS(ApplyScreenSize, Scale)

    void Apply(engine::RectTransform& own) override;
};

// What notches and rounded corners take from the canvas, for lists that mind it themselves.
class Component_UGUI_CanvasSafeArea : public engine::CanvasPart {
    COMPONENT(Component_UGUI_CanvasSafeArea, engine::CanvasPart)
public:
    engine::Padding SafeAreaPadding() const;
};

} // namespace game
