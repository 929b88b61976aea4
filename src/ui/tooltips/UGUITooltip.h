#pragma once

#include "engine/object/Component.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalDialogDefinition.h"

namespace game {

// A small view that explains something. It goes with the back key, when the player presses elsewhere, and
// with the popup that it explains.
class UGUITooltip : public engine::Component {
    COMPONENT(UGUITooltip, engine::Component)
public:
    Action OnHide;

    // At a point of the UI's world, moved by the offset in canvas units. The view's template decides how it
    // is aligned.
    void Show(float x, float y, float offsetX = 0, float offsetY = 0,
              RectTransformPresets alignment = RectTransformPresets::MiddleCenter);
    void Hide();
    METHODS(UGUITooltip, Hide)

    void SetUpOnCreate() override;
    void Tick() override;

protected:
    void KeepOnScreen();

private:
    int m_shownInFrame = -1;
    ModalDialogDefinitionPtr m_popup; // over which it was shown, if any
};

} // namespace game
