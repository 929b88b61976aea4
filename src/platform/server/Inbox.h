#pragma once

#include "platform/server/ServerRequest.h"

// What waits for a player until he has seen it.
namespace platform::Inbox {

enum Code { Gift = 10, Request = -2, Accepted = -3, EventOver = 1002, DenChestOver = 1004 };

// False when there is no room for another gift or request. Other news take the place of the oldest.
bool Add(ServerCall& call, std::int64_t player, Code code, const engine::Json& content,
         std::int64_t sender = 0);
void TakeBackRequest(ServerCall& call, std::int64_t from, std::int64_t to);

} // namespace platform::Inbox
