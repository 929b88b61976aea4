// Tells some players what is new in the game, as often as the makers want.
#include "engine/store/Preferences.h"
#include "features/crm/CRMUserSegmentationService.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/PlainDialogs.h"
#include "ui/popups/PopupManager.h"

namespace game {

// Tells whether the popup was asked for. With a limit of 3, stored counts 0 to 2 pass; the count
// is read here, not raised. The segments are empty until a good answer has come, so until then
// nobody is in the group.
static bool TryShowHype() {
    ServiceLocator& services = ServiceLocator::Instance();
    const int shown = engine::Preferences::GetInt(Modal_HypePopup::k_shownKey);
    // HasService must stay before GetService, so that a missing service just means no popup.
    if (shown >= VGServices::GetDB()->GetInt("hypePopupMaxShowCount") ||
        !services.HasService<ICRMUserSegmentationService>() ||
        !services.GetService<ICRMUserSegmentationService>().IsIn("RURUV_USER"))
        return false;
    PopupManager::Show("ModalDialog_HypePopup", PopupAdditionMode::STACK);
    return true;
}
static const ArrivalPopup s_hypePopup({.turn = ArrivalTurn::News,
                                       .order = 20,
                                       .places = {UIPanelManager::State::InHomeCampLevel},
                                       .tryShow = TryShowHype});

} // namespace game
