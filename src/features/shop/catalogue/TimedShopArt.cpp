// What the shop of the camp sells for a while is shown there, so its drawings come with the camp.
#include "data/Globals.h"
#include "features/shop/ShopSaveManager.h"
#include "levels/LevelBundles.h"
#include "levels/data/LevelData.h"

namespace game {

static const LevelBundles::Source s_timedShopArt([](const std::string& levelName,
                                                    LevelBundles::Needs& needs) {
    if (levelName != Globals::k_homeLevelID) return;
    for (const SaveData_TimedShopEntry& entry : ShopSaveManager::SmartTimedShopEntries())
        needs.assets.insert(entry.m_prefabId);
});

} // namespace game
