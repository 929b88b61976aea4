#include "presentation/VGCinematicController.h"

#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "ui/UIPanelManager.h"

namespace game {

using engine::Ease;
using engine::Tween;

REGISTER_COMPONENT(VGCinematicController)

static void ZoomTo(CameraManager& camera, float size, float seconds) {
    Tween::Value(camera.Owner(), camera.Zoom(), size, seconds,
                 [&camera](float zoom) { camera.SetZoom(zoom); })
        .Named("CinematicZoom")
        .With(Ease::InOutQuad);
}

bool VGCinematicController::IsInCinematic() {
    return Exists() && Instance()->m_isPlaying;
}

bool VGCinematicController::TryStartCinematicZoom(float seconds, float zoom) {
    CameraManager* camera = CameraManager::Instance();
    if (!Exists() || !camera || IsInCinematic()) return false;
    VGCinematicController& cinematic = *Instance();
    cinematic.m_isPlaying = true;
    cinematic.m_formerZoom = camera->Zoom();
    InputManager::IsZoomDisabled = true;
    UIPanelManager::HideHUD();
    cinematic.SlideBars(0, 1);
    ZoomTo(*camera, zoom, seconds);
    return true;
}

void VGCinematicController::EndCinematic(float delay, bool returnToZoom) {
    if (!IsInCinematic()) return;
    Tween::Delay(Instance()->Owner(), delay, [returnToZoom] { Instance()->End(returnToZoom); });
}

void VGCinematicController::End(bool returnToZoom) {
    SlideBars(1, 0).OnComplete([this, returnToZoom] {
        ReturnToThePlayer();
        CameraManager* camera = CameraManager::Instance();
        if (returnToZoom && camera) ZoomTo(*camera, m_formerZoom, 1);
    });
}

void VGCinematicController::ReturnToThePlayer() {
    m_isPlaying = false;
    InputManager::IsZoomDisabled = false;
    UIPanelManager::ShowHUD(true);
}

Tween VGCinematicController::SlideBars(float from, float to) {
    return Tween::Value(Owner(), from, to, 0.3f, [this](float share) {
        TopBlackBar->SetAnchoredPosition({0, TopBlackBar->Height() * (1 - share)});
        BottomBlackBar->SetAnchoredPosition({0, BottomBlackBar->Height() * (share - 1)});
    });
}

// The place may change while one plays.
void VGCinematicController::OnDestroyed() {
    if (m_isPlaying) ReturnToThePlayer();
}

} // namespace game
