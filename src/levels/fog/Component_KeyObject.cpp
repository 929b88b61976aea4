#include "levels/fog/Component_KeyObject.h"

#include "board/objects/DrawnObject.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/pick/Collider.h"
#include "levels/fog/Component_KeyIndicator.h"

namespace game {

using engine::SpriteRenderer;

REGISTER_COMPONENT(Component_KeyObject)

void Component_KeyObject::SetUpOnCreate() {
    LookLikeASilhouette();
    AddIndicator();
    GrowUntilKnown();
    for (engine::Collider* collider : Owner()->GetAllInChildren<engine::Collider>(true)) Destroy(collider);
}

void Component_KeyObject::LookLikeASilhouette() {
    for (SpriteRenderer* part : Owner()->GetAllInChildren<SpriteRenderer>(true)) {
        part->color = {0, 0, 0, 0.5f};
        --part->sortingOrder; // the key lies on it
    }
}

// The shape of a small thing says nothing.
void Component_KeyObject::GrowUntilKnown() {
    constexpr float k_leastSize = 1.2f;
    const DrawnObject& silhouette = *Get<DrawnObject>();
    const engine::Vec3 size = silhouette.DrawnBounds().Size();
    const float largest = std::max(size.x, size.y);
    if (largest > 0 && largest < k_leastSize) silhouette.Root()->SetLocalScale(k_leastSize / largest);
}

void Component_KeyObject::AddIndicator() {
    constexpr float k_gap = 0.4f;
    const DrawnObject& silhouette = *Get<DrawnObject>();
    DrawnObject* indicator = DrawnObject::Create("Key_Cloud_Dungeon", ItemSource::Untracked);
    if (!indicator) return;
    indicator->SetRootPosition(silhouette.X(), silhouette.DrawnBounds().max.y + k_gap);
    keyIndicator = indicator->Get<Component_KeyIndicator>();
    keyIndicator->silhouette = Get<DrawnObject>();
}

void Component_KeyObject::OnDestroyed() {
    if (keyIndicator) keyIndicator->Get<DrawnObject>()->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
}

void Component_KeyObject::MakeDead() {
    if (keyIndicator) keyIndicator->MakeDead();
}
void Component_KeyObject::MakeAlive() {
    if (keyIndicator) keyIndicator->MakeAlive();
}
void Component_KeyObject::ValidUnlockPending() {
    if (keyIndicator) keyIndicator->ValidUnlockPending();
}
void Component_KeyObject::ValidUnlockPending_Ended() {
    if (keyIndicator) keyIndicator->ValidUnlockPending_Ended();
}

} // namespace game
