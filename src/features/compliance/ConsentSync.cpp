// What the player answered, and whether the legal service knows.
#include "engine/base/DateTime.h"
#include "engine/base/NumberText.h"
#include "engine/json/PlainText.h"
#include "features/compliance/ComplianceService.h"
#include "features/compliance/OMBVPersonalDataAccessService.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/infra/VGJson.h"
#include "platform/attribution/InstallAttribution.h"

#include <algorithm>

using namespace engine;

namespace game {

using namespace ComplianceKeys;

// What was never an answer is none.
static ConsentStatus ReadConsent(int stored) {
    // ConsentStatus names 0 to 2, so a stored 2 reads as Deny, while a stored 7 falls back to
    // NoResponse.
    return EnumIsDefined(ConsentStatus(stored)) ? ConsentStatus(stored) : ConsentStatus::NoResponse;
}
ConsentStatus ComplianceService::GetGDPRConsentStatus() const {
    return ReadConsent(m_persistency->GetInt(k_gdpr));
}
ConsentStatus ComplianceService::GetCCPAConsentStatus() const {
    return ReadConsent(m_persistency->GetInt(k_ccpa));
}

void ComplianceService::SetGDPRConsent(ConsentStatus status) {
    // TellOnce skips whatever has its flag set, so a new answer must clear it. Otherwise a change
    // from Accept to Deny would stay untold.
    m_persistency->SetBool(k_gdprTold, false);
    m_persistency->SetInt(k_gdpr, int(status), true);
    OnGDPRConsentChanged({status});
}
void ComplianceService::SetCCPAConsent(ConsentStatus status) {
    m_persistency->SetBool(k_ccpaTold, false);
    // The deletion at the attribution partner has a flag of its own, so a later Deny asks for it
    // again.
    m_persistency->SetBool(k_attributionTold, false);
    m_persistency->SetInt(k_ccpa, int(status), true);
    // Attribution stops on an explicit Deny; NoResponse and Accept both leave it allowed.
    platform::InstallAttribution::SetAllowed(status != ConsentStatus::Deny);
    OnCCPAConsentChanged({status});
}

std::vector<std::string> ComplianceService::AcceptedLegalVersions() const {
    return VGJson::DeserializeEach<std::string>(m_persistency->GetString(k_legalVersions));
}
void ComplianceService::AcceptLegalVersion(const std::string& version) {
    // The whole list is read, extended and written back. Duplicates aren't filtered here;
    // LearnLegalVersion looks for the version first.
    std::vector<std::string> versions = AcceptedLegalVersions();
    versions.push_back(version);
    m_persistency->SetString(k_legalVersions, JsonText(ToJson(versions)), true);
}

// --- Telling the legal service ---

Task<> ComplianceService::TellAllAnswers() {
    // The service may be gone after any co_await. This copy outlives it and is tested before
    // members are touched again.
    const auto isAlive = m_isAlive;
    if (!m_legal->HasServer()) co_return;
    // The steps run one after another and their results are ignored: a failed one leaves its flag
    // unset, doesn't hold up the next, and is tried again at the next call.
    if (m_persistency->GetBool(k_terms)) co_await TellOnce(k_termsTold, "/accept", Json::object());
    if (*isAlive) co_await TellGDPRConsent();
    if (*isAlive) co_await TellCCPAConsent();
    if (*isAlive) co_await TellAttributionPartner();
    if (*isAlive) co_await LearnLegalVersion();
}

// The flag says that it was told, and how things stood then.
Task<bool> ComplianceService::TellOnce(std::string flag, std::string path, Json members) {
    // A set flag counts as success without a request. The parameters are taken by value so that
    // they live on in the coroutine during the wait.
    if (m_persistency->GetBool(flag)) co_return true;
    const auto isAlive = m_isAlive;
    // Remembered to compare after the wait. If the player turns from Accept to Deny while
    // "/consent/accept" is under way, SetGDPRConsent has cleared the flag, and setting it now
    // would hide the Deny.
    const ConsentStatus gdpr = GetGDPRConsentStatus(), ccpa = GetCCPAConsentStatus();
    try {
        co_await m_legal->Tell(m_userService->GetUserId(), path, members);
    } catch (const Error& error) {
        if (*isAlive) Log().Warn("{0} wasn't heard: {1}", path, error.what());
        co_return false;
    }
    // Both answers are compared, whichever was being told, so a change of the other one costs a
    // repeated request at most. False then means that the flag stays unset, even though the
    // service did hear the old answer.
    const bool isStillSo = *isAlive && gdpr == GetGDPRConsentStatus() && ccpa == GetCCPAConsentStatus();
    if (isStillSo) m_persistency->SetBool(flag, true, true);
    co_return isStillSo;
}

static Json NullOr(const std::string& text) {
    // A missing id goes out as a JSON null instead of an empty text.
    return text.empty() ? Json() : Json(text);
}

Task<bool> ComplianceService::TellGDPRConsent() {
    const ConsentStatus status = GetGDPRConsentStatus();
    // Nothing to tell counts as success here.
    if (status == ConsentStatus::NoResponse) co_return true;
    Json members;
    members["locale"] = ApplicationInfo::CurrentLocale();
    members["kvd"] = NullOr(m_persistency->GetString(k_kvd));
    // NoResponse was ruled out above, so what isn't Accept is Deny.
    const std::string path = status == ConsentStatus::Accept ? "/consent/accept" : "/consent/deny";
    co_return co_await TellOnce(k_gdprTold, path, members);
}

Task<bool> ComplianceService::TellCCPAConsent() {
    const ConsentStatus status = GetCCPAConsentStatus();
    // Here a missing answer counts as a failure, unlike with GDPR. TellWithKvd makes sure of an
    // answer before it calls.
    if (status == ConsentStatus::NoResponse) co_return false;
    Json members;
    members["kvd"] = NullOr(m_persistency->GetString(k_kvd));
    const std::string path = status == ConsentStatus::Accept ? "/ccpa/accept" : "/ccpa/deny";
    co_return co_await TellOnce(k_ccpaTold, path, members);
}

// Whoever brought the player here must forget him, too.
Task<> ComplianceService::TellAttributionPartner() {
    if (!IsCCPADenied()) co_return;
    Json members;
    members["idfa"] = DataAccessLinks::PlatformAdvertisingId();
    members["idfv"] = DataAccessLinks::PlatformVendorId();
    co_await TellOnce(k_attributionTold, "/ccpa/adjust/delete", members);
}

// So that later changes of the terms are noticed. Terms that are older than the player's yes are accepted.
Task<> ComplianceService::LearnLegalVersion() {
    // One success is enough. A failed request leaves the flag unset, and the next round asks
    // again.
    if (m_persistency->GetBool(k_knowsLegalVersion)) co_return;
    const auto isAlive = m_isAlive;
    bool isKnown = false;
    try {
        const std::string version = co_await m_legal->GetLastAmendedLegal(m_userService->GetUserId());
        if (!*isAlive) co_return;
        // An empty version, or one already in the list, needs no second request and still counts
        // as known.
        if (!version.empty() && !std::ranges::count(AcceptedLegalVersions(), version)) {
            const Json user = co_await m_legal->Tell(m_userService->GetUserId(), "/get-user-data");
            const auto accepted = DateTime::Parse(TextMember(user, "policyAcceptedTime"));
            const auto published = ParseNumber<std::int64_t>(version);
            // The version is read as Unix seconds: "1700000000" is accepted for a player who
            // agreed at 1700000500, but not for one who agreed at that very second or before. If
            // either text can't be parsed, nothing is accepted.
            if (*isAlive && accepted && published && *published < accepted->UnixSeconds())
                AcceptLegalVersion(version);
        }
        isKnown = true;
    } catch (const Error& error) {
        if (*isAlive) Log().Warn("The version of the terms isn't known: {0}", error.what());
    }
    // Not before: who quits meanwhile would be asked for the same terms again.
    if (*isAlive && isKnown) m_persistency->SetBool(k_knowsLegalVersion, true, true);
}

// --- Under the parent company's id ---

Promise<bool> ComplianceService::SetKvdAndSyncConsentIfNecessary(const std::string& kvd) {
    if (kvd.empty()) return Promise<bool>::Resolved(false);
    // A second id isn't stored or told, yet the result is true.
    if (!m_persistency->GetString(k_kvd).empty()) return Promise<bool>::Resolved(true);
    // Stored before telling, because TellGDPRConsent and TellCCPAConsent read the id from there.
    // If the request fails, the cleared flag lets TellAllAnswers try again.
    m_persistency->SetString(k_kvd, kvd, true);
    return TellWithKvd();
}

Task<bool> ComplianceService::TellWithKvd() {
    const auto isAlive = m_isAlive;
    // One answer is told, not both: GDPR where it applies by locale, else CCPA. Its flag is
    // cleared first, since it may have been told without the id.
    if (IsGDPRApplies()) {
        m_persistency->SetBool(k_gdprTold, false, true);
        co_return co_await TellGDPRConsent();
    }
    if (!m_legal->HasServer()) co_return true;
    if (GetCCPAConsentStatus() == ConsentStatus::NoResponse) {
        const std::optional<bool> isCalifornian = co_await IsCalifornian();
        // An unknown place is a failure, while a known place outside California is a success with
        // nothing to tell.
        if (!isCalifornian || !*isAlive) co_return false;
        if (!*isCalifornian) co_return true;
        // Until he says otherwise, which he may have done meanwhile.
        if (GetCCPAConsentStatus() == ConsentStatus::NoResponse)
            m_persistency->SetInt(k_ccpa, int(ConsentStatus::Accept));
    }
    m_persistency->SetBool(k_ccpaTold, false, true);
    co_return co_await TellCCPAConsent();
}

Promise<std::optional<bool>> ComplianceService::IsCalifornian() {
    Promise<std::optional<bool>> answer;
    // Both callbacks hold copies of the returned promise and settle it for the caller. "US" with
    // "CA" gives true, "US" with "NY" false, and a failed lookup an empty optional, so that
    // unknown isn't taken for no.
    m_instruments->GetPublicIpAndLocation(
        [answer](const std::string&, const std::string& country, const std::string& location) mutable {
            answer.Resolve(std::optional(country == "US" && location == "CA"));
        },
        [answer]() mutable { answer.Resolve(std::optional<bool>()); });
    return answer;
}

} // namespace game
