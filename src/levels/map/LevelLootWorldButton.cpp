// On the world map: how many gifts wait for the player in his camp.
#include "analytics/VGAnalyticsHelper.h"
#include "data/Globals.h"
#include "levels/data/LevelData.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "texts/Localization.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupFactory.h"

namespace game {

static int s_waitingGifts = 0; // when last asked

static bool DoGiftsWait() {
    const auto waiting = VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID);
    s_waitingGifts = waiting ? int(waiting->m_drawnObjectsData.size()) : 0;
    return s_waitingGifts > 0;
}

static void ExplainWaitingGifts() {
    VGAnalyticsHelper::SendUIEvent("HUD", "LootWorldButton");
    PopupFactory::ShowMessage("Script/Level_OrbRewardsLable",
                              Localization::Translate("Script/Dialog_LevelLootInfo_Body", s_waitingGifts));
}

static const HudButton s_levelLootButton({.look = "hud/LevelLoot",
                                          .group = HudGroup::People,
                                          .order = 2,
                                          .places = {HudButtonInfo::InWorldMap},
                                          .applies = DoGiftsWait,
                                          .badge = [] { return HudBadge{.count = s_waitingGifts}; },
                                          .clicked = ExplainWaitingGifts});

} // namespace game
