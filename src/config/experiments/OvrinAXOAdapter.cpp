#include "config/experiments/OvrinAXOAdapter.h"

#include "config/HCConsts.h"
#include "config/experiments/AxoToken.h"
#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Background.h"
#include "platform/server/LocalServer.h"

using namespace engine;

namespace game {

static Json BodyOf(const std::string& playerId, const AXOGetAssignmentsRequest& request) {
    Json named = Json::array();
    for (const std::string& experiment : request.assignments) named.push_back({{"experiment", experiment}});
    return {{"appId", HCConsts::OVRIN_APPID()},
            {"environment", "production"},
            {"clientId", "3"},
            {"playerId", playerId},
            {"kvd", playerId},
            {"attributes", request.attributes},
            {"assignments", named},
            {"includeGamewideExperiments", request.includeGamewideExperiments}};
}

static WebHeaders HeadersFor(const std::string& playerId, const std::string& source) {
    const AxoToken token{playerId, HCConsts::OVRIN_APPID(), HCConsts::OVRIN_SEED(), HCConsts::OVRIN_SECRET()};
    WebHeaders headers{{"Authorization", "token " + token.Generate()},
                       {"app-id", HCConsts::OVRIN_APPID()},
                       {"auth-type", "user"},
                       {"content-type", "application/json"}};
    if (!source.empty()) headers.Set("x-axo-source", source);
    return headers;
}

struct AXOGetAssignmentsResponse {
    std::vector<Json> data;
    FIELDS(AXOGetAssignmentsResponse, data)
};
// One that can't be read doesn't take the others away.
static std::vector<AXOAssignmentsData> ReadAssignments(const std::string& body) {
    std::vector<AXOAssignmentsData> assignments;
    for (const Json& one : FromJson<AXOGetAssignmentsResponse>(ParseJson(body)).data) {
        try {
            assignments.push_back(FromJson<AXOAssignmentsData>(one));
        } catch (const JsonError& error) {
            Log::Error(std::string("An assignment can't be read: ") + error.what());
            const Json* name = one.is_object() && one.contains("experiment") ? &one["experiment"] : nullptr;
            if (name && name->is_string())
                assignments.push_back(
                    {.experiment = *name, .error = AXOAssignmentsError{"UNREADABLE", error.problem}});
        }
    }
    return assignments;
}

Promise<AXOAssignments> OvrinAXOAdapter::GetAssignments(const std::string& playerId,
                                                        const AXOGetAssignmentsRequest& request) {
    return m_http
        .Post(platform::LocalServer::AddressOf("OVRIN", "") + "/optimize/v3/assignments",
              JsonText(BodyOf(playerId, request)), HeadersFor(playerId, request.source))
        .Then([](ResponseData& response) { // which nobody else has
            Log::Info(FormatText("AXO assignments: {0} {1}, {2} bytes", response.StatusCode,
                                 response.ErrorType, int(response.Body.size())));
            if (response.ErrorType != HttpError::None) throw Error(response.ErrorMessage);
            if (response.Body.empty()) throw Error("empty response");
            const auto body = std::make_shared<const std::string>(std::move(response.Body));
            return InBackground([body]() -> AXOAssignments {
                return std::make_shared<const std::vector<AXOAssignmentsData>>(ReadAssignments(*body));
            });
        });
}

} // namespace game
