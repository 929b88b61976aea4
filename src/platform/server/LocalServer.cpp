#include "platform/server/LocalServer.h"

#include <mutex>

namespace platform::LocalServer {
namespace {

std::mutex s_mutex;
std::map<std::string, engine::HttpServer::Handler> s_handlers;

engine::HttpReply Reply(const engine::HttpCall& call) {
    engine::HttpServer::Handler handler;
    {
        const std::lock_guard lock(s_mutex);
        for (const auto& [pathStart, candidate] : s_handlers) // a longer path comes after its beginning
            if (call.path.starts_with(pathStart)) handler = candidate;
    }
    return handler ? handler(call) : engine::HttpReply{404, "{}"};
}

} // namespace

void Answer(const std::string& pathStart, engine::HttpServer::Handler handler) {
    const std::lock_guard lock(s_mutex);
    s_handlers[pathStart] = std::move(handler);
}

std::string Address() {
    static const engine::HttpServer server(Reply);
    return server.Address();
}

} // namespace platform::LocalServer
