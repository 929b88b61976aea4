#pragma once

#include "engine/json/Json.h"
#include "engine/net/HttpServer.h"
#include "platform/server/ServerDatabase.h"

#include <map>

namespace platform {

// A request, as whoever answers it sees it.
struct ServerCall {
    const engine::HttpCall& http;
    std::string path;                         // without the query
    std::map<std::string, std::string> query; // decoded
    engine::Json body;                        // null when there is none
    // Who asks, as their session proves; 0 where everybody may ask. Ids in the body prove nothing.
    std::int64_t player = 0, device = 0;
    std::int64_t now = 0; // Unix seconds of the server's clock
    ServerDatabase& data;

    // A member of the body; the fallback when it is missing or of another kind.
    std::string Text(const char* name, const std::string& fallback = {}) const;
    std::int64_t Number(const char* name, std::int64_t fallback = 0) const;
    // What comes as "Authorization: Bearer TOKEN"; "" without.
    std::string BearerToken() const;
    // Its player may do as he likes with it; limits by address are for others.
    bool IsFromThisMachine() const { return http.caller == "127.0.0.1"; }
    // Whether something may be stored that wasn't there.
    bool HasRoom() const { return IsFromThisMachine() || data.HasRoom(); }
    // Whether something that has so many bytes may take the place of what is there. Where room is short, what
    // a game needs can always be replaced, but nobody may use up the rest.
    bool HasRoomToReplace(double before, double bytes) const;
};

// Thrown by whoever answers: nothing of the request is stored, and its answer has that status.
struct ServerRefusal {
    int status;
};

// A body, or a text in it, that holds more is refused: nothing that the game sends comes near.
inline constexpr std::size_t k_mostServedValues = 50'000;

struct ServerReply : engine::HttpReply {
    ServerReply(const engine::Json& json) : ServerReply(200, json) {}
    ServerReply(int httpStatus, const engine::Json& json) {
        status = httpStatus, body = engine::JsonText(json);
    }
    ServerReply(engine::HttpReply reply) : engine::HttpReply(std::move(reply)) {}
};

// One request that the local server answers. Write it beside its function:
//
//   static const ServerRequest s_redeem("POST", "/crm/v1/redeem/code", RedeemCode, {.perHour = 10});
//
// The function runs on a thread of the server, one at a time, inside a transaction: what it changes is stored
// before its answer goes out, and when it throws, nothing is and the answer is 503.
class ServerRequest {
public:
    struct Rules {
        bool isPublic = false;            // answered to everybody, also without a session
        std::size_t mostBytes = 64 << 10; // of the body
        int perHour = 0;                  // of one device; 0: only the general limit
        bool isUnlimited = false;         // comes in numbers, and takes no other request's place
        // What it did is remembered, so that a call that is repeated after a cut isn't done twice.
        bool changes = false;
        // Its function runs beside others, outside of a transaction: for slow work. It may use `data`, and
        // change them in a step of its own.
        bool hasOwnSteps = false;
        void (*prepare)(ServerCall& call) = nullptr; // what takes long and needs no data: nobody waits for it
    };
    using Answer = ServerReply (*)(ServerCall& call);

    // A path that ends in "/" stands for all that begin so; of several the longest counts.
    ServerRequest(const char* method, const char* path, Answer answer);
    ServerRequest(const char* method, const char* path, Answer answer, Rules rules);
    static const ServerRequest* Find(const std::string& method, const std::string& path); // or null

    const std::string method, path;
    const Answer answer;
    const Rules rules;
};

} // namespace platform
