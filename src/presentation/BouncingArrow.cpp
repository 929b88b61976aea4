/*
 * Keeps a list of the arrows that exist, which each one joins on creation and leaves on
 * destruction, so that static calls can find them by type.
 */
#include "presentation/BouncingArrow.h"

#include "engine/anim/Tween.h"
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
    // Only the first arrow of the type is considered. One that is already active is left alone, so
    // repeated calls don't restart its pulse.
    if (found == s_arrows.end() || !(*found)->ArrowObj || (*found)->ArrowObj->IsActive()) return;
    engine::Object* arrow = (*found)->ArrowObj;
    arrow->SetActive(true);
    // Disable only hides the arrow, so it may still have the size, and the tween, of an
    // interrupted pulse.
    arrow->SetLocalScale({1, 1, 1});
    engine::Tween::StopAll(arrow);
    engine::Tween::ScaleTo(arrow, engine::Vec2{1.3f, 1.3f}, 0.4f)
        .With(engine::Ease::OutQuad)
        .Loops(engine::TweenLoop::PingPong);
}

void BouncingArrow::Disable(HelpArrowTypeID type) {
    for (const BouncingArrow* arrow : s_arrows)
        if (arrow->ArrowType == type) UIUtils::SafeSetActive(arrow->ArrowObj, false);
}

bool BouncingArrow::IsAnyShown() {
    return std::ranges::any_of(s_arrows, [](const BouncingArrow* arrow) {
        return arrow->ArrowObj && arrow->ArrowObj->IsActiveInScene();
    });
}

} // namespace game
