/*
 * Attaches a progress bar when work is reported and takes it away when the reports stop. Worked
 * resets a frame counter that Update raises, so both are needed in each frame of work.
 */
#include "board/behaviours/WorkBar.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/Component_ProgressMeterRider.h"
#include "board/objects/DrawnObject.h"
#include "engine/object/Object.h"

namespace game {

void WorkBar::Worked(DrawnObject& object) {
    m_framesSinceWork = 0;
    if (m_meter) return;
    m_meter = object.AttachProgressBar("NGUI_InWorld_ProgressMeter_Build", false, 0);
    if (!m_meter) return;
    m_meter->ShrinkFromAfar();
    const engine::Object* bar = m_meter->ProgressBar();
    // Offered only when the bar is made, so speedUp must be set before the first Worked call.
    if (auto* rider = bar && speedUp ? bar->Get<Component_ProgressMeterRider>() : nullptr)
        rider->OfferSpeedUp(speedUp);
}

void WorkBar::Update(float shareDone) {
    if (!m_meter) return;
    // Two updates without work are tolerated; the third in a row removes the bar.
    if (++m_framesSinceWork > 2)
        Remove();
    else
        m_meter->SetProgress(shareDone);
}

void WorkBar::Remove() {
    if (m_meter) m_meter->DetachProgressBar();
}

} // namespace game
