#include "levels/map/CloudDungeon.h"

#include "analytics/MissingFields.h"
#include "board/behaviours/CustomCalls.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/TiledTile.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/ItemFields.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "levels/Level.h"
#include "levels/data/MapData.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/Component_KeyObject.h"
#include "levels/fog/FogMap.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

static const bool s_dungeonCall =
    CustomCalls::OnObject("CustomCall_FogAreaTapped_CloudDungeon", [](DrawnObject*) {
        PopupManager::Show("ModalDialog_CloudLock_InfoPanel", PopupAdditionMode::STACK);
    });

bool CloudDungeon::IsCloudDungeonFogId(FogGroupID fog) {
    return fog >= FogGroupID::Key_A && fog <= FogGroupID::Key_O;
}

bool CloudDungeon::FitsKeyhole(const DrawnObject& object, const Cell& keyhole) {
    return object.Definition && keyhole.KeyObjectDefinition &&
           object.Definition->PrefabName == keyhole.KeyObjectDefinition->PrefabName;
}

Cell* CloudDungeon::FindKeyholeCellForFogId(FogGroupID fog) {
    const Board::Cells& cells = Board::Instance()->AllCells();
    const auto found = std::ranges::find_if(
        cells, [fog](const Cell* cell) { return cell->IsKeyhole && cell->KeyedFogGroupId == fog; });
    return found != cells.end() ? *found : nullptr;
}

const DrawnObject* CloudDungeon::FindSilhouetteAt(engine::Vec2 place) {
    for (const DrawnObject* object : DrawnObject::All()) {
        if (object->State() != MatchStateID::Keyhole) continue;
        const auto [min, max] = object->DrawnBounds();
        if (engine::Rect{min.x, min.y, max.x - min.x, max.y - min.y}.Contains(place)) return object;
    }
    return nullptr;
}

static Component_KeyObject* CreateSilhoutte(const std::string& templateName, const MetaCell& place) {
    DrawnObject* object = DrawnObject::Create(templateName, ItemSource::Untracked);
    if (!object) return nullptr;
    object->SetRootPosition(place.Center());
    object->InitAsKeyhole();
    return object->Owner()->Add<Component_KeyObject>();
}

void CloudDungeon::MakeCellKeyhole(const MetaCell& metaCell, FogGroupID fog,
                                   const MatchObjectDefinition& key) {
    Cell& anchor = *metaCell.Anchor();
    anchor.IsKeyhole = true;
    anchor.KeyedFogGroupId = fog;
    anchor.KeyObjectDefinition = &key;
    anchor.KeyObjectSilhoutte = CreateSilhoutte(key.PrefabName, metaCell);
    if (anchor.Dead() && anchor.KeyObjectSilhoutte) anchor.KeyObjectSilhoutte->MakeDead();
}

void CloudDungeon::UnlockCloudDungeon(FogGroupID fog) {
    Component_FogArea* area = IsCloudDungeonFogId(fog) ? Board::Instance()->Fog()->GetFogArea(fog) : nullptr;
    if (!area) return; // it is open
    area->Unfog();
    engine::Template::CreateAt("ParticleRoot_ChestUnlock", area->Owner()->Position());

    Cell* keyhole = FindKeyholeCellForFogId(fog);
    if (!keyhole) return;
    engine::Template::CreateAt("ParticleRoot_KeyholeUnlock_CloudDungeon", keyhole->Owner()->Position());
    keyhole->IsUnlocked = true;
    if (!keyhole->KeyObjectSilhoutte) return;
    DrawnObject& silhouette = *keyhole->KeyObjectSilhoutte->Get<DrawnObject>();
    VGAnalyticsHelper::EventFields fields = {{"fog_id", engine::EnumName(fog)},
                                             {"level", Board::Instance()->OwnerLevel().ID}};
    VGAnalyticsHelper::AddItemFields(fields, EventItem::Of(&silhouette));
    VGAnalyticsHelper::SendEvent("cloud_unlock", fields, {"event_name"});
    silhouette.DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
    keyhole->KeyObjectSilhoutte = nullptr;
    keyhole->TryRemovePendingKeyholeParticles();
}

bool CloudDungeon::IsThereAnyCellWithFogAndDead() {
    const Board& board = *Board::Instance();
    for (int x = 0; x < board.WidthInCells(); ++x)
        for (int y = 0; y < board.HeightInCells(); ++y) {
            const TiledTile* tile = board.Map().GetTile(MapTileLayerID::Death, x, y);
            if (tile && tile->DeadLevelValue != 0 && board.Fog()->FoggedAt(x, y)) return true;
        }
    return false;
}

} // namespace game
