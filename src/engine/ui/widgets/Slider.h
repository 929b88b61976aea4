#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Ref.h"
#include "engine/ui/TouchHandler.h"

namespace engine {

class RectTransform;

// Shows a value between two others by the length of a bar; with a handle the player can set it.
class Slider final : public TouchHandler {
    COMPONENT(Slider, TouchHandler)
    FIELDS_NAMED(Slider, (m_value, "value"), (minimum, "minimum"), (maximum, "maximum"),
                 (wholeNumbers, "wholeNumbers"), (interactable, "interactable"), (bar, "bar"),
                 (handle, "handle"), (fullSprite, "fullSprite"), (changed, "changed"))
public:
    float minimum = 0, maximum = 1;
    bool wholeNumbers = false;
    bool interactable = true;
    Ref<RectTransform> bar;    // stretched from the left end
    Ref<RectTransform> handle; // none: the player can't move it
    SpritePtr fullSprite;      // the bar's, once it is full
    Event<float> changed;      // also when set by code

    float Value() const { return m_value; }
    void SetValue(float value); // stays between the ends

    void SetUpOnCreate() override;
    bool TakesPresses() const override { return IsMovable(); }
    bool TakesDrags(Vec2 way) const override { return IsMovable() && std::fabs(way.x) >= std::fabs(way.y); }
    void OnPress(const WidgetTouch& touch) override { Follow(touch); }
    void OnDrag(const WidgetTouch& touch) override { Follow(touch); }

private:
    bool IsMovable() const;
    void Follow(const WidgetTouch& touch);
    void ShowValue();

    float m_value = 0;
};

} // namespace engine
