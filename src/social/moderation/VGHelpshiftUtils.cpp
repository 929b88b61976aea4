#include "social/moderation/VGHelpshiftUtils.h"

#include "ui/popups/PopupManager.h"

namespace game {

void VGHelpshiftUtils::ShowHelpshift() {
    PopupManager::Show("ModalHelp", PopupAdditionMode::STACK);
}

} // namespace game
