/*
 * Asks for the system's tracking permission and tells listeners how it stands. Start reads the
 * deployment's switch, notes the current status and announces the service once the personal data
 * is ready. A request runs through AskForTracking: first the explanation, then either the system's
 * prompt or its settings. OnPaused works on the same members, ending the wait for the settings and
 * reporting changes made outside a request.
 */
#include "features/compliance/OMBVCoreComplianceService.h"

#include "features/compliance/OMBVCoreComplianceAnalyticsHelper.h"
#include "framework/services/Context.h"
#include "framework/services/SceneAttachment.h"
#include "framework/services/VGException.h"

using namespace engine;
using platform::TrackingPermission;
using platform::TrackingStatus;

namespace game {

namespace AttEvents = OMBVCoreComplianceAnalyticsHelper;

// The spelling is part of the stored key: with another one, players who saw the explanation would
// count as not having seen it.
constexpr char k_wasExplainedKey[] = "ombv-compiance-att-onboarding-displayed-app-boot"; // stored so

void OMBVCoreComplianceService::Start() {
    // Must be read before the status below, because every status query depends on it. A missing
    // entry leaves nobody out.
    m_isLeftOut = Context::GetInstance()
                      .GetData("OMBVCoreComplianceService", "disable-compliance-appleatt")
                      .AsOr(false);
    m_statusBefore = AppleAppTrackingTransparencyUserConsentStatus();
    if (IsAppleAppTrackingSupportedOnCurrentDevice())
        SceneAttachment::AddPauseListener({this, &OMBVCoreComplianceService::OnPaused});
    m_personalData->Ready().OnSettled([this, isAlive = m_isAlive] {
        if (!*isAlive) return;
        Log().Debug("Core Compliance Service is now ready.");
        OnServiceInitialized();
    });
}
void OMBVCoreComplianceService::Destroy() {
    // The same test as in Start, with a switch that doesn't change in between, so what was added
    // is removed.
    if (IsAppleAppTrackingSupportedOnCurrentDevice())
        SceneAttachment::RemovePauseListener({this, &OMBVCoreComplianceService::OnPaused});
}

bool OMBVCoreComplianceService::IsAppleAppTrackingSupportedOnCurrentDevice() const {
    return !m_isLeftOut && TrackingPermission::Instance().IsSupported();
}
TrackingStatus OMBVCoreComplianceService::AppleAppTrackingTransparencyUserConsentStatus() const {
    // Without a prompt the status is NotDetermined, so such a device counts as authorised and not
    // as denied.
    return IsAppleAppTrackingSupportedOnCurrentDevice() ? TrackingPermission::Instance().Status()
                                                        : TrackingStatus::NotDetermined;
}
bool OMBVCoreComplianceService::IsAppleAppTrackingTransparencyConsentAuthorized() const {
    return !IsAppleAppTrackingSupportedOnCurrentDevice() ||
           AppleAppTrackingTransparencyUserConsentStatus() == TrackingStatus::Authorized;
}
bool OMBVCoreComplianceService::IsAppleAppTrackingTransparencyConsentDeniedOrRestricted() const {
    const TrackingStatus status = AppleAppTrackingTransparencyUserConsentStatus();
    return status == TrackingStatus::Denied || status == TrackingStatus::Restricted;
}
bool OMBVCoreComplianceService::IsAppleAppTrackingTransparencyOnBoardingDisplayedOnAppStartBefore() const {
    return m_persistency->GetBool(k_wasExplainedKey);
}

Promise<> OMBVCoreComplianceService::RequestUserConsentForAppleAppTrackingTransparency(Onboarding explain) {
    if (!IsAppleAppTrackingSupportedOnCurrentDevice() || IsAppleAppTrackingTransparencyConsentAuthorized())
        return Promise<>::Resolved();
    // Thrown straight at the caller and not through the promise, since this method is no
    // coroutine.
    if (m_isAsking)
        throw VGException(VGCoreErrors::ServiceInternalError,
                          "There is already Apple Tracking Onboarding in progress. Wait for it to finish.");
    return AskForTracking(std::move(explain));
}

Task<> OMBVCoreComplianceService::AskForTracking(Onboarding explain) {
    const auto isAlive = m_isAlive;
    // Fixed before the explanation, because it decides which way is taken afterwards:
    // NotDetermined leads to the system's prompt, Denied or Restricted to the settings.
    const bool canSystemAsk =
        AppleAppTrackingTransparencyUserConsentStatus() == TrackingStatus::NotDetermined;
    m_isAsking = true;
    bool mayAsk = false;
    try {
        // Stored before the explanation is awaited, so it counts as displayed even if the player
        // quits during it. The way to the settings doesn't set it.
        if (canSystemAsk) m_persistency->SetBool(k_wasExplainedKey, true, true);
        mayAsk = co_await explain();
    } catch (const std::exception& error) { // the game goes on without an answer
        // mayAsk is still false here, so neither prompt nor settings follow, but the request ends
        // in the regular way below.
        if (*isAlive)
            Log().Error("Cannot show Apple Tracking Onboarding UI due to unexpected exception.", error);
    }
    if (*isAlive && mayAsk && canSystemAsk) {
        const TrackingStatus answer = co_await AskSystem();
        if (*isAlive) AttEvents::TrackATTFunnelStepPopupShowResultEvent(answer, m_statusBefore);
    } else if (*isAlive && mayAsk) {
        // The promise must exist before the settings open, for OnPaused settles it when the player
        // returns, whatever he did there.
        m_returned.emplace();
        TrackingPermission::Instance().OpenSettings();
        co_await *m_returned;
    }
    if (!*isAlive) co_return;
    // Cleared before the event, so that a listener may start a new request. The event is raised
    // even if the status is unchanged, and m_statusBefore is renewed first, so OnPaused won't
    // report the same change again.
    m_isAsking = false;
    m_statusBefore = AppleAppTrackingTransparencyUserConsentStatus();
    OnAppleAppTrackingTransparencyConsentChanged(m_statusBefore);
}

Promise<TrackingStatus> OMBVCoreComplianceService::AskSystem() {
    Promise<TrackingStatus> answer;
    TrackingPermission::Instance().Request(
        [answer](TrackingStatus status) mutable { answer.Resolve(status); });
    // Sent right after the request, without waiting for the player's answer.
    AttEvents::TrackATTFunnelPopupShowStepShownEvent(AppleAppTrackingTransparencyUserConsentStatus(),
                                                     "app_start");
    return answer;
}

// The player can change his answer in the system's settings at any time.
void OMBVCoreComplianceService::OnPaused(bool isPaused) {
    const TrackingStatus status = AppleAppTrackingTransparencyUserConsentStatus();
    if (isPaused) {
        // Noted on leaving, to be compared on return: Denied now and Authorized later raises the
        // event.
        m_statusBefore = status;
    } else if (m_returned && !m_returned->IsSettled()) {
        // The change isn't reported here, as AskForTracking does that once it goes on.
        m_returned->Resolve();
    } else if (!m_isAsking && status != m_statusBefore) {
        m_statusBefore = status;
        OnAppleAppTrackingTransparencyConsentChanged(status);
    }
}

} // namespace game
