/*
 * Enters renderers into the shared DrawOrder while they are enabled, gives them private materials
 * and measures their boxes. A host is entered twice, as a renderer and as a host, and leaves in
 * the reverse order.
 */
#include "engine/draw/Renderer.h"

#include "engine/draw/DrawOrder.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/RendererHost.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(Renderer)
REGISTER_COMPONENT(RendererHost)

void Renderer::OnEnabled() {
    DrawOrder::Instance().Add(*this);
}
void Renderer::OnDisabled() {
    DrawOrder::Instance().Remove(*this);
}

void RendererHost::OnEnabled() {
    Renderer::OnEnabled();
    DrawOrder::Instance().Add(*this);
}
void RendererHost::OnDisabled() {
    DrawOrder::Instance().Remove(*this);
    Renderer::OnDisabled();
}
void RendererHost::DrawOthersOn(const Object& object, Painter& painter) {
    DrawOrder::Instance().PaintHosted(painter, object);
}

Material& Renderer::OwnMaterial() {
    // The remembered pointer is only compared. Once another material has been assigned it no
    // longer matches, and the next call copies that one. Without any material a new one is made.
    if (!material || material.get() != m_ownMaterial) {
        material = material ? material->Copy() : std::make_shared<Material>();
        m_ownMaterial = material.get();
    }
    return *material;
}

Bounds WorldBoundsOf(const Rect& area, const Affine& place) {
    const Vec3 corner = place.Point({area.x, area.y});
    const Vec3 right = place.right * area.width, up = place.up * area.height;
    // All four corners are needed as the area may be turned: at 45 degrees, two opposite corners
    // of a square can lie right above each other and give a box without width.
    Bounds bounds{corner, corner};
    bounds.Encapsulate(corner + right);
    bounds.Encapsulate(corner + up);
    bounds.Encapsulate(corner + right + up);
    return bounds;
}

Bounds BoundsOf(const Object& root) {
    // Stays unset until the first renderer, so that the default box doesn't stretch the result to
    // the origin.
    std::optional<Bounds> all;
    const auto add = [&](const auto& renderers) {
        for (const Renderer* renderer : renderers) {
            const Bounds bounds = renderer->WorldBounds();
            if (all)
                all->Encapsulate(bounds);
            else
                all = bounds;
        }
    };
    add(root.GetAllInChildren<SpriteRenderer>());
    add(root.GetAllInChildren<MeshRenderer>());
    return all.value_or(Bounds{});
}

} // namespace engine
