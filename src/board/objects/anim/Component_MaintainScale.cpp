/*
 * Multiplies a remembered scale by the camera's counteraction to the zoom. It starts from the
 * remembered scale each time, so the factors don't pile up; without a camera the scale stays as it
 * is.
 */
#include "board/objects/anim/Component_MaintainScale.h"

#include "board/view/CameraManager.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_MaintainScale)

void Component_MaintainScale::BeginOnFirstFrame() {
    m_originalScale = Owner()->LocalScale();
}
void Component_MaintainScale::AfterTick() {
    if (const CameraManager* camera = CameraManager::Instance())
        Owner()->SetLocalScale(m_originalScale * camera->ZoomCounteractionScale());
}

} // namespace game
