// What the numbers and pictures of the level panel mean, for who taps them.
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/time/Timer.h"
#include "engine/base/Text.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/VictoryGift.h"
#include "levels/map/Component_NGUI_LevelInfoPanel.h"
#include "texts/Localization.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

using engine::ReplaceAll;

static void Explain(const std::string& header, const std::string& body,
                    const MatchObjectDefinition* object = nullptr) {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           header, body, "Script/Button_Okay", true, object, object != nullptr),
                       PopupAdditionMode::STACK);
}
static std::string Text(const char* term) {
    return Localization::Translate(term);
}

void Component_NGUI_LevelInfoPanel::TimeDragonPowerClicked() {
    const LevelData& level = *LevelDataManager::Find(m_currentLevelID);
    if (level.IsAHomeArea)
        return Explain("Script/TotalDragonPower",
                       Text("Script/Dialog_LevelInfo_DragonPower_TallyA") + " " +
                           ReplaceAll(Text("Script/Dialog_LevelInfo_DragonPower_TallyB"), "{DRAGONPOWER}",
                                      Localization::Number(LevelDataManager::HomeStats.m_dragonPower)));
    if (level.IsChallenge) return Explain("Script/Challenge_Start_Goal", "Tips/Tip_Challenge_Stage1");
    Explain("Script/Dialog_LevelInfo_FastestTime_Title",
            level.EverCompleted() ? Text("Script/Dialog_LevelInfo_FastestTime_Tally") + " " +
                                        Timer::GetDisplayString(level.BestTime, false)
                                  : "Script/Dialog_LevelInfo_FastestTime_None");
}

void Component_NGUI_LevelInfoPanel::PointsClicked() {
    const LevelData& level = *LevelDataManager::Find(m_currentLevelID);
    const int points = level.IsAHomeArea ? LevelDataManager::HomeStats.m_runningScore : level.HighScore;
    const char* body = level.IsAHomeArea ? points > 0 ? "Script/Dialog_LevelInfo_HomeScore_Tally"
                                                      : "Script/Dialog_LevelInfo_HomeScore_None"
                       : points > 0      ? "Script/Dialog_LevelInfo_Points_Tally"
                                         : "Script/Dialog_LevelInfo_Points_None";
    Explain(level.IsAHomeArea ? "Script/Dialog_LevelInfo_HomeScore_Title"
                              : "Script/Dialog_LevelInfo_Points_Title",
            ReplaceAll(Text(body), "{HIGHSCOREPOINTS}", Localization::Number(points)));
}

void Component_NGUI_LevelInfoPanel::RewardHealProgressClicked() {
    const LevelData& level = *LevelDataManager::Find(m_currentLevelID);
    if (level.IsAHomeArea)
        return Explain("Script/Dialog_LevelInfo_HealedLand_Title",
                       ReplaceAll(Text("Script/Dialog_LevelInfo_HealedLand_Tally"), "{TOTALHEALEDLAND}",
                                  std::to_string(LevelDataManager::HomeStats.m_healedLand)));
    const MatchObjectDefinition* reward = MatchObjectDefinition::Find(level.GetProgressRewardPrefabName());
    const int wins = level.GetWinsNeededForNextReward();
    const std::string body = Text(wins == 1 ? "Script/Dialog_MultiWinReward_Body_Singular"
                                            : "Script/Dialog_MultiWinReward_Body_Plural");
    Explain("Script/Dialog_MultiWinReward_Progress",
            ReplaceAll(ReplaceAll(body, "{WINSNEEDED}", std::to_string(wins)), "{REWARDNAME}",
                       reward ? reward->Name() : "-"),
            reward);
}

void Component_NGUI_LevelInfoPanel::RewardClicked(int place) {
    const LevelData& level = *LevelDataManager::Find(m_currentLevelID);
    const std::vector<std::string> rewards = RewardsOf(level);
    const MatchObjectDefinition* reward =
        place < int(rewards.size()) ? MatchObjectDefinition::Find(rewards[std::size_t(place)]) : nullptr;
    if (!reward) return;
    const VictoryGiftInfo* gift = level.IsALevel() ? VictoryGift::Get() : nullptr;
    std::string body = reward->DescriptionShort_Base();
    if (gift && gift->announce(level) == reward)
        body += "\n" + Text(gift->hasRoom() ? "Script/Chest_Guaranteed" : "Script/Chest_Full");
    Explain(reward->Name(), body, reward);
}

} // namespace game
