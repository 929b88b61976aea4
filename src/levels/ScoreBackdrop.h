#pragma once

#include "engine/object/Component.h"

namespace game {

// The ground behind a level's score: fainter where the score isn't all that counts.
class ScoreBackdrop : public engine::Component {
    COMPONENT(ScoreBackdrop, engine::Component)
public:
    float eventLevelAlpha = 0.6784314f, normalAlpha = 0.18039216f;
    FIELDS(ScoreBackdrop, eventLevelAlpha, normalAlpha)

    void Tick() override;
};

} // namespace game
