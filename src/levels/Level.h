#pragma once

#include "board/behaviours/LootOrbSource.h"
#include "board/objects/kinds/ItemSource.h"
#include "data/Range.h"
#include "data/time/Timer.h"
#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Routine.h"
#include "save/records/board/SaveData_Goal.h"

#include <list>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

class BoardObjects;
class DrawnObject;
struct LevelData;
struct PlaceRules;
struct SaveData_DrawnObject;
struct SaveData_Level;
struct WindLootData;
class WindLoot;

ENUM(LevelStateID, int, NONE = 0, Playing, Complete, Defeat, Resetting)

// The level, or the camp, that is being played.
class Level {
public:
    explicit Level(std::shared_ptr<LevelData> data);
    ~Level();
    static inline bool UnlockedAnyCamps = false; // by this player, ever

    // Tuning values from the globals table.
    static inline RangeF s_speedBonusPointsMutliplierRange;
    static inline float s_winDeadTileRestorePointsMult = 0;

    // So that discoveries don't sound again and again; counts while a level runs.
    static inline std::optional<Timer> TimeUntilCanReplayDiscoverySound;

    std::string ID;
    std::shared_ptr<LevelData> Data;
    const PlaceRules& Rules() const;             // of its kind of place
    const std::unique_ptr<BoardObjects> Objects; // on its board
    bool LoadComplete = false;
    bool LevelComplete = false; // won, but the player hasn't left it yet
    int Points = 0;
    float PlayerTime = 0; // seconds of play, over all visits

    // Builds the board of the scene from the level's map and from what was saved of it. Throws a FormatError
    // when the map can't be used.
    void LoadBoard();

    void LoadComplete_StartPlaying(); // or, when it was left at its end, to end it
    // True when the level begins with a tip. The music waits for its end.
    bool ShowLevelStartTipAndStartMusic();
    void TomeTipFinishedShowing();

    void Update(); // each frame, also while popups show or the player pauses
    SaveData_Level GetSaveDataObject() const;
    void UpdateHomeStats() const; // of the camp, before it is saved
    void Save() const;            // with all that belongs to the player; that alone once it was lost
    bool CanBeSaved() const;      // one that was lost begins afresh

    LevelStateID State() const { return m_state; }
    // Only while it is played. Winning and losing play their sequence, at the end of which the player leaves.
    void SetState(LevelStateID state);
    bool VictoryIsLockedIn() const { return m_state == LevelStateID::Complete && !LevelComplete; }
    bool AllowGoalProgress() const;   // until a won level heals itself
    bool ShouldSimulateLevel() const; // not behind popups
    void UpdatePointsCount(int delta);

    void StartWindLoot(const WindLootData& data); // in place of the level's own
    void StopWindLoot();
    WindLoot* Wind() const { return m_wind.get(); } // null: it is calm

    // Won by playing on this board: it falls in a moment, and until then is saved as if it lay there.
    void DropSoon(const std::string& kind, const ItemSource& source, float seconds);
    // It flies from there, or falls from above. On a full board it comes in a bubble.
    static DrawnObject* DropReward(const std::string& kind, const ItemSource& source,
                                   const std::optional<engine::Vec2>& from = {});

    // --- Rewards from elsewhere come in large, labelled bubbles. Give them with Goods ---

    static DrawnObject* CreateLevelLootOrb(const std::vector<SaveData_DrawnObject>& rewards,
                                           const std::string& label, LootOrbSource source);
    static SaveData_DrawnObject CreateLevelLootOrbSaveData(std::vector<SaveData_DrawnObject> rewards,
                                                           const std::string& label, LootOrbSource source);
    // Goals count what is in it when it comes out.
    static DrawnObject* CreateLevelLootOrbNewItems(std::vector<SaveData_DrawnObject> rewards,
                                                   const std::string& label, LootOrbSource source);
    static void DropLevelLootOrb(DrawnObject& orb); // from where it is into the middle of the screen
    static void DropFromAbove(DrawnObject& reward);
    static void AttachRewardOrbParticles(DrawnObject& orb);
    static void BringHomeItems_Drop(const std::vector<SaveData_DrawnObject>& rewards);
    void BringHomeItems_CheckForAndDrop() const; // what waited for the player to come here

private:
    bool IsPlaying() const;
    void RestoreGoals(const SaveData_Level* saved); // null: all are open
    void SaveWhatChanged();
    void InitWithSaveFileData(const SaveData_Level& saved);

    // How it ends.
    engine::Routine Win();
    engine::Routine TakeHomeAndLeave();
    engine::Routine Lose();
    engine::Routine TakePrizeHome();
    bool LockInVictory(const std::vector<std::string>& prizes = {}, int price = 0); // false: it can't be paid
    void Leave();

    struct ComingReward {
        std::string kind;
        ItemSource source;
    };
    std::list<ComingReward> m_comingRewards;
    engine::Routine DropWhenDue(std::list<ComingReward>::iterator reward, float seconds);
    void SaveComingRewards(std::vector<SaveData_DrawnObject>& objects) const;

    engine::OrderedMap<std::string, SaveData_Goal> m_savedGoals; // as they were read, by their local ids
    std::unique_ptr<WindLoot> m_wind;
    float m_autoSaveElapsed = 0, m_unsavedFor = 0; // seconds
    LevelStateID m_state = LevelStateID::Playing;
    bool m_goalsAreOver = false, m_worldStandsStill = false;
};

} // namespace game
