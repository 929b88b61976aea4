#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Ref.h"
#include "engine/ui/TouchHandler.h"

#include <string>

namespace engine {

class Label;
class Picture;

// Can be pressed: it gives way under the finger and springs back. `clicked` runs when the finger lifts
// inside.
class Button final : public TouchHandler {
    COMPONENT(Button, TouchHandler)
    FIELDS_NAMED(Button, (clicked, "clicked"), (m_interactable, "interactable"), (text, "text"),
                 (label, "label"), (plate, "plate"), (disabledSprite, "disabledSprite"))
public:
    Event<> clicked;
    std::string text;         // for the label, when it is made
    Ref<Label> label;         // none: the first one below
    Ref<Picture> plate;       // none: its own
    SpritePtr disabledSprite; // the plate's while it can't be pressed

    void SetText(const std::string& newText);

    bool IsInteractable() const { return m_interactable; }
    void SetInteractable(bool interactable);
    void SetGrey(bool grey); // looks as if it couldn't be pressed: it can, and says why not
    void Click();            // as if pressed, unless it can't be

    // Hears every click, before the button's own listeners.
    static Event<Button&>& AnyClicked();

    void SetUpOnCreate() override;
    void OnDisabled() override;
    bool TakesPresses() const override { return true; }
    void OnPress(const WidgetTouch&) override;
    void OnRelease(const WidgetTouch&, bool inside) override;
    void OnCancel() override;

private:
    void ShowState();
    void SpringBack();

    bool m_interactable = true, m_isGrey = false;
    bool m_isDown = false;
    Vec3 m_restingScale;
};

} // namespace engine
