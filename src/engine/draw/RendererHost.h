#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

// A renderer that also draws all others below its object, each when its turn comes: a canvas draws icons and
// effects among its widgets.
class RendererHost : public Renderer {
    COMPONENT(RendererHost, Renderer)
public:
    RendererHost() { m_isHost = true; }

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    // What the object itself shows; to be called within Draw.
    static void DrawOthersOn(const Object& object, Painter& painter);
};

} // namespace engine
