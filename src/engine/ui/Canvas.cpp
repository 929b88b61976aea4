/*
 * Fits canvases to the screen, draws their widget trees and finds the widgets under a point.
 * Enabled canvases stand in one shared list; once a frame the outermost ones are fitted to their
 * camera and then laid out. Drawing walks the tree from back to front and picking walks it from
 * front to back. Both stop at a nested enabled canvas, which handles its own subtree but takes
 * camera and bounds from the canvas around it.
 */
#include "engine/ui/Canvas.h"

#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/object/Frame.h"
#include "engine/object/Layers.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/WidgetTouches.h"

#include <tuple>

namespace engine {

REGISTER_COMPONENT(Canvas)

namespace {

std::vector<Canvas*> s_activeCanvases; // in the order in which they were enabled

// How many units the screen is wide and high when the reference just fits into it.
Vec2 UnitsOnScreen(Vec2 reference) {
    const Vec2 screen = Screen::Size();
    // Turns the reference to match the screen. On 2400 x 1080 the smaller ratio is 1080 / 720 =
    // 1.5, which gives 1600 x 720 units; on 1080 x 2400 the reference becomes 720 x 1280 and the
    // result 720 x 1600.
    if ((screen.x < screen.y) != (reference.x < reference.y)) std::swap(reference.x, reference.y);
    return screen / std::min(screen.x / reference.x, screen.y / reference.y);
}

} // namespace

Camera& Canvas::UiCamera() {
    static Ref<Camera> camera;
    if (!camera) {
        Object* object = Object::Create("UI Camera");
        Scene::KeepAcrossLoads(object);
        object->SetLocalPosition({0, 0, -10});
        camera = object->Add<Camera>();
        camera->cullingMask.bits = 1u << LayerNumber("UI");
        camera->depth = 10;
    }
    // Worked out at each call, because the screen may have been resized or turned. The size is
    // half the height seen: 720 / 2 / 720 = 0.5 on a wide screen.
    camera->orthographicSize = UnitsOnScreen({1280, 720}).y / 2 / k_unitsPerWorldUnit;
    return *camera;
}

Camera* Canvas::GetCamera() const {
    // A nested canvas follows the outer one, and its own camera field is ignored.
    if (const Canvas* outer = Outer()) return outer->GetCamera();
    if (camera) return camera;
    return space == CanvasSpace::Screen ? &UiCamera() : Camera::Main();
}

Canvas* Canvas::Outer() const {
    const Object* above = Owner()->Parent();
    return above ? above->GetInParents<Canvas>() : nullptr;
}

void Canvas::SetUpOnCreate() {
    // Has to come before FitToScreen, which uses the RectTransform without a check.
    Owner()->GetOrAdd<RectTransform>();
    // The UI camera sees only this layer.
    if (space == CanvasSpace::Screen && !Outer()) Owner()->SetLayer(LayerNumber("UI"), true);
    FitToScreen();
}

void Canvas::OnEnabled() {
    // The static makes the first enabled canvas register the update for all of them, once.
    static const bool registered = (Frame::On(FramePhase::Layout, UpdateAll), true);
    (void)registered;
    WidgetTouches::Listen();
    RendererHost::OnEnabled();
    // The place in this list decides ties in AllFrontFirst: the canvas enabled later is in front.
    s_activeCanvases.push_back(this);
    FitToScreen();
}

void Canvas::OnDisabled() {
    std::erase(s_activeCanvases, this);
    RendererHost::OnDisabled();
}

void Canvas::FitToScreen() {
    if (space == CanvasSpace::World || Outer()) return;
    const Vec2 units = UnitsOnScreen(referenceSize);
    // Can't be null here, as an outermost canvas on the screen falls back to the UI camera.
    const Camera& seenBy = *GetCamera();
    RectTransform& rect = *RectTransform::Of(Owner());
    rect.SetPivot({0.5f, 0.5f});
    rect.SetSizeDelta(units);
    // World height seen, divided by units: with a size of 0.5 and 720 units, one unit is 1/720 of
    // a world unit. The canvas then fills the camera's height.
    Owner()->SetLocalScale(2 * seenBy.orthographicSize / units.y);
    const Vec3 middle = seenBy.Owner()->Position();
    Owner()->SetPosition({middle.x, middle.y, Owner()->Position().z});
}

void Canvas::UpdateAll() {
    // Loops over a copy, since a canvas enabled or disabled on the way would change the list under
    // the loop.
    for (Canvas* canvas : std::vector(s_activeCanvases)) {
        if (canvas->Outer()) continue;
        // Fitting comes first, because the layout below depends on the canvas's size.
        canvas->FitToScreen();
        Layout::Update(*canvas->Owner());
    }
}

float Canvas::PixelsPerUnit() const {
    const Camera* seenBy = GetCamera();
    if (!seenBy) return 1;
    // The share of the seen height that one unit takes, times the pixels of that height: a scale
    // of 1/720, a size of 0.5 and 1080 pixels give 1.5 with a full viewport.
    return Owner()->Scale().y / (2 * seenBy->orthographicSize) * float(Screen::Height()) *
           seenBy->viewport.height;
}

Rect Canvas::SafeArea() const {
    const Rect pixels = Screen::SafeArea();
    const float scale = 1 / PixelsPerUnit();
    return {pixels.x * scale, pixels.y * scale, pixels.width * scale, pixels.height * scale};
}

Bounds Canvas::WorldBounds() const {
    const Canvas* outer = Outer();
    if (outer) return outer->WorldBounds();
    const Rect area = RectTransform::Of(Owner())->WorldArea();
    return {{area.x, area.y, 0}, {area.Right(), area.Top(), 0}};
}

void Canvas::Draw(Painter& painter) {
    // One inside another canvas still obeys the groups and masks around it.
    std::vector<CanvasPart*> around;
    if (Outer())
        for (const Object* above = Owner()->Parent(); above; above = above->Parent())
            for (CanvasPart* part : above->GetAll<CanvasPart>())
                if (part->IsActiveAndEnabled()) around.push_back(part);
    // Collected from the parent upward, so the reverse run begins with the outermost object. The
    // ends run the other way, to close what was opened last.
    for (auto part = around.rbegin(); part != around.rend(); ++part) (*part)->BeginDraw(painter);
    DrawBelow(*Owner(), painter, {});
    for (CanvasPart* part : around) part->EndDraw(painter);
}

// Uses m_parts as a stack: this object's parts lie from first to end, and those of its children go
// on top. Indices are used because the recursion may reallocate the vector.
void Canvas::DrawBelow(const Object& object, Painter& painter, const MaskedView& around) {
    if (!object.IsActiveInScene()) return;
    const std::size_t first = m_parts.size();
    for (const auto& component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (auto* part = component->As<CanvasPart>())
            m_parts.push_back(part);
        else if (component.Get() != this && component->As<Canvas>()) {
            // Takes back the parts gathered so far. None of them has begun to draw yet, so no
            // BeginDraw is left without its EndDraw.
            m_parts.resize(first);
            return; // it draws itself
        }
    }
    const std::size_t end = m_parts.size();
    for (std::size_t i = first; i < end; ++i) m_parts[i]->BeginDraw(painter);
    for (std::size_t i = first; i < end; ++i) m_parts[i]->Draw(painter);
    if (&object != Owner()) DrawOthersOn(object, painter);
    const MaskedView view = around.Below(object);
    for (const auto& child : object.Children())
        if (!view.Hides(*child)) DrawBelow(*child, painter, view);
    // Ends only after the children, so that a group or mask also covers everything below it.
    for (std::size_t i = end; i-- > first;) m_parts[i]->EndDraw(painter);
    m_parts.resize(first);
}

void Canvas::Pick(Vec2 pixel, std::vector<Object*>& found) const {
    if (const Camera* seenBy = GetCamera()) PickBelow(*Owner(), seenBy->ScreenToWorld(pixel).XY(), found);
}

// Adds children before their parent and the last child first, the reverse of drawing. A child is
// tested even when the point is outside its parent, unless a mask there cuts it off.
void Canvas::PickBelow(const Object& object, Vec2 worldPoint, std::vector<Object*>& found) const {
    if (!object.IsActiveInScene()) return;
    const Graphic* touched = nullptr;
    for (const auto& component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (component.Get() != this && component->As<Canvas>()) return;
        const auto* part = component->As<CanvasPart>();
        if (!part) continue;
        // Leaves out the whole subtree, not just this object.
        if (const auto* group = part->As<CanvasGroup>(); group && !group->blocksTouches) return;
        if (part->As<Mask>() && !part->GetRect().ContainsWorld(worldPoint)) return;
        if (const auto* graphic = part->As<Graphic>(); graphic && graphic->touchable) touched = graphic;
    }
    const auto& children = object.Children();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        PickBelow(**child, worldPoint, found);
    if (touched && touched->GetRect().ContainsWorld(worldPoint)) found.push_back(touched->Owner());
}

std::vector<Canvas*> Canvas::AllFrontFirst() {
    // Starts with the latest enabled, an order that the stable sort keeps among equals.
    std::vector<Canvas*> canvases(s_activeCanvases.rbegin(), s_activeCanvases.rend());
    const auto place = [](const Canvas* canvas) {
        const Camera* seenBy = canvas->GetCamera();
        // Camera depth outweighs the sorting layer, and that the order within it.
        return std::tuple(seenBy ? seenBy->depth : 0, canvas->sortingLayer, canvas->sortingOrder);
    };
    std::stable_sort(canvases.begin(), canvases.end(),
                     [&](const Canvas* a, const Canvas* b) { return place(a) > place(b); });
    return canvases;
}

} // namespace engine
