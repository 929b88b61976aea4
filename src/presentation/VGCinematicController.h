#pragma once

#include "engine/anim/Tween.h"
#include "engine/object/Ref.h"
#include "framework/infra/Singleton.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class RectTransform;
} // namespace engine

namespace game {

struct CinematicsData;

// Takes the camera from the player for a moment, to show something special: black bars slide in, and the
// display around the board goes. Or something covers the whole screen until he has understood.
class VGCinematicController : public Singleton<VGCinematicController> {
    COMPONENT(VGCinematicController, engine::Component)
public:
    engine::Ref<engine::RectTransform> TopBlackBar, BottomBlackBar;
    std::vector<engine::Ref<engine::Object>> CinematicTargets; // that can be named
    engine::Ref<engine::Object> ScreenTakeoverUI;              // with the button that ends a takeover
    FIELDS(VGCinematicController, TopBlackBar, BottomBlackBar, CinematicTargets, ScreenTakeoverUI)

    static bool IsInCinematic();

    // Each is false, and changes nothing, while one plays already, while a finger is on the board, and where
    // there is no controller. Who starts one must end it; a press on the board also does. A zoom of 0 leaves
    // that as it is.
    using Callback = std::function<void()>;
    static bool TryStartCinematicZoom(float seconds, float zoom, Callback arrived = {}); // the camera stays
    static bool TryStartCinematicToPosition(engine::Vec2 place, float seconds, float zoom,
                                            Callback arrived = {});
    static bool TryStartCinematicToObject(const engine::Object* object, float seconds, float zoom,
                                          Callback arrived = {});
    static bool TryStartCinematicWithTarget(const std::string& name, float seconds, float zoom,
                                            Callback arrived = {});
    // One from the table ends by itself when it has a duration.
    static bool TryStartCinematic(const CinematicsData& data, Callback onComplete = {});
    static void EndCinematic(float delay, bool returnToZoom);

    void OnOKClicked(); // ends a takeover
    METHODS(VGCinematicController, OnOKClicked)

    void Tick() override;
    void OnDestroyed() override;

private:
    static VGCinematicController* FindFree();
    static std::optional<engine::Vec2> PlaceOf(const CinematicsData& data);
    void Begin(float seconds, float zoom);
    bool TakeOver(const CinematicsData& data);
    engine::Tween SlideBars(float from, float to); // 1: they show
    void End(bool returnToZoom);
    void TakeFromThePlayer();
    void ReturnToThePlayer();
    void ZoomTo(float size, float seconds);
    void ReturnToInitialZoom();

    bool m_isPlaying = false, m_isEnding = false;
    engine::Tween m_untilEnd;
    float m_formerZoom = 0; // 0: it didn't change
    Callback m_onComplete;
    engine::Ref<engine::Object> m_takeover;
};

} // namespace game
