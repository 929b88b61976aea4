#include "levels/LevelUtils.h"

#include "board/GameActionHandler.h"
#include "board/objects/DrawnObject.h"

namespace game {

static void CountForStatistics(GameActionTypeID action, DrawnObject* target, int) {
    LevelStats& stats = LevelUtils::levelStats;
    const bool isFlower = target && target->HasCategory(CategoryID::LifeFlowers);
    switch (action) {
    case GameActionTypeID::Match:
        stats.eggMerges += target && target->HasCategory(CategoryID::Eggs);
        stats.lifeFlowerMerges += isFlower;
        break;
    case GameActionTypeID::HarvestFrom:
        ++stats.harvests;
        stats.lifeFlowerHarvests += isFlower;
        break;
    case GameActionTypeID::Activate:
        ++stats.activations;
        break;
    case GameActionTypeID::HealLandCell:
        ++stats.tilesHealed;
        break;
    default:
        break;
    }
}
static const bool s_countsActions = (GameActionHandler::OnAction() += CountForStatistics, true);

} // namespace game
