#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>

namespace engine {
class Button;
class Label;
class Object;
} // namespace engine

namespace game {

class Component_NGUI_UITransition;
struct LevelData;

// On the world map: what the player achieved in the chosen place, and the way in with its price.
class Component_NGUI_LevelInfoPanel : public engine::Component {
    COMPONENT(Component_NGUI_LevelInfoPanel, engine::Component)
public:
    engine::Ref<Component_NGUI_UITransition> Transitioner;
    engine::Ref<engine::Label> Label_LevelName, Label_BestTime, Label_HighScore;
    engine::Ref<engine::Object> ClockIconObj, DragonPowerIconObj; // a camp shows its power in place of a time
    engine::Ref<engine::Label> Label_PlayButtonText, Label_EnergyCost;
    engine::Ref<engine::Object> EnergySpriteObj;
    FIELDS(Component_NGUI_LevelInfoPanel, Transitioner, Label_LevelName, Label_BestTime, Label_HighScore,
           ClockIconObj, DragonPowerIconObj, Label_PlayButtonText, Label_EnergyCost, EnergySpriteObj)

    void ShowForLevel(const std::string& levelID);
    bool IsShowing() const;
    bool IsShowingFor(const std::string& levelID) const;
    void PlayLevelButtonClicked();
    void Hide();
    METHODS(Component_NGUI_LevelInfoPanel, PlayLevelButtonClicked, Hide)

private:
    void UpdateLevelInfo(const LevelData& level);

    std::string m_currentLevelID;
};

} // namespace game
