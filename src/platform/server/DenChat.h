#pragma once

#include "platform/server/ServerRequest.h"

// What is said and happens in a den. Whoever listens hears it; the newest messages are kept.
namespace platform::DenChat {

enum Code { Words = 0, Joined = -3, Left = -5, Scored = 1001, CameOntoBoard = 1003, ScoredForChest = 1005 };

// About this player, as he is now.
void Write(ServerCall& call, const std::string& den, Code code, std::int64_t player);
// With a content of its own. All but its sender hear it, and it isn't kept.
void Tell(ServerCall& call, const std::string& den, Code code, std::int64_t sender,
          const engine::Json& content);

} // namespace platform::DenChat
