/*
 * Runs the questions that stand between the start and the opening of the game: first the terms,
 * then the consent for the ad networks. What earlier starts have stored decides which of them are
 * asked, and each answer is stored as soon as it is given. Waiting for the legal service has a
 * limit, so the start goes on without it. OnBootChecksCompleted ends the run, also when it failed
 * or nothing is to be asked. The coroutines keep a copy of m_isAlive and look at it after waiting,
 * before they touch the service again.
 */
#include "features/compliance/ComplianceService.h"

#include "analytics/IAnalyticsService.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/json/PlainText.h"
#include "engine/store/Files.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/services/Context.h"
#include "framework/services/ServiceLocator.h"
#include "texts/Localization.h"

#include <algorithm>
#include <array>
#include <optional>
#include <set>

using namespace engine;

namespace game {

using namespace ComplianceKeys;

void ComplianceService::Start() {
    if (!AsksAtStart) return OnBootChecksCompleted({});
    const Promise<> asked = AskAtStart();
    asked.OnSettled([this, asked, isAlive = m_isAlive] { // the game opens also when something went wrong
        // Only a failed run is reported here. One that went well has called OnBootChecksCompleted
        // itself, and the game would hear of it twice.
        if (*isAlive && asked.IsRejected()) OnBootChecksCompleted({GetGDPRConsentStatus()});
    });
    asked.Forget();
}

bool IsEEAUser(const std::string& locale) {
    constexpr std::array k_countries{"BE", "BG", "CZ", "DK", "DE", "EE", "IE", "GR", "ES", "FR", "HR",
                                     "IT", "CY", "LV", "LT", "LU", "HU", "MT", "NL", "AT", "PL", "PT",
                                     "RO", "SI", "SK", "FI", "SE", "GB", "IS", "LI", "NO", "CH"};
    const std::vector<std::string> parts = Split(locale, '_');
    // "de_DE" gives DE and counts, "en_US" doesn't, and a bare "de" names no country and doesn't
    // either. The list is wider than the EEA: GB and CH are in it.
    return parts.size() > 1 && std::ranges::count(k_countries, ToUpper(parts[1])) > 0;
}
bool IComplianceService::IsGDPRApplies() {
    return IsEEAUser(ApplicationInfo::CurrentLocale());
}
ConsentStatus IComplianceService::GetCurrentComplianceConsentStatus() const {
    // A CCPA refusal wins in every country. After that the GDPR answer counts only where that law
    // applies; elsewhere it is NoResponse, even if an answer is stored.
    if (IsCCPADenied()) return ConsentStatus::Deny;
    return IsGDPRApplies() ? GetGDPRConsentStatus() : ConsentStatus::NoResponse;
}

void SendComplianceEvent(const std::string& type, const std::string& step, const std::string& legalVersion) {
    ServiceLocator& services = ServiceLocator::Instance();
    AnalyticsParameters parameters{{"type", type}, {"step", step}, {"sdk_version", "4.3.0"}};
    if (!legalVersion.empty()) parameters.Set("legal_version", legalVersion);
    if (services.HasService<IAnalyticsService>())
        services.GetService<IAnalyticsService>().TrackEvent("gdpr_funnel", parameters);
}

bool ComplianceService::SkipsConsent(const std::string& law) {
    // "GDPR" reads the setting "GDPRSkipConsentApproval". Without a usable value the consent is
    // not skipped.
    return Context::GetInstance().GetData("GDPRClientService", law + "SkipConsentApproval").AsOr(false);
}

// --- What the player is asked before the game opens ---

// A consent covers the ad networks that the game had then. "": nobody knows them, and the game begins all the
// same.
static std::string ShippedAdNetworks() {
    try {
        return JsonText(ReadJsonFile(Files::FindContent("data/Legal/NetworkList.json")));
    } catch (const std::exception& error) {
        engine::Log::Exception(error, "The ad networks");
        return "";
    }
}
// Only the game's own count. Some versions kept nothing but their names.
static std::optional<std::set<std::string>> AdNetworksIn(const std::string& text) {
    const Json kept = ReadableJson(text);
    const Json names = kept.is_object() ? kept.value("localNetworkList", Json()) : kept;
    // Nothing is not the same as an empty set: a stored text without a list differs from any
    // shipped list that can be read, and so leads to the question.
    if (!names.is_array()) return {};
    // A set, so order and repetition don't matter: B, A, A equals A, B and asks nobody again.
    std::set<std::string> networks;
    for (const Json& name : names)
        if (name.is_string()) networks.insert(name.get<std::string>());
    return networks;
}

Task<> ComplianceService::AskAtStart() {
    const auto isAlive = m_isAlive;
    const std::string newVersion = co_await FetchNewLegalVersion();
    if (!*isAlive) co_return;
    // Read before the flag is cleared below: it tells whether the player had accepted any terms up
    // to now.
    const bool isAccepted = m_persistency->GetBool(k_terms);
    const bool isLocaleKnown = !m_persistency->GetString(k_originalLocale).empty();
    if (!newVersion.empty()) {
        // Withdrawn before the question, not after it. Who quits at the dialog has accepted
        // nothing and is asked at the next start, even if the legal service is out of reach then.
        m_persistency->SetBool(k_terms, false);
        m_persistency->SetBool(k_termsTold, false, true);
    }
    // Accepted terms without a stored locale mark a known player, who gets a text of his own: with
    // no new version this becomes AskForTerms("", true).
    if (!newVersion.empty() || !isAccepted || !isLocaleKnown)
        co_await AskForTerms(newVersion, isAccepted && !isLocaleKnown);
    if (!*isAlive) co_return;
    // At once: who quits at the next question isn't asked for the same terms again.
    if (!isLocaleKnown) m_persistency->SetString(k_originalLocale, ApplicationInfo::CurrentLocale(), true);
    const std::string networks = ShippedAdNetworks();
    // A changed list asks again even those who have answered. isUnasked is for those without an
    // answer, and only until the dialog was answered once.
    const bool hasNewNetworks =
        !networks.empty() && AdNetworksIn(m_persistency->GetString(k_adNetworks)) != AdNetworksIn(networks);
    const bool isUnasked =
        GetGDPRConsentStatus() == ConsentStatus::NoResponse && !m_persistency->GetBool(k_consentShownOnce);
    if (IsGDPRApplies() && !SkipsConsent("GDPR") && (hasNewNetworks || isUnasked)) co_await AskForConsent();
    if (!*isAlive) co_return;

    m_persistency->SetString(k_lastLocale, ApplicationInfo::CurrentLocale(), true);
    // Not waited for: the game opens while the answers are still on their way.
    TellAllAnswers().Forget();
    co_await Delay(0);
    if (*isAlive) OnBootChecksCompleted({GetGDPRConsentStatus()});
}

// The player waits, but not for long.
template <class T> static Promise<> SettledOrLate(const Promise<T>& asked) {
    constexpr float k_longestSeconds = 3;
    // The delay is resolved early when the request settles: an answer after 1 second ends the wait
    // then, one after 5 seconds comes too late at 3. A rejection ends it too but isn't passed on,
    // so the caller must look at the request itself.
    Promise<> isOver = Delay(k_longestSeconds);
    asked.OnSettled([isOver]() mutable { isOver.Resolve(); });
    return isOver;
}

// Of the terms, when they changed since the player saw them. The first start knows nothing older.
Task<std::string> ComplianceService::FetchNewLegalVersion() {
    if (!m_legal->HasServer() || !m_persistency->GetBool(k_knowsLegalVersion)) co_return "";
    const auto isAlive = m_isAlive;
    const Promise<std::string> asked = m_legal->GetLastAmendedLegal(m_userService->GetUserId());
    co_await SettledOrLate(asked);
    // Value is read only after this. A late or failed request gives "", which the callers take for
    // no change.
    const bool isKnown = asked.IsSettled() && !asked.IsRejected();
    if (*isAlive && !isKnown) Log().Info("Nobody knows whether the terms changed");
    const std::string version = isKnown ? asked.Value() : "";
    const bool isNew = *isAlive && std::ranges::count(AcceptedLegalVersions(), version) == 0;
    co_return isNew ? version : "";
}

// The service may word them anew. Who doesn't hear of it reads those of the game.
Task<> ComplianceService::LearnLegalTexts() {
    const std::string language = Localization::CurrentLanguageCode();
    if (!m_legal->HasServer() || m_languageOfTexts == language) co_return;
    const auto isAlive = m_isAlive;
    const Promise<> learned =
        m_legal->GetLanguageContent(m_userService->GetUserId()).Then([=, this](const Json& texts) {
            // The request isn't cancelled when the wait is over, so late texts still arrive here.
            // If the language has changed meanwhile they are dropped, and m_languageOfTexts stays
            // as it was, so that the next question asks for them again.
            if (!*isAlive || language != Localization::CurrentLanguageCode()) return;
            LegalTexts::Replace(texts);
            m_languageOfTexts = language;
        });
    co_await SettledOrLate(learned);
    if (*isAlive && learned.IsRejected()) Log().Info("Nobody knows the newest legal texts");
}

Task<> ComplianceService::AskForTerms(std::string newVersion, bool isKnownPlayer) {
    const auto isAlive = m_isAlive;
    co_await LearnLegalTexts();
    if (!*isAlive) co_return;
    const std::string text =
        Localization::Translate(isKnownPlayer ? "Notice_BodyForExistingPlayers" : "Notice_BodyForNewPlayers");
    const std::string news = Localization::Translate("Notice_BodyForLegalUpdate") + " ";
    ComplianceDialog::Question question{.type = DialogType::Notice};
    // The text for known players takes two names and is filled in here, because Open knows only
    // the company. The other text goes on as it is, with the news in front when the terms changed.
    const std::string body = isKnownPlayer ? FormatText(text, "Halcyra", LegalTexts::k_company)
                                           : (newVersion.empty() ? "" : news) + text;
    question.texts.emplace_back("Frame/Body/Text", body);
    const Answer answer = co_await ComplianceDialog::Ask(std::move(question));
    if (!*isAlive || answer.button != "Accept") co_return; // no such dialog: nothing was accepted
    m_persistency->SetBool(k_terms, true);
    // The legal service hasn't heard of this acceptance yet, so the mark for having told it is
    // taken back.
    m_persistency->SetBool(k_termsTold, false, true);
    if (!newVersion.empty()) AcceptLegalVersion(newVersion);
    // Read after the new version was added, so the event names the one just accepted.
    const std::vector<std::string> versions = AcceptedLegalVersions();
    SendComplianceEvent("tos_notice", "accept", versions.empty() ? "" : versions.back());
}

Task<> ComplianceService::AskForConsent() {
    const auto isAlive = m_isAlive;
    co_await LearnLegalTexts();
    if (!*isAlive) co_return;
    const Answer answer = co_await ComplianceDialog::Ask({.type = DialogType::GDPRConsent});
    // Without a dialog nothing is stored, and the next start asks again.
    if (!*isAlive || answer.button.empty()) co_return;
    // Whatever isn't "Agree" is a refusal, closing the dialog included.
    const bool isAllowed = answer.button == "Agree";
    m_persistency->SetBool(k_consentShownOnce, true);
    // Stored after a refusal too. The next start compares its list with this one; without it the
    // networks would look new each time and the player would be asked at every start.
    m_persistency->SetString(k_adNetworks, ShippedAdNetworks());
    SetGDPRConsent(isAllowed ? ConsentStatus::Accept : ConsentStatus::Deny);
    SendComplianceEvent("consent_notice", isAllowed ? "accept" : "deny");
}

} // namespace game
