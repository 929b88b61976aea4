#include "shop/HUD_Button_UberShop.h"

#include "engine/base/Pending.h"

namespace game {

void HUD_Button_UberShop::ShowCoinsBanner(bool) {
    PENDING("no shop's button that invites to spend coins");
}
void HUD_Button_UberShop::ShowBricksBanner(bool) {
    PENDING("no shop's button that invites to spend stone");
}

} // namespace game
