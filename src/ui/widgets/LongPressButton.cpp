/*
 * Tells a long hold from the press after it, by a flag that outlives the press.
 */
#include "ui/widgets/LongPressButton.h"

#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(LongPressButton)

void LongPressButton::SetButtonHandlers(Action longPress, Action cancel) {
    m_longPress = std::move(longPress);
    m_cancel = std::move(cancel);
}

void LongPressButton::OnPress(const engine::WidgetTouch&) {
    // Reads and clears the flag at once, so the press after a cancelling one can be held again.
    m_isCancel = std::exchange(m_wasLong, false);
    if (m_isCancel) Run(m_cancel);
}

void LongPressButton::OnHold(const engine::WidgetTouch& touch, bool inside) {
    if (m_isCancel || !inside || touch.seconds <= seconds) return;
    m_wasLong = true;
    Run(m_longPress);
}

} // namespace game
