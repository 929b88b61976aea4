#include "levels/data/LevelData.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/currencies/ChaliceTestManager.h"
#include "engine/base/Text.h"
#include "levels/data/LevelDataManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_LevelStats.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <limits>

namespace game {

using Column = Data_Levels;

static MatchObjectDefinition* ObjectIn(const ExcelRowData& row, Column column) {
    if (!row.HasValue(column)) return nullptr;
    MatchObjectDefinition* object = MatchObjectDefinition::Find(row[column].String());
    if (!object) row[column].Report("is no object");
    return object;
}
static float SecondsIn(const ExcelRowData& row, Column minutes, Column seconds) {
    return row[minutes].Float() * 60 + row[seconds].Float();
}

LevelData::LevelData(const ExcelRowData& row)
    : LevelID(row[Column::Level_ID].String()),
      MapVersion(row[Column::Ver].Int32()),
      LevelChainNumber(row[Column::Chain__].String()),
      EnergyCost(ChaliceTestManager::GetChaliceCostForLevel(LevelID, row[Column::Energy_Cost].Int32())),
      EventType(EventTypeID(row[Column::Event_Type].Int32())),
      IsChallenge(row[Column::Challenge_].Bool()),
      IsAHomeArea(row[Column::Is_a_Home_Area].Bool()),
      StartsVisible(row[Column::Starts_Visible].Bool()),
      IsTest(row[Column::Test_].Bool()),
      IsSecret(row[Column::Secret_].Bool()),
      Saves(!row[Column::Don_t_Save_].Bool()),
      MusicTrackIndex(row[Column::Music].Int32()),
      LevelStartTipID(row[Column::Level_Start_Tip].String()),
      TomeTipID(row[Column::Tome_Tip].String()),
      ShowArrowOnTomeTip(row[Column::Show_Arrow_on_Tome_Tip].Bool()),
      LevelCompletion_PrefabName(row[Column::Level_Completion__Prefab_Needed].String()),
      LevelCompletion_PrefabAmount(row[Column::Level_Completion__Prefab_Count].Int32()),
      LevelCompleteSoundIndex(row[Column::Level_Complete_Sound_Index].Int32()),
      ZomblinTowerID(row[Column::Zomblin_Tower_ID].String()),
      EnemyScenarioID(row[Column::Enemy_Scenario_ID].String()),
      ShopTags(row[Column::Shop_Tags].StringArray()),
      LevelLootPrefix(row[Column::Level_Loot_Prefix].String()),
      CreationLootDisabled(row[Column::Disable_Creation_Loot_].Bool()),
      HasLittleRoom(row[Column::Little_Room_].Bool()),
      m_levelUnlockIDs(row[HalcyraAppConfig::CHALLENGE_LEVELS_OPTIONAL() &&
                                   row.HasValue(Column::Level_Unlocks_Challenge_AB)
                               ? Column::Level_Unlocks_Challenge_AB
                               : Column::Level_Unlocks]
                           .StringArray()),
      m_locKey_levelBanner(row[Column::Key___Banner].String()),
      m_locKey_nameOnMapOverride(row[Column::Key___Map_Name_Override].String()) {
    if (row.HasValue(Column::Start_X) && row.HasValue(Column::Start_Y) && row.HasValue(Column::Zoom_16x9)) {
        StartCameraVars = {row[Column::Start_X].Float(), row[Column::Start_Y].Float(),
                           row[Column::Zoom_16x9].Float()};
        StartZoom4x3Override = row[Column::Zoom_4x3].Float();
    }
    if (LevelCompleteSoundIndex < 1 || LevelCompleteSoundIndex > 5) {
        if (!IsAHomeArea && EventType != EventTypeID::Type1_ResourceCollection && HasWinCondition())
            row[Column::Level_Complete_Sound_Index].Report("is none of the sounds 1 to 5");
        LevelCompleteSoundIndex = 1;
    }
    if (row.HasValue(Column::Wind_Loot))
        WindLoot = {row[Column::Wind_Loot].String(),
                    row[Column::Wind_Loot_Speed_Range].RangeF().value_or(RangeF()),
                    row[Column::Wind_Loot_Spawn_Delay_Range_Seconds].RangeF().value_or(RangeF()),
                    row[Column::Wind_Loot_Wave_Delay_Range_Seconds].RangeF().value_or(RangeF()),
                    row[Column::Wind_Loot_Count_per_Wave_Range].RangeI().value_or(RangeI())};
    ReadTargets(row);
    ReadRewards(row);
    if (const auto saved = VGSaveLoad::LoadLevelStats(LevelID)) InitWithSaveFileData(*saved);
}

void LevelData::ReadTargets(const ExcelRowData& row) {
    if (!IsAHomeArea) {
        TimeTarget_Good = SecondsIn(row, Column::Good_Mins, Column::Good_Secs);
        TimeTarget_Great = SecondsIn(row, Column::Great_Mins, Column::Great_Secs);
        TimeTarget_Epic = SecondsIn(row, Column::Epic_Mins, Column::Epic_Secs);
        ScoreTarget_Good = row[Column::Good_Score].Int32();
        ScoreTarget_Great = row[Column::Great_Score].Int32();
        ScoreTarget_Epic = row[Column::Epic_Score].Int32();
    }
    if (!IsChallenge) return;
    using Difficulty = ChallengeLevelDifficultyID;
    float firstTarget = TimeTarget_Good;
    if (ChallengeLevelData::Variant == ChallengeLevelV2VariantID::Variant5_V1TimesPlus2Levels)
        if (const float only = SecondsIn(row, Column::v1_Mins, Column::v1_Secs); only > 0)
            firstTarget = only; // as when there was a single stage
    ChallengeData = {{ObjectIn(row, Column::Challenge_Reward_1), row[Column::Reward_Dupe_Cost_Gems_1].Int32(),
                      Difficulty::Level1, firstTarget},
                     {ObjectIn(row, Column::Challenge_Reward_2), row[Column::Reward_Dupe_Cost_Gems_2].Int32(),
                      Difficulty::Level2, TimeTarget_Great},
                     {ObjectIn(row, Column::Challenge_Reward_3), row[Column::Reward_Dupe_Cost_Gems_3].Int32(),
                      Difficulty::Level3, TimeTarget_Epic}};
    if (row.HasValue(Column::Challenge_Secs_Inc))
        ChallengeTimeLimitSecondsPurchase = row[Column::Challenge_Secs_Inc].Float();
}

void LevelData::ReadRewards(const ExcelRowData& row) {
    GoalRewardPrefab = row[Column::Goal_Reward_Prefab].String();
    LevelProgressReward1 = row[Column::Progress_Reward_1].String();
    if (const std::string& prefix = row[Column::Timed_Chest_Prefix].String(); !prefix.empty())
        for (const char* tier : {"T1", "T2", "T3"}) {
            TimedChests_BasicSize.push_back(prefix + tier);
            TimedChests_BigSize.push_back(prefix + tier + "_Big");
        }
    MaxFreeLoot = row[Column::Max_Free_Loot].Int32();
    FreeRewardEgg = ObjectIn(row, Column::Basic_Reward_Egg);
    RareRewardEgg = ObjectIn(row, Column::Rare_Reward_Egg);
    EliteReward_Nest = ObjectIn(row, Column::Elite_Reward__Egg_Nest);
    ExaltedReward_Nest = ObjectIn(row, Column::Exalted_Reward__Egg_Nest);
    if (FreeRewardEgg && (!EliteReward_Nest || !ExaltedReward_Nest))
        GuiManager::ErrorMessage("Level " + LevelID +
                                 " Has rewards, but not all the Elite / Exalted Egg Nest Rewards are set.");
    FreeCoin1 = ObjectIn(row, Column::Free_Coin_1);
    FreeCoin_CountRange = row[Column::Free_Coin_Count_Range].RangeI().value_or(RangeI());
    FreeReward_Chance1 = ObjectIn(row, Column::Free_Reward_Chance_1);
    FreeReward_Chance2 = ObjectIn(row, Column::Free_Reward_Chance_2);
    PremiumReward = ObjectIn(row, Column::Premium_Loot);
    if (PremiumReward) PremiumRewardChance = row[Column::Premium_Loot_Chance].Float();
}

void LevelData::PostLoadProcess() {
    for (const std::string& id : m_levelUnlockIDs)
        if (LevelData* unlocked = LevelDataManager::Find(id)) {
            Children.push_back(unlocked);
            unlocked->Parents.push_back(this);
        } else
            GuiManager::ErrorMessage("Level Data for level " + LevelID +
                                     " specifies a Level Unlock that is not a valid ID: " + id);
}

// --- What the player achieved ---

SaveData_LevelStats LevelData::GetSaveDataObject() const {
    return {TimesWon,
            TimesLost,
            MaxStarsAchieved,
            HighScore,
            BestTime,
            TimesWonSinceLastReward,
            NumProgressRewardsCollected,
            TimesExitedWithoutEnd};
}
void LevelData::InitWithSaveFileData(const SaveData_LevelStats& saved) {
    static constexpr int k_most = 1'000'000; // they choose pictures and prices, and are added up
    const auto count = [](int number) { return std::clamp(number, 0, k_most); };
    TimesWon = count(saved.m_timesWon);
    TimesLost = count(saved.m_timesLost);
    MaxStarsAchieved = count(saved.m_maxStarsAchieved);
    HighScore = saved.m_highScore;
    BestTime = saved.m_bestTime;
    TimesWonSinceLastReward = count(saved.m_timesWonSinceLastReward);
    NumProgressRewardsCollected = count(saved.m_numProgressRewardsCollected);
    TimesExitedWithoutEnd = count(saved.m_timesExitedWithoutEnd);
}

int LevelData::ChallengeStars() const {
    return std::min(TimesWon, 3);
}
int LevelData::DisplayStars() const {
    return IsChallenge && ChallengeStars() < 3 ? ChallengeStars() : MaxStarsAchieved;
}
int LevelData::StarsOnMap() const {
    return IsChallenge && ChallengeStars() < 3 ? 3 : MaxStars();
}
const ChallengeLevelData* LevelData::GetChallengeData() const {
    return TimesWon < int(ChallengeData.size()) ? &ChallengeData[TimesWon] : nullptr;
}

int LevelData::GetTotalWinsNeededForThisProgressReward() const {
    if (!HasProgressRewards()) return std::numeric_limits<int>::max();
    const int bases[] = {k_baseWinsToReward1, k_baseWinsToReward2, k_baseWinsToReward3};
    return bases[NumProgressRewardsCollected % 3] +
           NumProgressRewardsCollected / 3 * k_winRequirementIncrement;
}
int LevelData::GetWinsNeededForNextReward() const {
    return GetTotalWinsNeededForThisProgressReward() - TimesWonSinceLastReward;
}
std::string LevelData::GetProgressRewardPrefabName() const {
    if (!HasProgressRewards()) return {};
    const std::string* rewards[] = {&LevelProgressReward1, &k_levelProgressReward2, &k_levelProgressReward3};
    return *rewards[NumProgressRewardsCollected % 3];
}
float LevelData::GetProgressPercentToProgressReward() const {
    return float(TimesWonSinceLastReward) / float(GetTotalWinsNeededForThisProgressReward());
}

// --- What is shown and heard ---

std::string LevelData::Translated(const std::string& term) const {
    if (term.empty()) return {};
    return engine::ReplaceAll(Localization::Translate(term), "{#}", LevelChainNumber);
}
std::string LevelData::LevelBanner() const {
    return Translated(m_locKey_levelBanner);
}
std::string LevelData::NameOnMap() const {
    const std::string name = Translated(m_locKey_nameOnMapOverride);
    return name.empty() ? LevelBanner() : name;
}

MatchObjectDefinition* LevelData::GetRandomEggRewardDef() const {
    if (!FreeRewardEgg || !RareRewardEgg) return FreeRewardEgg ? FreeRewardEgg : RareRewardEgg;
    return Globals::Chance(0.5f) ? FreeRewardEgg : RareRewardEgg;
}

void LevelData::PlayLevelCompleteSound() const {
    AudioManager::Play(SoundClipId(int(SoundClipId::SFX_LevelComplete_1) + LevelCompleteSoundIndex - 1));
}

} // namespace game
