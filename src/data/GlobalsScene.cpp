/*
 * Changes and measures what is seen in the scene: fireworks, gain texts, sizes, visibility,
 * sorting, materials and shadows. Fireworks turn shares of the screen into world points through
 * the camera. Later bursts and the gain text go through WaitThenDo, so they run after the call has
 * returned and must look at the scene anew. The helpers for whole objects walk over the components
 * of the children and change them in place.
 */
#include "data/Globals.h"

#include "board/PlaceRules.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/marks/Decorations.h"
#include "board/view/CameraManager.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Template.h"
#include "engine/pick/Collider.h"
#include "presentation/FloatingText.h"
#include "presentation/effects/ObjectEffects.h"
#include "sound/AudioManager.h"

using namespace engine;

namespace game {
namespace {

// Shares of the screen, from its lower left.
Vec2 WorldPointOnScreen(float x, float y) {
    // The camera gives its centre while the shares count from the lower left, hence the 0.5: (0.5,
    // 1) lies half a screen height above the centre, in the middle of the top edge.
    const CameraManager* camera = CameraManager::Instance();
    if (!camera) return {};
    return camera->ScreenCenterWorldCoords() + camera->ScreenSizeInWorldCoords() * Vec2{x - 0.5f, y - 0.5f};
}

// The sound depends on the effect: if the template can't be created, it stays silent, too.
void PlayFirework(Vec2 place) {
    if (!Template::CreateAt("FireworksFX", Vec3(place, -5))) return;
    AudioManager::Play(SoundBundleId::SFX_Bundle_DareAppear_Fireworks);
}

// Keeps to the upper half of the screen and off its sides. The point is worked out when the burst
// goes off, so it fits wherever the camera is by then.
void PlayScatteredFirework() {
    const float x = Globals::Random(0.1f, 0.9f), y = Globals::Random(0.5f, 1);
    PlayFirework(WorldPointOnScreen(x, y));
}

} // namespace

void Globals::PlayFireworks(int amount) {
    PlayFireworksAt(amount, Vec3(WorldPointOnScreen(0.5f, 1)));
}
// Only the first burst is at worldPosition, and it comes at once whatever the amount; the others
// are scattered over the screen.
void Globals::PlayFireworksAt(int amount, Vec3 worldPosition) {
    PlayFirework(worldPosition.XY());
    float delay = 0;
    // The delays add up, so the bursts follow each other: draws of 0.3, 0.2 and 0.4 fire after
    // 0.3, 0.5 and 0.9 seconds. A change of scene cancels those still waiting.
    for (int played = 1; played < amount; ++played)
        WaitThenDo(delay += Random(0.2f, 0.4f), PlayScatteredFirework, true);
}

void Globals::Specific_ThrowDragonPowerFloatingText(DrawnObject& owner, int deltaToShow,
                                                    const std::string& textKind) {
    const auto showsGains = [] { return PlaceRules::Here().showsGains; };
    if (deltaToShow <= 0 || !owner.Verify() || !showsGains()) return;
    // Runs seconds later, so it owns copies of the number and text and holds the object by Ref. If
    // the object is gone by then, the text appears at the place noted now. The rules are asked
    // again, since another place may be open by that time.
    const auto show = [=, object = Ref<DrawnObject>(&owner), place = FloatingText::PlaceOver(owner)] {
        if (showsGains())
            FloatingText::CreateGainText(deltaToShow, object ? FloatingText::PlaceOver(*object) : place,
                                         textKind);
    };
    WaitThenDo(owner.IsABeing() ? 4 : 2, show, false);
}

std::vector<DrawnObject*> Globals::GetObjectsUnderWorldPoint(float worldX, float worldY) {
    std::vector<DrawnObject*> found;
    for (const Object* object : Collider::ObjectsAt({worldX, worldY}))
        if (DrawnObject* drawn = object->Get<DrawnObject>()) found.push_back(drawn);
    return found;
}

float Globals::DistanceBetween(const DrawnObject& a, const DrawnObject& b) {
    return Distance(a.Position2D(), b.Position2D());
}

// An inactive object gets a fixed box around the origin instead of its own bounds.
Bounds Globals::GetTotalBounds(const Object& object) {
    return object.IsActiveInScene() ? BoundsOf(object) : Bounds::FromCenter({}, {1, 1, 1});
}

// Scales in proportion to the present size: a renderer 4 wide and 2 high with target 1 gives the
// factor 0.25, so a local scale of 2 becomes 0.5. The z scale is kept.
void Globals::SetLocalScaleToXOnLargestSide(Object& object, float largestSideTargetSize) {
    const Renderer* renderer = object.Get<Renderer>();
    const Vec3 size = renderer ? renderer->WorldBounds().Size() : Vec3();
    // A missing renderer counts as size zero. The scale then becomes 1 and the target is ignored,
    // which avoids dividing by zero.
    if (size.x == 0 || size.y == 0) return object.SetLocalScale(1);
    const float factor = largestSideTargetSize / std::max(size.x, size.y);
    const Vec3 scale = object.LocalScale();
    object.SetLocalScale(InfinityAndNaNCheck({scale.x * factor, scale.y * factor, scale.z}));
}

// Switches the drawing components and leaves the object itself active. Every value but Visible
// hides.
void Globals::SetVisibility(Object& object, VisibilityID visibility) {
    const bool isVisible = visibility == VisibilityID::Visible;
    for (SpriteRenderer* renderer : object.GetAllInChildren<SpriteRenderer>())
        renderer->SetEnabled(isVisible);
    for (ParticleSystem* particles : object.GetAllInChildren<ParticleSystem>())
        particles->SetEnabled(isVisible);
    for (Component_VfxToggler* effect : object.GetAllInChildren<Component_VfxToggler>())
        effect->SetVisible(isVisible);
}

void Globals::SetSortingLayerOnAll(Object& root, const std::string& sortingLayerName,
                                   SortOrderTransferTypeID orders) {
    const std::vector<SpriteRenderer*> renderers = root.GetAllInChildren<SpriteRenderer>(true);
    // Starting at 1 means that orders are only ever raised: -2, 0 and 5 become 1, 3 and 8, while 3
    // and 5 stay.
    int lowest = 1;
    for (const SpriteRenderer* renderer : renderers) lowest = std::min(lowest, renderer->sortingOrder);
    for (SpriteRenderer* renderer : renderers) {
        renderer->sortingLayer = SortingLayer(sortingLayerName);
        if (orders == SortOrderTransferTypeID::RemapTo1AsMinimum) renderer->sortingOrder += 1 - lowest;
        if (orders != SortOrderTransferTypeID::CollapseToZ) continue;
        const Vec3 place = renderer->Owner()->Position();
        // Depth takes over from the order: order 4 moves the owner by 2 towards smaller z, and the
        // order is then cleared so that it doesn't count twice.
        renderer->Owner()->SetPosition({place.x, place.y, place.z - 0.5f * float(renderer->sortingOrder)});
        renderer->sortingOrder = 0;
    }
}

// Returns the former material of the first renderer only, or null if there is none; differing
// materials of the others aren't kept. InstancedMaterial gives each renderer its own copy,
// otherwise all share the one passed in.
MaterialPtr Globals::SetMaterialOnAll(Object& replaceOn, const MaterialPtr& material,
                                      MaterialTypeID materialTypeToSet) {
    MaterialPtr previous;
    for (SpriteRenderer* renderer : replaceOn.GetAllInChildren<SpriteRenderer>(true)) {
        if (!previous) previous = renderer->material;
        renderer->material =
            materialTypeToSet == MaterialTypeID::InstancedMaterial ? material->Copy() : material;
    }
    return previous;
}

void Globals::RemoveAllParticleSystemsFrom(Object& object) {
    // Removes the whole object that owns the particles, with everything else on it.
    for (ParticleSystem* particles : object.GetAllInChildren<ParticleSystem>(true))
        Destroy(particles->Owner());
}

void Globals::RemoveShadows(Object& object) {
    for (ShadowCompanion* shadow : object.GetAllInChildren<ShadowCompanion>(true)) shadow->TurnOffShadow();
}

// Made once, at the first call, and from a copy, so that the named HSV material keeps its value.
// All callers share the result; whoever wants to change it needs a copy.
const MaterialPtr& Globals::HSV_BLACK_Material() {
    static const MaterialPtr black = [] {
        MaterialPtr material = Material::Named("HSV")->Copy();
        material->value = 0;
        return material;
    }();
    return black;
}

} // namespace game
