#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/RendererHost.h"
#include "engine/object/Ref.h"

#include <vector>

namespace engine {

class CanvasPart;
class MaskedView;
class RectTransform;

ENUM(CanvasSpace, int, Screen = 0, World)

// Draws the widgets below it, in the order of the tree: later ones are in front. Against other canvases and
// the world it sorts as one item. A canvas inside another only has a sorting place of its own.
//
// One on the screen is as large as the reference at least, whichever way the screen is turned, so what fits
// into 1280 x 720 (720 x 1280 upright) is always seen whole. One in the world keeps its size, in its object's
// units.
class Canvas final : public RendererHost {
    COMPONENT(Canvas, RendererHost)
public:
    CanvasSpace space = CanvasSpace::Screen;
    Vec2 referenceSize{1280, 720};
    Ref<Camera> camera; // none: the UI camera, in the world the main one
    FIELDS_WITH_BASE(Canvas, RendererHost, space, referenceSize, camera)

    static constexpr float k_unitsPerWorldUnit = 720; // of the UI camera's world
    static Camera& UiCamera();                        // outlives scenes

    Camera* GetCamera() const;   // null: nobody sees it
    float PixelsPerUnit() const; // of the screen
    Rect SafeArea() const;       // in units from the canvas's lower left: free of notches and rounded corners

    // The widgets under a point of the screen that take touches, front first.
    void Pick(Vec2 pixel, std::vector<Object*>& found) const;
    static std::vector<Canvas*> AllFrontFirst();

    Bounds WorldBounds() const override;
    void Draw(Painter& painter) override;

    void SetUpOnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    static void UpdateAll(); // once a frame
    Canvas* Outer() const;   // null unless it is inside another
    void FitToScreen();
    void DrawBelow(const Object& object, Painter& painter, const MaskedView& around);
    void PickBelow(const Object& object, Vec2 worldPoint, std::vector<Object*>& found) const;

    std::vector<CanvasPart*> m_parts; // of the objects being drawn, outermost first
};

} // namespace engine
