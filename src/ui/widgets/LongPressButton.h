#pragma once

#include "engine/ui/TouchHandler.h"
#include "ui/popups/ModalDialogDefinition.h"

namespace game {

// Held long enough, it acts in every further frame; the next press then cancels.
class LongPressButton : public engine::TouchHandler {
    COMPONENT(LongPressButton, engine::TouchHandler)
public:
    float seconds = 1;
    FIELDS(LongPressButton, seconds)

    void SetButtonHandlers(Action longPress, Action cancel);

    bool TakesPresses() const override { return true; }
    void OnPress(const engine::WidgetTouch&) override;
    void OnHold(const engine::WidgetTouch& touch, bool inside) override;

private:
    Action m_longPress, m_cancel;
    bool m_wasLong = false;  // the last press
    bool m_isCancel = false; // this press
};

} // namespace game
