/*
 * Holds one board object as an icon and scales and moves it so that it fills its piece of the
 * interface. Attaching an icon or changing the scale merely forgets the last fit; the work is done
 * in FitIfNeeded, when the size of the room is known. As long as the room stays the same, the fit
 * isn't repeated.
 */
#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"

#include <algorithm>

namespace game {

using engine::Vec2;

REGISTER_COMPONENT(Component_NGUI_DrawnObjectIcon)

std::string Component_NGUI_DrawnObjectIcon::PrefabNameOfDrawnObject() const {
    return m_drawnObject ? m_drawnObject->GetOriginalPrefabName() : "";
}

void Component_NGUI_DrawnObjectIcon::AttachDrawnObject(DrawnObject& icon, bool alignToBottom) {
    // The icon before it is destroyed, unless the same one is attached again.
    if (m_drawnObject.Get() != &icon) ClearDrawnObject();
    m_drawnObject = &icon;
    m_alignToBottom = alignToBottom;
    m_filled = {};
    icon.Root()->SetParent(Owner(), false);
    icon.Root()->SetLayer(Owner()->Layer(), true);
}

void Component_NGUI_DrawnObjectIcon::ClearDrawnObject() {
    if (m_drawnObject) m_drawnObject->DestroyDrawnObject_UI_Icon();
    m_drawnObject = nullptr;
}

void Component_NGUI_DrawnObjectIcon::SetIconScale(float scale) {
    m_scale = scale;
    m_filled = {};
}

void Component_NGUI_DrawnObjectIcon::Punch() {
    // The root keeps the size that fits.
    if (m_drawnObject) ObjectAnim::PlayNewUIIconObjectAppear(*m_drawnObject->LocalPositionAnimTarget());
}

// Its own room is known only once everything around it has found its place. While that grows or shrinks as a
// whole, the object goes along by itself.
void Component_NGUI_DrawnObjectIcon::FitIfNeeded() {
    const engine::Rect room = GetRect().Area();
    // A room without width hasn't been laid out yet; m_filled stays as it is, so a later drawing
    // tries again.
    if (!m_drawnObject || room == m_filled || room.width <= 0) return;
    engine::Object* root = m_drawnObject->Root();
    const auto drawn = [&] {
        const engine::Bounds bounds = engine::BoundsOf(*root);
        const Vec2 corner = Owner()->ToLocal(bounds.min).XY(),
                   size = Owner()->ToLocal(bounds.max).XY() - corner;
        return engine::Rect{corner.x, corner.y, size.x, size.y};
    };
    const Vec2 size = drawn().Size();
    if (!(size.x > 0 && size.y > 0)) return; // its picture is still to come
    // The tighter direction decides, so nothing is distorted. In a room of 100 by 80 a picture of
    // 50 by 20 gets min(2, 4) = 2 and becomes 100 by 40. It is measured at its present scale, so
    // the factor is multiplied onto that.
    const float factor = m_scale * std::min(room.width / size.x, room.height / size.y);
    root->SetLocalScale(root->LocalScale() * factor);

    // Measured again, because scaling around the root also shifts a picture that isn't centred on
    // it.
    const engine::Rect now = drawn();
    const Vec2 middle = room.Center();
    const Vec2 way = m_alignToBottom
                         ? Vec2{middle.x - now.Center().x, middle.y - room.height * m_scale / 2 - now.y}
                         : middle - now.Center();
    root->SetLocalPosition(root->LocalPosition() + engine::Vec3(way));
    // Remembered only after a complete fit. The early returns leave it alone, so a picture that
    // comes late is still fitted.
    m_filled = room;
}

} // namespace game
