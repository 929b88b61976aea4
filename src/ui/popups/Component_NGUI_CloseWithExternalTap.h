#pragma once

#include "engine/object/Component.h"
#include "engine/ui/WidgetTouches.h"
#include "ui/popups/ModalDialogDefinition.h"

namespace game {

// Closes its popup, or calls back, on a tap outside of it. Taps on what lies in front, such as tooltips,
// don't count.
class Component_NGUI_CloseWithExternalTap : public engine::Component {
    COMPONENT(Component_NGUI_CloseWithExternalTap, engine::Component)
public:
    Action Event_ToCallWhenHideIsActivated;
    FIELDS(Component_NGUI_CloseWithExternalTap, Event_ToCallWhenHideIsActivated)

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnTapped(const engine::WidgetTouches::Tap& tap);
    bool IsOutside(const engine::Object* widget) const;

    double m_enabledAt = 0;
};

} // namespace game
