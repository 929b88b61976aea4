#pragma once

#include "data/Range.h"
#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <optional>
#include <string>

namespace game {

ENUM(EventTypeID, int, NONE = 0, Type1_ResourceCollection, Type2_ScorePuzzle, DragonHouse)

// What the level table says of one level.
struct LevelData {
    static constexpr const char* k_homeCampID = "Level_Home";

    // Tuning values from the globals table.
    static inline float k_goodTimeMultForDefaultBestTime = 0;
    static inline std::string k_levelProgressReward2, k_levelProgressReward3;
    static inline int k_baseWinsToReward1 = 0, k_baseWinsToReward2 = 0, k_baseWinsToReward3 = 0;
    static inline int k_winRequirementIncrement = 0;
    static inline RangeI k_countRangePerNormalFreeItem;
    static inline float k_chanceOfFreeEggChest = 0;
    static inline float k_chanceOfFreeEggVaultInsteadOfChest = 0;

    std::string LevelID;
    bool IsAHomeArea = false;
    bool IsChallenge = false;
    EventTypeID EventType = EventTypeID::NONE;
    std::string LevelLootPrefix;            // "Meadow_" makes "Meadow_Chest" this level's loot table "Chest"
    std::string LevelCompletion_PrefabName; // enough living objects of this kind win the level
    std::optional<engine::Vec3> StartCameraVars; // x, y and zoom
    float StartZoom4x3Override = 0;              // 0 is none
    static constexpr float StartZoomMultiplierIf4x3 = 1.267f;
    int MusicTrackIndex = 0;     // 1: music for a tense level
    std::string LevelStartTipID; // the tip that opens with the level
    std::string TomeTipID;       // the one of the level's sign
    bool ShowArrowOnTomeTip = false;
    bool EverCompleted = false; // by this player

    bool IsEventLevel() const {
        return EventType == EventTypeID::Type1_ResourceCollection ||
               EventType == EventTypeID::Type2_ScorePuzzle;
    }
    // A level of the world map, not the camp or another area.
    bool IsALevel() const { return !IsAHomeArea && EventType == EventTypeID::NONE && !IsChallenge; }
};

} // namespace game
