/*
 * Turns the camera to the gift, tries a short zoom and shakes, then a second later puts a text and
 * fireworks over it.
 */
#include "presentation/GiftCelebration.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "presentation/FloatingText.h"
#include "presentation/VGCinematicController.h"

namespace game {

void CelebrateGift(DrawnObject& gift) {
    if (CameraManager* camera = CameraManager::Instance()) camera->SetFollowTarget(&gift, true, false);
    if (VGCinematicController::TryStartCinematicZoom(1, 3.5f))
        VGCinematicController::EndCinematic(1.5f, true);
    ObjectAnim::ShakeCamera_VerticalImpact();
    // Held by a Ref, because the gift may be gone or dying when the second is over; then nothing
    // greets it.
    const auto greet = [gift = engine::Ref<DrawnObject>(&gift)] {
        if (!gift || gift->IsDying()) return;
        FloatingText::CreateCelebrationText(gift->DrawnCenter());
        Globals::PlayFireworks(2);
    };
    Globals::WaitThenDo(1, greet, true);
}

} // namespace game
