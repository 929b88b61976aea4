/*
 * Passes the share of the screen that a panel covers on to the cameras. After each tick, an
 * animator whose _lerp has moved publishes the share through one static event; listeners subscribe
 * when created, unsubscribe when destroyed, and set their camera's viewport from it. Only the
 * animator created last publishes, so an older one goes unheard.
 */
#include "board/view/CameraViewportAnimator.h"

#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"

#include <cmath>

namespace game {

REGISTER_COMPONENT(CameraViewportAnimator)
REGISTER_COMPONENT(CameraViewportListener)

static engine::Ref<CameraViewportAnimator> s_activeInstance; // the latest one publishes
static engine::Event<float> s_updateViewport;

void CameraViewportAnimator::SetUpOnCreate() {
    if (s_activeInstance)
        engine::Log::Warning("CameraViewportAnimator was just hijacked! (from " + s_activeInstance->Name() +
                             ")");
    s_activeInstance = this;
}

// A panel 300 wide on a reference 1200 wide, half way in with _lerp at 0.5, covers 0.125.
float CameraViewportAnimator::CoveredShare() const {
    return _referenceTransform ? _uiWidth / _referenceTransform->SizeDelta().x * _lerp : 0;
}

void CameraViewportAnimator::AfterTick() {
    if (std::fabs(m_lastLerp - _lerp) <= 0.0001f) return;
    m_lastLerp = _lerp;
    if (s_activeInstance == this) s_updateViewport(CoveredShare());
}

void CameraViewportAnimator::ListenForUpdates(const Listener& listener) {
    // The event fires only on a change, so a late listener would keep an old viewport without this
    // first call.
    if (s_activeInstance) listener(s_activeInstance->CoveredShare());
    s_updateViewport += listener;
}
void CameraViewportAnimator::StopListeningForUpdates(const Listener& listener) {
    s_updateViewport -= listener;
}

void CameraViewportListener::SetUpOnCreate() {
    CameraViewportAnimator::ListenForUpdates({this, &CameraViewportListener::OnUpdateViewport});
}
void CameraViewportListener::OnDestroyed() {
    CameraViewportAnimator::StopListeningForUpdates({this, &CameraViewportListener::OnUpdateViewport});
}

void CameraViewportListener::OnUpdateViewport(float coveredShare) {
    if (_camera) _camera->viewport = {0, 0, _invertLerp ? 1 - coveredShare : coveredShare, 1};
}

} // namespace game
