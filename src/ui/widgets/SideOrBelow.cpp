#include "ui/widgets/SideOrBelow.h"

#include "engine/draw/Screen.h"
#include "engine/object/Register.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectTransform.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(SideOrBelow)
REGISTER_COMPONENT(ShapedSize)

static bool IsWide() {
    return Screen::Width() >= Screen::Height();
}

void SideOrBelow::Apply(RectTransform&) {
    if (auto* row = Get<RowLayout>()) row->SetEnabled(IsWide());
    if (auto* column = Get<ColumnLayout>()) column->SetEnabled(!IsWide());
}

void ShapedSize::Apply(RectTransform& own) {
    const Vec2 size = IsWide() ? wide : upright;
    auto* element = Owner()->GetOrAdd<LayoutElement>();
    element->width = size.x;
    element->height = size.y;
    if (!Layout::IsArranged(own)) own.SetSize(size);
}

} // namespace game
