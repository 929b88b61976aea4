#pragma once

#include "engine/net/HttpServer.h"

#include <string>

// Plays, on this machine, the services that the game reaches over HTTP, for deployments that name no address
// of a real one. Starts when first asked for its address.
namespace platform::LocalServer {

// Whose path begins so is answered by this handler; of several the longest counts. Handlers run on other
// threads.
void Answer(const std::string& pathStart, engine::HttpServer::Handler handler);
std::string Address(); // without a slash at its end

} // namespace platform::LocalServer
