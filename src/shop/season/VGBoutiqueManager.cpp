#include "shop/season/VGBoutiqueManager.h"

#include "engine/base/Pending.h"

namespace game {

bool VGBoutiqueManager::IsActive() {
    PENDING("the boutique");
    return false;
}
std::vector<std::string> VGBoutiqueManager::ShopTags() {
    return {};
}
double VGBoutiqueManager::SecondsLeft() {
    return 0;
}
engine::SpritePtr VGBoutiqueManager::IconSprite() {
    return nullptr;
}

} // namespace game
