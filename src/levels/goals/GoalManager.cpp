#include "levels/goals/GoalManager.h"

#include "board/GameActionHandler.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DebugSwitches.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "engine/base/Log.h"
#include "framework/infra/ApplicationInfo.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/LastStars.h"
#include "levels/goals/Goal.h"
#include "levels/map/CloudDungeon.h"
#include "presentation/TomeTip.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>
#include <initializer_list>
#include <memory>

namespace game {

ENUM(Data_Goals, int, Level_ID, Chain, Goal_ID, Fog_Group, Objective_Type, Object_Target_Prefab_Name,
     Object_Target_Category, Icon_Prefab, Count, Override_Star_Index, Skip_Cost, Key___Text, Key___Help,
     At_Once_)

static std::vector<std::unique_ptr<Goal>> s_allGoals; // in the order of the table

// --- The table ---

// A number from 1 to 6 stands for a fallen star.
static std::string ReadReward(const std::string& text) {
    static constexpr const char* k_fallenStars[] = {"Fallen_Star_1", "Fallen_Star_2", "Fallen_Star_3",
                                                    "Fallen_Star_4", "Fallen_Star_5", "Fallen_Star_0"};
    const bool isNumber = text.size() == 1 && text[0] >= '1' && text[0] <= '6';
    return isNumber ? k_fallenStars[text[0] - '1'] : text;
}

static std::unique_ptr<Goal> ReadGoal(const ExcelRowData& row) {
    using Column = Data_Goals;
    auto goal = std::make_unique<Goal>();
    goal->LevelID = row[Column::Level_ID].String();
    goal->LocalID = row[Column::Goal_ID].String();
    if (row.HasValue(Column::Chain)) goal->ChainID = row[Column::Chain].Enum<GoalChainID>();
    goal->FogGroup = row[Column::Fog_Group].Enum<FogGroupID>();
    goal->GoalType = row[Column::Objective_Type].Enum<GameActionTypeID>();
    goal->PrefabName = row[Column::Object_Target_Prefab_Name].String();
    goal->TargetCategory = row[Column::Object_Target_Category].Enum<CategoryID>();
    goal->IconPrefabName = row[Column::Icon_Prefab].String();
    goal->TimesToComplete = std::max(row[Column::Count].Int32(), 1);
    goal->AtOnce = row[Column::At_Once_].Bool();
    goal->OverrideReward = ReadReward(row[Column::Override_Star_Index].String());
    goal->SkipCostGems = Goal::SkipCost(row[Column::Skip_Cost].Int32(), goal->LevelID);
    goal->m_locKey_text = row[Column::Key___Text].String();
    goal->m_locKey_helpText = row[Column::Key___Help].String();
    if (!goal->PrefabName.empty() && goal->TargetCategory != CategoryID::NONE)
        row[Column::Object_Target_Category].Report("is there besides an object; a goal has one or the other");
    if (DebugSwitches::PrintGoalsOnLoad && ApplicationInfo::IsDevelopment())
        engine::Log::Info(goal->ToString()); // also while other messages for developers are off
    return goal;
}

void GoalManager::LoadGoals() {
    // Read anew while a place is still open, whose clouds and statistics ask for theirs until it has gone.
    static std::vector<std::unique_ptr<Goal>> s_former;
    s_former = std::exchange(s_allGoals, {});
    const auto* table = ExcelTextDataObject::Find<Data_Goals>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        const ExcelCellData levelID = row[Data_Goals::Level_ID];
        if (!levelID.HasValue()) continue;
        if (LevelData* level = LevelDataManager::Find(levelID.String()))
            level->AddGoal(*s_allGoals.emplace_back(ReadGoal(row)));
        else
            levelID.Report("is no level");
    }
}

void GoalManager::AddGoalsOfRerun(const std::string& baseLevelID, const std::string& levelID) {
    const auto* table = ExcelTextDataObject::Find<Data_Goals>();
    LevelData* level = LevelDataManager::Find(levelID);
    if (!table || !level || !level->AllGoalsIDMap.IsEmpty()) return;
    for (const ExcelRowData& row : table->Rows) {
        if (row[Data_Goals::Level_ID].String() != baseLevelID) continue;
        s_allGoals.push_back(ReadGoal(row));
        s_allGoals.back()->LevelID = levelID;
        level->AddGoal(*s_allGoals.back());
    }
}

// --- The current level ---

void GoalManager::Init() {
    GameActionHandler::OnAction() += &GoalManager::OnGameAction;
    DrawnObject::OnBecomeAlive += &GoalManager::ObjectBecameAlive;
}

