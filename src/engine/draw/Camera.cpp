/*
 * Keeps the enabled cameras in a list and converts points between world, viewport and screen. The
 * conversions rest on HalfSize, which gets the width from orthographicSize and the aspect; those
 * for the screen go through viewport shares. Render opens a Painter with the camera's view, lets
 * DrawOrder fill it and closes it, with an event before and after.
 */
#include "engine/draw/Camera.h"

#include "engine/draw/DrawOrder.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/object/Layers.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(Camera)

namespace {

std::vector<Camera*> s_enabled;

} // namespace

void FromTemplate(const nlohmann::ordered_json& json, LayerMask& mask) {
    if (json.is_number()) {
        // Read as 64 bits so that both -1 and 4294967295 end as a mask with all bits set.
        mask.bits = std::uint32_t(json.get<std::int64_t>());
        return;
    }
    mask.bits = 0;
    for (const auto& name : json) {
        const int layer = LayerNumber(name.get<std::string>());
        if (layer < 0) throw FormatError("there is no layer " + name.dump());
        mask.bits |= 1u << layer;
    }
}

void Camera::OnEnabled() {
    s_enabled.push_back(this);
}
void Camera::OnDisabled() {
    std::erase(s_enabled, this);
}

std::vector<Camera*> Camera::Enabled() {
    std::vector<Camera*> cameras = s_enabled;
    // Stable, so cameras of equal depth stay in the order in which they were enabled. Sorting a
    // copy leaves the order that Main goes by alone.
    std::stable_sort(cameras.begin(), cameras.end(),
                     [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
    return cameras;
}

Camera* Camera::Main() {
    for (Camera* camera : s_enabled)
        if (camera->Owner()->Tag() == "MainCamera") return camera;
    return nullptr;
}

float Camera::Aspect() const {
    if (m_aspect) return *m_aspect;
    const Vec2 size = (target ? target->Size() : Screen::Size()) * viewport.Size();
    // Without a height there is nothing to divide by, so the picture counts as square.
    return size.y > 0 ? size.x / size.y : 1;
}

Vec2 Camera::HalfSize() const {
    return {orthographicSize * Aspect(), orthographicSize};
}

Vec3 Camera::ViewportToWorld(Vec2 share) const {
    // Shares become -1 to 1 from the middle: with orthographicSize 5 and aspect 2, share (0.75,
    // 0.5) lies 5 units to the right.
    const Vec2 fromCenter = (share * 2 - Vec2{1, 1}) * HalfSize();
    // Scale 1, so scaling the camera's object doesn't change what it sees.
    const Affine turn = Affine::From(Owner()->Position(), Owner()->Rotation(), {1, 1, 1});
    return Vec3(turn.Point(Vec3(fromCenter)).XY());
}

Vec2 Camera::WorldToViewport(Vec3 point) const {
    const Affine turn = Affine::From(Owner()->Position(), Owner()->Rotation(), {1, 1, 1});
    const Vec2 half = HalfSize(), fromCenter = turn.Inverse().Point(point).XY();
    return {(fromCenter.x / half.x + 1) / 2, (fromCenter.y / half.y + 1) / 2};
}

Vec3 Camera::ScreenToWorld(Vec2 pixel) const {
    const Vec2 screen = Screen::Size();
    return ViewportToWorld({(pixel.x / screen.x - viewport.x) / viewport.width,
                            (pixel.y / screen.y - viewport.y) / viewport.height});
}

Vec2 Camera::WorldToScreen(Vec3 point) const {
    return (WorldToViewport(point) * viewport.Size() + Vec2{viewport.x, viewport.y}) * Screen::Size();
}

Rect Camera::WorldRect() const {
    const Vec2 center = Owner()->Position().XY(), half = HalfSize();
    return {center.x - half.x, center.y - half.y, 2 * half.x, 2 * half.y};
}

void Camera::Render(RenderTarget* screen) {
    // Comes before the view is read, so a listener can still move the camera or change its target.
    beforeRender();
    RenderTarget* into = target ? target.get() : screen;
    Painter painter;
    painter.Begin({.center = Owner()->Position().XY(),
                   .halfSize = HalfSize(),
                   .degrees = Owner()->Rotation().z,
                   .target = into,
                   .targetWidth = into ? into->Width() : Screen::Width(),
                   .targetHeight = into ? into->Height() : Screen::Height(),
                   .viewport = viewport,
                   .background = clears ? std::optional(background) : std::nullopt});
    DrawOrder::Instance().Paint(painter, *this);
    painter.End();
    afterRender();
}

} // namespace engine
