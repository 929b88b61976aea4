/*
 * Declares the dialogs for reporting, blocking and unblocking a player. Each is bound through
 * ModalView to its own definition type, which its Fill turns into texts and button states; the
 * click methods act later on what was kept. The report dialog keeps its state in the definition,
 * the two others in members.
 */
#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "features/social/moderation/ModerationDialogs.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// Why somebody is reported, and what happened in the player's own words, without which nothing is sent.
class Component_NGUI_ModalReport : public ModalView<ModalReportDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalReport, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> reportLabel;
    engine::Ref<engine::ListView> reasons; // each a toggle with a text
    engine::Ref<engine::InputField> detailInput;
    // Can be pressed only while detailInput holds something other than spaces.
    engine::Ref<engine::Button> reportButton;
    FIELDS(Component_NGUI_ModalReport, reportLabel, reasons, detailInput, reportButton)

    void OnReportUserClicked();
    void OnExitClicked() { Hide(); }
    METHODS(Component_NGUI_ModalReport, OnExitClicked, OnReportUserClicked)

protected:
    void Fill(const ModalReportDefinition& definition) override;

private:
    // Runs at each change of the text and once from Fill, so it must work with words that were
    // stored earlier.
    void OnReasonDetailChanged(const std::string& text);
    // Fill gets the definition as const; this is the way to write the reason and the words back
    // into it. The cast isn't checked, so m_definition must be a ModalReportDefinition, and it
    // must be set before any handler runs.
    ModalReportDefinition& Own() const { return static_cast<ModalReportDefinition&>(*m_definition); }
};

// Two ways to have peace from another player.
class Component_NGUI_ModalBlockOrReport : public ModalView<ModalBlockOrReportDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalBlockOrReport, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> profileNameLabel, actionLabel;
    // Disabled when KestrinReportManager says that this player can't be reported; blocking doesn't
    // depend on that.
    engine::Ref<engine::Button> reportButton;
    FIELDS(Component_NGUI_ModalBlockOrReport, profileNameLabel, actionLabel, reportButton)

    void OnBlockUserClicked();
    void OnReportUserClicked();
    void OnExitClicked() { Hide(); }
    METHODS(Component_NGUI_ModalBlockOrReport, OnExitClicked, OnBlockUserClicked, OnReportUserClicked)

protected:
    void Fill(const ModalBlockOrReportDefinition& definition) override;

private:
    // Set by Fill, and read by both buttons: one hands it to the block dialog, the other takes the
    // id and name for a report.
    ReportedPlayer m_friend;
    // Not run here, only handed on to the block dialog.
    Action m_onBlockAction;
};

// What a block changes, or its end.
class Component_NGUI_ModalBlockUnBlock : public ModalView<ModalBlockUnBlockDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalBlockUnBlock, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> title, profileNameLabel, question, description, bottomInfoText;
    // Fill shows one of them and hides the other, by isBlockAction.
    engine::Ref<engine::Button> blockButton, unblockButton;
    FIELDS(Component_NGUI_ModalBlockUnBlock, title, profileNameLabel, question, description, bottomInfoText,
           blockButton, unblockButton)

    void OnActionButtonClicked();
    void OnExitClicked() { Hide(); }
    METHODS(Component_NGUI_ModalBlockUnBlock, OnExitClicked, OnActionButtonClicked)

protected:
    void Fill(const ModalBlockUnBlockDefinition& definition) override;

private:
    // Whether it blocks or unblocks is up to who opened the dialog; here it just runs after Hide.
    Action m_onAction;
};

} // namespace game
