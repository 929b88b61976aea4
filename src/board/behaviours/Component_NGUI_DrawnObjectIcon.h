#pragma once

#include "engine/base/Math.h"
#include "engine/ui/CanvasPart.h"

#include <string>

namespace game {

class DrawnObject;

// Shows a board object, alive as on the board, inside a piece of the interface.
class Component_NGUI_DrawnObjectIcon : public engine::CanvasPart {
    COMPONENT(Component_NGUI_DrawnObjectIcon, engine::CanvasPart)

public:
    float m_scale = 1; // of the room that it fills
    FIELDS(Component_NGUI_DrawnObjectIcon, m_scale)

    DrawnObject* DrawnObj() const { return m_drawnObject; }
    std::string PrefabNameOfDrawnObject() const; // empty: it shows none
    // The icon belongs to it then.
    void AttachDrawnObject(DrawnObject& icon, bool alignToBottom);
    void ClearDrawnObject();
    void SetIconScale(float scale);
    void Punch();
    void FitIfNeeded(); // happens when it is drawn; before a movement, so that this doesn't count

    void BeginDraw(engine::Painter&) override { FitIfNeeded(); }
    void OnEnabled() override { Punch(); }

private:
    engine::Ref<DrawnObject> m_drawnObject;
    bool m_alignToBottom = true;
    engine::Rect m_filled; // the room into which it was fitted
};

} // namespace game
