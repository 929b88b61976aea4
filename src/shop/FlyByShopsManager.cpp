#include "shop/FlyByShopsManager.h"

#include "engine/base/Pending.h"
#include "save/records/PlayerSection.h"

namespace game {

static const PlayerSection s_flyBySection("fly-by shops", &SaveData_PlayerData::FlyByShopsSaveData,
                                          FlyByShopsManager::SaveData);

void FlyByShopsManager::Init() {
    PENDING("no offers come flying over the board");
}

} // namespace game
