// What time it is, and from where the game asks.
#include "platform/Deployment.h"
#include "platform/server/Envelope.h"

using engine::Json;

namespace platform {

static ServerReply TellTime(ServerCall& call) {
    // The object is empty: the responseTimestamp that the list names is not set here but left to
    // Envelope::Answer.
    return Envelope::Answer(call, Json::object(), {"responseTimestamp"});
}
static const ServerRequest s_time("GET", "/time", TellTime, {.isPublic = true});
// The same answer under the path with a slash at its end.
static const ServerRequest s_timeToo("GET", "/time/", TellTime, {.isPublic = true});

static ServerReply TellIp(ServerCall& call) {
    return Envelope::Answer(call, {{"ipAddress", call.http.caller}}, {"responseTimestamp", "ipAddress"});
}
static const ServerRequest s_ip("GET", "/ip", TellIp, {.isPublic = true});

static ServerReply TellIpAndLocation(ServerCall& call) {
    // Only the address is the caller's own. Country and region are settings of the deployment and
    // so the same for everybody, and the city stays empty.
    const Json place{{"ipAddress", call.http.caller},
                     {"country", DeploymentSetting("PLAYERS_COUNTRY")}, // "US"
                     {"city", ""},
                     {"location", DeploymentSetting("PLAYERS_REGION")}}; // "CA"
    return Envelope::Answer(call, place, {"responseTimestamp", "ipAddress", "country", "city", "location"});
}
static const ServerRequest s_ipAndLocation("GET", "/ipAndLocation", TellIpAndLocation, {.isPublic = true});

} // namespace platform
