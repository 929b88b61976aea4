/*
 * Plain data: a position and an orthographic size, zero until set.
 */
#pragma once

#include "engine/base/Math.h"

namespace game {

struct SaveData_Camera {
    engine::Vec3 m_position;
    float m_orthographicSize = 0;
};

} // namespace game
