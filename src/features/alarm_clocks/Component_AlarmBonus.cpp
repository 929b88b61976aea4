#include "features/alarm_clocks/Component_AlarmBonus.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "data/time/VGDate.h"
#include "engine/object/Register.h"
#include "features/alarm_clocks/VGAlarmClockManager.h"
#include "framework/logging/ErrorReporting.h"
#include "save/records/board/SaveData_DrawnObject.h"

namespace game {

REGISTER_COMPONENT(Component_AlarmBonus)
REGISTER_COMPONENT(Component_AlarmBonus_Merged)

static const bool s_alarmTap = CustomCalls::OnObject("CustomCall_OnTapAlarmBonus", [](DrawnObject*) {
    ErrorReporting::RecordException("Obsolete feature used", "CustomCall_OnTapAlarmBonus",
                                    {{"feature", "AlarmBonus"}});
});

float Component_AlarmBonus::GetTimeRemaining() const {
    const auto elapsed =
        double(VGDate::UtcNow().Ticks() - m_startingTime) / engine::TimeSpan::k_ticksPerSecond;
    return float(std::clamp(m_clock->timeout - elapsed, 0., double(m_clock->timeout)));
}

void Component_AlarmBonus::Tick() {
    auto& object = *Get<DrawnObject>();
    if (!object.IsInitialized() || !object.m_metaCell) return; // an icon, or it lies in a bubble
    if (!m_clock) {
        m_clock = VGAlarmClockManager::GetNextAlarmClock();
        if (!m_clock) return SetEnabled(false);
        m_startingTime = VGDate::UtcNow().Ticks();
        VGAlarmClockManager::SendAlarmFunnelEvent("get", *m_clock);
    }
    m_startingTime = std::min(m_startingTime, VGDate::UtcNow().Ticks()); // the clock was ahead then
    const float left = GetTimeRemaining();
    if (left <= 0) return object.DestroyDrawnObject(DeathReasonID::LifeTimedOut);
    if (!m_meter) m_meter = object.AttachProgressBar("NGUI_InWorld_ProgressMeter_AlarmBonus", true, -0.15f);
    if (!m_meter || std::exchange(m_shownSeconds, int(left)) == int(left)) return;
    m_meter->SetProgress(left / float(m_clock->timeout));
    m_meter->SetText(Timer::GetDisplayString(left, false));
}

void Component_AlarmBonus::SaveTo(SaveData_DrawnObject& saved) const {
    if (!m_clock) return;
    saved.m_alarmBonusId = m_clock->id;
    saved.m_alarmBonusStartingTime = m_startingTime;
}
void Component_AlarmBonus::RestoreFrom(const SaveData_DrawnObject& saved) {
    m_clock = VGAlarmClockManager::GetAlarmClockWithId(saved.m_alarmBonusId.value_or(""));
    m_startingTime = saved.m_alarmBonusStartingTime.value_or(0);
}

void Component_AlarmBonus_Merged::BeginOnFirstFrame() {
    const auto& object = *Get<DrawnObject>();
    const bool isNew = !object.LoadedFromSave || object.DroppedFromInstanceLoot;
    if (isNew && !object.IsIcon) VGAlarmClockManager::OnAlarmsMerge();
}

} // namespace game
