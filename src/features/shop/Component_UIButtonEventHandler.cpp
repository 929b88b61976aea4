#include "features/shop/Component_UIButtonEventHandler.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "levels/InLevel_UIEventHandler.h"
#include "platform/device/Network.h"

namespace game {

REGISTER_COMPONENT(Component_UIButtonEventHandler)

void Component_UIButtonEventHandler::EggBankButton_Pressed() {
    VGAnalyticsHelper::SendUIEvent("InGame", "EggBank");
    InLevel_UIEventHandler::ShowEggBank();
}

void Component_UIButtonEventHandler::Link_Pressed() {
    if (!Screen.empty()) VGAnalyticsHelper::SendUIEvent(Screen, Button);
    platform::Network::OpenLink(Address);
}

} // namespace game
