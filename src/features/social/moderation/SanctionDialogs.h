#pragma once

#include "engine/base/DateTime.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/moderation/ModerationDialogs.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// Why and for how long the player can't meet others, and what he can do meanwhile. Goes when that is over.
class Component_NGUI_ModalBanReceived : public ModalView<ModalBanReceivedDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalBanReceived, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> title, explanation, reportReasonLabel, countDownLabel;
    FIELDS(Component_NGUI_ModalBanReceived, title, explanation, reportReasonLabel, countDownLabel)

    void OnActionButtonClicked(); // asks for help
    void OnExitClicked() { Hide(); }
    METHODS(Component_NGUI_ModalBanReceived, OnExitClicked, OnActionButtonClicked)

    void Tick() override;

protected:
    void Fill(const ModalBanReceivedDefinition& definition) override;

private:
    std::optional<engine::DateTime> m_expireTime;
};

// What somebody felt hurt by.
class Component_NGUI_ModalReportReceived : public ModalView<ModalReportReceivedDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalReportReceived, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> reportReasonLabel;
    FIELDS(Component_NGUI_ModalReportReceived, reportReasonLabel)

    void OnActionButtonClicked();
    void OnExitClicked() { Hide(); }
    METHODS(Component_NGUI_ModalReportReceived, OnExitClicked, OnActionButtonClicked)

protected:
    void Fill(const ModalReportReceivedDefinition& definition) override;
};

} // namespace game
