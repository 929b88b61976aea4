#include "levels/CloudDungeon.h"

#include "board/grid/Cell.h"
#include "board/grid/MetaCell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/base/Pending.h"

namespace game::CloudDungeon {

bool FitsKeyhole(const DrawnObject& object, const Cell& keyhole) {
    return object.Definition && keyhole.KeyObjectDefinition &&
           object.Definition->PrefabName == keyhole.KeyObjectDefinition->PrefabName;
}

void MakeCellKeyhole(const MetaCell& metaCell, FogGroupID fog, const MatchObjectDefinition& key) {
    Cell& anchor = *metaCell.Anchor();
    anchor.IsKeyhole = true;
    anchor.KeyedFogGroupId = fog;
    anchor.KeyObjectDefinition = &key;
    PENDING("keyholes show no silhouette of their key");
}

void UnlockCloudDungeon(FogGroupID) {
    PENDING("keys open no fog area");
}

bool IsThereAnyCellWithFogAndDead() {
    PENDING("dead land under fog");
    return false;
}

} // namespace game::CloudDungeon
