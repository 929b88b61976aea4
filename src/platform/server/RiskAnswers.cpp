// Whether somebody may pay from where he is.
#include "platform/Deployment.h"
#include "platform/server/ServerRequest.h"

using engine::Json;

namespace platform {

static ServerReply JudgeRisk(ServerCall&) {
    return Json{{"success", true}, {"action", DeploymentSetting("PLAYERS_RISK")}, {"reason", ""}}; // "reject"
}
static const ServerRequest s_judgeRisk("GET", "/risk/riskservice/riskservice", JudgeRisk);

} // namespace platform
