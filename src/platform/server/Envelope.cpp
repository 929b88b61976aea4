/*
 * Builds the answers of the signed services: members are merged into a common frame, chosen texts
 * are signed with a shared secret, and the signature goes into "header".
 */
#include "platform/server/Envelope.h"

#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/json/PlainText.h"
#include "platform/RestSecrets.h"

using namespace engine;

namespace platform::Envelope {

std::string Sign(const ServerCall& call, const std::vector<std::string>& texts) {
    std::string all;
    for (const std::string& text : texts) all += text + "-";
    // Each text is followed by "-", also the last: "a" and "b" give "a-b-" and then the secret.
    // Base64 is made of the hex digits, not of the digest's bytes.
    return ToBase64(ToHex(Md5(all + (call.path.starts_with("/legal/") ? LegalSecret() : RestSecret()))));
}

ServerReply AnswerSigned(const ServerCall& call, const Json& members, const std::vector<std::string>& texts) {
    Json answer{{"status", "ok"}, {"responseTimestamp", call.now}};
    // Members may replace the status or time above, but not the header, which is set afterwards.
    answer.update(members);
    answer["header"] = Sign(call, texts);
    return answer;
}

ServerReply Answer(const ServerCall& call, const Json& members, const std::vector<const char*>& signedTexts) {
    std::vector<std::string> texts;
    for (const std::string name : signedTexts) {
        // "code/amount" becomes the pointer "/code/amount". A member that is missing is signed as
        // "", so its "-" stays in place.
        const Json::json_pointer place("/" + name);
        const bool isTime = name == "responseTimestamp";
        texts.push_back(isTime                    ? std::to_string(call.now)
                        : members.contains(place) ? PlainText(members[place])
                                                  : "");
    }
    return AnswerSigned(call, members, texts);
}

ServerReply Refuse(ErrorCode code, const std::string& message, const std::string& payload) {
    return {400, Json{{"status", "error"},
                      {"errorCode", int(code)},
                      {"errorMessage", message},
                      {"additionalPayload", payload}}};
}

} // namespace platform::Envelope
