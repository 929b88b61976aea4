#include "levels/map/Component_NGUI_LevelInfoPanel.h"

#include "data/Globals.h"
#include "data/time/Timer.h"
#include "engine/draw/Screen.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Label.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/map/WorldMapManager.h"
#include "presentation/Localization.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/UIUtils.h"
#include "ui/widgets/Component_NGUI_UITransition.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_LevelInfoPanel)

// On upright screens it has no room between those of the lowest row.
static void KeepClearOfButtons(const engine::Object& panel) {
    const bool isUpright = engine::Screen::Height() > engine::Screen::Width();
    engine::RectTransform::Of(&panel)->SetAnchoredPosition({0, isUpright ? 122.f : 18.f});
}

void Component_NGUI_LevelInfoPanel::ShowForLevel(const std::string& levelID) {
    const LevelData* level = LevelDataManager::Find(levelID);
    if (!level) return;
    m_currentLevelID = levelID;
    UpdateLevelInfo(*level);
    if (!IsShowing()) KeepClearOfButtons(*Transitioner->Owner());
    Transitioner->Show();
}
bool Component_NGUI_LevelInfoPanel::IsShowing() const {
    return Transitioner->IsShowing();
}
bool Component_NGUI_LevelInfoPanel::IsShowingFor(const std::string& levelID) const {
    return m_currentLevelID == levelID && IsShowing();
}
void Component_NGUI_LevelInfoPanel::Hide() {
    if (IsShowing()) Transitioner->Hide();
}

void Component_NGUI_LevelInfoPanel::UpdateLevelInfo(const LevelData& level) {
    UIUtils::SafeSetText(Label_LevelName, level.NameOnMap());
    UIUtils::SafeSetActive(ClockIconObj, level.IsALevel());
    UIUtils::SafeSetActive(DragonPowerIconObj, level.IsAHomeArea);
    const SaveData_HomeStats& camp = LevelDataManager::HomeStats;
    UIUtils::SafeSetText(Label_BestTime, level.IsAHomeArea ? Globals::FormatWithCommas(camp.m_dragonPower)
                                                           : Timer::GetDisplayString(level.BestTime, false));
    UIUtils::SafeSetText(Label_HighScore, Globals::FormatWithCommas(level.IsAHomeArea ? camp.m_runningScore
                                                                                      : level.HighScore));
    // Who is new here has no records yet.
    const bool hasRecords = level.IsAHomeArea || level.EverCompleted();
    for (const auto& label : {Label_BestTime, Label_HighScore})
        if (label) UIUtils::SafeSetActive(label->Owner()->Parent(), hasRecords);
    UIUtils::SafeSetText(Label_PlayButtonText,
                         Localization::Translate(VGSaveLoad::LevelSaveVersion(level.LevelID)
                                                     ? "Script/Level_Continue"
                                                 : level.EverCompleted() ? "Script/Level_PlayAgain"
                                                                         : "Script/Level_Play"));
    const int cost = WorldMapManager::GetCost(level);
    UIUtils::SafeSetActive(EnergySpriteObj, cost > 0);
    UIUtils::SafeSetText(Label_EnergyCost, std::to_string(cost));
}

void Component_NGUI_LevelInfoPanel::PlayLevelButtonClicked() {
    WorldMapManager::Instance()->TryEnterLevelAndChargeProperEnergyCost(m_currentLevelID);
}

} // namespace game
