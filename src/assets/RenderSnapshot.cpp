/*
 * Moves an object to a remote spot, frames it with a camera and returns the render target before
 * anything is drawn in it. After the camera has rendered, the next Tick destroys the owner, and
 * OnDestroyed takes the photographed object along. An instance therefore serves one snapshot.
 */
#include "assets/RenderSnapshot.h"

#include "engine/draw/Renderer.h"
#include "engine/object/Layers.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

#include <algorithm>

namespace game {

using namespace engine;

REGISTER_COMPONENT(RenderSnapshot)

// Each has a place of its own, far from every board.
static Vec3 NextStudio() {
    static int s_studio = 0;
    constexpr float k_far = 20'000, k_apart = 100;
    // All snapshots share one layer, so only distance keeps them out of each other's pictures. x
    // runs from 20,100 to 29,900, then starts again at 20,000.
    s_studio = (s_studio + 1) % 100;
    return {k_far + k_apart * float(s_studio), 0, 0};
}

static void PutOnLayer(Object& object, int layer) {
    object.SetLayer(layer);
    for (const auto& child : object.Children()) PutOnLayer(*child, layer);
}

// What lay behind stays behind, however far apart it was.
static void FlattenDepth(const Object& object) {
    std::vector<Renderer*> parts = object.GetAllInChildren<Renderer>();
    // Stable, so parts of equal depth keep their order. Depths of -40, 0 and 300 become 0, 0.1 and
    // 0.2.
    std::ranges::stable_sort(parts, {}, [](const Renderer* part) { return part->Owner()->Position().z; });
    float depth = 0;
    for (const Renderer* part : parts) {
        const Vec3 place = part->Owner()->Position();
        part->Owner()->SetPosition({place.x, place.y, depth});
        depth += 0.1f;
    }
}

void RenderSnapshot::SetUpOnCreate() {
    if (!SnapshotCamera) SnapshotCamera = Get<Camera>();
}

RenderTargetPtr RenderSnapshot::TakeObjectSnapshot(Object& object, int overrideRenderWidth,
                                                   int overrideRenderHeight, bool bestFit) {
    // Checked first, so a failure leaves the caller's object where it was.
    if (!SnapshotCamera) throw InvalidOperation("Object Image Camera must be set");
    constexpr int k_snapshotLayer = 14;
    m_object = &object;
    PutOnLayer(object, k_snapshotLayer);
    object.SetPosition(NextStudio());
    FlattenDepth(object);

    const int width = overrideRenderWidth > 0 ? overrideRenderWidth : SnapshotTextureWidth;
    const int height = overrideRenderHeight > 0 ? overrideRenderHeight : SnapshotTextureHeight;
    // Measured after the move and the flattening, as the camera is placed by these bounds.
    const Bounds bounds = BoundsOf(object);
    const Vec2 half = bounds.Extents().XY();
    SnapshotCamera->Owner()->SetPosition({bounds.Center().x, bounds.Center().y, -10});
    SnapshotCamera->SetAspect(float(width) / float(height));
    // This is half the height in view. For half extents of 3 by 1 and a picture of 200 by 100,
    // bestFit gives max(1, 3 * 100 / 200) = 1.5, otherwise it is 3.
    SnapshotCamera->orthographicSize =
        bestFit ? std::max(half.y, half.x * float(height) / float(width)) : std::max(half.x, half.y);
    SnapshotCamera->target = std::make_shared<RenderTarget>(width, height);
    SnapshotCamera->afterRender += {this, &RenderSnapshot::Photographed};
    SnapshotCamera->SetEnabled(true);
    return SnapshotCamera->target;
}

void RenderSnapshot::Tick() {
    if (m_isDone) Destroy(Owner());
}
void RenderSnapshot::OnDestroyed() {
    // Runs too when the owner is destroyed before the picture is drawn, so the object isn't left
    // behind.
    if (m_object) Destroy(m_object.Get());
}

} // namespace game
