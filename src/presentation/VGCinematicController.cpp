#include "presentation/VGCinematicController.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/grid/Board.h"
#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"
#include "levels/map/WorldMapLocation.h"
#include "levels/map/WorldMapManager.h"
#include "presentation/CinematicsData.h"
#include "ui/GuiManager.h"
#include "ui/UIPanelManager.h"
#include "ui/UIUtils.h"

namespace game {

using engine::Tween;
using engine::Vec2;

REGISTER_COMPONENT(VGCinematicController)

// --- Starting ---

bool VGCinematicController::IsInCinematic() {
    return Exists() && Instance()->m_isPlaying;
}

static bool IsFingerOnBoard() {
    return Board::Exists() && InputManager::IsDown(KeyInputID::MainAction);
}

VGCinematicController* VGCinematicController::FindFree() {
    if (!Exists() || !CameraManager::Instance() || IsInCinematic() || Instance()->m_takeover ||
        IsFingerOnBoard())
        return nullptr;
    return Instance();
}

void VGCinematicController::Begin(float seconds, float zoom) {
    m_isPlaying = true;
    TakeFromThePlayer();
    SlideBars(0, 1);
    ZoomTo(CameraManager::Instance()->ZoomOnThisScreen(zoom), seconds);
}

bool VGCinematicController::TryStartCinematicZoom(float seconds, float zoom, Callback arrived) {
    VGCinematicController* cinematic = FindFree();
    if (!cinematic) return false;
    cinematic->Begin(seconds, zoom);
    if (arrived) Tween::Delay(cinematic->Owner(), seconds, std::move(arrived));
    return true;
}

bool VGCinematicController::TryStartCinematicToPosition(Vec2 place, float seconds, float zoom,
                                                        Callback arrived) {
    constexpr float k_speedForOneSecond = 0.075f;
    VGCinematicController* cinematic = FindFree();
    if (!cinematic) return false;
    cinematic->Begin(seconds, zoom);
    CameraManager::Instance()->SwoopTo(place, std::move(arrived),
                                       k_speedForOneSecond / std::max(seconds, 0.1f));
    return true;
}

bool VGCinematicController::TryStartCinematicToObject(const engine::Object* object, float seconds, float zoom,
                                                      Callback arrived) {
    return object && TryStartCinematicToPosition(object->Position().XY(), seconds, zoom, std::move(arrived));
}

static const engine::Object* FindTarget(const VGCinematicController& cinematic, const std::string& name) {
    for (const engine::Object* target : cinematic.CinematicTargets)
        if (target && target->Name() == name) return target;
    GuiManager::ErrorMessage("Cannot start cinematic to target: " + name + ", target not found");
    return nullptr;
}

bool VGCinematicController::TryStartCinematicWithTarget(const std::string& name, float seconds, float zoom,
                                                        Callback arrived) {
    return Exists() &&
           TryStartCinematicToObject(FindTarget(*Instance(), name), seconds, zoom, std::move(arrived));
}

// --- Those of the table ---

std::optional<Vec2> VGCinematicController::PlaceOf(const CinematicsData& data) {
    if (!data.TargetName.empty()) {
        const engine::Object* target = FindTarget(*Instance(), data.TargetName);
        return target ? std::optional(target->Position().XY()) : std::nullopt;
    }
    if (data.LevelId.empty()) return data.ScreenPosition;
    const WorldMapLocation* location =
        Game::InWorld() ? WorldMapManager::Instance()->GetLocationForLevelID(data.LevelId) : nullptr;
    if (location) return location->Owner()->Position().XY();
    GuiManager::ErrorMessage("Cannot have cinematic transition with level Id while not in world map");
    return std::nullopt;
}

bool VGCinematicController::TryStartCinematic(const CinematicsData& data, Callback onComplete) {
    VGCinematicController* cinematic = FindFree();
    if (!cinematic) return false;
    if (!data.screenTakeoverId.empty()) return cinematic->TakeOver(data);
    const std::optional<Vec2> place = PlaceOf(data);
    if (!place) return false;
    cinematic->m_onComplete = std::move(onComplete);
    return TryStartCinematicToPosition(*place, data.TransitionDuration, data.Zoom,
                                       [hold = data.CinematicDuration] {
                                           if (hold > 0) EndCinematic(hold, true);
                                       });
}

bool VGCinematicController::TakeOver(const CinematicsData& data) {
    m_takeover = engine::Template::Create(data.screenTakeoverId, Owner());
    if (!m_takeover) return false;
    if (data.screenTakeoverId == "TutorialMerge")
        VGAnalyticsHelper::SendEvent(
            "first_steps",
            {{"level", "Level_Start_1"}, {"tutorial_id", "first_merge"}, {"step_number", "1"}});
    m_takeover->SetSiblingIndex(0);
    UIUtils::SafeSetActive(ScreenTakeoverUI, true);
    TakeFromThePlayer();
    ZoomTo(CameraManager::Instance()->ZoomOnThisScreen(data.Zoom), data.TransitionDuration);
    return true;
}

void VGCinematicController::OnOKClicked() {
    Destroy(m_takeover);
    UIUtils::SafeSetActive(ScreenTakeoverUI, false);
    ReturnToThePlayer();
    ReturnToInitialZoom();
}

// --- Ending ---

void VGCinematicController::EndCinematic(float delay, bool returnToZoom) {
    if (!IsInCinematic() || std::exchange(Instance()->m_isEnding, true)) return;
    Instance()->m_untilEnd =
        Tween::Delay(Instance()->Owner(), delay, [returnToZoom] { Instance()->End(returnToZoom); });
}

// Whoever reaches for something on the board has seen enough.
void VGCinematicController::Tick() {
    if (!m_isPlaying || !IsFingerOnBoard() || (m_isEnding && !m_untilEnd.IsRunning())) return;
    m_isEnding = true;
    m_untilEnd.Stop();
    ReturnToThePlayer();
    End(true);
}

void VGCinematicController::End(bool returnToZoom) {
    SlideBars(1, 0).OnComplete([this, returnToZoom] {
        m_isPlaying = m_isEnding = false;
        ReturnToThePlayer();
        if (returnToZoom && Game::InLevelOrHome()) ReturnToInitialZoom();
        if (const Callback onComplete = std::exchange(m_onComplete, {})) onComplete();
    });
}

void VGCinematicController::TakeFromThePlayer() {
    InputManager::IsZoomDisabled = true;
    UIPanelManager::HideHUD();
}
void VGCinematicController::ReturnToThePlayer() {
    InputManager::IsZoomDisabled = false;
    UIPanelManager::ShowHUD(true);
}

// The place may change while one plays.
void VGCinematicController::OnDestroyed() {
    if (m_isPlaying || m_takeover) ReturnToThePlayer();
}

// --- Bars and zoom ---

Tween VGCinematicController::SlideBars(float from, float to) {
    return Tween::Value(Owner(), from, to, 0.3f, [this](float share) {
        TopBlackBar->SetAnchoredPosition({0, TopBlackBar->Height() * (1 - share)});
        BottomBlackBar->SetAnchoredPosition({0, BottomBlackBar->Height() * (share - 1)});
    });
}

void VGCinematicController::ZoomTo(float size, float seconds) {
    CameraManager* camera = CameraManager::Instance();
    m_formerZoom = size > 0 ? camera->Zoom() : 0;
    if (size < 1) return;
    camera->ZoomTo(size, seconds);
}
void VGCinematicController::ReturnToInitialZoom() {
    if (const float former = m_formerZoom; former > 0 && CameraManager::Instance()) ZoomTo(former, 1);
}

} // namespace game
