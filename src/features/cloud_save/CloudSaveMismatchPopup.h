#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/cloud_save/VGCloudHandler.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// The player has two games. Whatever he doesn't answer keeps both as they are.
struct CloudSaveMismatchPopupDefinition : ModalDialogDefinition {
    enum class Type { SAVE_FOUND, LOCAL_CHOICE };
    CloudSaveMismatchPopupDefinition(Type type, CloudMismatchPtr mismatch, bool isCompatible);

    CloudMismatchPtr Mismatch;
    bool IsCompatible; // else the copy is from a newer version, and can't be taken here
};

// Both side by side: which one goes on?
class Modal_CloudSaveFound : public ModalView<CloudSaveMismatchPopupDefinition, NGUI_ModalDialog> {
    COMPONENT(Modal_CloudSaveFound, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> m_subheader, m_label_dateTime;
    engine::Ref<engine::Label> m_label_starProgress_cloud, m_label_starProgress_local;
    engine::Ref<engine::Label> m_label_dragonPowerProgress_cloud, m_label_dragonPowerProgress_local;
    engine::Ref<engine::Label> m_label_save_cloudHeader, m_label_save_localHeader;
    engine::Ref<engine::Picture> m_cloudSaveArea;
    engine::Ref<engine::Button> m_retrieve, m_update;
    FIELDS(Modal_CloudSaveFound, m_subheader, m_label_dateTime, m_label_starProgress_cloud,
           m_label_starProgress_local, m_label_dragonPowerProgress_cloud, m_label_dragonPowerProgress_local,
           m_label_save_cloudHeader, m_label_save_localHeader, m_cloudSaveArea, m_retrieve, m_update)

    void Event_ButtonPress_CloseX() { Hide(); }
    void Event_ButtonPress_RetrieveCloudSave();
    void Event_ButtonPress_KeepLocalSave();
    void Event_ButtonPress_CheckForUpdates(); // and the question stays
    METHODS(Modal_CloudSaveFound, Event_ButtonPress_CloseX, Event_ButtonPress_RetrieveCloudSave,
            Event_ButtonPress_KeepLocalSave, Event_ButtonPress_CheckForUpdates)

protected:
    void Fill(const CloudSaveMismatchPopupDefinition& definition) override;
    void OnClosed() override;

private:
    CloudMismatchPtr m_mismatch;
    bool m_isAnswered = false;
};

// This game goes on. Shall it take the place of the copy?
class Modal_CloudSaveUploadChoice : public ModalView<CloudSaveMismatchPopupDefinition, NGUI_ModalDialog> {
    COMPONENT(Modal_CloudSaveUploadChoice, NGUI_ModalDialog)
public:
    void Event_ButtonPress_CloseX() { Hide(); }
    void Event_ButtonPress_KeepLocal() {
        m_keepsLocal = true;
        Hide();
    }
    void Event_ButtonPress_Upload();
    METHODS(Modal_CloudSaveUploadChoice, Event_ButtonPress_CloseX, Event_ButtonPress_KeepLocal,
            Event_ButtonPress_Upload)

protected:
    void Fill(const CloudSaveMismatchPopupDefinition& definition) override;
    void OnClosed() override;

private:
    CloudMismatchPtr m_mismatch;
    bool m_isAnswered = false, m_keepsLocal = false;
};

} // namespace game
