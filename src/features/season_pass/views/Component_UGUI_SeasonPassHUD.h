#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"

namespace game {

ENUM(SeasonPassHUDState, int, Disabled = 0, NotEnoughMagicPower, Progress, ProgressGolden, Claimable,
     WaitForNextQuest, Offline, Loading, NoProgress, Finished)

// The button of the season pass, which says where the season stands.
class Component_UGUI_SeasonPassHUD : public engine::Component {
    COMPONENT(Component_UGUI_SeasonPassHUD, engine::Component)
public:
    engine::Ref<engine::Object> IconContainer, Lock;
    engine::Ref<engine::Object> BarBoostSpeed; // what the gold pass does for the dragons
    engine::Ref<engine::Label> LabelBuff;
    FIELDS(Component_UGUI_SeasonPassHUD, IconContainer, Lock, BarBoostSpeed, LabelBuff)

    void OnSpeedBoostClick();
    METHODS(Component_UGUI_SeasonPassHUD, OnSpeedBoostClick)

    static SeasonPassHUDState CurrentState();
    static void OnClick();
    static void ShowMissingPower(); // how much the season still needs

    void Tick() override;
    void SetUpOnCreate() override;

private:
    void ShowIcon();
    void QuestUpdated();
    void QuestCompleted(int questId);

    SeasonPassHUDState m_state = SeasonPassHUDState::Disabled; // as it was told
    std::string m_icon;                                        // its template
    double m_nextUpdate = 0;
};

} // namespace game
