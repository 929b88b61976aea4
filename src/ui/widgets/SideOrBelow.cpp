#include "ui/widgets/SideOrBelow.h"

#include "engine/draw/Screen.h"
#include "engine/object/Register.h"
#include "engine/ui/LayoutGroup.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(SideOrBelow)

void SideOrBelow::Apply(RectTransform&) {
    const bool isUpright = Screen::Height() > Screen::Width();
    if (auto* row = Get<RowLayout>()) row->SetEnabled(!isUpright);
    if (auto* column = Get<ColumnLayout>()) column->SetEnabled(isUpright);
}

} // namespace game
