/*
 * Turns a template name into a sprite and remembers the result. A template with one visible sprite
 * renderer gives that renderer's own sprite; one with several is copied as bare drawings and
 * photographed by a RenderSnapshot. If some drawings haven't arrived yet, a routine waits for them
 * and overwrites the contents of the remembered sprite. The asynchronous entry first loads the
 * bundle where one is needed, then takes the same path.
 */
#include "assets/PrefabDB.h"

#include "assets/AssetBundleLogger.h"
#include "assets/IAssetBundleService.h"
#include "assets/RenderSnapshot.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Routine.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "framework/services/VGServices.h"

#include <algorithm>
#include <set>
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
        // Activity is checked by hand because the template hangs under an inactive parent. The
        // walk stops below the root, so only switches inside the template hide a part.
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
        // The nesting is dropped: each drawing hangs directly under the copy, so it takes its
        // part's overall placement and not the one relative to its old parent.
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
    constexpr float k_pixelsPerUnit = 192; // as sharp as single drawings
    Object* camera = Template::Create("RenderCamera");
    // WithParts passes no empty list, so there is a first part to fall back on.
    if (!camera) return parts[0]->sprite;
    Scene::KeepAcrossLoads(camera);
    Object& copy = CopyOf(parts);
    // Measured before the snapshot moves the copy away, because the origin below is taken from
    // these bounds.
    const Bounds bounds = BoundsOf(copy);
    const Vec2 size = bounds.Size().XY();
    // A width of 2.5 units gives 480 pixels. Even something flat gets one pixel, as a texture
    // needs a size.
    const int width = std::max(1, int(size.x * k_pixelsPerUnit)),
              height = std::max(1, int(size.y * k_pixelsPerUnit));
    const Vec2 origin = bounds.min.XY() * -1;
    // Neither the camera nor the copy is destroyed here: RenderSnapshot ends both once the picture
    // is drawn.
    const TexturePtr picture = camera->Get<RenderSnapshot>()->TakeObjectSnapshot(copy, width, height, true);
    // The template's origin is passed as a fraction of the picture. If it reaches from x = -1 to
    // 3, that is 1 / 4 = 0.25.
    return Sprite::From(picture, k_pixelsPerUnit, {origin.x / size.x, origin.y / size.y});
}

// The parts of a template, in an object that never wakes up.
template <class Use> static void WithParts(const std::string& prefabName, Use use) {
    Object* asleep = Object::Create("Asleep");
    // Has to come before the template is made under it, or its components would start to run.
    asleep->SetActive(false);
    if (const Object* object = Template::Create(prefabName, asleep))
        if (const auto parts = PartsOf(*object); !parts.empty()) use(parts);
    // The parts die here, so whatever `use` wants to keep it must copy or hold by shared pointer.
    DestroyNow(asleep);
}

static bool IsOnItsWay(const std::string& drawing) {
    // An empty name counts as arrived; otherwise PhotographLater would wait for it forever.
    return !drawing.empty() && !SpriteLibrary::Find(drawing);
}

// A single drawing that is on its way fills itself. A photograph is taken again: all who hold it show it
// then.
static Routine PhotographLater(std::string prefabName, std::vector<std::string> drawings,
                               std::shared_ptr<Sprite> picture) {
    while (std::ranges::any_of(drawings, IsOnItsWay)) co_await RealSeconds{0.25f};
    // Assigns to the sprite and not to the pointer, which is how the cache and everyone who holds
    // it get the new picture. The template is made afresh, since the earlier parts are gone.
    WithParts(prefabName, [&](const auto& parts) { *picture = *Photograph(parts); });
}

SpritePtr PrefabDB::GetSpriteFromPrefab(const std::string& prefabName) {
    static std::unordered_map<std::string, SpritePtr> SpriteCache;
    if (const auto known = SpriteCache.find(prefabName); known != SpriteCache.end()) return known->second;
    // A missing template isn't remembered, so a later call finds it once its bundle has been
    // loaded.
    if (!Template::Exists(prefabName)) return nullptr;
    // References into an unordered_map survive rehashing, so this one stays good while the
    // template is being made. Without visible parts it stays null.
    SpritePtr& sprite = SpriteCache[prefabName];
    WithParts(prefabName, [&](const auto& parts) {
        if (parts.size() == 1) {
            sprite = parts[0]->sprite;
            return;
        }
        // A sprite of our own, because Photograph may return the first part's sprite, and
        // PhotographLater must not overwrite one that others use.
        const auto picture = std::make_shared<Sprite>(*Photograph(parts));
        sprite = picture;
        std::vector<std::string> drawings;
        for (const SpriteRenderer* part : parts) drawings.push_back(part->sprite->name);
        if (std::ranges::any_of(drawings, IsOnItsWay))
            Routines::StartPersistent(PhotographLater(prefabName, drawings, picture));
    });
    return sprite;
}

// The template that stands in for a dragon; "" for all else.
static std::string SilhouetteOf(const std::string& prefabName) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(prefabName);
    return kind && kind->Type == MatchObjectDefinitionTypeID::Monster ? kind->TemplateName() : "";
}

// Once for each thing: whoever shows it asks again.
static void ReportIfMissing(const std::string& asset, const std::optional<std::string>& bundle) {
    static std::set<std::string> s_reported;
    // The insertion comes last, so only names that are really missing are noted, and one that goes
    // missing later is still reported.
    if (asset.empty() || Template::Exists(asset) || !s_reported.insert(asset).second) return;
    AssetBundleLoggerWrapper::Instance().LogException(
        "GetAssetException",
        bundle ? "Asset bundle appears to have loaded correctly but it failed to load asset"
               : "Asset not found in the assetmap",
        {{"asset_name", asset}, {"asset_bundle", bundle.value_or("")}});
}

void PrefabDB::GetSpriteFromPrefabAsync(const std::string& prefabName,
                                        const std::function<void(const SpritePtr&)>& callback) {
    IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    const std::string silhouette = SilhouetteOf(prefabName);
    // A thing with a silhouette is looked up even if its template exists; for others an existing
    // template settles it without a bundle.
    const auto bundle = bundles && (!silhouette.empty() || !Template::Exists(prefabName))
                            ? bundles->GetBundleForAsset(prefabName)
                            : std::nullopt;
    // Without a service there is no bundle either, so the first test also guards the call on
    // `bundles`.
    if (!bundle || bundles->IsAssetBundleLoaded(*bundle)) {
        ReportIfMissing(prefabName, bundle);
        return callback(GetSpriteFromPrefab(prefabName));
    }
    if (!silhouette.empty()) callback(GetSpriteFromPrefab(silhouette));
    bundles->LoadAssetBundleAsync(*bundle, [prefabName, callback, bundle, keeps = !silhouette.empty()](
                                               const std::optional<std::string>& error) {
        if (!error) ReportIfMissing(prefabName, bundle);
        // After a failure, a caller who already has the silhouette keeps it. One who has nothing
        // yet is still called, with null if there is no template.
        if (!error || !keeps) callback(GetSpriteFromPrefab(prefabName));
    });
}

} // namespace game
