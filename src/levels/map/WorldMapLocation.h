#pragma once

#include "board/touch/SceneObjectTaps.h"
#include "engine/object/Component.h"

#include <string>

namespace engine {
class SpriteRenderer;
class TextRenderer;
} // namespace engine

namespace game {

class Component_ZomblinTower_Anim;
struct LevelData;

// A level, or the camp, on the world map. Its land is dead until the level is won, and wholly green with all
// stars.
class WorldMapLocation : public engine::Component, public ISceneObjectInputListener {
    COMPONENT(WorldMapLocation, engine::Component)
public:
    std::string m_levelID;
    std::string m_challengeLevelID; // a race that stands here until it is won three times; or none
    engine::Ref<engine::Object> Locked, Reached; // one of them shows
    engine::Ref<engine::Object> MainIcon;        // its land
    engine::Ref<engine::Object> Arrow;           // to a level that was never won
    engine::Ref<engine::Object> InProgress;      // while a save of it waits
    engine::Ref<engine::Object> StarSet;         // where its stars go
    engine::Ref<engine::TextRenderer> LevelName, InProgressLabel;
    engine::Ref<engine::SpriteRenderer> Trophy; // of the race
    FIELDS(WorldMapLocation, m_levelID, m_challengeLevelID, Locked, Reached, MainIcon, Arrow, InProgress,
           InProgressLabel, StarSet, LevelName, Trophy)

    bool Init(); // false, and a report, when its level isn't in the table
    LevelData& ActiveLevelData() const { return IsRace() ? *m_challengeLevelData : *m_levelData; }
    const std::string& ActiveLevelID() const { return IsRace() ? m_challengeLevelID : m_levelID; }
    bool IsCamp() const;
    bool IsUnlocked() const;
    static int GetMapLocationDeadLevel(const LevelData& level); // each star brings back some life

    void ShowName();
    void Show(bool isOpen);
    void ShowArrow(bool mayShow);
    void AppearFrom(const WorldMapLocation& completed); // that unlocked it
    void AddNewlyCompletedParticles();

    void On_SceneObject_Tapped() override;
    void On_SceneObject_DoubleTapped() override { On_SceneObject_Tapped(); }

private:
    static constexpr int k_starOrder = 30;
    static constexpr float k_starWidth = 0.36f;
    void ShowStars();
    void ShowStarsOfCamp();
    void AddStar(float x, bool isFilled);
    void ShowDeadLand();
    void ShowTrophy();
    void ShowTower();
    bool IsRace() const;

    engine::Ref<Component_ZomblinTower_Anim> m_tower; // of the zomblins, until the level is won
    LevelData *m_levelData = nullptr, *m_challengeLevelData = nullptr;
};

} // namespace game
