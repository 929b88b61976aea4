#pragma once

#include "engine/json/PlainText.h"
#include "platform/server/ServerRequest.h"

namespace platform {

// Some services have one path for many functions, which a request names. Write each beside its registration:
//
//   static const BackendEvent s_isPlayerActive("isPlayerActive", IsPlayerActive);
template <class Reply> class ServerFunction {
public:
    // What was sent is an object.
    using Answer = Reply (*)(ServerCall& call, const engine::Json& sent);

    ServerFunction(const char* name, Answer answer) { All()[name] = answer; }
    static Answer Find(const std::string& name) { // or null
        const auto found = All().find(name);
        return found == All().end() ? nullptr : found->second;
    }

private:
    static std::map<std::string, Answer>& All() {
        static std::map<std::string, Answer> all;
        return all;
    }
};

// --- The game's own backend: /backend/event ---

struct BackendReply {
    engine::Json data = engine::Json::object();
    std::string error; // its type: "ERROR_PLAYER_NOT_FOUND"
};
using BackendEvent = ServerFunction<BackendReply>;

// --- The social backend: /social/rpc/NAME ---

struct SocialReply {
    int status = 0; // mostly 0 or 1 is a success: each function has its own
    engine::Json payload;
};
using SocialFunction = ServerFunction<SocialReply>;
inline constexpr int k_socialNotAllowed = -996;

} // namespace platform
