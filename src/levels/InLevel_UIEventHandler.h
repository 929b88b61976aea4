#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/object/Routine.h"

#include <string>
#include <vector>

namespace engine {
class CanvasGroup;
class Label;
class Object;
} // namespace engine

namespace game {

class Component_NGUI_UITransition;
class Component_ToWinPanel;
struct LevelData;

// What the screen shows around the board of a level: banners, and how the level ends.
class InLevel_UIEventHandler : public engine::Component {
    COMPONENT(InLevel_UIEventHandler, engine::Component)
public:
    engine::Ref<Component_NGUI_UITransition> Headline_LevelCompleteBanner, Headline_Defeat;
    engine::Ref<Component_ToWinPanel> ToWinPanel;
    engine::Ref<engine::CanvasGroup> Darkness; // over the lost land

    // The tally after a win.
    engine::Ref<Component_NGUI_UITransition> Win_AllScoreContainer;
    engine::Ref<engine::Object> Win_Star_Container;
    std::vector<engine::Ref<engine::Object>> Win_Stars_Empty, Win_Stars_Full;
    engine::Ref<engine::Label> Win_Label_YourScore, Win_Label_HighScore, Win_PlayerScoreQualityStamp;
    engine::Ref<engine::Object> Win_NewHighScoreStamp, Win_TapToContinue;

    FIELDS(InLevel_UIEventHandler, Headline_LevelCompleteBanner, Headline_Defeat, ToWinPanel, Darkness,
           Win_AllScoreContainer, Win_Star_Container, Win_Stars_Empty, Win_Stars_Full, Win_Label_YourScore,
           Win_Label_HighScore, Win_PlayerScoreQualityStamp, Win_NewHighScoreStamp, Win_TapToContinue)

    static InLevel_UIEventHandler* Instance(); // null outside levels

    static void ShowBanner(const std::string& textKey);
    static void HideBanner(); // for what opens where it lies
    static bool IsBannerShown();
    static void ShowEggBank(); // which defines it

    static void ToWinGoal_InfoPanelToggle();
    static void ShowToWinInfoPanel();
    static void HideToWinInfoPanel();

    // They last until the player has seen them.
    engine::Routine ShowVictory(const LevelData& level, int points);
    engine::Routine ShowDefeat();

    void SetUpOnCreate() override;
    void OnDestroyed() override;

private:
    engine::Routine TallyStars(const LevelData& level);
    engine::Routine TallyPoints(const LevelData& level, int points);
    void StarSlam(std::size_t star, bool earned, bool isLast);
    void Stamp(engine::Object* stamp);
};

} // namespace game
