/*
 * Explains to the player, in the game's own dialog, why tracking is asked for, and reports what he
 * pressed. Ask checks the device first and then hands Explain to the compliance service as a
 * callback, whose result says whether the request may go on. AskAfterFirstDay puts conditions of
 * its own before Ask and notes in the Preferences that it has been done.
 */
#include "features/compliance/TrackingConsent.h"

#include "analytics/IOMBVAttributionService.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/object/Task.h"
#include "engine/store/Preferences.h"
#include "features/compliance/ComplianceDialog.h"
#include "features/compliance/IOMBVCoreComplianceService.h"
#include "features/compliance/OMBVCoreComplianceAnalyticsHelper.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"

using namespace engine;

namespace game {

static Promise<bool> Explain(TrackingConsent::Occasion occasion) {
    using TrackingConsent::Occasion;
    const std::string terms = occasion == Occasion::Retention ? "Privacy/IOS14_Retriggers"
                              : occasion == Occasion::Cloud   ? "Privacy/IOS14_Retrigger_Cloud"
                                                              : "Privacy/IOS14_First_Trigger";
    // Holds its own copy of the type, because the dialog's answer arrives after this function has
    // returned.
    const auto tell = [type = ToLower(EnumName(occasion))](const char* action) {
        OMBVCoreComplianceAnalyticsHelper::TrackATTOnboardingPopupEvent(type, action);
    };
    tell("show");
    ComplianceDialog::Question question{.type = DialogType::Tracking};
    question.texts = {{"Frame/HeaderPlace", terms + "_Title"}, {"Frame/Body/Text", terms + "_Desc"}};
    return ComplianceDialog::Ask(std::move(question)).Then([tell](const ComplianceDialog::Answer& answer) {
        // Any button but "Allow" is a no, and is reported as "close".
        const bool mayAsk = answer.button == "Allow";
        tell(mayAsk ? "allow" : "close");
        return mayAsk;
    });
}

Promise<> TrackingConsent::Ask(Occasion occasion) {
    auto& compliance = ServiceLocator::Instance().GetService<IOMBVCoreComplianceService>();
    if (!compliance.IsAppleAppTrackingSupportedOnCurrentDevice() ||
        compliance.IsAppleAppTrackingTransparencyConsentDeniedOrRestricted())
        return Promise<>::Resolved();
    try {
        // The catch is for what is thrown during the call itself: it is recorded, and the caller
        // goes on as if answered.
        return compliance.RequestUserConsentForAppleAppTrackingTransparency(
            [occasion] { return Explain(occasion); });
    } catch (const std::exception& error) {
        ErrorReporting::RecordException(error);
        return Promise<>::Resolved();
    }
}

Routine TrackingConsent::AskAfterFirstDay() {
    constexpr char k_wasAskedKey[] = "__retention_consent_asked";
    constexpr std::int64_t k_unknownInstall = 1451606400, k_day = 86400;
    ServiceLocator& services = ServiceLocator::Instance();
    const std::int64_t installed = services.GetService<IOMBVAttributionService>().GetFirstInstallTimestamp();
    const auto& compliance = services.GetService<IOMBVCoreComplianceService>();
    // Installed at 1700000000, the player is asked from 1700086400 on, one day later. Leaving here
    // sets no mark, so a later call checks anew.
    if (Preferences::Has(k_wasAskedKey) || !compliance.IsAppleAppTrackingSupportedOnCurrentDevice() ||
        compliance.IsAppleAppTrackingTransparencyConsentDeniedOrRestricted() ||
        installed == k_unknownInstall || Clock::UnixSeconds() - installed < k_day)
        co_return;
    const Promise<> answered = Ask(Occasion::Retention);
    co_await Settled(answered);
    // Marked only once the question is settled: a game closed while it is open will ask again.
    Preferences::SetInt(k_wasAskedKey, 1);
    Preferences::Save();
}

} // namespace game
