#include "levels/WorldMap_UIEventHandler.h"

#include "engine/object/Register.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(WorldMap_UIEventHandler)

void WorldMap_UIEventHandler::HideRateButton() {
    UIUtils::SafeSetActive(RateButton, false);
}

} // namespace game
