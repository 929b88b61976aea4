#include "presentation/BouncingArrow.h"

#include "engine/object/Register.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(BouncingArrow)

static std::vector<BouncingArrow*> s_arrows; // in the order in which they came

void BouncingArrow::SetUpOnCreate() {
    s_arrows.push_back(this);
}
void BouncingArrow::OnDestroyed() {
    std::erase(s_arrows, this);
}

void BouncingArrow::Enable(HelpArrowTypeID type) {
    const auto found = std::ranges::find(s_arrows, type, &BouncingArrow::ArrowType);
    if (found != s_arrows.end()) UIUtils::SafeSetActive((*found)->ArrowObj, true);
}

void BouncingArrow::Disable(HelpArrowTypeID type) {
    for (const BouncingArrow* arrow : s_arrows)
        if (arrow->ArrowType == type) UIUtils::SafeSetActive(arrow->ArrowObj, false);
}

} // namespace game
