#pragma once

#include "board/GameActionHandler.h"
#include "board/objects/kinds/CategoryID.h"
#include "engine/base/Enum.h"
#include "levels/fog/FogGroupID.h"

#include <string>

namespace game {

class Component_FogArea;
struct SaveData_Goal;

ENUM(GoalChainID, int, NONE = -1, A = 0, B, C)

// Something to do or have in a level, a number of times. Most earn a star; others open fog.
class Goal {
public:
    // What the table says.
    std::string LevelID, LocalID; // the local id is the level's own name for it, also in saves
    GameActionTypeID GoalType = GameActionTypeID::None;
    GoalChainID ChainID = GoalChainID::NONE;      // goals of a camp come one after another
    FogGroupID FogGroup = FogGroupID::NONE;       // that it opens; NONE: it earns a star
    std::string PrefabName;                       // the kind of object that it is about,
    CategoryID TargetCategory = CategoryID::NONE; // or the category, or neither
    std::string IconPrefabName;
    int TimesToComplete = 1;
    bool AtOnce = false; // the best single action counts, not their sum
    int SkipCostGems = 0;
    std::string OverrideReward; // instead of the level's reward for goals
    std::string m_locKey_text, m_locKey_helpText;
    int ChainQuestNumber = 0; // from 1; the level counts its chains

    int TimesDoneSoFar = 0;
    bool Complete = false;
    bool EverViewed = false; // the player has read what it is about

    bool IsFogGoal() const { return FogGroup != FogGroupID::NONE; }
    bool IsForPremiumLand() const; // money opens that fog, too
    bool CanPayToSkip() const { return SkipCostGems > 0; }
    static int SkipCost(int gems, const std::string& levelID); // the camp's goals cost less
    bool HasIcon() const { return !IconPrefabName.empty(); }
    std::string Text() const { return TextOf(m_locKey_text); }
    std::string HelpText() const { return TextOf(m_locKey_helpText); }
    std::string CountLabelText() const; // "2 / 3"
    std::string ToString() const;
    int UIIndex() const; // among the star goals that are shown

    void SatisfyOnce();
    void SetSatisfactionCount(int count); // for goals that follow a total
    void Skip(bool wasW2E);               // whoever calls took the gems, or showed the video
    void Reset();

    std::string GetNormalRewardPrefab() const;

    SaveData_Goal GetSaveDataObject() const;
    void InitFromSaveData(const SaveData_Goal& saved);

private:
    std::string TextOf(const std::string& term) const;
    Component_FogArea* FogArea() const; // null: it opens none, or that isn't on this board
    void CountChanged();
    void TryComplete();
    void CompleteStarGoal(float feedbackDelay, const char* how);
};

} // namespace game
