/*
 * Brackets the drawing of an object and what lies below it: BeginDraw changes the painter's
 * opacity, clip or mask, and EndDraw puts it back, so the two must be called in pairs. AllowsUse
 * instead climbs the parents and stops at the first enabled group that forbids use.
 */
#include "engine/ui/CanvasPart.h"

#include "engine/draw/Painter.h"
#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Picture.h"

namespace engine {

REGISTER_COMPONENT(CanvasPart)
REGISTER_COMPONENT(CanvasGroup)
REGISTER_COMPONENT(Mask)
REGISTER_COMPONENT(Graphic)

void CanvasPart::SetUpOnCreate() {
    Owner()->GetOrAdd<RectTransform>();
}

RectTransform& CanvasPart::GetRect() const {
    RectTransform* rect = RectTransform::Of(Owner());
    return rect ? *rect : *Owner()->Add<RectTransform>();
}

void CanvasGroup::BeginDraw(Painter& painter) {
    // Nested groups multiply: inside an opacity of 0.5, an alpha of 0.5 draws at 0.25, and EndDraw
    // returns to 0.5.
    m_outerOpacity = painter.Opacity();
    painter.SetOpacity(m_outerOpacity * Clamp01(alpha));
}
void CanvasGroup::EndDraw(Painter& painter) {
    painter.SetOpacity(m_outerOpacity);
}

bool CanvasGroup::AllowsUse(const Object* object) {
    for (; object; object = object->Parent())
        if (const auto* group = object->Get<CanvasGroup>();
            group && group->IsEnabled() && !group->interactable)
            return false;
    return true;
}

void Mask::BeginDraw(Painter& painter) {
    const Picture* picture = shaped ? Get<Picture>() : nullptr;
    if (!picture)
        painter.PushClip(GetRect().Area(), Owner()->World());
    else {
        painter.BeginMask();
        const_cast<Picture*>(picture)->Draw(painter);
        painter.EndMask();
    }
}

void Mask::EndDraw(Painter& painter) {
    // Has to choose as BeginDraw did, or a clip would be popped as a mask.
    if (shaped && Get<Picture>())
        painter.PopMask();
    else
        painter.PopClip();
}

} // namespace engine
