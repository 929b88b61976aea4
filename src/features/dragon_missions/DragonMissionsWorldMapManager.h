#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/ScrollView.h"

#include <string>

namespace engine {
class StateSwitch;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;
struct DragonMissionWorld;
struct SystemEvent;

// The map of the dragon missions: an island for each world, below it the missions that run.
class DragonMissionsWorldMapManager : public engine::Component {
    COMPONENT(DragonMissionsWorldMapManager, engine::Component)
public:
    static inline bool IsOpen = false;

    engine::Ref<engine::ListView> Islands, ActiveMissions;
    engine::Ref<engine::ScrollView> IslandsScrollRect;
    FIELDS(DragonMissionsWorldMapManager, Islands, ActiveMissions, IslandsScrollRect)

    void Render();
    void OnWorldIslandTapped(const DragonMissionWorld& world);

    void BT_FindAMission();
    void BT_Back();
    void BT_Info();
    METHODS(DragonMissionsWorldMapManager, BT_FindAMission, BT_Back, BT_Info)

    void BeginOnFirstFrame() override;
    void Tick() override;
    void OnDestroyed() override;

private:
    void OnNews(const SystemEvent&) { Render(); }
    void ShowActiveMissions();
    void ExplainNextStep();
    void CheckForUnlockedIslandReveal();

    double m_seconds = 0, m_idleSeconds = 0; // of the visit; idle: no mission ran
    bool m_isCovered = true;                 // by a screen of the missions, or a popup
};

class DragonMissionsWorldMap_Island : public engine::Component {
    COMPONENT(DragonMissionsWorldMap_Island, engine::Component)
public:
    engine::Ref<engine::Object> Content, Art;     // the art is the world's own
    engine::Ref<engine::StateSwitch> StateSwitch; // "Open", "Near", "Locked"
    engine::Ref<engine::Label> WorldNameLabel, UnlockText, ActiveMissionsLabel;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Dragon; // of a mission that runs here
    engine::Ref<engine::Object> MasteredContainer, NewBadgeContainer, ActiveMissionContainer, TapArrow;
    FIELDS(DragonMissionsWorldMap_Island, Content, Art, StateSwitch, Dragon, WorldNameLabel, UnlockText,
           ActiveMissionsLabel, MasteredContainer, NewBadgeContainer, ActiveMissionContainer, TapArrow)

    void Show(const DragonMissionWorld& world, int index);
    void Reveal(); // it has just opened

    void BT_OnTapIsland();
    METHODS(DragonMissionsWorldMap_Island, BT_OnTapIsland)

private:
    void Tint(bool isOpen);

    std::string m_worldId;
};

} // namespace game
