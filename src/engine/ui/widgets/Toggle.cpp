/*
 * Switches a toggle by touch or code and keeps a group to one that is on. ShowOn sets the state
 * and the looks; SetOn adds the group's rule and the event.
 */
#include "engine/ui/widgets/Toggle.h"

#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/widgets/Label.h"

namespace engine {

REGISTER_COMPONENT(ToggleGroup)
REGISTER_COMPONENT(Toggle)

void Toggle::SetUpOnCreate() {
    TouchHandler::SetUpOnCreate();
    ShowOn(m_isOn);
}

void Toggle::ShowOn(bool on) {
    m_isOn = on;
    if (onLook) onLook->SetActive(on);
    if (offLook) offLook->SetActive(!on);
    if (label) label->style = on ? onStyle : offStyle;
}

void Toggle::SetOn(bool on) {
    if (on == m_isOn) return;
    ShowOn(on);
    // Only going on touches the group, so the nested SetOn(false) calls end there. Their events
    // come before this toggle's own.
    if (const auto* group = Owner()->GetInParents<ToggleGroup>(); group && on)
        for (Toggle* other : group->Owner()->GetAllInChildren<Toggle>(true))
            if (other != this) other->SetOn(false);
    changed(on);
}

void Toggle::OnRelease(const WidgetTouch&, bool inside) {
    if (!inside || !interactable || !CanvasGroup::AllowsUse(Owner())) return;
    const auto* group = Owner()->GetInParents<ToggleGroup>();
    // A tap on the one that is on would leave none.
    if (m_isOn && group && !group->allowsNone) return;
    if (Tween::CountNamed(Owner(), "Press") == 0)
        Tween::PunchScale(Owner(), {0.08f, 0.08f}, 0.3f).Named("Press");
    SetOn(!m_isOn);
}

} // namespace engine
