#include "levels/Component_FogArea.h"

#include "board/grid/Board.h"
#include "board/grid/IntCoordinate2D.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/Pending.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/CloudDungeon.h"
#include "levels/FogMap.h"
#include "levels/GameActionHandler.h"
#include "presentation/AudioManager.h"

#include <algorithm>

namespace game {

using engine::Vec2;

REGISTER_COMPONENT(Component_FogArea)

static IntCoordinate2D SquareOf(const DrawnObject& piece) {
    const Vec2 grid = Board::MapWorldToGrid(piece.Position2D());
    return {int(grid.x), int(grid.y)};
}

void Component_FogArea::Init(FogMap& map, FogGroupID group) {
    m_map = &map;
    m_fogGroup = group;
    if (!CloudDungeon::IsCloudDungeonFogId(group)) PENDING("only fog with a keyhole can be opened");
}

void Component_FogArea::Add(DrawnObject& piece) {
    m_fog.emplace_back(&piece);
}

// A little above the middle of its fog.
void Component_FogArea::LockInFinalPosition() {
    constexpr float k_fogVerticalNudge = 0.4f;
    if (m_fog.empty()) return;
    Vec2 sum{};
    for (const auto& piece : m_fog) sum += piece->Position2D();
    Get<DrawnObject>()->SetRootPosition(sum / float(m_fog.size()) + Vec2{0, k_fogVerticalNudge});
}

bool Component_FogArea::TouchesLand() const {
    const Board& board = *Board::Instance();
    return std::ranges::any_of(m_fog, [&](const auto& piece) {
        const auto [x, y] = SquareOf(*piece);
        return board.GetCell(x - 1, y) || board.GetCell(x + 1, y) || board.GetCell(x, y - 1) ||
               board.GetCell(x, y + 1);
    });
}

void Component_FogArea::SetVisibilityBasedOnNeighbors() {
    Get<DrawnObject>()->Root()->SetActive(m_inCompletionPhase || TouchesLand());
}

void Component_FogArea::Unfog() {
    if (m_inCompletionPhase) return;
    m_inCompletionPhase = true;
    m_healDelayTimer.Reset();
    AudioManager::Play(SoundClipId::SFX_FogAreaCompleted);
    Get<DrawnObject>()->Root()->SetActive(true); // what doesn't show doesn't open either
    if (auto* sign = Get<engine::SpriteRenderer>()) sign->SetEnabled(false);
}

void Component_FogArea::Tick() {
    if (!m_inCompletionPhase || Game::IsSimulationPaused()) return;
    m_healDelayTimer.Update(engine::Time::Delta());
    if (m_healDelayTimer.Going()) return;
    m_healDelayTimer.Reset();
    UnfogATile();
    if (m_fog.empty()) DestroyFogArea();
}

void Component_FogArea::UnfogATile() {
    if (m_fog.empty()) return;
    DrawnObject& piece = *m_fog.front();
    m_fog.erase(m_fog.begin());
    const IntCoordinate2D square = SquareOf(piece);
    // The whole place of a large object opens together, whatever fog lies on it.
    for (const IntCoordinate2D& other :
         Board::Instance()->Fog_PreLoadCellEntity_GetDependentCellCoords(square.X, square.Y))
        if (Component_FogArea* area = m_map->GetFogArea(m_map->GroupAt(other.X, other.Y)))
            if (DrawnObject* covered = area->TakeFogAt(other)) Clear(*covered);
    AudioManager::PlayAt(SoundClipId::SFX_FogUnitCleared, nullptr, piece.Root()->Position());
    Clear(piece);
}

DrawnObject* Component_FogArea::TakeFogAt(const IntCoordinate2D& square) {
    const auto found =
        std::ranges::find_if(m_fog, [&](const auto& piece) { return SquareOf(*piece) == square; });
    if (found == m_fog.end()) return nullptr;
    DrawnObject* piece = *found;
    m_fog.erase(found);
    if (m_fog.empty() && !m_inCompletionPhase) DestroyFogArea(); // nothing is left to open
    return piece;
}

void Component_FogArea::Clear(DrawnObject& piece) const {
    const auto [x, y] = SquareOf(piece);
    m_map->ClearAt(x, y);
    Board::Instance()->LoadCellDuringGameplay_Unfogged(x, y);
    engine::Template::CreateAt(CloudDungeon::IsCloudDungeonFogId(m_fogGroup)
                                   ? "ParticleRoot_FogCleared_CloudDungeon"
                                   : "ParticleRoot_FogCleared",
                               piece.Root()->Position());
    piece.DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
}

void Component_FogArea::DestroyFogArea() {
    DrawnObject& object = *Get<DrawnObject>();
    GameActionHandler::RegisterAction(GameActionTypeID::FogUnloked, &object, 1);
    m_map->RemoveFogArea(m_fogGroup);
    object.DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
    for (const auto& [group, area] : m_map->FogAreas()) area->SetVisibilityBasedOnNeighbors();
}

} // namespace game
