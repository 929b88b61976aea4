#pragma once

#include "engine/base/TypeName.h"
#include "engine/json/JsonMapping.h"
#include "framework/logging/ErrorReporting.h"

namespace game {

// What came of a call to the social backend. The server sends these numbers; a few are also this device's
// own.
ENUM(RpcResponseCode, int, Undefined = 0, Success = 1, NetworkNotReachable = -2, TournamentNotFound = -5,
     DenFull = 400, DenNameNotUnique = 500, InternalError = -666, PermissionDenied = -996,
     InvalidResponse = -997, InvalidSession = -998, NotAuthenticated = -999, UnknownError = -1000,
     InvalidPayload = -1001, MissingParameter = -1002, InvalidParameter = -1003, UserNotFound = -1010,
     DenNotFound = -1020, TagNotFound = -1030, LeaderboardNotFound = -1040, RegistrationNotAllowed = -1050)

// RpcResponse<> is a reply as it came, RpcResponse<Camp> one whose payload was read.
template <class T = void> struct RpcResponse;

template <> struct RpcResponse<void> {
    int status_code = 0;
    engine::Json payload; // null: it gave no data
    FIELDS(RpcResponse, status_code, payload)

    RpcResponseCode ResponseCode() const;             // Undefined, and logged, for a number that isn't known
    static RpcResponse Read(const std::string& text); // throws JsonError
};

template <class T> struct RpcResponse {
    RpcResponseCode ResponseCode = RpcResponseCode::Undefined;
    T Data{};

    static RpcResponse EmptyResponse(RpcResponseCode code) { return {code, {}}; }
    // Never throws. An empty text is a success; one that is no reply at all is logged.
    static RpcResponse Deserialize(const std::string& text);
    static RpcResponse Deserialize(const RpcResponse<>& reply);
};

void ReportUnreadableReply(const std::string& typeName, const std::exception& error);
void ReportUnreadablePayload(const std::string& typeName, const std::exception& error);

template <class T> RpcResponse<T> RpcResponse<T>::Deserialize(const std::string& text) {
    if (text.empty()) return EmptyResponse(RpcResponseCode::Success);
    RpcResponse<> reply;
    try {
        reply = RpcResponse<>::Read(text);
    } catch (const engine::JsonError& error) {
        ReportUnreadableReply(engine::TypeName<T>(), error);
        return EmptyResponse(RpcResponseCode::InvalidResponse);
    }
    return Deserialize(reply);
}

template <class T> RpcResponse<T> RpcResponse<T>::Deserialize(const RpcResponse<>& reply) {
    const RpcResponseCode code = reply.ResponseCode();
    if (reply.payload.is_null()) return EmptyResponse(code);
    try {
        return {code, engine::FromJson<T>(reply.payload)};
    } catch (const engine::JsonError& error) {
        ReportUnreadablePayload(engine::TypeName<T>(), error);
        return EmptyResponse(RpcResponseCode::InvalidResponse);
    }
}

} // namespace game
