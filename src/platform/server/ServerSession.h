#pragma once

#include "engine/net/WebRequest.h"

// The game's side of the server's door: proves with each request whose game asks. A request that a cut line
// swallowed is sent again, with the same number, so that the server does nothing twice.
namespace platform::ServerSession {

void Send(engine::WebRequest request, engine::WebSend send, engine::WebAnswer onAnswer);

} // namespace platform::ServerSession
