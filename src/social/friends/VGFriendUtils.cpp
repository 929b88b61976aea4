#include "social/friends/VGFriendUtils.h"

#include "engine/base/Pending.h"
#include "ui/popups/PopupFactory.h"

namespace game {

void VGFriendUtils::ShowEditProfilePopup(bool, bool) {
    PENDING("a camp has no name and no picture yet");
    PopupFactory::ShowStillBeingBuilt();
}

} // namespace game
