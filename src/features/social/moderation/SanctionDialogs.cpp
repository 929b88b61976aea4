/*
 * Shows the player a ban or a warning with its reason, and offers the way to the customer support.
 * Filling either dialog also tells IKestrinService that the player, or the den, has been informed.
 * A ban that ends counts down in Tick and hides its dialog once the time is over.
 */
#include "features/social/moderation/SanctionDialogs.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/time/ITimerService.h"
#include "data/time/Timer.h"
#include "engine/object/Register.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "features/social/moderation/VGHelpshiftUtils.h"
#include "framework/services/ServiceLocator.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalBanReceived)
REGISTER_COMPONENT(Component_NGUI_ModalReportReceived)

static void AskForHelp(IModalDialog& notice) {
    // The notice goes first, so the help isn't stacked on top of it.
    notice.Hide();
    VGHelpshiftUtils::ShowHelpshift();
}

void Component_NGUI_ModalBanReceived::Fill(const ModalBanReceivedDefinition& definition) {
    const StateData& state = definition.userStateData;
    // Marked as soon as the dialog is filled, without waiting for a button.
    ServiceLocator::Instance().GetService<IKestrinService>().SetUserInformed();
    const std::string term = state.IsForGood() ? "Report/BannedForGood" : "Report/Banned";
    UIUtils::SafeSetText(title, Localization::Translate(term + "_Title"));
    UIUtils::SafeSetText(explanation, Localization::Translate(term + "_Body"));
    UIUtils::SafeSetText(reportReasonLabel, KestrinReportManager::GetReportReason(state));
    // The dots stand until the first Tick writes the time left. A ban that isn't for good but has
    // no end time keeps them.
    UIUtils::SafeSetText(countDownLabel, state.IsForGood() ? "∞" : "...");
    if (state.expireTimestamp && !state.IsForGood())
        m_expireTime = engine::DateTime::FromUnixSeconds(*state.expireTimestamp);
    VGAnalyticsHelper::SendUIEvent("ban_received_popup", "visible");
}

void Component_NGUI_ModalBanReceived::Tick() {
    // Without an end time there is nothing to count, and the dialog stays until the player closes
    // it.
    if (!m_expireTime || IsClosed()) return;
    const auto& time = ServiceLocator::Instance().GetService<ITimerService>();
    const engine::TimeSpan left = *m_expireTime - time.UtcNow();
    // Exactly zero counts as over. With 25 hours left Days() is 1 and 3 is passed, with 5 hours it
    // is 0 and 2 is passed.
    if (left.Ticks() > 0)
        UIUtils::SafeSetText(countDownLabel, Timer::GetDisplayString(left, left.Days() ? 3 : 2));
    else if (!time.IsRemoteTimeDirty()) // else only this device's clock says that it is over
        Hide();
}

void Component_NGUI_ModalBanReceived::OnActionButtonClicked() {
    AskForHelp(*this);
}

void Component_NGUI_ModalReportReceived::Fill(const ModalReportReceivedDefinition& definition) {
    auto& moderators = ServiceLocator::Instance().GetService<IKestrinService>();
    // Just one of the two is marked: a den's warning doesn't mark the player as informed.
    if (definition.id.empty())
        moderators.SetUserInformed();
    else
        moderators.SetGroupInformed(definition.id);
    UIUtils::SafeSetText(reportReasonLabel, KestrinReportManager::GetReportReason(definition.stateData));
    VGAnalyticsHelper::SendUIEvent("warn_received_popup", "visible");
}

void Component_NGUI_ModalReportReceived::OnActionButtonClicked() {
    AskForHelp(*this);
}

} // namespace game
