#pragma once

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/StateSwitch.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/NGUI_ModalDialog.h"
#include "ui/widgets/TimeLeft.h"

namespace game {

// The door of the dragon house. It also shows the stamp that was just earned, from 1; 0 is none.
struct DragonHouseEntryDefinition : ModalDialogDefinition {
    DragonHouseEntryDefinition(int stamp, std::string rewardId);

    int PlayStampIndex;
    std::string RewardId;                // the crate at the end of the stamps; "" without them
    mutable bool WasStampPlayed = false; // before something covered the door
};

class Modal_DragonHouseEntry : public ModalView<DragonHouseEntryDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Modal_DragonHouseEntry, UGUI_UpgradedModalDialog)
public:
    ENUM_IN_CLASS(PopupState, int, Default = 0, MayhemInactive, MayhemActive, StampCollected, CrateCollected,
                  TimeToClean)

    engine::Ref<engine::StateSwitch> _stateSwitch, _stateStampsFull; // the latter: "Stamp0" to "Stamp3"
    engine::Ref<engine::Label> Words, _textBunniesRemaining;
    engine::Ref<TimeLeft> _textTimeRemaining;
    engine::Ref<engine::Object> Stamps;
    std::vector<engine::Ref<engine::Object>> _stampAnimation; // the pictures of the stamps
    engine::Ref<Component_UGUI_DrawnObjectIcon> _imageReward;
    engine::Ref<engine::Object> Rays; // behind the crate, when it was won
    FIELDS(Modal_DragonHouseEntry, _stateSwitch, _stateStampsFull, Words, _textBunniesRemaining,
           _textTimeRemaining, Stamps, _stampAnimation, _imageReward, Rays)

    void OnEnterClick();
    void OnClose() { Hide(); }
    METHODS(Modal_DragonHouseEntry, OnEnterClick, OnClose)

protected:
    void Fill(const DragonHouseEntryDefinition& definition) override;
    void OnClosed() override;

private:
    void PlayStampCollection(int stamp);

    bool m_didEnter = false;
};

// What the house still needs.
class Modal_DH_UnlockDPFeature final : public Modal_UnlockDPFeature {
    COMPONENT(Modal_DH_UnlockDPFeature, Modal_UnlockDPFeature)
protected:
    void OnClosed() override;
};

} // namespace game
