#pragma once

#include "data/time/Timer.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace engine {
class Label;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;
struct LevelData;

struct ChallengeIntroDefinition : ModalDialogDefinition {
    explicit ChallengeIntroDefinition(const LevelData& level)
        : ModalDialogDefinition("ModalChallengeIntro"), Level(level) {}
    const LevelData& Level;
};

// What is to be made in a race, and in which time.
class Component_NGUI_ModalChallengeIntro : public ModalView<ChallengeIntroDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalChallengeIntro, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> TimeLimit, ItemTargetCount;
    engine::Ref<Component_UGUI_DrawnObjectIcon> ItemTarget;
    FIELDS(Component_NGUI_ModalChallengeIntro, TimeLimit, ItemTargetCount, ItemTarget)

    void BT_StartPressed() { Hide(); }
    METHODS(Component_NGUI_ModalChallengeIntro, BT_StartPressed)

protected:
    void Fill(const ChallengeIntroDefinition& definition) override;
};

// "3! 2! 1! Go!"
class Component_NGUI_ModalChallengeCountdown : public NGUI_ModalDialog {
    COMPONENT(Component_NGUI_ModalChallengeCountdown, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> CountdownText;
    FIELDS(Component_NGUI_ModalChallengeCountdown, CountdownText)

    void Show() override;
    void Tick() override;

private:
    void ShowCount();

    Timer m_timer{1};
    int m_count = 3;
};

} // namespace game
