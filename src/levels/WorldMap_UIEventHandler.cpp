#include "levels/WorldMap_UIEventHandler.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "levels/WorldMapManager.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(WorldMap_UIEventHandler)

void WorldMap_UIEventHandler::HideRateButton() {
    UIUtils::SafeSetActive(RateButton, false);
}

void WorldMap_UIEventHandler::CampButtonClicked() {
    WorldMapManager::Instance()->OnCampButtonClicked();
}
void WorldMap_UIEventHandler::SkipToLastLevelButtonClicked() {
    VGAnalyticsHelper::SendUIEvent("world_map", "SkipToLastLevel");
    WorldMapManager::Instance()->JumpToHighestUnlockedLevel();
}

} // namespace game
