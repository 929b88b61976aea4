#include "levels/Level.h"

#include "assets/AssetMap.h"
#include "beings/dragons/Monster.h"
#include "beings/enemies/EnemyDirector.h"
#include "board/GameActionHandler.h"
#include "board/grid/Board.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/BoardObjects.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "config/HalcyraAppConfig.h"
#include "engine/base/Errors.h"
#include "engine/base/Time.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/LevelEvents.h"
#include "levels/LevelUtils.h"
#include "levels/WindLoot.h"
#include "levels/challenge/VGChallengeLevelController.h"
#include "levels/data/CampMigration.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/data/MapData.h"
#include "levels/ends/LostChances.h"
#include "levels/fog/LostKeys.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_Level.h"
#include "sound/MusicManager.h"
#include "ui/GuiManager.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/ModalDialogCounter.h"

namespace game {

Level::Level(std::shared_ptr<LevelData> data)
    : ID(data->LevelID), Data(std::move(data)), Objects(std::make_unique<BoardObjects>()) {}
Level::~Level() = default;

void Level::LoadBoard() {
    if (!Board::Instance()) throw engine::FormatError("The scene of levels has no board");
    GoalManager::DisableGoalProgression();
    auto map = std::make_unique<MapData>(LevelDataManager::MapOf(ID), Data->EventType);
    SaveData_Level::CurrentLoadedData = VGSaveLoad::LoadLevelData(ID);
    if (Data->IsAHomeArea && SaveData_Level::CurrentLoadedData)
        MigrateCampForPremiumLand(*SaveData_Level::CurrentLoadedData, *map);
    RestoreGoals(SaveData_Level::CurrentLoadedData.get()); // the signs of the fog show them
    Board::Instance()->LoadNewBoard(*this, std::move(map));
    const auto saved = std::exchange(SaveData_Level::CurrentLoadedData, nullptr);
    if (saved) InitWithSaveFileData(*saved);
    if (Data->IsChallenge) VGChallengeLevelController::Instance()->Prepare(*Data, saved.get());
    EnemyDirector::TrySetup(*Data, saved ? saved->m_enemyDirector : std::nullopt);
    LoadComplete = true;
}

void Level::RestoreGoals(const SaveData_Level* saved) {
    if (saved) m_savedGoals = saved->m_goals;
    for (const auto& [id, goal] : Data->AllGoalsIDMap) {
        goal->Reset();
        if (const SaveData_Goal* progress = saved ? saved->m_goals.Find(id) : nullptr)
            goal->InitFromSaveData(*progress);
    }
    Data->TryUpdateActiveGoalSetIfChainsExist();
}

void Level::InitWithSaveFileData(const SaveData_Level& saved) {
    Points = saved.m_currentPoints;
    LevelComplete = saved.m_levelComplete && !Data->IsAHomeArea; // nobody could stay there
    if (saved.m_playTimeData) PlayerTime = saved.m_playTimeData->m_timeLeft;
    if (Data->IsEventLevel() && saved.m_harvestStats) {
        LevelUtils::levelStats.harvestsByOrder = saved.m_harvestStats->HarvestOrdersUser;
        LevelUtils::levelStats.harvestsAlone = saved.m_harvestStats->HarvestOrdersAuto;
    }
}

void Level::LoadComplete_StartPlaying() {
    GoalManager::EnableGoalProgression();
    GoalManager::HomeLoaded_RefreshHaveObjectGoals();
    SystemEventManager::Instance().RaiseEvent(SystemEventType::StarQuestActivated);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::LevelLoaded, ID);
    VGAnalyticsHelper::SendStartLevelEvent(*this);
    if (LevelComplete) {
        m_state = LevelStateID::Complete;
        m_goalsAreOver = true;
        HudFrame::Fade(true); // as since the victory
        Board::Instance()->StartRoutine(TakeHomeAndLeave());
        return;
    }
    if (Board::Instance()->LivingCells().empty()) return SetState(LevelStateID::Defeat);
    if (Data->EventType == EventTypeID::Type2_ScorePuzzle)
        GuiManager::ErrorMessage("Puzzle events are deprecated!");
    if (Data->WindLoot) StartWindLoot(*Data->WindLoot);
    GoalManager::RefreshActiveGoals();
    // What wins it may stand there already, say since a newer table asks for less.
    if (const auto* winner = MatchObjectDefinition::Find(Data->LevelCompletion_PrefabName))
        GoalManager::CheckForLevelCompletion(DrawnObject::ObjectsOfKind(*winner));
    std::string greeting = Data->LevelBanner();
    BoardHooks::Greets()(greeting);
    InLevel_UIEventHandler::ShowBanner(greeting);
    if (!Data->IsAHomeArea) { // there all grows again
        Board::Instance()->StartRoutine(BringLostKeys());
        Board::Instance()->StartRoutine(TellOfLostChances());
    }
    if (Data->IsChallenge) VGChallengeLevelController::Instance()->Begin();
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
    if (m_state == LevelStateID::Playing && ShouldSimulateLevel()) {
        PlayerTime += engine::Time::Delta();
        LevelUtils::levelStats.seconds += engine::Time::Delta();
    }
    if (m_wind && m_state == LevelStateID::Playing && !Game::IsSimulationPaused()) m_wind->Update();
    m_autoSaveElapsed += engine::Time::Delta();
    if (m_autoSaveElapsed <= float(std::max(HalcyraAppConfig::Settings.AutosaveInterval, 1)))
        return SaveWhatChanged();
    m_autoSaveElapsed = 0;
    for (const char* operation : {"AutoSave", "AutoSaveLevel"}) VGCloudSaveLogging::AddBreadcrumb(operation);
    VGSaveLoad::SaveEssentials(true);
}

