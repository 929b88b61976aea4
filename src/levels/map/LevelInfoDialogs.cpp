// What the numbers and pictures of the level panel mean, for who taps them.
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Rarity.h"
#include "data/time/Timer.h"
#include "engine/base/Text.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/VictoryGift.h"
#include "levels/map/Component_NGUI_LevelInfoPanel.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

using engine::ReplaceAll;

struct Explanation {
    std::string header, body;
    const MatchObjectDefinition* picture = nullptr;
    bool hasRays = false;
    const char* button = "Script/Button_Okay";
};
static void Explain(const Explanation& text) {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           text.header, text.body, text.button, true, text.picture, text.hasRays),
                       PopupAdditionMode::STACK);
}
static std::string Text(const char* term) {
    return Localization::Translate(term);
}

void Component_NGUI_LevelInfoPanel::TimeDragonPowerClicked() {
    const LevelData& level = *LevelDataManager::Find(m_currentLevelID);
    if (level.IsAHomeArea) {
        const int power = LevelDataManager::HomeStats.m_dragonPower;
        const std::string tally = Text("Script/Dialog_LevelInfo_DragonPower_TallyA") + " " +
                                  ReplaceAll(Text("Script/Dialog_LevelInfo_DragonPower_TallyB"),
                                             "{DRAGONPOWER}", Localization::Number(power));
        return Explain({.header = "Script/TotalDragonPower",
                        .body = power > 0 ? tally : "Script/Dialog_LevelInfo_DragonPower_None",
                        .picture = MatchObjectDefinition::Find("LevelInfo_DragonPowerIcon"),
                        .hasRays = true,
                        .button = "Script/Button_Right"});
    }
    const MatchObjectDefinition* clock = MatchObjectDefinition::Find("LevelInfo_Time");
    if (level.IsChallenge)
        return Explain({"Script/Challenge_Start_Goal", "Tips/Tip_Challenge_Stage1", clock});
    Explain({"Script/Dialog_LevelInfo_FastestTime_Title",
             level.EverCompleted() ? Text("Script/Dialog_LevelInfo_FastestTime_Tally") + " <color=#a804ff>" +
                                         Timer::GetDisplayString(level.BestTime, false) + "</color>!"
                                   : "Script/Dialog_LevelInfo_FastestTime_None",
             clock});
}

void Component_NGUI_LevelInfoPanel::PointsClicked() {
    const LevelData& level = *LevelDataManager::Find(m_currentLevelID);
    const int points = level.IsAHomeArea ? LevelDataManager::HomeStats.m_runningScore : level.HighScore;
    const char* body = level.IsAHomeArea ? points > 0 ? "Script/Dialog_LevelInfo_HomeScore_Tally"
                                                      : "Script/Dialog_LevelInfo_HomeScore_None"
                       : points > 0      ? "Script/Dialog_LevelInfo_Points_Tally"
                                         : "Script/Dialog_LevelInfo_Points_None";
    Explain({level.IsAHomeArea ? "Script/Dialog_LevelInfo_HomeScore_Title"
                               : "Script/Dialog_LevelInfo_Points_Title",
             ReplaceAll(Text(body), "{HIGHSCOREPOINTS}", Localization::Number(points)),
             MatchObjectDefinition::Find("TriPhase_6_Root")});
}

void Component_NGUI_LevelInfoPanel::RewardHealProgressClicked() {
    const LevelData& level = *LevelDataManager::Find(m_currentLevelID);
    if (level.IsAHomeArea) {
        const int healed = LevelDataManager::HomeStats.m_healedLand;
        const char* body = healed > 0 ? "Script/Dialog_LevelInfo_HealedLand_Tally"
                                      : "Script/Dialog_LevelInfo_HealedLand_None";
        return Explain({"Script/Dialog_LevelInfo_HealedLand_Title",
                        ReplaceAll(Text(body), "{TOTALHEALEDLAND}", std::to_string(healed)),
                        MatchObjectDefinition::Find("HomeInfo_HealLand")});
    }
    const MatchObjectDefinition* reward = MatchObjectDefinition::Find(level.GetProgressRewardPrefabName());
    const int wins = level.GetWinsNeededForNextReward();
    const std::string body = Text(wins == 1 ? "Script/Dialog_MultiWinReward_Body_Singular"
                                            : "Script/Dialog_MultiWinReward_Body_Plural");
    Explain({.header = "Script/Dialog_MultiWinReward_Progress",
             .body = ReplaceAll(ReplaceAll(body, "{WINSNEEDED}", std::to_string(wins)), "{REWARDNAME}",
                                reward ? reward->Name() : "-"),
             .picture = reward,
             .hasRays = true,
             .button = "Script/Button_Sweet"});
}

void Component_NGUI_LevelInfoPanel::RewardClicked(int place) {
    const LevelData& level = *LevelDataManager::Find(m_currentLevelID);
    const std::vector<std::string> rewards = RewardsOf(level);
    const MatchObjectDefinition* reward =
        place < int(rewards.size()) ? MatchObjectDefinition::Find(rewards[std::size_t(place)]) : nullptr;
    if (!reward)
        return GuiManager::ErrorMessage(
            "Trying to show info for a null DrawnObject in the Reward Items / Best Dragons array.");
    const VictoryGiftInfo* gift = level.IsALevel() ? VictoryGift::Get() : nullptr;
    std::string body = reward->DescriptionShort_Base();
    if (gift && gift->announce(level) == reward)
        body += "\n" + Text(gift->hasRoom() ? "Script/Chest_Guaranteed" : "Script/Chest_Full");
    const bool isRare = reward->ItemRarity && reward->ItemRarity->Rareness > RarityID::Common;
    Explain({reward->Name(), body, reward, isRare});
}

} // namespace game
