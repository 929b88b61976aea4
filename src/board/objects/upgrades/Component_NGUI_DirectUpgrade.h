#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace engine {
class Label;
}

namespace game {

class DirectUpgradeObject;

// The button over an object that gems can upgrade. It follows the object.
class Component_NGUI_DirectUpgrade : public engine::Component {
    COMPONENT(Component_NGUI_DirectUpgrade, engine::Component)

public:
    engine::Ref<engine::Label> UpgradeCost;
    FIELDS(Component_NGUI_DirectUpgrade, UpgradeCost)

    void Init(int upgradeCost);
    void SetTarget(engine::Vec3 offset, DirectUpgradeObject& target);
    void OnUpgradeClicked();
    METHODS(Component_NGUI_DirectUpgrade, OnUpgradeClicked)

    void AfterTick() override;

private:
    engine::Ref<DirectUpgradeObject> _target;
    engine::Vec3 _offset;
};

} // namespace game
