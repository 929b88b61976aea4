#include "platform/server/Envelope.h"

#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "platform/Deployment.h"

using namespace engine;

namespace platform::Envelope {

std::string Sign(const std::vector<std::string>& texts) {
    std::string all;
    for (const std::string& text : texts) all += text + "-";
    return ToBase64(ToHex(Md5(all + DeploymentSetting("REST_SECRET"))));
}

ServerReply Answer(const ServerCall& call, Json members, const std::vector<const char*>& signedTexts) {
    Json answer{{"status", "ok"}, {"responseTimestamp", call.now}};
    answer.update(members);
    std::vector<std::string> texts;
    for (const char* name : signedTexts) {
        const Json& member = answer[name];
        texts.push_back(member.is_string() ? member.get<std::string>()
                        : member.is_null() ? ""
                                           : JsonText(member));
    }
    answer["header"] = Sign(texts);
    return answer;
}

ServerReply Refuse(ErrorCode code, const std::string& message, const std::string& payload) {
    return {400, Json{{"status", "error"},
                      {"errorCode", int(code)},
                      {"errorMessage", message},
                      {"additionalPayload", payload}}};
}

} // namespace platform::Envelope
