// Where the player looks first on a board.
#include "board/grid/BoardFirstView.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/TiledTile.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "engine/draw/Screen.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/MapData.h"
#include "levels/fog/FogMap.h"
#include "save/records/board/SaveData_Level.h"
#include "ui/UIPanelManager.h"
#include "ui/hud/HudFrame.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {

// The table's zoom for these screens, made one for wide screens.
static float ZoomOf4x3Screens(const LevelData& level) {
    constexpr float k_wideBy4x3 = (16.f / 9) / (4.f / 3);
    const float zoom = level.StartZoom4x3Override > 0
                           ? level.StartZoom4x3Override
                           : level.StartCameraVars->z * LevelData::StartZoomMultiplierIf4x3;
    return zoom / k_wideBy4x3;
}

// What lies around these squares, of which there is one at least.
static engine::Rect LandOf(const Board::Cells& cells) {
    const auto [left, right] =
        std::ranges::minmax(cells, {}, [](const Cell* cell) { return cell->Center().x; });
    const auto [bottom, top] =
        std::ranges::minmax(cells, {}, [](const Cell* cell) { return cell->Center().y; });
    constexpr float k_square = 1; // half of one lies beyond the middles at each end
    const engine::Vec2 low{left->Center().x - k_square / 2, bottom->Center().y - k_square / 2};
    return {low.x, low.y, right->Center().x + k_square / 2 - low.x, top->Center().y + k_square / 2 - low.y};
}

static Board::Cells OpenCells(const Board& board) {
    Board::Cells open = board.AllCells();
    std::erase_if(open, [](const Cell* cell) { return cell->Fogged(); });
    return open;
}
// With the outermost corners of its squares.
static engine::Rect OpenLand(const Board& board, const CameraManager& camera) {
    constexpr float k_corner = 0.4f;
    const Board::Cells open = OpenCells(board);
    if (open.empty()) return {camera.X(), camera.Y(), 0, 0};
    const engine::Rect land = LandOf(open);
    return {land.x - k_corner, land.y, land.width + 2 * k_corner, land.height};
}

float ZoomForOpenLand(const Board& board, const CameraManager& camera) {
    const engine::Rect land = OpenLand(board, camera);
    const float free = 1 - HudFrame::FreeField().Height() / float(engine::Screen::Height());
    return std::max(land.width / engine::Screen::Aspect(), land.height / free) / 2;
}

engine::Vec2 ViewOverOpenLand(const Board& board, const CameraManager& camera, engine::Vec2 view) {
    const engine::Rect land = OpenLand(board, camera);
    const engine::Vec2 half = camera.ScreenSizeInWorldCoords() * 0.5f;
    const engine::Padding covered = HudFrame::FreeField();
    const auto between = [](float place, float one, float other) {
        return std::clamp(place, std::min(one, other), std::max(one, other));
    };
    return {between(view.x, land.x + half.x, land.Right() - half.x),
            between(view.y, land.y + half.y - camera.ScreenLengthToWorldLength(covered.bottom),
                    land.Top() - half.y + camera.ScreenLengthToWorldLength(covered.top))};
}

void ShowOpenLand(const Board& board, CameraManager& camera, engine::Vec2 view) {
    camera.SetZoom(std::max(camera.Zoom(), ZoomForOpenLand(board, camera)));
    camera.CenterAt(ViewOverOpenLand(board, camera, view));
}

static bool IsUpright() {
    return engine::Screen::Height() > engine::Screen::Width();
}

static bool HoldsGate(const Cell* cell) {
    return cell->Occupant() &&
           cell->Occupant()->Definition->PrefabName == Game::CurrentLevel()->Data->LevelCompletion_PrefabName;
}

// The middles of its squares, also of those that clouds hide.
static std::vector<engine::Vec2> AllLand(const Board& board) {
    std::vector<engine::Vec2> squares;
    for (int x = 0; x < board.WidthInCells(); ++x)
        for (int y = 0; y < board.HeightInCells(); ++y)
            if (board.GetCell(x, y) || (board.Fog() && board.Fog()->FoggedAt(x, y)))
                squares.push_back(Board::MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f));
    return squares;
}
// The tops of gates that clouds still hide.
static std::vector<float> TopsOfHiddenGates(const Board& board) {
    constexpr float k_heightOfGate = 2;
    std::vector<float> tops;
    const std::string& gate = Game::CurrentLevel()->Data->LevelCompletion_PrefabName;
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(gate);
    for (int x = 0; kind && x < board.WidthInCells(); ++x)
        for (int y = 0; y < board.HeightInCells(); ++y) {
            const TiledTile* tile = board.Map().GetTile(MapTileLayerID::Entities, x, y);
            if (!tile || tile->PrefabName(Game::CurrentLevel()->ID) != gate || !board.Fog() ||
                !board.Fog()->FoggedAt(x, y))
                continue;
            const engine::Vec2 foot = Board::MapGridToWorld(float(x) + float(kind->WidthInTiles) / 2,
                                                            float(y) + float(kind->HeightInTiles) / 2);
            tops.push_back(foot.y + k_heightOfGate);
        }
    return tops;
}

