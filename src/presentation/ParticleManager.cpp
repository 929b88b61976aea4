/*
 * Keeps the running effects in one map, so that whoever started one can take it away later by the
 * same key and template name. Adding fills an entry, removal destroys the object and drops the
 * entry; a second add or a needless removal ends in an error message and not in a second effect.
 */
#include "presentation/ParticleManager.h"

#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "ui/GuiManager.h"

#include <unordered_map>

namespace game {

static std::unordered_map<std::string, engine::Ref<engine::Object>> s_looped; // by key and template

engine::Object* ParticleManager::AddLoopedParticlesAt(const std::string& prefab, engine::Vec3 point,
                                                      const std::string& key) {
    // An unknown key gets an empty entry here, which is filled below. A taken one keeps its
    // effect, and the caller gets that one back.
    engine::Ref<engine::Object>& particles = s_looped[key + prefab];
    if (particles)
        GuiManager::ErrorMessage("Trying to add duplicate particle system " + prefab + " with key " + key);
    else
        particles = engine::Template::CreateAt(prefab, point);
    return particles;
}

engine::Object* ParticleManager::AddLoopedParticlesTo(const std::string& prefab, engine::Object* target,
                                                      const std::string& key) {
    engine::Object* particles = AddLoopedParticlesAt(prefab, target->Position(), key);
    // Created at the target's position first, then made its child.
    if (particles) particles->SetParent(target);
    return particles;
}

void ParticleManager::RemoveLoopedParticlesFrom(const std::string& prefab, const std::string& key,
                                                bool showErrorsIfParticlesNotThere) {
    const auto found = s_looped.find(key + prefab);
    if (found != s_looped.end()) {
        engine::Destroy(found->second);
        // Without this the map would keep an entry for each effect that ever ran.
        s_looped.erase(found);
    } else if (showErrorsIfParticlesNotThere) {
        GuiManager::ErrorMessage("Trying to remove particles " + prefab + " that aren't there, with key " +
                                 key);
    }
}

} // namespace game
