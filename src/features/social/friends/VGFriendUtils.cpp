#include "features/social/friends/VGFriendUtils.h"

#include "engine/base/Pending.h"
#include "ui/popups/PopupFactory.h"
#include "ui/settings/Setting.h"

namespace game {

static const Setting s_campProfileSetting(
    {.name = "CampProfile",
     .text = "Settings/CampProfile",
     .icon = "icon_camp",
     .order = 10,
     .isShown = [] { return false; }, // until there is a profile
     .pressed = [] { VGFriendUtils::ShowEditProfilePopup(true, true); }});

void VGFriendUtils::ShowEditProfilePopup(bool, bool) {
    PENDING("a camp has no name and no picture yet");
    PopupFactory::ShowStillBeingBuilt();
}

} // namespace game
