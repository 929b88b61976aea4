#pragma once

#include "engine/base/Event.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "ui/UIPanelType.h"

#include <functional>
#include <string>

namespace engine {
class Camera;
class Picture;
} // namespace engine

namespace game {

class ScreenBackdrop;
enum class GameStateID : int;

ENUM(AspectRatio, int, Undefined = 0, Aspect16x9, Aspect4x3)

// The panels of the screen, which parts of the heads-up display a place shows, and the cover behind which
// places change. One instance outlives the scenes; without it every operation does nothing.
class UIPanelManager : public engine::Component {
    COMPONENT(UIPanelManager, engine::Component)
public:
    ENUM_IN_CLASS(State, int, Uninitialized = 0, LoadingScene, InHomeCampLevel, InNormalLevel,
                  InChallengeLevel, InEventLevel, InDragonHouseLevel, InWorldMap, InFriendCamp,
                  InDragonMissions, ErrorScene)

    static bool Exists();
    static void CreateIfNotExists();

    static engine::Object* GetRootTransform(UIPanelType type);
    static std::function<engine::Object*()>& DensTipRoot(); // set by the dens: where tips over them go
    static engine::Camera* GetUiCamera();
    static engine::Vec3 PopupScale(); // of the panel with the popups
    static AspectRatio DeviceAspectRatio();

    static State CurrentState();

    // A change of place, in this order. The texts are terms, or stand as they are.
    static void ShowLoadTransition(const std::string& text);
    static void SetLoadProgress(float share, const std::string& text); // hidden at 0 without a text
    static void StartSceneTransition(const std::string& text);
    // Every frame, until it is true: the screen is covered and the new place's display is set up. Build the
    // place in that same frame.
    static bool UpdateSceneTransition(GameStateID state);
    static void HideLoadTransition();

    static void ShowHUD(bool show);
    static void HideHUD() { ShowHUD(false); }
    static engine::Event<>& HudShown();

    // The world stands still behind a popup.
    static void ShowFreezeFrame(bool show);
    engine::Ref<ScreenBackdrop> FreezeFrame;
    FIELDS(UIPanelManager, FreezeFrame)

    // Darkens everything behind the popup; null takes the darkness away.
    static void Darken(engine::Object* popup);

    void SetUpOnCreate() override;

private:
    void SetState(State state);
    static State StateOf(GameStateID state);
    void FadeDarkness(float alpha);

    State m_state = State::Uninitialized;
    engine::Ref<engine::Picture> m_darkness;
};

} // namespace game
