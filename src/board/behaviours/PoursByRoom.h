#pragma once

#include "engine/object/Component.h"

namespace game {

// The more room there is on the land, the higher the level of what a tap brings out of the thing. Its
// children show that in turn: the first what is one level higher, and so on. There is nothing better than the
// last.
class PoursByRoom final : public engine::Component {
    COMPONENT(PoursByRoom, engine::Component)

public:
    int TilesPerLevel = 8; // free ones
    FIELDS(PoursByRoom, TilesPerLevel)

    void BeginOnFirstFrame() override { Tick(); }
    void Tick() override;

private:
    int m_higher = -1; // levels
};

} // namespace game
