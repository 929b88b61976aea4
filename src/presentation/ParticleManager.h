#pragma once

#include "engine/base/Math.h"

#include <string>

namespace engine {
class Object;
}

namespace game {

// Effects that go on until they are taken away, each under a key of its own.
class ParticleManager {
public:
    static engine::Object* AddLoopedParticlesAt(const std::string& prefab, engine::Vec3 point,
                                                const std::string& key);
    static engine::Object* AddLoopedParticlesTo(const std::string& prefab, engine::Object* target,
                                                const std::string& key);
    static void RemoveLoopedParticlesFrom(const std::string& prefab, const std::string& key,
                                          bool showErrorsIfParticlesNotThere);
};

} // namespace game
