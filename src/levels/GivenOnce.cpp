#include "levels/GivenOnce.h"

#include "save/engine/PlayerFile.h"

namespace game {

static const PlayerFile s_givenOnceFile(
    +[]() -> SaveData_GivenOnce { return GivenOnce::GetSaveDataObject(); },
    +[](const SaveData_GivenOnce& saved) { GivenOnce::InitFromSaveData(saved); });

} // namespace game
