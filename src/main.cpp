#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/object/Scene.h"

#include <cstdio>

int main(int count, char** arguments) {
    engine::App::Options options;
    options.title = "Halcyra";
    try {
        options.Read(count, arguments);
        engine::App::Run(options, [] { engine::Scene::Load("Demo"); });
    } catch (const std::exception& error) {
        std::fprintf(stderr, "halcyra: %s\n", error.what());
        return 1;
    }
}
