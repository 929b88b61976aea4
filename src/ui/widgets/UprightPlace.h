#pragma once

#include "engine/ui/Anchors.h"
#include "engine/ui/SizeRule.h"

#include <optional>

namespace game {

// Where its widget stands, and how large it is, on upright screens. On wide ones it is where the template
// puts it.
class UprightPlace final : public engine::SizeRule {
    COMPONENT(UprightPlace, SizeRule)
public:
    engine::Anchors anchors;
    engine::Vec2 position, size{100, 100};
    float scale = 1;
    FIELDS(UprightPlace, anchors, position, size, scale)

    void Apply(engine::RectTransform& own) override;

private:
    struct Place {
        engine::Anchors anchors;
        engine::Vec2 position, size;
        float scale;
    };
    static void Put(engine::RectTransform& own, const Place& place);

    std::optional<Place> m_wide; // while it isn't there
};

} // namespace game
