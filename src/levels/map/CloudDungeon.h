#pragma once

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
void MakeCellKeyhole(const MetaCell& metaCell, FogGroupID fog, const MatchObjectDefinition& key);
void UnlockCloudDungeon(FogGroupID fog); // the key lies in the keyhole
bool IsThereAnyCellWithFogAndDead();

} // namespace CloudDungeon
} // namespace game
