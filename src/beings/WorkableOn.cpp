#include "beings/WorkableOn.h"

#include "board/objects/DrawnObject.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(WorkableOn)

void WorkableOn::AddWorkProgress(float progress) {
    WorkProgress += progress;
    if (!Done()) m_bar.Worked(*Get<DrawnObject>());
}

void WorkableOn::Tick() {
    m_bar.Update(PercentDone());
}

} // namespace game
