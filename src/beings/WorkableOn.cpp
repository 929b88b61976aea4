#include "beings/WorkableOn.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/objects/DrawnObject.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(WorkableOn)

void WorkableOn::AddWorkProgress(float progress) {
    WorkProgress += progress;
    if (Done()) return;
    m_updatesSinceLastProgress = 0;
    if (!m_progressMeter)
        m_progressMeter = Get<DrawnObject>()->AttachProgressBar("NGUI_InWorld_ProgressMeter_Build", false, 0);
}

// The bar shows only while somebody works.
void WorkableOn::Tick() {
    ++m_updatesSinceLastProgress;
    if (!m_progressMeter) return;
    if (m_updatesSinceLastProgress > 2)
        m_progressMeter->DetachProgressBar();
    else
        m_progressMeter->SetProgress(PercentDone());
}

} // namespace game
