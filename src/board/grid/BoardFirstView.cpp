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

// A narrow screen can't show all land, so it begins with the part where the player can do something. Levels
// begin at the left: the view glides there when even that part is too wide.
static void ShowLivingLand(const Board& board, CameraManager& camera, bool glides = false) {
    if (board.LivingCells().empty()) return;
    engine::Padding free = HudFrame::FreeField();
    const engine::Rect land = LivingLand(board);
    const float screen = float(engine::Screen::Height());
    const bool isUpright = engine::Screen::Height() > engine::Screen::Width();
    if (isUpright && Game::InAwayLevel() && !Game::InADragonHouseArea()) {
        free.top *= 3.2f; // below the goals, which reach far down there
        // Little land stands there and not in the middle of what is left, which would show mostly sky.
        constexpr float k_around = 2;
        const float needed = (land.height + k_around) / camera.ScreenSizeInWorldCoords().y * screen;
        free.bottom = std::max(free.bottom, screen - free.top - needed);
    }
    const float hidden = std::max(land.width - camera.ScreenSizeInWorldCoords().x, 0.f);
    if (glides)
        camera.SwoopTo(land.Center() - engine::Vec2{hidden / 2, 0}, {}, 0.04f);
    else
        camera.CenterAt(land.Center());
    camera.SetCameraCenterOffset(int(free.left), -int(free.right), int(free.bottom), -int(free.top));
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

void Board::SetCameraPositionIfNecessary() {
    CameraManager* camera = CameraManager::Instance();
    if (!camera) return;
    if (const SaveData_Level* saved = SaveData_Level::CurrentLoadedData.get()) {
        if (!camera->InitFromSaveData(saved->m_cameraData) || !SeesOpenLand(*this, *camera))
            ShowLivingLand(*this, *camera);
    } else if (const auto& start = m_ownerLevel->Data->StartCameraVars) {
        camera->CenterAt(start->XY());
        camera->SetZoom(UIPanelManager::DeviceAspectRatio() == AspectRatio::Aspect4x3
                            ? ZoomOn4x3Screens(*m_ownerLevel->Data)
                            : start->z);
        if (engine::Screen::Height() <= engine::Screen::Width()) return;
        camera->FitZoomToScreen();
        if (m_ownerLevel->Data->IsAHomeArea)
            ShowLivingLand(*this, *camera);
        else
            StartRoutine(GlideFromGate(*this, *m_ownerLevel->Data, *camera));
    } else {
        camera->FitZoomToScreen();
        if (Game::InADragonHouseArea()) {
            constexpr float k_closer = 1.2f; // clouds hide all rooms but one
            camera->SetZoom(camera->Zoom() / k_closer);
            ShowLivingLand(*this, *camera);
        } else if (!m_cameraLocationFoundInMapFile)
            camera->CenterAt(Center());
    }
}

} // namespace game