// --- A kill takes seconds of play ---

static bool s_hasChanged = false; // since the last save here
static const bool s_hearsOfChanges =
    (GameActionHandler::OnAction() += [](GameActionTypeID, DrawnObject*, int) { s_hasChanged = true; }, true);

static bool IsAnythingDying() {
    return std::ranges::any_of(
        DrawnObject::All(), [](const DrawnObject* object) { return object->State() == MatchStateID::Dying; });
}

// The copies for the cloud and for friends wait for the long interval.
void Level::SaveWhatChanged() {
    constexpr float k_soon = 3, k_atLast = 5;
    s_hasChanged |= InputManager::MainActionDown(); // he may have moved something
    if (!s_hasChanged) return;
    m_unsavedFor += engine::Time::Delta();
    if (m_unsavedFor < k_soon) return;
    // A save would end what is dying before the player's eyes.
    if (m_unsavedFor < k_atLast && (MasterObjectMover::IsDraggingObject() || IsAnythingDying())) return;
    VGSaveLoad::SaveEssentials(false);
    m_unsavedFor = 0;
    s_hasChanged = false;
}

void Level::StartWindLoot(const WindLootData& data) {
    m_wind = std::make_unique<WindLoot>(data);
}
void Level::StopWindLoot() {
    m_wind.reset();
}

void Level::UpdatePointsCount(int delta) {
    Points = std::max(Points + delta, 0);
    GoalManager::ScoreUpdated();
}

SaveData_Level Level::GetSaveDataObject() const {
    const Board& board = *Board::Instance();
    SaveData_Level saved;
    saved.m_drawnObjectsData = DrawnObject::GetSaveDataForAllDrawnObjects(); // may still change the land
    saved.m_boardData = board.GetSaveDataObject();
    saved.m_currentPoints = Points;
    saved.m_levelComplete = LevelComplete;
    saved.m_playTimeData = SaveData_Timer{.m_timeLeft = PlayerTime};
    saved.m_goals = m_savedGoals; // one that the tables lack now would be won anew when they have it again
    for (const auto& [id, goal] : Data->AllGoalsIDMap) saved.m_goals.Set(id, goal->GetSaveDataObject());
    saved.m_mapVersion = Data->MapVersion;
    if (AssetMap::GetVersion() > 0) saved.m_assetMapVersion = std::to_string(AssetMap::GetVersion());
    saved.m_enemyDirector = EnemyDirector::GetSaveDataOfLevel();
    SaveComingRewards(saved.m_drawnObjectsData);
    if (Data->IsChallenge) VGChallengeLevelController::Instance()->SaveTo(saved);
    if (Data->IsEventLevel()) {
        const LevelStats& stats = LevelUtils::levelStats;
        saved.m_harvestStats = SaveData_HarvestStats{stats.harvestsByOrder, stats.harvestsAlone};
    }
    const auto& kept = board.ObjectsThatFailedToLoad();
    saved.m_drawnObjectsData.insert(saved.m_drawnObjectsData.end(), kept.begin(), kept.end());
    if (const CameraManager* camera = CameraManager::Instance())
        saved.m_cameraData = camera->GetSaveDataObject();
    return saved;
}

void Level::UpdateHomeStats() const {
    SaveData_HomeStats& stats = LevelDataManager::HomeStats;
    const Board::LandHealth land = Board::Instance()->GetLandHealthStats();
    stats.m_dragonPower = DrawnObject::TotalDragonPower();
    stats.m_unhealedLand = land.unhealed;
    stats.m_healedLand = land.healed;
    stats.m_fogTilesLeft = land.fogged;
    stats.m_runningScore = Points;
    stats.m_starsEarned = Data->GoalsCompleteInAllChains();
    std::vector<std::string> best = Monster::GetBestDragons();
    best.resize(3);
    stats.m_bestDragon1 = best[0];
    stats.m_bestDragon2 = best[1];
    stats.m_bestDragon3 = best[2];
}

void Level::Save() const {
    VGCloudSaveLogging::AddBreadcrumb(Data->IsAHomeArea ? "SaveCamp" : "SaveLevel");
    VGSaveLoad::SaveEssentials(true);
}
bool Level::CanBeSaved() const {
    return LoadComplete && (IsPlaying() || LevelComplete) && Board::Instance();
}

bool Level::IsPlaying() const {
    return m_state == LevelStateID::Playing || m_state == LevelStateID::NONE;
}
bool Level::AllowGoalProgress() const {
    return m_state == LevelStateID::Playing || (m_state == LevelStateID::Complete && !m_goalsAreOver);
}
bool Level::ShouldSimulateLevel() const {
    return !m_worldStandsStill && !Game::IsChangingScenes && !ModalDialogCounter::AreAnyPopupsShowing() &&
           !TomeTipManager::AnyTutorialShowing();
}

} // namespace game
