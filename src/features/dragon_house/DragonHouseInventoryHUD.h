#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace game {

struct SystemEvent;

// The button that leads to the things of the house.
class DragonHouseInventoryHUD : public engine::Component {
    COMPONENT(DragonHouseInventoryHUD, engine::Component)
public:
    engine::Ref<engine::Object> _tutorialArrow; // until the first surprise is bought
    FIELDS(DragonHouseInventoryHUD, _tutorialArrow)

    void SetUpOnCreate() override;
    void OnDestroyed() override;
    void Tick() override;

private:
    void OnInventoryUpdated(const SystemEvent& event);
};

} // namespace game
