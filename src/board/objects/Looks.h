#pragma once

#include "engine/base/Math.h"
#include "engine/draw/SortingLayer.h"
#include "engine/object/Ref.h"

namespace engine {
class SpriteRenderer;
}

namespace game {

class DrawnObject;

// The picture of a board object, and the pose to which its animations return.
class Looks {
public:
    explicit Looks(DrawnObject& object) : m_object(object) {}

    void TakeFromTemplate();

    // --- The pose ---

    bool IsAtRest() const;
    void HoverInFront(); // of what stands on the land
    void Restore();
    void RestoreRotation();
    engine::Vec3 RestingRotation() const;
    bool ShrinkTo(float share); // of its own size. False: it had that size already
    engine::Vec3 restingScale, restingPlace;

    // --- The picture ---

    engine::SortingLayer Layer() const;
    void SetLayer(engine::SortingLayer layer);
    void RestoreLayer() { SetLayer(m_ownLayer); }
    engine::Ref<engine::SpriteRenderer> picture; // the first one, where it is made of parts
    float height = 0;                            // from its place to its top

private:
    void MakeTouchable() const;

    DrawnObject& m_object;
    engine::Vec3 m_ownScale, m_ownRotation;
    engine::SortingLayer m_ownLayer;
};

} // namespace game
