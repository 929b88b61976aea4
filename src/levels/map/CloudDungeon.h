#pragma once

#include "engine/base/Math.h"
#include "levels/fog/FogGroupID.h"

namespace game {

class DrawnObject;
class Cell;
class MatchObjectDefinition;
class MetaCell;

// Areas of fog that open when their key object is put into a keyhole on the board.
namespace CloudDungeon {

bool IsCloudDungeonFogId(FogGroupID fog);
bool FitsKeyhole(const DrawnObject& object, const Cell& keyhole);
Cell* FindKeyholeCellForFogId(FogGroupID fog);
// The silhouette that shows there; it may rise beyond the land.
const DrawnObject* FindSilhouetteAt(engine::Vec2 place);
void MakeCellKeyhole(const MetaCell& metaCell, FogGroupID fog, const MatchObjectDefinition& key);
void UnlockCloudDungeon(FogGroupID fog); // the key lies in the keyhole
bool IsThereAnyCellWithFogAndDead();

} // namespace CloudDungeon
} // namespace game
