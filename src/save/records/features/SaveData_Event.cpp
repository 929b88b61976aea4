#include "save/records/features/SaveData_Event.h"

#include "data/time/VGDate.h"
#include "engine/base/DateTime.h"

namespace game {

bool SaveData_Event::IsEventOver() const {
    return VGDate::ServerUtcNow() > engine::DateTime::FromUnixSeconds(m_timeOfEventEnd);
}

} // namespace game
