#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <string>

namespace engine {
class Object;
}

namespace game {

class DrawnObject;

ENUM(InfoTextColorID, int, Blue = 0, Green, Red)

// Short texts that pop up over the board, rise and go.
class FloatingText {
public:
    struct Motion {
        float rise = 0.5f; // in two seconds
        float drift = 0;   // at most so far to one side
        float tilt = 0;    // at most so many degrees
        float growTo = 1;  // scale
        float lifetime = 2;
    };
    // Its bottom sits on the position. Null, and a report, without such a template.
    static engine::Object* Create(const std::string& text, const std::string& prefab, engine::Vec3 position,
                                  const Motion& motion);

    static engine::Vec3 PlaceOver(const DrawnObject& object); // above what shows of it

    // How long a chain of merges was.
    static void CreateChainText(const std::string& term, int chainCount, engine::Vec3 position);
    static void CreateCelebrationText(engine::Vec3 position);
    static void CreateInfoText(const std::string& text, InfoTextColorID color, const DrawnObject& showOver);
    static void CreateObjectMatchedPointsText(int points, const DrawnObject& showOver);
    static void CreateDeathHealedPointsText(int points, engine::Vec3 position);
    static void CreateGainText(int amount, engine::Vec3 position, const std::string& prefab);
};

} // namespace game
