#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/draw/Material.h"
#include "engine/draw/SortingLayer.h"
#include "engine/object/Component.h"

namespace engine {

class Painter;

ENUM(MaskInteraction, int, None = 0, VisibleInsideMask)

// A component that can be seen. Cameras draw all active ones by sorting layer, then order, then their
// material's queue, then depth: smaller z is in front. Of equals, the one that was enabled later is in front.
class Renderer : public Component {
    COMPONENT(Renderer, Component)
public:
    SortingLayer sortingLayer;
    int sortingOrder = 0;
    MaskInteraction maskInteraction = MaskInteraction::None;
    MaterialPtr material = Material::Named("Sprite"); // shared with others
    FIELDS(Renderer, sortingLayer, sortingOrder, maskInteraction, material)

    // A private copy of the material, made on first use.
    Material& OwnMaterial();

    // The box it covers in the world; right without drawing.
    virtual Bounds WorldBounds() const = 0;
    virtual void Draw(Painter& painter) = 0;

    // Those that override these call them too.
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class DrawOrder;
    friend class RendererHost;
    bool m_isHost = false;
    const Material* m_ownMaterial = nullptr;
    int m_place = -1;             // in the list of all active ones
    std::uint64_t m_sequence = 0; // settles ties
};

// The box around a flat area of an object.
Bounds WorldBoundsOf(const Rect& area, const Affine& place);
// The box around all active sprites and meshes of an object and its children; empty at the origin without
// any.
Bounds BoundsOf(const Object& root);

} // namespace engine
