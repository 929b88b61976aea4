// Where the player looks first on a board.
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "engine/draw/Screen.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "presentation/TomeTipManager.h"
#include "save/records/board/SaveData_Level.h"
#include "ui/UIPanelManager.h"
#include "ui/hud/HudFrame.h"

#include <algorithm>
#include <cmath>

namespace game {

static float ZoomOn4x3Screens(const LevelData& level) {
    return level.StartZoom4x3Override > 0 ? level.StartZoom4x3Override
                                          : level.StartCameraVars->z * LevelData::StartZoomMultiplierIf4x3;
}

static engine::Rect LivingLand(const Board& board) {
    if (board.LivingCells().empty()) return {};
    engine::Vec2 low = board.LivingCells().front()->Center(), high = low;
    for (const Cell* cell : board.LivingCells()) {
        if (cell->Fogged()) continue;
        const engine::Vec2 at = cell->Center();
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    constexpr float k_square = 1; // half of one lies beyond the middles at each end
    return {low.x - k_square / 2, low.y - k_square / 2, high.x - low.x + k_square, high.y - low.y + k_square};
}

static bool IsUpright() {
    return engine::Screen::Height() > engine::Screen::Width();
}

// What the interface covers at each side, in pixels. In the middle of the rest stands the land.
static engine::Padding MarginsAround(const engine::Rect& land, const CameraManager& camera) {
    engine::Padding margins = HudFrame::FreeField();
    if (!IsUpright() || !Game::InAwayLevel() || Game::InADragonHouseArea()) return margins;
    margins.top *= 3.2f; // the goals reach far down there
    // Little land stands right below them: in the middle of what is left it would show mostly sky.
    constexpr float k_around = 2;
    const float screen = float(engine::Screen::Height());
    const float needed = (land.height + k_around) / camera.ScreenSizeInWorldCoords().y * screen;
    margins.bottom = std::max(margins.bottom, screen - margins.top - needed);
    return margins;
}

// A narrow screen can't show all land, so it begins with the part where the player can do something. Levels
// begin at the left: the view glides there when even that part is too wide.
static void ShowLivingLand(const Board& board, CameraManager& camera, bool glides = false) {
    if (board.LivingCells().empty()) return;
    const engine::Rect land = LivingLand(board);
    const engine::Padding margins = MarginsAround(land, camera);
    const float hidden = std::max(land.width - camera.ScreenSizeInWorldCoords().x, 0.f);
    if (glides)
        camera.SwoopTo(land.Center() - engine::Vec2{hidden / 2, 0}, {}, 0.04f);
    else
        camera.CenterAt(land.Center());
    camera.SetCameraCenterOffset(int(margins.left), -int(margins.right), int(margins.bottom),
                                 -int(margins.top));
}

// So near that seeds are large enough for a finger, and only as much farther as shows all living land.
static void ComeCloser(const Board& board, CameraManager& camera) {
    constexpr float k_most = 1.5f, k_least = 1.2f;
    const float whole = camera.Zoom(), wanted = LivingLand(board).width;
    camera.SetZoom(
        std::clamp(whole * wanted / camera.ScreenSizeInWorldCoords().x, whole / k_most, whole / k_least));
}

// First the player sees what he has to wake.
static engine::Routine GlideFromGate(const Board& board, const LevelData& level, CameraManager& camera) {
    constexpr float k_lookAtGate = 1.5f;
    ComeCloser(board, camera);
    const auto find = [&board](const auto& isWanted) {
        const auto found = std::ranges::find_if(board.AllCells(), isWanted);
        return found == board.AllCells().end() ? nullptr : *found;
    };
    const Cell* gate = find([&](const Cell* cell) {
        return cell->Occupant() &&
               cell->Occupant()->Definition->PrefabName == level.LevelCompletion_PrefabName;
    });
    // Else clouds hide it, and this opens them.
    const Cell* keyhole = gate ? nullptr : find([](const Cell* cell) { return cell->IsLockedKeyhole(); });
    if (!gate && !keyhole) co_return ShowLivingLand(board, camera);
    camera.CenterAt((gate ? gate : keyhole)->Center());
    co_await engine::Seconds{k_lookAtGate};
    if (keyhole)
        co_await engine::Until{[] { return !TomeTipManager::AnyTutorialShowing(); }}; // it may be about that
    if (camera.State() == CameraStateID::Idle) ShowLivingLand(board, camera, true);
}

// Who left while the view was on its way over the clouds would come back to empty sky.
static bool SeesOpenLand(const Board& board, const CameraManager& camera) {
    const engine::Vec2 middle = camera.ScreenCenterWorldCoords(),
                       half = camera.ScreenSizeInWorldCoords() * 0.5f;
    return std::ranges::any_of(board.AllCells(), [&](const Cell* cell) {
        const engine::Vec2 way = cell->Center() - middle;
        return !cell->Fogged() && std::abs(way.x) < half.x && std::abs(way.y) < half.y;
    });
}

// As the table of levels has it. Upright screens find a view of their own.
static void LookAtStart(Board& board, const LevelData& level, CameraManager& camera) {
    const engine::Vec3& start = *level.StartCameraVars;
    const bool is4x3 = UIPanelManager::DeviceAspectRatio() == AspectRatio::Aspect4x3;
    camera.CenterAt(start.XY());
    camera.SetZoom(is4x3 ? ZoomOn4x3Screens(level) : start.z);
    if (!IsUpright()) return;
    camera.FitZoomToScreen();
    if (level.IsAHomeArea)
        ShowLivingLand(board, camera);
    else
        board.StartRoutine(GlideFromGate(board, level, camera));
}

// Where neither a save nor a table says it.
static void FindView(const Board& board, CameraManager& camera, bool isSetByMap) {
    camera.FitZoomToScreen();
    if (Game::InADragonHouseArea()) {
        constexpr float k_closer = 1.2f; // clouds hide all rooms but one
        camera.SetZoom(camera.Zoom() / k_closer);
        ShowLivingLand(board, camera);
    } else if (!isSetByMap)
        camera.CenterAt(board.Center());
}

void Board::SetCameraPositionIfNecessary() {
    CameraManager* camera = CameraManager::Instance();
    if (!camera) return;
    if (const SaveData_Level* saved = SaveData_Level::CurrentLoadedData.get()) {
        if (!camera->InitFromSaveData(saved->m_cameraData) || !SeesOpenLand(*this, *camera))
            ShowLivingLand(*this, *camera);
    } else if (m_ownerLevel->Data->StartCameraVars) {
        LookAtStart(*this, *m_ownerLevel->Data, *camera);
    } else {
        FindView(*this, *camera, m_cameraLocationFoundInMapFile);
    }
}

} // namespace game
