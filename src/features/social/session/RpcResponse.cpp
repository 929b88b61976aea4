/*
 * Turns the text of a reply into an untyped RpcResponse<> and its number into an enum value. The
 * Deserialize templates build on both, and name the type they were after when they report a
 * failure through the two functions at the end.
 */
#include "features/social/session/RpcResponse.h"

#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"

namespace game {

RpcResponseCode RpcResponse<>::ResponseCode() const {
    // The cast accepts any int, so the check must follow it: 400 gives DenFull, 7 is logged and
    // gives Undefined.
    const auto code = RpcResponseCode(status_code);
    if (engine::EnumIsDefined(code)) return code;
    engine::Log::Error(engine::FormatText("[Nakama] Undefined response code: {0}", status_code));
    return RpcResponseCode::Undefined;
}

RpcResponse<> RpcResponse<>::Read(const std::string& text) {
    const engine::Json json = engine::ParseJson(text, "the reply");
    // A stranger on the way says "{}", too.
    if (json.empty()) throw engine::JsonError("the reply says nothing");
    return engine::FromJson<RpcResponse<>>(json);
}

void ReportUnreadableReply(const std::string& typeName, const std::exception& error) {
    engine::Log::Error(engine::FormatText("[Nakama] [Dens] Failed to deserialize json with type {0}: {1}",
                                          typeName, std::string(error.what())));
}
void ReportUnreadablePayload(const std::string& typeName, const std::exception& error) {
    // Here the reply itself could be read, and only its payload didn't fit the type.
    ErrorReporting::RecordException("InvalidRpcPayload",
                                    engine::FormatText("Failed to deserialize response with type {0}: {1}",
                                                       typeName, std::string(error.what())));
}

} // namespace game
