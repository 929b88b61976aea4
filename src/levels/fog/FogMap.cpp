#include "levels/fog/FogMap.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/TiledTile.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/draw/SpriteRenderer.h"
#include "levels/data/MapData.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/map/CloudDungeon.h"
#include "save/records/board/SaveData_FogMap.h"

#include <algorithm>
#include <set>

namespace game {

static FogGroupID GroupOnMap(const MapData& map, int x, int y) {
    const TiledTile* tile = map.GetTile(MapTileLayerID::Fog, x, y);
    return tile ? tile->FogGroup : FogGroupID::NONE;
}

FogMap::FogMap(const MapData& map, const std::vector<bool>& squaresWithSaveData, const SaveData_FogMap* saved)
    : m_width(map.WidthInCells()), m_height(map.HeightInCells()) {
    for (int x = 0; x < m_width; ++x)
        for (int y = 0; y < m_height; ++y) // whatever the save says of fog, what has land there was open
            m_groups.push_back(squaresWithSaveData[Index(x, y)] ? FogGroupID::NONE : GroupOnMap(map, x, y));
    if (!saved) return;
    TakeFromSave(*saved);
    MendWhatTheSaveDidntKnow(map, squaresWithSaveData);
}

// Fog that the map no longer has is gone.
void FogMap::TakeFromSave(const SaveData_FogMap& saved) {
    const std::vector<std::vector<FogGroupID>>& columns = saved.m_fogGroupIDMap;
    for (int x = 0; x < std::min(m_width, int(columns.size())); ++x)
        for (int y = 0; y < std::min(m_height, int(columns[std::size_t(x)].size())); ++y)
            if (columns[std::size_t(x)][std::size_t(y)] == FogGroupID::NONE) ClearAt(x, y);
}

// Land that was saved under fog takes the fog of the map, in case that was drawn anew. Empty squares do so
// only while the rest of their area still lies under fog.
void FogMap::MendWhatTheSaveDidntKnow(const MapData& map, const std::vector<bool>& squaresWithSaveData) {
    const auto takeFromMap = [&](bool onLand, const auto& isWanted) {
        for (int x = 0; x < m_width; ++x)
            for (int y = 0; y < m_height; ++y) {
                const bool isLand = map.GetTile(MapTileLayerID::Ground, x, y) != nullptr;
                const FogGroupID group = GroupOnMap(map, x, y);
                if (!squaresWithSaveData[Index(x, y)] && isLand == onLand && isWanted(group))
                    m_groups[Index(x, y)] = group;
            }
    };
    takeFromMap(true, [](FogGroupID) { return true; });
    const std::set<FogGroupID> stillFogged(m_groups.begin(), m_groups.end());
    takeFromMap(false, [&](FogGroupID group) { return stillFogged.contains(group); });
}

static const char* PieceOf(const Component_FogArea& area, FogGroupID group) {
    if (area.IsAnyPremiumType()) return "Fog_Gold";
    return CloudDungeon::IsCloudDungeonFogId(group) ? "Fog_Cloud_Dungeon" : "Fog_Purple";
}

void FogMap::FinishInitialization(const engine::SpritePtr& clouds) {
    constexpr int k_maxFogToAnimate = 30;
    const auto total =
        std::ranges::count_if(m_groups, [](FogGroupID group) { return group != FogGroupID::NONE; });
    int animated = 0;
    for (int x = 0; x < m_width; ++x)
        for (int y = 0; y < m_height; ++y) {
            if (IsClearAt(x, y)) continue;
            const FogGroupID group = GroupAt(x, y);
            Component_FogArea* area = AreaOf(group);
            DrawnObject* piece =
                area ? DrawnObject::Create(PieceOf(*area, group), ItemSource::Untracked) : nullptr;
            if (!piece) continue;
            piece->Definition->IsFog = true;
            if (auto* picture = piece->Get<engine::SpriteRenderer>(); picture && clouds)
                picture->sprite = clouds;
            piece->SetRootPosition(Board::MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f));
            if (animated < k_maxFogToAnimate && Globals::Chance(float(k_maxFogToAnimate) / float(total))) {
                ObjectAnim::PlayNewObjectAppear(*piece);
                ++animated;
            }
            area->Add(*piece);
        }
    for (const auto& [group, area] : m_fogAreas) area->LockInFinalPosition();
}

Component_FogArea* FogMap::AreaOf(FogGroupID group) {
    if (Component_FogArea* known = GetFogArea(group)) return known;
    DrawnObject* object =
        DrawnObject::Create(CloudDungeon::IsCloudDungeonFogId(group) ? "FloatingTextPro_CloudDungeon_Fog_Goal"
                                                                     : "FloatingTextPro_Fog_Goal",
                            ItemSource::Untracked);
    auto* area = object ? object->Get<Component_FogArea>() : nullptr;
    if (!area) return nullptr;
    area->Init(*this, group);
    m_fogAreas.Set(group, area);
    return area;
}

void FogMap::SetVisibilityOfFogUI() {
    for (const auto& [group, area] : m_fogAreas) {
        const Cell* keyhole = CloudDungeon::FindKeyholeCellForFogId(group);
        if (keyhole && keyhole->IsUnlocked) area->Unfog(); // the level was left while it opened
        area->SetVisibilityBasedOnNeighbors();
        area->RemindOfSign();
    }
}

SaveData_FogMap FogMap::GetSaveDataObject() const {
    SaveData_FogMap saved;
    for (int x = 0; x < m_width; ++x) {
        const auto column = m_groups.begin() + x * m_height;
        saved.m_fogGroupIDMap.emplace_back(column, column + m_height);
    }
    return saved;
}

FogGroupID FogMap::GroupAt(int x, int y) const {
    const bool inside = x >= 0 && y >= 0 && x < m_width && y < m_height;
    return inside ? m_groups[Index(x, y)] : FogGroupID::NONE;
}

int FogMap::CountAliveFoggedCells(const MapData& map) const {
    int alive = 0;
    for (int x = 0; x < m_width; ++x)
        for (int y = 0; y < m_height; ++y)
            alive += FoggedAt(x, y) && map.GetTile(MapTileLayerID::Ground, x, y) &&
                     !map.GetTile(MapTileLayerID::Death, x, y);
    return alive;
}

void FogMap::ClearAt(int x, int y) {
    if (FoggedAt(x, y)) m_groups[Index(x, y)] = FogGroupID::NONE;
}

Component_FogArea* FogMap::GetFogArea(FogGroupID group) const {
    const engine::Ref<Component_FogArea>* area = m_fogAreas.Find(group);
    return area ? area->Get() : nullptr;
}

} // namespace game
