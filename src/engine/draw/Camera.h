#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/object/Component.h"

#include <nlohmann/json_fwd.hpp>

#include <optional>
#include <vector>

namespace engine {

// Which object layers a camera draws. In templates a list of layer names, or a number.
struct LayerMask {
    std::uint32_t bits = ~0u;
    bool Has(int layer) const { return bits >> layer & 1; }
    bool operator==(const LayerMask&) const = default;
};
void FromTemplate(const nlohmann::ordered_json& json, LayerMask& mask);

// Looks along z at the plane of the game. Its object's position is the middle of what it sees.
class Camera final : public Component {
    COMPONENT(Camera, Component)
public:
    float orthographicSize = 5; // half the height that it sees, in units
    Rect viewport{0, 0, 1, 1};  // share of the screen, from the lower left
    LayerMask cullingMask;
    float depth = 0;     // cameras draw in this order, small first
    bool clears = false; // begins by filling its viewport with the background
    Color background{0, 0, 0, 1};
    RenderTargetPtr target; // null: the screen
    FIELDS(Camera, orthographicSize, viewport, cullingMask, depth, clears, background)

    Event<> beforeRender, afterRender;

    float Aspect() const; // width / height: the viewport's, unless set
    void SetAspect(std::optional<float> aspect) { m_aspect = aspect; }

    // Screen points are pixels from the lower left. The results' z is 0.
    Vec3 ScreenToWorld(Vec2 pixel) const;
    Vec2 WorldToScreen(Vec3 point) const;
    // Shares of the viewport; also outside 0 to 1.
    Vec3 ViewportToWorld(Vec2 share) const;
    Vec2 WorldToViewport(Vec3 point) const;
    Rect WorldRect() const; // what it sees, when it isn't turned

    // Draws once, now, enabled or not: into its own target, else into the given one. Null is the window.
    void Render(RenderTarget* screen = nullptr);

    // The first enabled camera whose object is tagged "MainCamera"; null when there is none.
    static Camera* Main();
    static std::vector<Camera*> Enabled(); // in drawing order

    void OnEnabled() override;
    void OnDisabled() override;

private:
    Vec2 HalfSize() const;
    std::optional<float> m_aspect;
};

} // namespace engine