const std::vector<Goal*>* GoalManager::StarGoals() {
    const Level* level = Game::CurrentLevel();
    return level && level->Data ? &level->Data->ActiveStarGoals : nullptr;
}

Goal* GoalManager::GetActiveStarQuest(int goalIndex) {
    const std::vector<Goal*>* goals = StarGoals();
    return goals && goalIndex >= 0 && goalIndex < int(goals->size()) ? (*goals)[std::size_t(goalIndex)]
                                                                     : nullptr;
}

void GoalManager::EnableGoalProgression() {
    s_progressAllowedLock = true;
    ScoreUpdated();
}

bool GoalManager::ProgressAllowed() {
    const Level* level = Game::CurrentLevel();
    return s_progressAllowedLock && level &&
           (Game::GameState() != GameStateID::InLevel || level->AllowGoalProgress());
}

// Open goals of these kinds. A copy: a goal that completes may change the lists.
static std::vector<Goal*> OpenStarGoals(std::initializer_list<GameActionTypeID> types) {
    std::vector<Goal*> open;
    if (const std::vector<Goal*>* goals = GoalManager::StarGoals())
        std::ranges::copy_if(*goals, std::back_inserter(open), [&](const Goal* goal) {
            return !goal->Complete && std::ranges::find(types, goal->GoalType) != types.end();
        });
    return open;
}

static bool IsAbout(const Goal& goal, const DrawnObject& object) {
    if (goal.TargetCategory != CategoryID::NONE)
        return goal.TargetCategory == CategoryID::ANY || object.HasCategory(goal.TargetCategory);
    return !goal.PrefabName.empty() && goal.PrefabName == object.Definition->PrefabName;
}

static void SatisfyOnce(GameActionTypeID type) {
    for (Goal* goal : OpenStarGoals({type})) goal->SatisfyOnce();
}

void GoalManager::OnGameAction(GameActionTypeID action, DrawnObject* target, int actionCount) {
    if (!target || !ProgressAllowed()) return;
    for (Goal* goal : OpenStarGoals({action})) {
        if (!IsAbout(*goal, *target)) continue;
        if (goal->AtOnce)
            goal->SetSatisfactionCount(std::max(goal->TimesDoneSoFar, actionCount));
        else
            for (int i = 0; i < actionCount && !goal->Complete; ++i) goal->SatisfyOnce();
    }
    for (const auto& [group, goal] : Game::CurrentLevel()->Data->FogGoals)
        for (int i = 0;
             i < actionCount && goal->GoalType == action && !goal->Complete && IsAbout(*goal, *target); ++i)
            goal->SatisfyOnce();
}

// --- Land ---

static int LivingCells() {
    const Board* board = Board::Instance();
    return board ? int(board->LivingCells().size()) : 0;
}

void GoalManager::HealLandCell() {
    if (ProgressAllowed()) SatisfyOnce(GameActionTypeID::HealLandCell);
    GameActionHandler::RegisterAction(GameActionTypeID::HealLandCell, nullptr, 1);
    if (ProgressAllowed()) RefreshActiveGoals();
}

void GoalManager::RefreshActiveGoals() {
    const Board* board = Board::Instance();
    if (!board || !StarGoals()) return;
    for (Goal* goal : OpenStarGoals({GameActionTypeID::HaveHealedLand}))
        goal->SetSatisfactionCount(LivingCells());
    if (!board->HasDeadCells() && !CloudDungeon::IsThereAnyCellWithFogAndDead() &&
        !OpenStarGoals({GameActionTypeID::HealAllLand}).empty())
        AllLandHealed();
    // What is left lies under fog that only money opens.
    if (board->IsAllLandHealed_ExcludingFoggedPremium())
        for (Goal* goal : OpenStarGoals({GameActionTypeID::HealLandCell, GameActionTypeID::HealAllLand}))
            goal->Skip(false);
    GameActionHandler::RegisterAction(GameActionTypeID::HaveHealedLand, nullptr, LivingCells());
}

void GoalManager::AllLandHealed() {
    const Level* level = Game::CurrentLevel();
    if (!ProgressAllowed() || level->State() != LevelStateID::Playing) return;
    SatisfyOnce(GameActionTypeID::HealAllLand);
    GameActionHandler::RegisterAction(GameActionTypeID::HealAllLand, nullptr, 1);
}

void GoalManager::MatchOnDeadLand(DrawnObject* object) {
    if (!ProgressAllowed()) return;
    SatisfyOnce(GameActionTypeID::HealDeadLandWithMatch);
    OnGameAction(GameActionTypeID::MatchOnDeadLand, object, 1);
}

// --- Objects ---

