#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <string>

namespace game {

// A row of the table of cinematics: where the camera goes, and for how long.
struct CinematicsData {
    ENUM_IN_CLASS(Timing, int, Before = 0, After)

    std::string ID;
    std::string screenTakeoverId; // a template that covers the screen; the camera stays then
    Timing CinematicsTiming = Timing::Before;
    engine::Vec2 ScreenPosition; // in the world
    float Zoom = 0;              // 0: as it is
    // Instead of the position: a thing of the scene, a place on the world map.
    std::string TargetName, LevelId;
    float TransitionDuration = 0, CinematicDuration = 0; // seconds; without the second somebody must end it
    std::string CustomAnimationId;

    static void LoadData();
    static const CinematicsData* FindForPlace(const std::string& levelId); // on the world map
};

} // namespace game
