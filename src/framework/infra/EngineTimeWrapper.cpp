/*
 * Reads the engine's clocks and remembers when a scene was last loaded.
 */
#include "framework/infra/EngineTimeWrapper.h"

#include "engine/base/Time.h"
#include "engine/object/Scene.h"

namespace game {
namespace {

double s_sceneLoadedAt = 0;
// The flag exists so that its initialiser subscribes once, during static initialisation.
const bool s_isListening = [] {
    engine::Scene::Loaded() += [](const std::string&) { s_sceneLoadedAt = engine::Time::Now(); };
    return true;
}();

} // namespace

float EngineTimeWrapper::GetRealtimeSinceStartup() const {
    return float(engine::Time::RealNow());
}
float EngineTimeWrapper::GetTimeSinceLevelLoad() const {
    // Subtracted as doubles, then narrowed, which keeps small differences exact late in a long
    // run.
    return float(engine::Time::Now() - s_sceneLoadedAt);
}

} // namespace game