// Those on dead land, icons and silhouettes over keyholes don't count.
static bool IsOwned(const DrawnObject* object) {
    return !object->Dead() && !object->IsIcon && object->State() != MatchStateID::Keyhole;
}
static int CountOwned(const Goal& goal) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(goal.PrefabName);
    if (goal.TargetCategory == CategoryID::NONE && !kind) return 0;
    return int(std::ranges::count_if(goal.TargetCategory == CategoryID::NONE
                                         ? DrawnObject::ObjectsOfKind(*kind)
                                         : DrawnObject::ObjectsOfCategory(goal.TargetCategory),
                                     IsOwned));
}

// What has grown from the thing that the goal asks for was that thing once.
static int CountMade(const Goal& goal) {
    const MatchObjectDefinition* asked = MatchObjectDefinition::Find(goal.PrefabName);
    if (!asked) return 0;
    return int(std::ranges::count_if(DrawnObject::All(), [&](const DrawnObject* object) {
        const MatchObjectDefinition* kind = object->Definition;
        const bool hasGrown = kind && asked->HasChain && kind->m_locKey_Chain == asked->m_locKey_Chain &&
                              kind->ChainPosition >= asked->ChainPosition;
        return (kind == asked || hasGrown) && IsOwned(object);
    }));
}

void GoalManager::HaveObjects(DrawnObject* newObject) {
    if (!ProgressAllowed()) return;
    for (Goal* goal : OpenStarGoals({GameActionTypeID::Have}))
        if (IsAbout(*goal, *newObject)) goal->SetSatisfactionCount(CountOwned(*goal));
}
void GoalManager::HomeLoaded_RefreshHaveObjectGoals() {
    for (Goal* goal : OpenStarGoals({GameActionTypeID::Have})) goal->SetSatisfactionCount(CountOwned(*goal));
    // Who has made it before he was asked needn't do so again. The first goal of a chain asks from the start.
    for (Goal* goal : OpenStarGoals({GameActionTypeID::Create}))
        if (goal->ChainQuestNumber > 1)
            goal->SetSatisfactionCount(std::max(goal->TimesDoneSoFar, CountMade(*goal)));
}

// What comes back to life counts like what is made.
void GoalManager::ObjectBecameAlive(DrawnObject* object) {
    const Level* level = Game::CurrentLevel();
    if (!level || !object->Definition) return;
    HaveObjects(object);
    if (object->Definition->PrefabName == level->Data->LevelCompletion_PrefabName)
        CheckForLevelCompletion(DrawnObject::ObjectsOfKind(*object->Definition));
}

void GoalManager::CheckForLevelCompletion(const std::vector<DrawnObject*>& allOfThisType) {
    if (!ProgressAllowed()) return;
    const auto alive =
        std::ranges::count_if(allOfThisType, [](const DrawnObject* one) { return !one->Dead(); });
    if (alive < std::max(Game::CurrentLevel()->Data->LevelCompletion_PrefabAmount, 1)) return;
    WinOrPlayOn();
    PopupManager::RemoveFromQueue<TomeTipDefinition>();
}

void GoalManager::ZomblinKilled() {
    if (ProgressAllowed()) SatisfyOnce(GameActionTypeID::KillZomblins);
    GameActionHandler::RegisterAction(GameActionTypeID::KillZomblins, nullptr, 1);
}

// --- Totals ---

void GoalManager::DragonPowerChanged() {
    if (!ProgressAllowed()) return;
    for (const auto& [group, goal] : Game::CurrentLevel()->Data->FogGoals)
        if (!goal->Complete && (goal->GoalType == GameActionTypeID::DragonPower || goal->IsForPremiumLand()))
            goal->SetSatisfactionCount(DrawnObject::TotalDragonPower());
}

void GoalManager::MoodPointsChanged(int total) {
    if (!ProgressAllowed()) return;
    for (const auto& [group, goal] : Game::CurrentLevel()->Data->FogGoals)
        if (!goal->Complete && goal->GoalType == GameActionTypeID::MoodPoints)
            goal->SetSatisfactionCount(total);
}

void GoalManager::ScoreUpdated() {
    if (!ProgressAllowed()) return;
    for (Goal* goal : OpenStarGoals({GameActionTypeID::Score}))
        goal->SetSatisfactionCount(Game::CurrentLevel()->Points);
}

// --- The way on ---

bool GoalManager::TryActivateNextQuest(int goalIndex) {
    const Goal* goal = GetActiveStarQuest(goalIndex);
    if (!goal || !goal->Complete) return false;
    Game::CurrentLevel()->Data->TryUpdateActiveGoalSetIfChainsExist();
    HomeLoaded_RefreshHaveObjectGoals();
    RefreshActiveGoals();
    return true;
}

} // namespace game
