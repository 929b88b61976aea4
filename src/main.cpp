#include "engine/app/App.h"
#include "assembly/StartUp.h"

#include <cstdio>

int main(int count, char** arguments) {
    engine::App::Options options;
    options.title = "Halcyra";
    try {
        options.Read(count, arguments);
        engine::App::Run(options, [&] { game::StartUp(options.place); });
    } catch (const std::exception& error) {
        std::fprintf(stderr, "halcyra: %s\n", error.what());
        return 1;
    }
}
