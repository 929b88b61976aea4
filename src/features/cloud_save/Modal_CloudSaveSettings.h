#pragma once

#include "engine/ui/widgets/Label.h"
#include "ui/popups/NGUI_ModalDialog.h"
#include "ui/widgets/StateLine.h"

namespace game {

// To which account the copy of the game belongs, and how fresh it is.
class Modal_CloudSaveSettings : public UGUI_UpgradedModalDialog {
    COMPONENT(Modal_CloudSaveSettings, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Object> Container_Facebook, Container_NotConnected_Facebook,
        Container_Connected_Facebook;
    engine::Ref<engine::Object> Container_Apple, Container_NotConnected_Apple, Container_Connected_Apple;
    engine::Ref<engine::Object> Container_FirstTimeGemBonus;
    engine::Ref<engine::Label> Label_FirstTimeGemBounsAmount, Label_SubHeader;
    engine::Ref<StateLine> LastSave;
    FIELDS(Modal_CloudSaveSettings, Container_Facebook, Container_NotConnected_Facebook,
           Container_Connected_Facebook, Container_Apple, Container_NotConnected_Apple,
           Container_Connected_Apple, Container_FirstTimeGemBonus, Label_FirstTimeGemBounsAmount,
           Label_SubHeader, LastSave)

    void Event_ButtonPress_CloseX() { Hide(); }
    void Event_ButtonPress_ConnectFacebook();
    void Event_ButtonPress_DisconnectFacebook();
    void Event_ButtonPress_ConnectApple();
    void Event_ButtonPress_DisconnectApple();
    METHODS(Modal_CloudSaveSettings, Event_ButtonPress_CloseX, Event_ButtonPress_ConnectFacebook,
            Event_ButtonPress_DisconnectFacebook, Event_ButtonPress_ConnectApple,
            Event_ButtonPress_DisconnectApple)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Tick() override;

private:
    enum class Copy { None, Saving, Failed, Saved };
    static Copy StateOfCopy();
    void ShowCopy();

    Copy m_shown = Copy::None;
};

} // namespace game
