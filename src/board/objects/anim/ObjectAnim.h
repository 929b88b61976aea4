#pragma once

namespace game {

class DrawnObject;

// The named movements by which board objects show what happens to them.
class ObjectAnim {
public:
    static void PlayNewObjectAppear(DrawnObject& object);
    static void PlayDieFromTimeout(DrawnObject& object, float seconds);
    static void PlayHitBoundary(DrawnObject& object);

    static void ShakeCamera_VerticalImpact();
};

} // namespace game
