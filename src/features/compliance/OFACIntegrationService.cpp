/*
 * Asks a risk service by signed request whether an internet address may buy, and passes a yes or
 * no to a callback. CheckIp and CheckStatusForClient both go through Ask, whose default Verdict is
 * allowed but not clear, so a failure lets the player buy without being remembered.
 * CheckStatusForClient first finds the device's own address, keeps a clear verdict for a while and
 * reports each answer to analytics. Awake must run before any question, since it creates the
 * m_rest that Ask uses.
 */
#include "features/compliance/OFACIntegrationService.h"

#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "platform/Deployment.h"
#include "platform/server/LocalServer.h"

#include <arpa/inet.h>

using namespace engine;

namespace game {

void OFACIntegrationService::Awake() {
    m_rest.emplace(RestAdapterData{"OFAC-API", "4.3.0", platform::LocalServer::AddressOf("RISK", "/risk")});
}

void OFACIntegrationService::Start() {
    // The answer is merely logged, but a clear one is kept for the first real question.
    CheckStatusForClient(
        [this](bool isAllowed) { Log().Debug("OFAC Ovrin initial check result status: {0}", isAllowed); });
}

static std::string ToUrlBase64(const std::string& bytes) {
    // Makes the text fit for a URL: the bytes FB FF give "+/8=" and leave as "-_8".
    return ReplaceAll(ReplaceAll(ReplaceAll(ToBase64(bytes), "+", "-"), "/", "_"), "=", "");
}

struct OvrinOFACResponse {
    bool success = false;
    std::string status, action, reason;
    FIELDS(OvrinOFACResponse, success, action, reason)
};

static bool IsIpAddress(const std::string& text) {
    in6_addr parsed; // has room for both
    // Nothing but a plain IPv4 or IPv6 address passes, so Ask can put it between quotes without
    // escaping.
    return inet_pton(AF_INET, text.c_str(), &parsed) == 1 || inet_pton(AF_INET6, text.c_str(), &parsed) == 1;
}

void OFACIntegrationService::Ask(const std::string& ip, std::function<void(Verdict)> answer) {
    if (!IsIpAddress(ip)) return answer({}); // whatever a service said goes into a signed message
    const std::string message = ToUrlBase64(R"({"ip_address": ")" + ip + "\"}");
    // Signed is the encoded message, exactly as sent in "msg", not the JSON inside it.
    const std::string proof = ToUrlBase64(HmacSha1(platform::DeploymentSetting("RISK_SECRET"), message));
    const auto response = m_rest->Get<OvrinOFACResponse>(
        "/riskservice/riskservice", {{"client", "vell"}, {"msg", message}, {"sig", proof}});
    response.OnSettled([this, isAlive = m_isAlive, response, answer] {
        if (!*isAlive) return;
        if (response.IsRejected()) return answer({});
        const OvrinOFACResponse& told = response.Value();
        // An unsuccessful reply becomes "unknown", which is allowed but not clear.
        const std::string action = told.success ? told.action : "unknown";
        Log().Debug("Received response from Ovrin server: {0} ({1})", action, told.reason);
        // "reject" blocks and is clear; "screen" or no action allows and is clear. Any other
        // action allows, but is asked again next time.
        answer({.isAllowed = action != "reject",
                .isClear = action.empty() || action == "reject" || action == "screen"});
    });
}

void OFACIntegrationService::CheckIp(const std::string& ip, Answer answer) {
    Ask(ip, [answer](Verdict verdict) { answer(verdict.isAllowed); });
}

void OFACIntegrationService::CheckStatusForClient(Answer answer) {
    constexpr double k_secondsToKeep = 600;
    const double elapsed = Time::RealNow() - m_askedAt;
    // Counted from the question, not from its answer; at exactly 600 seconds the answer still
    // holds.
    if (m_lastClearAnswer && elapsed <= k_secondsToKeep) {
        Log().Debug("Waiting for cooldown period in order to make a new request, elapsed time: {0}", elapsed);
        return Tell(*m_lastClearAnswer, answer);
    }
    // Dropped before asking, so an outdated answer doesn't outlive a failed request.
    m_lastClearAnswer.reset();
    m_askedAt = Time::RealNow();
    const auto judge = [this, answer](Verdict verdict) {
        if (verdict.isClear) m_lastClearAnswer = verdict.isAllowed;
        Tell(verdict.isAllowed, answer);
    };
    m_instruments->GetPublicIp([this, judge](const std::string& ip) { Ask(ip, judge); },
                               [judge] { judge({}); });
}

void OFACIntegrationService::Tell(bool isAllowed, const Answer& answer) {
    m_analytics->TrackEvent("ofac_iap_status", {{"type", isAllowed ? "enabled" : "blocked"}});
    answer(isAllowed);
}

} // namespace game
