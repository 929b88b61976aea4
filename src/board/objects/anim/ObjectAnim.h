#pragma once

#include "engine/base/Math.h"

namespace engine {
class Object;
}

namespace game {

class DrawnObject;
class MetaCell;

// The named movements by which board objects show what happens to them. None changes where an object stands.
class ObjectAnim {
public:
    // Coming and going.
    static void PlayNewObjectAppear(DrawnObject& object, bool resetToRestingScaleFirst = true);
    static void PlayNewEnemyAppear(DrawnObject& object);
    static void PlayNewUIIconObjectAppear(engine::Object& icon);
    static void PlayGreenArrowAppear(DrawnObject& arrow);
    static void PlayDiscovered(DrawnObject& icon);
    static void PlaySpawnedSomething(DrawnObject& spawner);
    static void PlayDieFromTimeout(DrawnObject& object);
    static void PlayCellAppears(int cellX, int cellY);

    // A merge that would happen: partners lean towards its spot, the dragged object keeps still.
    static void PlayPotentialMatch(DrawnObject& partner, engine::Vec2 mergeSpot);
    static void StopPotentialMatch(DrawnObject& partner);
    static void PlayPotentialMatch_OnOwner(DrawnObject& owner);
    static void StopPotentialMatch_OnOwner(DrawnObject& owner);

    // The finger.
    static void PlayGrabbed(DrawnObject& object);
    static void PlayPushed(DrawnObject& pushed, const MetaCell& pushZone);
    static void StopPushed(DrawnObject& pushed);
    static void PlayHitBoundary(DrawnObject& object);
    static void PlayTapBehaviorJitter(DrawnObject& target);

    // Dragons and fights.
    static void PlayDropFromCarry(DrawnObject& object, engine::Vec2 destination);
    static void PlayDropFromCarry_ScaleUpOnly(DrawnObject& object);
    static void StopDropFromCarry(DrawnObject& object); // the finger caught it
    static void PlayObjectHitByProjectile(DrawnObject& target);
    static void PlayBeingFiredProjectile(DrawnObject& shooter, const DrawnObject& target);

    static void ShakeCamera_VerticalImpact();

    static void EaseBackToOriginalPosition(DrawnObject& object);
    static void EaseBackToOriginalScale(DrawnObject& object);
};

} // namespace game
