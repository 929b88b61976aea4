#include "levels/map/WorldMap_UIEventHandler.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/HUD_StarQuests.h"
#include "levels/map/WorldMapManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"

namespace game {

REGISTER_COMPONENT(WorldMap_UIEventHandler)

static HudButton MapButton(const char* look, HudGroup group,
                           void (WorldMap_UIEventHandler::*press)() = nullptr) {
    HudButtonInfo info{.look = look, .group = group, .places = {HudButtonInfo::InWorldMap}};
    if (press) info.clicked = [press] { (WorldMap_UIEventHandler::Instance()->*press)(); };
    return HudButton(std::move(info));
}
static const HudButton s_mapButtons[]{
    MapButton("hud/WorldMapStars", HudGroup::Goals),
    MapButton("hud/NewestLevel", HudGroup::Main, &WorldMap_UIEventHandler::SkipToLastLevelButtonClicked)};

// Locked it looks so, and tells what opens it.
static HudButton CampButton(const char* look, bool isOpen) {
    return HudButton({.look = look,
                      .group = HudGroup::People,
                      .places = {HudButtonInfo::InWorldMap},
                      .applies = [isOpen] { return WorldMapManager::Instance()->IsCampOpen() == isOpen; },
                      .clicked = [] { WorldMapManager::Instance()->OnCampButtonClicked(); }});
}
static const HudButton s_campButtons[]{CampButton("hud/ToCamp", true), CampButton("hud/ToCampLocked", false)};

void WorldMap_UIEventHandler::BeginOnFirstFrame() {
    UIUtils::SafeSetText(Label_StarCount, std::to_string(LevelDataManager::TotalStarsEarned()));
}

void WorldMap_UIEventHandler::Event_StarCountPressed() {
    VGAnalyticsHelper::SendUIEvent("HUD", "StarCount");
    ExplainStarTotal();
}

void WorldMap_UIEventHandler::SkipToLastLevelButtonClicked() {
    VGAnalyticsHelper::SendUIEvent_Revised("SkipToLastLevel");
    WorldMapManager::Instance()->JumpToHighestUnlockedLevel();
}

} // namespace game
