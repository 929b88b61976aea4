#pragma once

#include "engine/object/Routine.h"
#include "framework/infra/Singleton.h"

#include <string>
#include <vector>

namespace game {

class Component_NGUI_LevelInfoPanel;
class WorldMapLocation;
struct LevelData;
struct SaveData_Map_World;

// The place between levels: islands in the sky, one for each level. The player looks around, chooses one, and
// pays energy to enter it.
class WorldMapManager : public Singleton<WorldMapManager> {
    COMPONENT(WorldMapManager, engine::Component)
public:
    engine::Ref<engine::Object> levelContainer; // of all locations
    engine::Ref<engine::Object> markerPawn;     // stands where the player was last
    engine::Ref<engine::Object> WorldMapEnd;    // clouds behind the last place that may be reached
    engine::Ref<engine::Object> Skies;          // are only as high as the screen
    engine::Ref<Component_NGUI_LevelInfoPanel> LevelInfoPanel;
    FIELDS(WorldMapManager, levelContainer, markerPawn, WorldMapEnd, Skies, LevelInfoPanel)

    static inline std::string LockedLevelID; // stays under its clouds, whoever wins the level before it

    SaveData_Map_World GetSaveDataObject() const;
    void OnWorldFinishedLoading();
    void Tick() override;

    WorldMapLocation* GetLocationForLevelID(const std::string& levelID) const; // or null
    WorldMapLocation* GetHighestUnlockedLevel() const; // the last one on the way; the camp lies beside it
    void LevelClicked(WorldMapLocation& location);
    bool TryCloseLevelInfo(); // false when none was open
    void OnLevelInfoClosed();
    void JumpToHighestUnlockedLevel();
    bool IsCampOpen() const;
    void OnCampButtonClicked();
    static int LevelsLeftUntilCamp(); // 0 once one of them has opened it

    static inline int PaidForEntry = 0; // chalices, until the level is open
    // A level that was left before its end costs more each time, but never more than the player can hold.
    static int GetCost(const LevelData& level);
    static int CostToReturn(const LevelData& level); // for who leaves it now
    // False when the player can't enter, and knows why.
    bool TryEnterLevelAndChargeProperEnergyCost(const std::string& levelID);

private:
    void InitAllWorldMapLocations();
    void ReturnToWhereThePlayerWas();
    void ShowTheEnd();
    bool HasCompletedLevelPath() const;
    void MovePawnTo(const WorldMapLocation& location);
    void Select(const WorldMapLocation& location);
    void Offer(const WorldMapLocation& location);
    void LookBesideCard(const WorldMapLocation& location);
    void ShowAt(float height);
    void ShowArrows();
    engine::Routine CelebrateNewlyCompletedLevel();
    static bool ShowTomeTipAfter(const std::string& levelID); // false when none opens
    // Returns the first, null when nothing opened.
    const WorldMapLocation* TriggerLocationChildrenAppearance(const WorldMapLocation& completed);
    static void TryShowRewardsDialog();
    void ShowNames();

    std::vector<WorldMapLocation*> worldMapLocations;
    float m_right = 0;  // how far the player may look
    float m_zoom = 0;   // which only the shape of the screen changes
    float m_height = 0; // of the camera, while no card lies over the map's lower half
    std::string mostRecentLevelId;
    double lastClickTime = 0;
};

} // namespace game