float RoomAboveLand(const Board& board, const CameraManager& camera) {
    constexpr float k_heightOfThings = 0.8f;
    const float top = camera.Y() + camera.ScreenSizeInWorldCoords().y / 2,
                free = top - camera.ScreenLengthToWorldLength(HudFrame::FreeField().top);
    float room = std::numeric_limits<float>::max();
    for (const engine::Vec2 square : AllLand(board)) room = std::min(room, top - square.y - k_heightOfThings);
    for (const float gate : TopsOfHiddenGates(board)) room = std::min(room, top - gate);
    for (const Cell* cell : board.AllCells())
        if (HoldsGate(cell))
            room = std::min(room, free - cell->Occupant()->DrawnBounds().max.y);
        else if (cell->IsLockedKeyhole())
            room = std::min(room, free - cell->Center().y - k_heightOfThings);
    return room;
}

// The goals of a level hang at the right, far down on upright screens. So much higher the view must be to
// show what would lie behind them, now or when the player moves the land sideways: gates and keyholes in any
// case, other land as far as there is room below.
static float HiddenByGoals(const Board& board, const CameraManager& camera, engine::Vec2 view, float room) {
    if (!IsUpright() || !Game::InAwayLevel() || Game::InADragonHouseArea()) return 0;
    constexpr float k_deep = 3.2f, k_wide = 1.3f; // times what is covered everywhere
    constexpr float k_belowThings = 0.8f;         // or the guide would hide the lowest
    const engine::Padding covered = HudFrame::FreeField();
    const float deep = camera.ScreenLengthToWorldLength(covered.top * k_deep),
                wide = camera.ScreenLengthToWorldLength(covered.right * k_wide);
    const engine::Vec2 corner = view + camera.ScreenSizeInWorldCoords() * 0.5f;
    const auto hidden = [&](engine::Vec2 place) {
        const engine::Vec2 way = corner - place;
        return way.x < wide ? std::max(deep - way.y, 0.f) : 0;
    };
    float most = 0;
    for (const engine::Vec2 square : AllLand(board)) most = std::max(most, hidden(square));
    most = std::min(most, std::max(room - k_belowThings, 0.f));
    for (const Cell* cell : board.AllCells())
        if (HoldsGate(cell) || cell->IsLockedKeyhole())
            most = std::max(most,
                            hidden(HoldsGate(cell) ? cell->Occupant()->DrawnCenter().XY() : cell->Center()));
    return most;
}

// There the island stands in the middle of what the interface leaves free, as far as that shows all living
// land.
static float HeightOfView(const Board& board, const CameraManager& camera, float x) {
    const engine::Vec2 screen = camera.ScreenSizeInWorldCoords();
    Board::Cells seen = board.AllCells();
    std::erase_if(seen, [&](const Cell* cell) { return std::abs(cell->Center().x - x) > screen.x / 2; });
    const engine::Padding covered = HudFrame::FreeField();
    const float higher = camera.ScreenLengthToWorldLength(covered.top - covered.bottom) / 2;
    const float height = screen.y - camera.ScreenLengthToWorldLength(covered.Height());
    const engine::Rect living = LandOf(board.LivingCells()), island = seen.empty() ? living : LandOf(seen);
    const float middle = island.Center().y + higher;
    const float hidden = HiddenByGoals(board, camera, {x, middle}, (height - island.height) / 2);

    const float most = std::max(height - living.height, 0.f) / 2;
    return std::clamp(middle + hidden, living.Center().y + higher - most, living.Center().y + higher + most);
}

// Between two islands may lie more sky than the screen shows. Then the view goes to the nearer shore.
static engine::Vec2 OverLivingLand(const Board& board, const CameraManager& camera, engine::Vec2 view) {
    const Cell* shore = *std::ranges::min_element(
        board.LivingCells(), {}, [&](const Cell* cell) { return engine::Distance(cell->Center(), view); });
    const engine::Vec2 way = shore->Center() - view, half = camera.ScreenSizeInWorldCoords() * 0.5f;
    return std::abs(way.x) > half.x || std::abs(way.y) > half.y ? shore->Center() : view;
}

// A narrow screen can't show all land, so it begins with the part where the player can do something. Levels
// begin at the left: the view glides there when even that part is too wide.
static void ShowLivingLand(const Board& board, CameraManager& camera, bool glides = false) {
    if (board.LivingCells().empty()) return;
    const engine::Rect living = LandOf(board.LivingCells());
    const float hidden = std::max(living.width - camera.ScreenSizeInWorldCoords().x, 0.f);
    const float x = living.Center().x - (glides ? hidden / 2 : 0);
    const engine::Vec2 view = OverLivingLand(board, camera, {x, HeightOfView(board, camera, x)});
    if (glides)
        camera.SwoopTo(view, {}, 0.04f);
    else
        camera.CenterAt(view);
}

