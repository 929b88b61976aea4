#include "assets/PrefabDB.h"

#include "assets/IAssetBundleService.h"
#include "assets/RenderSnapshot.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "game/VGServices.h"

#include <algorithm>
#include <unordered_map>

namespace game {

using namespace engine;

const std::vector<std::string> PrefabDB::CoreAssetBundleNames = {
    "shader_bundle_updated", "game_data_bundle_updated", "localization_shared_bundle_updated",
    "particle_shared_bundle_updated"};

// Those that make up the thing itself.
static std::vector<SpriteRenderer*> PartsOf(const Object& object) {
    std::vector<SpriteRenderer*> parts = object.GetAllInChildren<SpriteRenderer>(true);
    std::erase_if(parts, [&](const SpriteRenderer* part) {
        bool isSeen =
            part->sprite && part->IsEnabled() && part->Owner()->Name().find("Shadow") == std::string::npos;
        for (const Object* one = part->Owner(); isSeen && one != &object; one = one->Parent())
            isSeen = one->IsActive();
        return !isSeen;
    });
    return parts;
}

// Only the drawings, without what the parts do.
static Object& CopyOf(const std::vector<SpriteRenderer*>& parts) {
    Object* copy = Object::Create("Snapshot");
    Scene::KeepAcrossLoads(copy);
    for (const SpriteRenderer* part : parts) {
        Object* object = Object::Create(part->Owner()->Name(), copy);
        object->SetLocalPosition(part->Owner()->Position());
        object->SetLocalRotation(part->Owner()->Rotation());
        object->SetLocalScale(part->Owner()->Scale());
        auto* drawing = object->Add<SpriteRenderer>();
        drawing->sprite = part->sprite, drawing->color = part->color, drawing->size = part->size;
        drawing->flipX = part->flipX, drawing->flipY = part->flipY;
        drawing->sortingOrder = part->sortingOrder, drawing->material = part->material;
    }
    return *copy;
}

static SpritePtr Photograph(const std::vector<SpriteRenderer*>& parts) {
    constexpr float kPixelsPerUnit = 192; // as sharp as single drawings
    Object* camera = Template::Create("RenderCamera");
    if (!camera) return parts[0]->sprite;
    Scene::KeepAcrossLoads(camera);
    Object& copy = CopyOf(parts);
    const Bounds bounds = BoundsOf(copy);
    const Vec2 size = bounds.Size().XY();
    const int width = std::max(1, int(size.x * kPixelsPerUnit)),
              height = std::max(1, int(size.y * kPixelsPerUnit));
    const Vec2 origin = bounds.min.XY() * -1;
    const TexturePtr picture = camera->Get<RenderSnapshot>()->TakeObjectSnapshot(copy, width, height, true);
    return Sprite::From(picture, kPixelsPerUnit, {origin.x / size.x, origin.y / size.y});
}

// A drawing that is on its way fills itself; a photograph of it would stay empty.
static bool IsOnItsWay(const SpriteRenderer* part) {
    return !part->sprite->name.empty() && !SpriteLibrary::Find(part->sprite->name);
}

SpritePtr PrefabDB::GetSpriteFromPrefab(const std::string& prefabName) {
    static std::unordered_map<std::string, SpritePtr> SpriteCache;
    if (const auto known = SpriteCache.find(prefabName); known != SpriteCache.end()) return known->second;
    if (!Template::Exists(prefabName)) return nullptr;
    // Below something inactive it never wakes up.
    Object* asleep = Object::Create("Asleep");
    asleep->SetActive(false);
    SpritePtr sprite;
    bool isWhole = true;
    if (const Object* object = Template::Create(prefabName, asleep))
        if (const auto parts = PartsOf(*object); !parts.empty()) {
            sprite = parts.size() == 1 ? parts[0]->sprite : Photograph(parts);
            isWhole = parts.size() == 1 || std::ranges::none_of(parts, IsOnItsWay);
        }
    DestroyNow(asleep);
    if (isWhole) SpriteCache[prefabName] = sprite;
    return sprite;
}

void PrefabDB::GetSpriteFromPrefabAsync(const std::string& prefabName,
                                        const std::function<void(const SpritePtr&)>& callback) {
    IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    const auto bundle =
        bundles && !Template::Exists(prefabName) ? bundles->GetBundleForAsset(prefabName) : std::nullopt;
    if (!bundle || bundles->IsAssetBundleLoaded(*bundle)) return callback(GetSpriteFromPrefab(prefabName));
    bundles->LoadAssetBundleAsync(*bundle, [prefabName, callback](const std::optional<std::string>&) {
        callback(GetSpriteFromPrefab(prefabName));
    });
}

} // namespace game
