#pragma once

#include "platform/server/ServerRequest.h"

// How players stand to each other.
namespace platform::Friends {

enum State { AreFriends, HasAsked, WasAsked, Blocks, None };
State StateOf(const ServerCall& call, std::int64_t player, std::int64_t other); // as `player` sees it

} // namespace platform::Friends