// So near that seeds are large enough for a finger, and only as much farther as shows all living land.
static void ComeCloser(const Board& board, CameraManager& camera) {
    constexpr float k_most = 1.5f, k_least = 1.2f;
    const float whole = camera.Zoom(), wanted = LandOf(board.LivingCells()).width;
    camera.SetZoom(
        std::clamp(whole * wanted / camera.ScreenSizeInWorldCoords().x, whole / k_most, whole / k_least));
}

// First the player sees what he has to wake.
static engine::Routine GlideFromGate(const Board& board, CameraManager& camera) {
    constexpr float k_lookAtGate = 1.5f;
    ComeCloser(board, camera);
    const auto find = [&board](const auto& isWanted) {
        const auto found = std::ranges::find_if(board.AllCells(), isWanted);
        return found == board.AllCells().end() ? nullptr : *found;
    };
    const Cell* gate = find(HoldsGate);
    // Else clouds hide it, and this opens them.
    const Cell* keyhole = gate ? nullptr : find([](const Cell* cell) { return cell->IsLockedKeyhole(); });
    if (!gate && !keyhole) co_return ShowLivingLand(board, camera);
    camera.CenterAt((gate ? gate : keyhole)->Center());
    co_await engine::Seconds{k_lookAtGate};
    if (camera.State() == CameraStateID::Idle) ShowLivingLand(board, camera, true);
}

// As long as all land fits between the buttons at the sides, none of it lies under them.
static float BesideButtons(const Board& board, const CameraManager& camera, float x) {
    const engine::Rect land = OpenLand(board, camera);
    const engine::Padding covered = HudFrame::FreeField();
    const float half = camera.ScreenSizeInWorldCoords().x / 2;
    const float least = land.Right() - half + camera.ScreenLengthToWorldLength(covered.right);
    const float most = land.x + half - camera.ScreenLengthToWorldLength(covered.left);
    return least <= most ? std::clamp(x, least, most) : x;
}

// Who left at the edge of his land, or on the way over clouds, would come back to little but sky. So the view
// moves on until there is as much land on each side. One with enough land stays. False: none is near.
static bool MoveOverLandNearby(const Board& board, CameraManager& camera) {
    constexpr int k_steps = 20;
    constexpr float k_enough = 0.5f, k_arrived = 0.1f;
    const engine::Padding covered = HudFrame::FreeField();
    const engine::Vec2 screen = camera.ScreenSizeInWorldCoords(),
                       half{(screen.x - camera.ScreenLengthToWorldLength(covered.Width())) / 2,
                            (screen.y - camera.ScreenLengthToWorldLength(covered.Height())) / 2},
                       higher{0, camera.ScreenLengthToWorldLength(covered.top - covered.bottom) / 2};
    const Board::Cells open = OpenCells(board);
    engine::Vec2 middle = camera.Position2D() - higher;
    for (int step = 0; step < k_steps; ++step) {
        engine::Vec2 sum;
        int seen = 0;
        for (const Cell* cell : open) {
            const engine::Vec2 way = cell->Center() - middle;
            if (std::abs(way.x) < half.x && std::abs(way.y) < half.y) sum += way, ++seen;
        }
        if (seen == 0) return false;
        if (step == 0 && float(seen) * Board::AD_minus_BC > k_enough * 4 * half.x * half.y) break;
        const engine::Vec2 way = sum / float(seen);
        if (way.Length() < k_arrived) break;
        middle += way;
    }
    middle.x = BesideButtons(board, camera, middle.x);
    camera.CenterAt(middle + higher);
    return true;
}

// As the table of levels has it. Upright screens find a view of their own.
static void LookAtStart(Board& board, const LevelData& level, CameraManager& camera) {
    const engine::Vec3& start = *level.StartCameraVars;
    const bool is4x3 = UIPanelManager::DeviceAspectRatio() == AspectRatio::Aspect4x3;
    camera.CenterAt(start.XY());
    camera.FitZoom(is4x3 ? ZoomOf4x3Screens(level) : start.z);
    if (Game::ScrollLockActive()) { // what doesn't show now, nobody could move there
        if (IsUpright()) ComeCloser(board, camera);
        return ShowOpenLand(board, camera, start.XY());
    }
    if (!IsUpright()) return;
    if (level.IsAHomeArea)
        ShowLivingLand(board, camera);
    else
        board.StartRoutine(GlideFromGate(board, camera));
}

// Where neither a save nor a table says it.
static void FindView(const Board& board, CameraManager& camera, bool isSetByMap) {
    camera.FitZoom(camera.Zoom());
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
        const bool isWhole = camera->InitFromSaveData(saved->m_cameraData);
        if (Game::ScrollLockActive() && Game::InAwayLevel())
            ShowOpenLand(*this, *camera, camera->Position2D());
        else if (!isWhole || !MoveOverLandNearby(*this, *camera))
            ShowLivingLand(*this, *camera);
    } else if (m_ownerLevel->Data->StartCameraVars) {
        LookAtStart(*this, *m_ownerLevel->Data, *camera);
    } else {
        FindView(*this, *camera, m_cameraLocationFoundInMapFile);
    }
}

} // namespace game
