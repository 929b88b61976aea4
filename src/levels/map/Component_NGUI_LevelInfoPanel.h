#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "ui/popups/DoubleTapGuard.h"

#include <string>
#include <vector>

namespace engine {
class Label;
class Object;
class Picture;
class Slider;
} // namespace engine

namespace game {

class Component_NGUI_UITransition;
class Component_UGUI_DrawnObjectIcon;
struct LevelData;

// On the world map, over its right half: what there is to do and to win in the chosen place, what the player
// achieved there, and the way in with its price.
class Component_NGUI_LevelInfoPanel : public engine::Component {
    COMPONENT(Component_NGUI_LevelInfoPanel, engine::Component)
public:
    engine::Ref<Component_NGUI_UITransition> Transitioner;
    engine::Ref<engine::Label> Label_LevelName, Label_BestTime, Label_HighScore;
    engine::Ref<engine::Picture> TimeOrPowerIcon; // a camp shows its power in place of a time
    std::vector<engine::Ref<engine::Picture>> Stars;
    std::vector<engine::Ref<engine::Object>> Goals; // a row for each, with a picture and a text
    engine::Ref<engine::Object> Obj_LabelRewards, RewardsLockIconObj;
    // Of a camp: its best dragons.
    std::vector<engine::Ref<Component_UGUI_DrawnObjectIcon>> EggDrawnObjectIcons;
    engine::Ref<engine::Object> Slot3Container; // wins on the way to a gift; in a camp healed land
    engine::Ref<Component_UGUI_DrawnObjectIcon> DrawnIcon3;
    engine::Ref<engine::Slider> Slot3ProgressSlider;
    engine::Ref<engine::Label> Label_ItemsCollected;
    engine::Ref<engine::Label> Label_PlayButtonText, Label_EnergyCost;
    engine::Ref<engine::Object> ReturnNote; // why the way back costs more
    engine::Ref<engine::Object> RaceNote;   // that a race is won several times
    engine::Ref<engine::Object> EnergySpriteObj;
    engine::Ref<engine::Object> Container_EnergyBoost; // how much more the gold pass lets him hold
    engine::Ref<engine::Label> Label_EnergyBoost;
    FIELDS(Component_NGUI_LevelInfoPanel, Transitioner, Label_LevelName, Label_BestTime, Label_HighScore,
           TimeOrPowerIcon, Stars, Goals, Obj_LabelRewards, RewardsLockIconObj, EggDrawnObjectIcons,
           Slot3Container, DrawnIcon3, Slot3ProgressSlider, Label_ItemsCollected, Label_PlayButtonText,
           Label_EnergyCost, ReturnNote, RaceNote, EnergySpriteObj, Container_EnergyBoost, Label_EnergyBoost)

    void ShowForLevel(const std::string& levelID);
    bool IsShowing() const;
    bool IsShowingFor(const std::string& levelID) const;
    float Width() const; // of what it covers, in pixels of the screen; upright it covers no side
    int Price() const;   // of the way in, in chalices
    void PlayLevelButtonClicked();
    void LetTapPass(); // one that is on its way to what the card has just covered doesn't begin the level
    void Hide();
    void TimeDragonPowerClicked();
    void PointsClicked();
    void RewardHealProgressClicked();
    void RewardClicked(int place);
    METHODS(Component_NGUI_LevelInfoPanel, PlayLevelButtonClicked, Hide, TimeDragonPowerClicked,
            PointsClicked, RewardHealProgressClicked, RewardClicked)

private:
    static std::vector<std::string> RewardsOf(const LevelData& level); // in the order of their places
    void UpdateLevelInfo(const LevelData& level);
    void ShowRecords(const LevelData& level);
    void ShowGoals(const LevelData& level);
    void ShowRewards(const LevelData& level);
    void ShowProgress(const LevelData& level);
    void ShowWayIn(const LevelData& level);

    std::string m_currentLevelID;
    DoubleTapGuard m_guard; // since it opened by itself
};

} // namespace game
