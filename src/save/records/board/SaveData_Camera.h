#pragma once

#include "engine/base/Fields.h"
#include "engine/base/Math.h"

namespace game {

struct SaveData_Camera {
    engine::Vec3 m_position;
    float m_orthographicSize = 0;

    FIELDS_NAMED(SaveData_Camera, (m_position, "0"), (m_orthographicSize, "1"))
};

} // namespace game
