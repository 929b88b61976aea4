/*
 * Asks a location service and a time service, and turns each answer into one call of the caller's
 * functions. Awake makes the two adapters and must run before the queries. A query names its
 * response type, whose SignedTexts RestAdapter::Read compares with the answer's header. Tell then
 * hands the answer to a small function that either calls succeeded or refuses it, which leads to
 * failed.
 */
#include "net/InstrumentsService.h"

#include "engine/object/Task.h"
#include "platform/server/LocalServer.h"

using namespace engine;

namespace game {
namespace {

// The order in SignedTexts is part of the proof: with a text moved or left out, the hash differs
// and the answer is refused wherever a secret is set.
struct GetPublicIpResponse : RestBaseResponse {
    std::string ipAddress;
    FIELDS_WITH_BASE(GetPublicIpResponse, RestBaseResponse, ipAddress)
    std::vector<std::string> SignedTexts() const { return {ToText(responseTimestamp), ipAddress}; }
};

struct GetPublicIpAndLocationResponse : RestBaseResponse {
    std::string ipAddress, country, city, location;
    FIELDS_WITH_BASE(GetPublicIpAndLocationResponse, RestBaseResponse, ipAddress, country, city, location)
    std::vector<std::string> SignedTexts() const {
        // The city has to be here although no caller receives it, since the hash covers it too.
        return {ToText(responseTimestamp), ipAddress, country, city, location};
    }
};

// Has no members of its own: the time asked for is the timestamp of the envelope.
struct GetServerTimestampResponse : RestBaseResponse {
    std::vector<std::string> SignedTexts() const { return {ToText(responseTimestamp)}; }
};

// What an answer lacks counts as a failure.
template <class Response>
void Tell(const Promise<Response>& answer, std::function<bool(const Response&)> tell,
          IInstrumentsService::OnError failed) {
    answer.OnSettled([answer, tell, failed] {
        // The test for rejection comes first, so Value is only read from an answer that is there.
        // `tell` returns true once it has called succeeded, which keeps failed from being called
        // as well.
        if (!answer.IsRejected() && tell(answer.Value())) return;
        if (failed) failed();
    });
}

} // namespace

void InstrumentsService::Awake() {
    const auto at = [](const std::string& url) { return RestAdapterData{"INSTRUMENTS-API", "4.0.0", url}; };
    m_location.emplace(at(platform::LocalServer::AddressOf("LOCATION", "")));
    // This address already holds the whole path, so GetServerTimestamp asks with an empty one; the
    // location queries add theirs.
    m_time.emplace(at(platform::LocalServer::AddressOf("TIME", "/time")));
}

void InstrumentsService::GetPublicIp(std::function<void(const std::string&)> succeeded, OnError failed) {
    Tell<GetPublicIpResponse>(
        m_location->Get<GetPublicIpResponse>("/ip"),
        [succeeded](const GetPublicIpResponse& answer) {
            if (answer.ipAddress.empty()) return false;
            succeeded(answer.ipAddress);
            return true;
        },
        failed);
}

void InstrumentsService::GetPublicIpAndLocation(
    std::function<void(const std::string&, const std::string&, const std::string&)> succeeded,
    OnError failed) {
    Tell<GetPublicIpAndLocationResponse>(
        m_location->Get<GetPublicIpAndLocationResponse>("/ipAndLocation"),
        [succeeded](const GetPublicIpAndLocationResponse& answer) {
            if (answer.ipAddress.empty()) return false;
            // Only the IP address is required. Country and location are passed on even when they
            // are empty.
            succeeded(answer.ipAddress, answer.country, answer.location);
            return true;
        },
        failed);
}

void InstrumentsService::GetServerTimestamp(std::function<void(std::int64_t)> succeeded, OnError failed) {
    Tell<GetServerTimestampResponse>(
        m_time->Get<GetServerTimestampResponse>(""),
        [succeeded](const GetServerTimestampResponse& answer) {
            // 0 is the member's initial value, so it stands for a timestamp that wasn't given.
            if (answer.responseTimestamp <= 0) return false;
            succeeded(answer.responseTimestamp);
            return true;
        },
        failed);
}

} // namespace game
