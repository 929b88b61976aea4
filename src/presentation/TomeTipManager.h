#pragma once

#include "data/containers/UberDictionary.h"
#include "engine/base/Enum.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

class TomeTip;
struct SaveData_Tutorial;

// Tips that the game itself asks for. A tip's id is its member's name.
ENUM(GameTipTypeID, int, NONE = 0, Tip_InfoBar, Tip_ImmovableObjects, Tip_NonMatchingObjects, Tip_EvilFog,
     Tip_ManySleep, Tip_AllAsleep, Tip_WakeTest_AllAsleep, Tip_WakeTest_SendToSleepButton,
     Tip_WakeTest_WakeButton, Tip_DragonsChill, Tip_CoinsFull, Tip_StoneFull, Tip_DragonBook, Tip_LandFull,
     Tip_StoneCollected, Tip_ScreenDragLock, Tip_QuestGiver, Tip_Challenge_Levels_Shop, Tip_DoubleTap,
     Tip_FirstUnfog, Tip_Challenge_Stage1, Tip_Challenge_Stage2, Tip_Challenge_Stage3, Tip_EggBank, Tip_Pause,
     Tip_RoyalPass, SD_HomeDustBunnies, SD_HomeInventory, SBT_Part1, SBT_Part3, DH_BM_Tutorial_InHouse,
     DH_BM_Tutorial_InCamp, Tip_DragonMissions_Unlocked, Tip_DragonMissions_MissionPrep_Intro,
     Tip_DragonMissions_MissionPrep_SuccessMeter, Tip_DragonMissions_WorldMap_SkipTimer,
     Tip_DragonMissions_MissionComplete_MasteryPointFound, Tip_DragonMissions_WorldMap_SelectWorld,
     Tip_DragonMissions_WorldMap_SelectMission, QuickEvents_Tut_Enter, BeaconUpgrades_Tut_BeaconUpgrades_1,
     BeaconUpgrades_Tut_BeaconUpgrades_2, BeaconUpgrades_Tut_BeaconUpgrades_3, Den_Chest_Eligibility,
     Den_Chest_InProgress, Den_Chest_NoPoints, DH_CC_Tutorial_InHouse, DH_CC_Tutorial_InCamp,
     Custom_Tome_Tip_Placeholder, Tip_WindGifts)

// The tutorial: all tips, and which of them the player has completed.
class TomeTipManager {
public:
    static inline UberDictionary<std::string, std::shared_ptr<TomeTip>> Tips{"Tips", "TomeTip"};
    // Completed tips, and those that were asked for but don't exist.
    static inline std::vector<std::string> TipsShownBefore;

    static void LoadTips(); // from the table _Data_Dialogs

    // True when the tip is on its way to the screen: the player wants tutorials, has no other one open, and
    // hasn't seen this one if it comes only once.
    static bool ShowDialog(const std::string& tipId);
    static bool ShowGameTip(GameTipTypeID tip) { return ShowDialog(engine::EnumName(tip)); }
    // For whoever tries the layout whose speaker flies: made when it is first asked for.
    static bool ShowPlaceholderTip();
    // Over the screens of the missions, and whatever was shown before.
    static void ShowDragonMissionsTomeTip(GameTipTypeID tip);
    static bool AnyTutorialShowing();

    static bool IsCompleted(const std::string& tipId);
    static void SaveCompletedState(const std::string& tipId);
    static bool EverShown(const std::string& tipId) { return Tips.ContainsKey(tipId) && IsCompleted(tipId); }
    static bool EverShown(GameTipTypeID tip) { return EverShown(engine::EnumName(tip)); }
    static void ResetTip(const std::string& tipId) { std::erase(TipsShownBefore, tipId); }
    static void ResetAllProgress() { TipsShownBefore.clear(); }

    static void InitFromSaveData(const SaveData_Tutorial& saved);
    static SaveData_Tutorial GetSaveDataObject();
};

} // namespace game
