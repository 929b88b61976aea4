#pragma once

#include "board/behaviours/LootOrbSource.h"
#include "data/Range.h"
#include "data/Timer.h"
#include "engine/base/Enum.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

class DrawnObject;
struct LevelData;
struct SaveData_DrawnObject;
struct SaveData_Level;

ENUM(LevelStateID, int, NONE = 0, Playing, Complete, Defeat, Resetting)

// The level, or the camp, that is being played.
class Level {
public:
    explicit Level(std::shared_ptr<LevelData> data);
    static inline bool UnlockedAnyCamps = false; // by this player, ever

    // Tuning values from the globals table.
    static inline RangeF s_speedBonusPointsMutliplierRange;
    static inline float s_winDeadTileRestorePointsMult = 0;

    // So that discoveries don't sound again and again; counts while a level runs.
    static inline std::optional<Timer> TimeUntilCanReplayDiscoverySound;

    std::string ID;
    std::shared_ptr<LevelData> Data;
    bool LoadComplete = false;
    int Points = 0;

    // Builds the board of the scene from the level's map and from what was saved of it. Throws a FormatError
    // when the map can't be used.
    void LoadBoard();

    // True when the level begins with a tip. The music waits for its end.
    bool ShowLevelStartTipAndStartMusic();
    void TomeTipFinishedShowing();

    void Update(); // each frame, also while popups show or the player pauses
    SaveData_Level GetSaveDataObject() const;
    void UpdateHomeStats() const; // of the camp, before it is saved
    void Save() const;            // with all that belongs to the player; that alone once it has ended
    bool CanBeSaved() const;      // one that has ended begins afresh

    LevelStateID State() const { return m_state; }
    void SetState(LevelStateID state);
    bool ShouldSimulateLevel() const; // not behind popups
    void UpdatePointsCount(int delta) { Points += delta; }

    // --- Rewards from elsewhere come in large, labelled bubbles ---

    static DrawnObject* CreateLevelLootOrb(const std::vector<SaveData_DrawnObject>& rewards,
                                           const std::string& label, LootOrbSource source);
    static SaveData_DrawnObject CreateLevelLootOrbSaveData(std::vector<SaveData_DrawnObject> rewards,
                                                           const std::string& label, LootOrbSource source);
    // Goals count what is in it when it comes out.
    static DrawnObject* CreateLevelLootOrbNewItems(std::vector<SaveData_DrawnObject> rewards,
                                                   const std::string& label, LootOrbSource source);
    static void DropLevelLootOrb(DrawnObject& orb); // from where it is into the middle of the screen
    static void AttachRewardOrbParticles(DrawnObject& orb);
    static void BringHomeItems_Drop(const std::vector<SaveData_DrawnObject>& rewards);
    void BringHomeItems_CheckForAndDrop() const; // what waited for the player to come here

private:
    bool IsPlaying() const;

    float m_autoSaveElapsed = 0; // seconds
    LevelStateID m_state = LevelStateID::Playing;
};

} // namespace game
