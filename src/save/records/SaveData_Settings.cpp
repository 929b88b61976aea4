#include "save/records/SaveData_Settings.h"

#include "config/HalcyraAppConfig.h"
#include "game/Game.h"
#include "sound/AudioManager.h"
#include "sound/MusicManager.h"
#include "ui/settings/Modal_Settings.h"

namespace game {

SaveData_Settings& SaveData_Settings::Applied() {
    static SaveData_Settings applied;
    return applied;
}

SaveData_Settings SaveData_Settings::GetSaveDataObject() {
    SaveData_Settings saved = Applied();
    saved.m_soundOn = AudioManager::IsSoundOn;
    saved.m_musicOn = MusicManager::IsMusicOn;
    saved.m_tutorialOn = Game::TutorialOn;
    saved.m_noPurchaseModeOn = Game::NoPurchaseModeOn;
    saved.m_performanceMode = Modal_Battery::IsHighPerformance;
    saved.m_tapConfirmOn = Game::TapConfirmSettingOn;
    saved.m_campAutonomyOn = Game::CampAutonomyOn;
    saved.m_preferDragonMerge5 = Game::PreferDragonMerge5;
    saved.m_campMergeRequiresOverlap = Game::CampMergeRequiresOverlapToInitiate;
    saved.m_campAllowChainReactions = Game::CampAllowChainReactions;
    return saved;
}

void SaveData_Settings::InitSettingsFromSaveData() const {
    Applied() = *this;
    AudioManager::ToggleSound(m_soundOn);
    if (MusicManager::IsMusicOn != m_musicOn) MusicManager::ToggleMusic(m_musicOn);
    Game::TutorialOn = m_tutorialOn;
    Game::NoPurchaseModeOn = m_noPurchaseModeOn;
    Modal_Battery::InitPerformanceWithFloat(m_performanceMode);
    Game::TapConfirmSettingOn = m_tapConfirmOn;
    // Without the button for their break nothing would wake the dragons.
    Game::CampAutonomyOn = m_campAutonomyOn || !HalcyraAppConfig::DRAGON_PAUSE_ENABLED();
    Game::PreferDragonMerge5 = m_preferDragonMerge5;
    Game::CampMergeRequiresOverlapToInitiate = m_campMergeRequiresOverlap;
    Game::CampAllowChainReactions = m_campAllowChainReactions;
}

} // namespace game
