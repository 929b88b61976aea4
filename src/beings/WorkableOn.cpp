#include "beings/WorkableOn.h"

#include "board/objects/DrawnObject.h"
#include "engine/object/Register.h"
#include "save/records/board/SaveData_DrawnObject.h"

namespace game {

REGISTER_COMPONENT(WorkableOn)

void WorkableOn::AddWorkProgress(float progress) {
    WorkProgress += progress;
    if (!Done()) m_bar.Worked(*Get<DrawnObject>());
}

// The record has one number for what an object of its kind has gathered.
void WorkableOn::SaveTo(SaveData_DrawnObject& saved) const {
    saved.m_dynamicStrength = WorkProgress;
}
void WorkableOn::RestoreFrom(const SaveData_DrawnObject& saved) {
    WorkProgress = saved.m_dynamicStrength.value_or(0);
}

void WorkableOn::Tick() {
    m_bar.Update(PercentDone());
}

} // namespace game
