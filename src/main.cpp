#include "assembly/StartUp.h"
#include "engine/app/App.h"
#include "engine/base/Errors.h"
#include "engine/base/NumberText.h"
#include "platform/server/LocalServer.h"

#include <cstdio>

// halcyra --server PORT [--network]: no game, but the server for those of several players.
static void ServeOthers(const std::vector<std::string>& options) {
    const auto port = options.size() > 1 ? engine::ParseNumber<int>(options[1]) : std::nullopt;
    const bool isOpenToNetwork = options.size() > 2 && options[2] == "--network";
    if (!port || *port < 0 || *port > 65535 || options.size() > (isOpenToNetwork ? 3 : 2))
        throw engine::ArgumentError("--server wants a port, and may be followed by --network");
    platform::LocalServer::Serve(*port, isOpenToNetwork);
}

int main(int count, char** arguments) {
    engine::App::Options options;
    options.title = "Halcyra";
    try {
        if (count > 1 && std::string(arguments[1]) == "--server") ServeOthers({arguments + 1, arguments + count});
        options.Read(count, arguments);
        engine::App::Run(options, [&] { game::StartUp(options.place); });
    } catch (const std::exception& error) {
        std::fprintf(stderr, "halcyra: %s\n", error.what());
        return 1;
    }
}
