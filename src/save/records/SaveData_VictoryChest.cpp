#include "save/records/SaveData_VictoryChest.h"

#include "features/retention/VictoryChestVO.h"

namespace game {

VictoryChestVO SaveData_VictoryChest::ToVictoryChestVO() const {
    return {m_chestPrefabName, engine::DateTime::FromFileTime(m_timeUnlockStarted).ToUtc(),
            m_hasStartedUnlocking};
}

} // namespace game
