#include "assembly/PlayerData.h"
#include "assembly/StartUp.h"
#include "engine/app/App.h"
#include "engine/base/Errors.h"
#include "engine/base/NumberText.h"
#include "engine/store/Files.h"
#include "framework/infra/ApplicationInfo.h"
#include "platform/reminders/Reminders.h"
#include "platform/server/LocalServer.h"

#include <csignal>
#include <cstdio>

// halcyra --server PORT [--network]: no game, but the server for those of several players.
static void ServeOthers(const std::vector<std::string>& options) {
    const auto port = options.size() > 1 ? engine::ParseNumber<int>(options[1]) : std::nullopt;
    const bool isOpenToNetwork = options.size() > 2 && options[2] == "--network";
    if (!port || *port < 0 || *port > 65535 || options.size() > (isOpenToNetwork ? 3 : 2))
        throw engine::ArgumentError("--server wants a port, and may be followed by --network");
    platform::LocalServer::Serve(*port, isOpenToNetwork);
}

// Who closes the terminal ends the game as SIGTERM does, unless it was started to outlive it.
static void EndWithTerminal() {
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

static constexpr const char* k_usage = R"(The game. From the sources, ./play builds and starts it.

halcyra                       in a window, where you left it
  --open PLACE                goes to that level: Level_Home is the camp
  --size WIDTHxHEIGHT         of the window or picture, in pixels
  --picture FILE.png          opens no window, but saves what the player would see
  --frames N                  after so many frames, 60 a second
  --develop                   with the developers' menu: Ctrl+D

halcyra --server PORT         no game, but the server for those of several players
  --network                   also for those of other machines

Your progress lies in ~/.local/share/halcyra, or where $HALCYRA_DATA says.
)";

int main(int count, char** arguments) {
    engine::App::Options options;
    options.title = "Halcyra";
    try {
        if (count > 1 && std::string(arguments[1]) == "--help") return std::fputs(k_usage, stdout) < 0;
        if (count > 1 && std::string(arguments[1]) == "--server")
            ServeOthers({arguments + 1, arguments + count});
        if (count > 1 && std::string(arguments[1]) == "--remind")
            return platform::Reminders::WaitAndShow(), 0;
        options.Read(count, arguments);
        const bool isFirst = !options.picture.empty() || engine::Files::ClaimDataFolder();
        if (!isFirst && engine::App::ShowRunning()) return 0;
        game::ApplicationInfo::SetDevelopment(options.isDevelopment);
        EndWithTerminal();
        engine::App::Run(options, [&] { game::StartUp(options.place); });
        game::PlayerData::FinishDeletion();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "halcyra: %s\n", error.what());
        return 1;
    }
}
