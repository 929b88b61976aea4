#include "levels/Level.h"

#include "analytics/MergeEvents.h"
#include "board/grid/Board.h"
#include "board/grid/CameraManager.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/Pending.h"
#include "engine/base/Time.h"
#include "game/HCConsts.h"
#include "levels/LevelData.h"
#include "levels/LevelDataManager.h"
#include "levels/MapData.h"
#include "presentation/MusicManager.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "ui/ModalDialogCounter.h"

namespace game {

Level::Level(std::shared_ptr<LevelData> data) : ID(data->LevelID), Data(std::move(data)) {}

void Level::LoadBoard() {
    auto map = std::make_unique<MapData>(ID, Data->EventType);
    SaveData_Level::CurrentLoadedData = VGSaveLoad::LoadLevelData(ID);
    Board::Instance()->LoadNewBoard(*this, std::move(map));
    if (const auto saved = std::exchange(SaveData_Level::CurrentLoadedData, nullptr)) {
        Points = saved->m_currentPoints;
        if (CameraManager* camera = CameraManager::Instance()) camera->InitFromSaveData(saved->m_cameraData);
    }
    LoadComplete = true;
}

bool Level::ShowLevelStartTipAndStartMusic() {
    if (!Data->LevelStartTipID.empty() && TomeTipManager::ShowDialog(Data->LevelStartTipID)) return true;
    MusicManager::StartTrack();
    return false;
}
void Level::TomeTipFinishedShowing() {
    MusicManager::StartTrack();
}

void Level::Update() {
    if (TimeUntilCanReplayDiscoverySound) TimeUntilCanReplayDiscoverySound->Update(engine::Time::Delta());
    m_autoSaveElapsed += engine::Time::Delta();
    if (m_autoSaveElapsed <= HCConsts::AUTO_SAVE_INTERVAL_DEFAULT) return;
    m_autoSaveElapsed = 0;
    Save();
}

SaveData_Level Level::GetSaveDataObject() const {
    const Board& board = *Board::Instance();
    SaveData_Level saved;
    saved.m_drawnObjectsData = DrawnObject::GetSaveDataForAllDrawnObjects(); // may still change the land
    saved.m_boardData = board.GetSaveDataObject();
    saved.m_currentPoints = Points;
    const auto& kept = board.ObjectsThatFailedToLoad();
    saved.m_drawnObjectsData.insert(saved.m_drawnObjectsData.end(), kept.begin(), kept.end());
    if (const CameraManager* camera = CameraManager::Instance())
        saved.m_cameraData = camera->GetSaveDataObject();
    return saved;
}

void Level::UpdateHomeStats() const {
    SaveData_HomeStats& stats = LevelDataManager::HomeStats;
    const Board::LandHealth land = Board::Instance()->GetLandHealthStats();
    stats.m_dragonPower = DrawnObject::TotalDragonPower;
    stats.m_unhealedLand = land.unhealed;
    stats.m_healedLand = land.healed;
    stats.m_fogTilesLeft = land.fogged;
    stats.m_runningScore = Points;
}

void Level::Save() const {
    VGSaveLoad::SaveEssentials(true);
}
bool Level::CanBeSaved() const {
    return LoadComplete && IsPlaying() && Board::Instance();
}

void Level::SetState(LevelStateID state) {
    m_state = state;
    if (state != LevelStateID::Complete && state != LevelStateID::Defeat) return;
    VGAnalyticsHelper::TrySendCurrentMergeEventCollection();
    MusicManager::FadeOut(state == LevelStateID::Complete ? 5 : MusicManager::k_defaultFadeTime);
    if (!Data->IsAHomeArea) VGSaveLoad::ClearLevelData(ID); // nobody loses the camp
    Save();
    PENDING("winning and losing a level shows nothing yet");
}

bool Level::IsPlaying() const {
    return m_state == LevelStateID::Playing || m_state == LevelStateID::NONE;
}
bool Level::ShouldSimulateLevel() const {
    return IsPlaying() && !ModalDialogCounter::AreAnyPopupsShowing() && !TomeTipManager::AnyTutorialShowing();
}

} // namespace game
