#pragma once

#include "data/Timer.h"
#include "engine/object/Component.h"
#include "levels/FogGroupID.h"

#include <vector>

namespace game {

class DrawnObject;
class FogMap;
struct IntCoordinate2D;

// One area of fog. Opening, it clears a piece at a time, under which the board makes the land.
class Component_FogArea : public engine::Component {
    COMPONENT(Component_FogArea, engine::Component)

public:
    void Init(FogMap& map, FogGroupID group);
    void Add(DrawnObject& piece);
    void LockInFinalPosition();

    // Its sign shows only while the fog touches open land.
    void SetVisibilityBasedOnNeighbors();
    void Unfog();
    bool IsAnyPremiumType() const { return false; } // opens for gems
    bool HasAnyFog() const { return !m_fog.empty(); }

    void Tick() override;

private:
    static constexpr float k_fogHealDelay = 0.2f;

    bool TouchesLand() const;
    void UnfogATile();
    void Clear(DrawnObject& piece) const;
    DrawnObject* TakeFogAt(const IntCoordinate2D& square); // null when it has none there
    void DestroyFogArea();

    FogMap* m_map = nullptr;
    FogGroupID m_fogGroup = FogGroupID::NONE;
    std::vector<engine::Ref<DrawnObject>> m_fog; // in the order in which they clear
    Timer m_healDelayTimer{k_fogHealDelay};
    bool m_inCompletionPhase = false;
};

} // namespace game
