#pragma once

#include "engine/base/Event.h"
#include "engine/object/Ref.h"
#include "engine/ui/TouchHandler.h"

namespace engine {

class Label;

// Of its toggles one is on, or none where that is allowed.
class ToggleGroup final : public Component {
    COMPONENT(ToggleGroup, Component)
public:
    bool allowsNone = false;
    FIELDS(ToggleGroup, allowsNone)
};

// A switch with two positions. One below a group takes the others' place when it goes on.
class Toggle final : public TouchHandler {
    COMPONENT(Toggle, TouchHandler)
    FIELDS_NAMED(Toggle, (m_isOn, "isOn"), (interactable, "interactable"), (onLook, "onLook"),
                 (offLook, "offLook"), (label, "label"), (onStyle, "onStyle"), (offStyle, "offStyle"),
                 (changed, "changed"))
public:
    bool interactable = true;
    Ref<Object> onLook, offLook; // shown while it is on, or off
    Ref<Label> label;            // may be missing; it wears these styles
    std::string onStyle, offStyle;
    Event<bool> changed;

    bool IsOn() const { return m_isOn; }
    void SetOn(bool on);  // tells the listeners when it changes
    void ShowOn(bool on); // tells nobody

    void SetUpOnCreate() override;
    bool TakesPresses() const override { return true; }
    void OnRelease(const WidgetTouch&, bool inside) override;

private:
    bool m_isOn = false;
};

} // namespace engine
