/*
 * Runs the dialogs for reporting, blocking and unblocking another player. The choice between block
 * and report either gives way to the block question, handing on the player and the block action,
 * or hides and starts a report through KestrinReportManager. The report dialog keeps the chosen
 * reason and the typed words in its definition, so that they are there when it is filled again.
 * Sending goes to IKestrinService, and the player then sees thanks or a general error.
 */
#include "features/social/moderation/ReportDialogs.h"

#include "engine/base/TextFormat.h"
#include "engine/draw/text/RichText.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Toggle.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalReport)
REGISTER_COMPONENT(Component_NGUI_ModalBlockOrReport)
REGISTER_COMPONENT(Component_NGUI_ModalBlockUnBlock)

// --- The report ---

void Component_NGUI_ModalReport::Fill(const ModalReportDefinition& definition) {
    // Only the name is escaped, not the tags around it: markup in a player's name must not work
    // here.
    const std::string name = "[851205]" + engine::RichText::Escape(definition.displayInfo) + "[-]";
    UIUtils::SafeSetText(reportLabel, Localization::Translate("Script/Report_Desc", name));
    const auto all = KestrinReportManager::Reasons(definition.reportType);
    reasons->SetCount(int(all.size()));
    for (std::size_t i = 0; i < all.size(); ++i) {
        UIUtils::SafeSetText(reasons->RowAs<engine::Label>(int(i)), Localization::Translate(all[i].term));
        reasons->Row(int(i))->SetName(all[i].id);
        auto* choice = reasons->RowAs<engine::Toggle>(int(i));
        choice->ShowOn(i == definition.reason);
        // Only switching on counts. When reason 0 gives way to 2, the off of 0 is ignored and the
        // on of 2 stores 2, whichever event comes first.
        choice->changed += [this, i](bool isOn) {
            if (isOn) Own().reason = i;
        };
    }
    detailInput->SetText(definition.words);
    detailInput->changed += {this, &Component_NGUI_ModalReport::OnReasonDetailChanged};
    // Called by hand because the handler was added after SetText; without it the report button
    // wouldn't match the words that are already there.
    OnReasonDetailChanged(detailInput->Text());
}

void Component_NGUI_ModalReport::OnReasonDetailChanged(const std::string& text) {
    Own().words = text;
    // One character other than a space is enough: three spaces keep the button off, " a" turns it
    // on.
    UIUtils::SafeSetInteractable(reportButton, std::ranges::any_of(text, [](char c) { return c != ' '; }));
}

static void ThankForReport() {
    PopupManager::Show("Modal_ReportOkay", PopupAdditionMode::STACK);
}
// The number isn't used: every failure gets the same message, and the catch below passes 0.
static void SayReportFailed(int) {
    PopupFactory::ShowMessage("Script/CloudSave_Upload_UploadFail_Header", "Script/Friend_Generic_Error");
}

void Component_NGUI_ModalReport::OnReportUserClicked() {
    // Null when the player is in no den; the report then carries an empty groupId.
    const auto* den = VGNakamaGroupService::MyGroup();
    // All is read from the definition and the input field before the dialog hides. The reason is
    // an index into the list that filled the rows, so Reasons must give the same order both times
    // for one type.
    const PlayerReport report{.type = Own().reportType,
                              .id = Own().reportedId,
                              .reason = KestrinReportManager::Reasons(Own().reportType)[Own().reason].id,
                              .words = detailInput->Text(),
                              .groupId = den ? den->Id : ""};
    Hide();
    PopupManager::RemoveFromQueue("Modal_BlockOrReport"); // it would come back
    // Finding the service or handing over the report may throw. The dialog is hidden by then, so
    // the player must hear of it through the failure message.
    try {
        ServiceLocator::Instance().GetService<IKestrinService>().Report(report, &ThankForReport,
                                                                        &SayReportFailed);
    } catch (const std::exception& error) {
        ErrorReporting::RecordException(error);
        SayReportFailed(0);
    }
}

// --- Blocks ---

void Component_NGUI_ModalBlockOrReport::Fill(const ModalBlockOrReportDefinition& definition) {
    // Copies, since the buttons need the player and the action after Fill has returned.
    m_friend = definition.friendModel;
    m_onBlockAction = definition.onBlockAction;
    // One answer decides both the text and the button, so a disabled button comes with the words
    // that the player was already reported.
    const bool canReport = KestrinReportManager::CanReport(ReportType::User, m_friend.id);
    UIUtils::SafeSetText(profileNameLabel, m_friend.name);
    UIUtils::SafeSetText(
        actionLabel, Localization::Translate(canReport ? "Dialogs/Block_Report_Question"
                                                       : "Dialogs/Block_Reporting_User_Already_Reported"));
    UIUtils::SafeSetInteractable(reportButton, canReport);
}
void Component_NGUI_ModalBlockOrReport::OnBlockUserClicked() {
    // Nothing is blocked yet: the action goes along and runs once the player confirms in the next
    // dialog.
    PopupManager::Show(std::make_shared<ModalBlockUnBlockDefinition>(true, m_friend, m_onBlockAction),
                       PopupAdditionMode::REPLACE);
}
void Component_NGUI_ModalBlockOrReport::OnReportUserClicked() {
    // Copied first, so that nothing after Hide depends on this dialog's members.
    const ReportedPlayer player = m_friend;
    Hide();
    KestrinReportManager::Report(ReportType::User, player.id, player.name);
}

void Component_NGUI_ModalBlockUnBlock::Fill(const ModalBlockUnBlockDefinition& definition) {
    m_onAction = definition.onAction;
    const bool blocks = definition.isBlockAction;
    // Picks one of two terms by the same flag, so the labels can't mix the wording of a block with
    // that of an unblock.
    const auto show = [blocks](engine::Label* label, const char* block, const char* unblock) {
        UIUtils::SafeSetText(label, Localization::Translate(blocks ? block : unblock));
    };
    UIUtils::SafeSetText(profileNameLabel, definition.friendModel.name);
    show(title, "Dialogs/Friend_Block_Button", "Dialogs/Friend_Unblock_Button");
    show(question, "Dialogs/Block_Question", "Dialogs/Unblock_Question");
    show(description, "Dialogs/Block_Desc", "Dialogs/Unblock_Report_Desc");
    show(bottomInfoText, "Dialogs/Block_Desc2", "Dialogs/Unblock_Desc2");
    UIUtils::SafeSetActive(blockButton, blocks);
    UIUtils::SafeSetActive(unblockButton, !blocks);
}
void Component_NGUI_ModalBlockUnBlock::OnActionButtonClicked() {
    // Copied before Hide, as the action may open other dialogs or outlast this one.
    const Action action = m_onAction;
    Hide();
    Run(action);
}

} // namespace game
