#pragma once

#include "engine/json/Json.h"
#include "platform/server/ServerRequest.h"

namespace platform {

// The players that the local server knows. One account stands behind all the names by which a player goes,
// and only a session says whose it is.
namespace Accounts {

struct Asker {
    std::int64_t player = 0, device = 0; // 0: nobody known
};
Asker BySession(ServerDatabase& data, const std::string& session);

// Notes a name ("user", "kvd", "backend"), so that a person can be found by it. It leads to the first who had
// it.
void NoteId(ServerDatabase& data, std::int64_t player, const std::string& kind, const std::string& value);
// The player's id of that kind, made now if there is none.
std::string IdOf(ServerDatabase& data, std::int64_t player, const std::string& kind);
std::string SocialIdOf(ServerDatabase& data, std::int64_t player); // the only one that others see

// What is known about a player, for choosing what he gets: each request tells a part. Gives all that was ever
// told. Refuses the request that would make it too much.
engine::Json NoteAttributes(ServerDatabase& data, std::int64_t player, const engine::Json& told);

// Deletes a player with all that refers to him, after whoever has ties to him (below).
void Delete(ServerCall& call, std::int64_t player);

// Each request does both: players.seen is at most a minute old, and who played without an account, and then
// stayed away for 90 days, makes room.
void NoteSeen(const ServerCall& call);
void ForgetOldPlayers(ServerCall& call);

} // namespace Accounts

// What a module has to do with players who go. Write it beside its tables:
//
//   static const PlayerTies s_denTies({.letGo = HandOnLead, .misses = IsInDen});
struct PlayerTies {
    struct Functions {
        using LetGo = void (*)(ServerCall& call, std::int64_t player);
        using Misses = bool (*)(ServerCall& call, std::int64_t player);
        LetGo letGo = nullptr;   // before a player is deleted
        Misses misses = nullptr; // so he isn't deleted only because he stayed away
    };
    explicit PlayerTies(Functions functions);
};

} // namespace platform
