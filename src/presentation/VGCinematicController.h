#pragma once

#include "engine/object/Ref.h"
#include "game/Singleton.h"

namespace engine {
class RectTransform;
class Tween;
} // namespace engine

namespace game {

// Takes the camera from the player for a moment, to show something special: black bars slide in, and the
// display around the board goes.
class VGCinematicController : public Singleton<VGCinematicController> {
    COMPONENT(VGCinematicController, engine::Component)
public:
    engine::Ref<engine::RectTransform> TopBlackBar, BottomBlackBar;
    FIELDS(VGCinematicController, TopBlackBar, BottomBlackBar)

    static bool IsInCinematic();
    // The camera stays where it is, or goes on following. False when one plays already, and where there is no
    // controller. Who starts one must end it.
    static bool TryStartCinematicZoom(float seconds, float zoom);
    static void EndCinematic(float delay, bool returnToZoom);

    void OnDestroyed() override;

private:
    engine::Tween SlideBars(float from, float to); // 1: they show
    void End(bool returnToZoom);
    void ReturnToThePlayer();

    bool m_isPlaying = false;
    float m_formerZoom = 0;
};

} // namespace game
