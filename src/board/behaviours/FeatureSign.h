#pragma once

namespace game {

class Component_ProgressMeter;
class DrawnObject;

// A bar over an object that stands for a feature. While that is locked, it shows how much of the dragon power
// is there; then it is the given one, which is returned. Call it again and again.
Component_ProgressMeter* ShowFeatureSign(DrawnObject& object, bool isLocked, int dragonPower,
                                         const char* openBar, float height);

} // namespace game
