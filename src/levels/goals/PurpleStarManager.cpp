#include "levels/goals/PurpleStarManager.h"

#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"

#include <algorithm>

namespace game {

float PurpleStarManager::GetChance(int setting, int energyCost) {
    constexpr float k_usual = 0.05f, k_flat[]{0.01f, 0.025f, 0.1f};
    constexpr float k_byCost[][7]{{0.007f, 0.014f, 0.021f, 0.028f, 0.035f, 0.042f, 0.05f},
                                  {0.014f, 0.028f, 0.0425f, 0.056f, 0.07f, 0.085f, 0.1f},
                                  {0.03f, 0.06f, 0.09f, 0.12f, 0.15f, 0.18f, 0.21f}};
    if (setting >= 1 && setting <= 3) return k_flat[setting - 1];
    if (setting >= 4 && setting <= 6) return k_byCost[setting - 4][std::clamp(energyCost - 1, 0, 6)];
    return k_usual;
}

// Not for newcomers, who still learn what there is.
bool PurpleStarManager::CanCreatePurpleStar() {
    const LevelData& level = *Game::CurrentLevel()->Data;
    return Game::CanMakePurchase() && !level.IsChallenge && level.EventType == EventTypeID::NONE &&
           LevelDataManager::UnlockedRewardsYet() &&
           Globals::Chance(GetChance(HalcyraAppConfig::PURPLE_STARS_AB_TEST(), level.EnergyCost));
}

} // namespace game
