#include "assets/PrefabDB.h"

#include "engine/base/Pending.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"

namespace game {

using namespace engine;

const std::vector<std::string> PrefabDB::CoreAssetBundleNames = {
    "shader_bundle_updated", "game_data_bundle_updated", "localization_shared_bundle_updated",
    "particle_shared_bundle_updated"};

SpritePtr PrefabDB::GetSpriteFromPrefab(const std::string& prefabName) {
    PENDING("pictures of templates made of several parts show only the largest");
    if (!Template::Exists(prefabName)) return nullptr;
    // Below something inactive it never wakes up.
    Object* asleep = Object::Create("Asleep");
    asleep->SetActive(false);
    SpritePtr largest;
    if (const Object* object = Template::Create(prefabName, asleep))
        for (const SpriteRenderer* part : object->GetAllInChildren<SpriteRenderer>(true))
            if (part->sprite && (!largest || part->sprite->Size().Length() > largest->Size().Length()))
                largest = part->sprite;
    DestroyNow(asleep);
    return largest;
}

void PrefabDB::GetSpriteFromPrefabAsync(const std::string& prefabName,
                                        const std::function<void(const SpritePtr&)>& callback) {
    callback(GetSpriteFromPrefab(prefabName));
}

} // namespace game
