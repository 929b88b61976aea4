#pragma once

#include "board/touch/SceneObjectTaps.h"
#include "engine/object/Component.h"

#include <string>

namespace engine {
class TextRenderer;
}

namespace game {

struct LevelData;

// A level, or the camp, on the world map. Its land is dead until the level is won.
class WorldMapLocation : public engine::Component, public ISceneObjectInputListener {
    COMPONENT(WorldMapLocation, engine::Component)
public:
    std::string m_levelID;
    engine::Ref<engine::Object> Locked, Reached; // one of them shows
    engine::Ref<engine::Object> MainIcon;        // its land
    engine::Ref<engine::Object> Arrow;           // to a level that was never won
    engine::Ref<engine::Object> InProgress;      // while a save of it waits
    engine::Ref<engine::Object> StarSet;         // where its stars go
    engine::Ref<engine::TextRenderer> LevelName;
    FIELDS(WorldMapLocation, m_levelID, Locked, Reached, MainIcon, Arrow, InProgress, StarSet, LevelName)

    bool Init(); // false, and a report, when its level isn't in the table
    LevelData& ActiveLevelData() const { return *m_levelData; }
    bool IsCamp() const;
    bool IsUnlocked() const;

    void ShowName();
    void Show(bool isOpen);
    void AppearFrom(const WorldMapLocation& completed); // that unlocked it
    void AddNewlyCompletedParticles();

    void On_SceneObject_Tapped() override;
    void On_SceneObject_DoubleTapped() override { On_SceneObject_Tapped(); }

private:
    static constexpr int k_starOrder = 30;
    void ShowStars();
    void ShowDeadLand();

    LevelData* m_levelData = nullptr;
};

} // namespace game
