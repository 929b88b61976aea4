#pragma once

#include "engine/json/Json.h"
#include "platform/server/ServerDatabase.h"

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
// told.
engine::Json NoteAttributes(ServerDatabase& data, std::int64_t player, const engine::Json& told);

} // namespace Accounts
} // namespace platform
