#pragma once

#include "engine/base/OrderedMap.h"
#include "save/records/board/SaveData_DrawnObject.h"

namespace game {

class VGSyncObject;

// The player's dragons, wherever they are.
struct SaveData_OwnedMonsters {
    static constexpr const char* FileID = "_ownedMonsters";

    engine::OrderedMap<std::uint64_t, SaveData_DrawnObject> OwnedMonsters; // by guid

    FIELDS_NAMED(SaveData_OwnedMonsters, (OwnedMonsters, "0"))
    void AfterImport(const VGSyncObject& document);
};

} // namespace game
