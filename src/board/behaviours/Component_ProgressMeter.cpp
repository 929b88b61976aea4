#include "board/behaviours/Component_ProgressMeter.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_ProgressMeter)

void Component_ProgressMeter::Init(engine::Object*, const std::string&, float, bool) {
    PENDING("progress bars over objects and tiles");
}
void Component_ProgressMeter::SetProgress(float share) {
    m_progress = share;
}
void Component_ProgressMeter::DetachProgressBar() {
    engine::Destroy(this);
}

} // namespace game
