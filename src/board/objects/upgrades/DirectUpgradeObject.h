#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"

namespace game {

class Component_NGUI_DirectUpgrade;
class DrawnObject;
class MatchObjectDefinition;

// On objects, such as temples, that gems can raise to the next level of their chain. A tap shows the price in
// a button over the object; the button asks first.
class DirectUpgradeObject : public engine::Component {
    COMPONENT(DirectUpgradeObject, engine::Component)

public:
    void ToggleButton();
    void OnUpgradeClicked();

    void OnDestroyed() override;

private:
    void ShowButton();
    void HideButton();
    void Confirmed();
    engine::Routine UpgradeTempleAfterDelay();

    DrawnObject& Upgraded() const;
    int Cost() const;
    MatchObjectDefinition* NextKind() const; // null: there is none, or it wouldn't fit here

    engine::Ref<Component_NGUI_DirectUpgrade> m_directUpgradeUI;
    bool _isTempleUpgrading = false;
};

} // namespace game
