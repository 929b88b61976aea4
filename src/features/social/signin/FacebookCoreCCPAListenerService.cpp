/*
 * Passes the player's CCPA choice on to Facebook as its data processing options. It does so
 * whenever the consent changes and once after the first login, and both ways meet in
 * SetFacebookCCPAConsentStatus. A stored flag remembers the last refusal, so that taking it back
 * is reported too.
 */
#include "features/social/signin/FacebookCoreCCPAListenerService.h"

#include "platform/signin/FacebookSdk.h"

namespace game {

static constexpr char k_wasDeniedKey[] = "IS_CCPA_APPLIES_CORE";
static constexpr char k_isFirstSentKey[] = "INITIAL_CCPA_STATUS_LDU_SET "; // stored so, with its blank

void FacebookCoreCCPAListenerService::Start() {
    m_complianceService->OnCCPAConsentChanged +=
        {this, &FacebookCoreCCPAListenerService::OnCCPAConsentChanged};
}
void FacebookCoreCCPAListenerService::Destroy() {
    m_complianceService->OnCCPAConsentChanged -=
        {this, &FacebookCoreCCPAListenerService::OnCCPAConsentChanged};
}

void FacebookCoreCCPAListenerService::RunPostFacebookInit() {
    if (m_persistencyService->GetBool(k_isFirstSentKey)) return;
    Log().Info("Running post Facebook Init for LDU activation.");
    SetFacebookCCPAConsentStatus();
    // Set whatever the consent was. From now on only OnCCPAConsentChanged leads to a report.
    m_persistencyService->SetBool(k_isFirstSentKey, true);
}

// Also true once after the player has taken his refusal back: Facebook must hear of that too.
bool FacebookCoreCCPAListenerService::IsCCPAApplies() {
    const bool isDenied = m_complianceService->GetCCPAConsentStatus() == ConsentStatus::Deny;
    // Read before it is overwritten, as the result needs the old value. After a refusal the flag
    // is true; at the next Accept it turns false, yet this call still returns true, and the one
    // after that returns false.
    const bool wasDenied = m_persistencyService->GetBool(k_wasDeniedKey);
    if (isDenied != wasDenied) m_persistencyService->SetBool(k_wasDeniedKey, isDenied, true);
    return isDenied || wasDenied;
}

void FacebookCoreCCPAListenerService::SetFacebookCCPAConsentStatus() {
    constexpr int k_unitedStates = 1, k_california = 1000;
    // Asking also updates the stored flag, so ask once for each report: a second call after an
    // Accept would already say false.
    if (!IsCCPAApplies()) return;
    platform::FacebookSdk& facebook = platform::FacebookSdk::Instance();
    switch (m_complianceService->GetCCPAConsentStatus()) {
    case ConsentStatus::Deny:
        Log().Info("CCPA consent is Denied. Activating Facebook LDU. Country: {0}, State: {1}",
                   k_unitedStates, k_california);
        if (facebook.IsInitialized())
            facebook.SetDataProcessingOptions({"LDU"}, k_unitedStates, k_california);
        break;
    case ConsentStatus::Accept:
        Log().Info("CCPA consent is Accepted. Disabling Facebook LDU.");
        if (facebook.IsInitialized()) facebook.SetDataProcessingOptions({}, 0, 0);
        break;
    // Gets here only when a refusal was stored earlier, since without one IsCCPAApplies has
    // returned false.
    case ConsentStatus::NoResponse:
        Log().Info("CCPA consent is NOT asked to user or is Facebook framework initialized before Compliance "
                   "Framework?");
    }
}

} // namespace game
