/*
 * Shows the price, passes a click on to the target, and moves the button along with it after each
 * tick.
 */
#include "board/objects/upgrades/Component_NGUI_DirectUpgrade.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/upgrades/DirectUpgradeObject.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_DirectUpgrade)

void Component_NGUI_DirectUpgrade::Init(int upgradeCost) {
    UIUtils::SafeSetText(UpgradeCost, std::to_string(upgradeCost));
}

void Component_NGUI_DirectUpgrade::SetTarget(engine::Vec3 offset, DirectUpgradeObject& target) {
    _offset = offset;
    _target = &target;
    // Places the button at once, so that it isn't seen at its former place until the next tick.
    AfterTick();
}

void Component_NGUI_DirectUpgrade::OnUpgradeClicked() {
    if (_target) _target->OnUpgradeClicked();
}

void Component_NGUI_DirectUpgrade::AfterTick() {
    constexpr float k_scale = 0.006f;
    // The reference turns null when the target is destroyed; the button then stays put.
    if (!_target) return;
    Owner()->SetPosition(_target->Get<DrawnObject>()->Root()->Position() + _offset);
    Owner()->SetLocalScale({k_scale, k_scale, k_scale});
}

} // namespace game
