#include "save/records/features/SaveData_Event.h"

#include "data/time/ITimerService.h"
#include "engine/base/DateTime.h"
#include "game/VGServices.h"

namespace game {

bool SaveData_Event::IsEventOver() const {
    return VGServices::GetTimerService()->UtcNow() > engine::DateTime::FromUnixSeconds(m_timeOfEventEnd);
}

} // namespace game
