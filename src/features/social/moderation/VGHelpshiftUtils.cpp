#include "features/social/moderation/VGHelpshiftUtils.h"

#include "ui/popups/PopupManager.h"
#include "ui/settings/Setting.h"

namespace game {

static const Setting s_helpSetting({.name = "Help",
                                    .text = "Settings/Help",
                                    .icon = "icon_question",
                                    .order = 30,
                                    .pressed = VGHelpshiftUtils::ShowHelpshift});

void VGHelpshiftUtils::ShowHelpshift() {
    PopupManager::Show("ModalHelp", PopupAdditionMode::STACK);
}

} // namespace game
