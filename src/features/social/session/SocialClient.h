#pragma once

#include "engine/net/WebRequest.h"
#include "engine/object/Promise.h"
#include "features/social/session/SocialRecords.h"

#include <cstdint>
#include <optional>
#include <string>

namespace game {

// The social backend refused a call.
struct SocialApiError : engine::Error {
    enum Code { NotFound = 5, AlreadyExists = 6, PermissionDenied = 7, Unauthenticated = 16 };
    SocialApiError(int statusCode, int grpcStatusCode, const std::string& message)
        : Error("SocialApiError", message), StatusCode(statusCode), GrpcStatusCode(grpcStatusCode) {}
    int StatusCode;     // of HTTP
    int GrpcStatusCode; // a Code, or another
};

// It can't be reached, or didn't answer in time.
struct SocialUnreachable : engine::Error {
    explicit SocialUnreachable(const std::string& message) : Error("SocialUnreachable", message) {}
};

struct SocialSession {
    std::string AuthToken, UserId;
    std::int64_t ExpireTime = 0; // Unix seconds
    bool IsExpired() const;
    // What a stored token says; nothing when it is none. No network.
    static std::optional<SocialSession> Restore(const std::string& authToken);
};

struct SocialAccount {
    SocialUser user;
    std::string facebook_id; // "" when none is linked
    FIELDS(SocialAccount, user, facebook_id)
};

// Speaks with the social backend. Calls are rejected with SocialApiError, or with another error when no
// answer came.
namespace SocialClient {

std::string Host();
// Makes the account if need be.
engine::Promise<SocialSession> AuthenticateDevice(const std::string& deviceId);
engine::Promise<SocialAccount> GetAccount(const SocialSession& session);
// One of the backend's own calls. Gives the text of its answer.
engine::Promise<std::string> Call(const SocialSession& session, const std::string& name,
                                  const engine::Json& body);
// The text that the server's function of that name answers.
engine::Promise<std::string> Rpc(const SocialSession& session, const std::string& id,
                                 const std::string& payload);

// Hears what happens in a channel, a line of JSON each, until the line ends; with an error when it was lost
// or refused.
engine::WebCall Listen(const SocialSession& session, const std::string& channel, std::int64_t after,
                       std::function<void(const std::string& line)> onLine,
                       std::function<void(std::exception_ptr error)> onEnd);

} // namespace SocialClient
} // namespace game
