#pragma once

#include "engine/net/WebRequest.h"

// The game's side of the server's door: proves with each request whose game asks. A request that a cut line
// swallowed is sent again, with the same number, so that the server does nothing twice.
namespace platform::ServerSession {

void Send(engine::WebRequest request, engine::WebSend send, engine::WebAnswer onAnswer);
// The player's account is gone. The next request would make him a new one, so none is sent any more.
void Close();

} // namespace platform::ServerSession
