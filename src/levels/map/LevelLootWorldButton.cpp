// On the world map: how many gifts wait for the player in his camp.
#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Text.h"
#include "levels/data/LevelData.h"
#include "presentation/Localization.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

static int CountWaitingGifts() {
    const auto waiting = VGSaveLoad::LoadBringHomeData(LevelData::k_homeCampID);
    return waiting ? int(waiting->m_drawnObjectsData.size()) : 0;
}

static void ExplainWaitingGifts() {
    VGAnalyticsHelper::SendUIEvent("HUD", "LootWorldButton");
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Script/Level_OrbRewardsLable",
                           engine::ReplaceAll(Localization::Translate("Script/Dialog_LevelLootInfo_Body"),
                                              "{0}", std::to_string(CountWaitingGifts()))),
                       PopupAdditionMode::STACK);
}

static const HudButton s_levelLootButton({.look = "hud/LevelLoot",
                                          .group = HudGroup::People,
                                          .order = 2,
                                          .places = {HudButtonInfo::InWorldMap},
                                          .applies = [] { return CountWaitingGifts() > 0; },
                                          .badge = [] { return HudBadge{.count = CountWaitingGifts()}; },
                                          .clicked = ExplainWaitingGifts});

} // namespace game
