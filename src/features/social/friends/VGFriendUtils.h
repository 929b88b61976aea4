#pragma once

#include "features/social/api/VGUserModel.h"
#include "features/social/friends/VGGiftManager.h"
#include "ui/popups/PopupManager.h"

#include <functional>

namespace game {

// What several screens about friends share.
class VGFriendUtils {
public:
    static constexpr int k_dragonPowerNeeded = 8; // for all that friends do

    // The camp's name and picture, as friends see them. `saved` goes on with what needed them.
    static void ShowEditProfilePopup(bool canClose, bool andAuthenticate, Action saved = {});
    static void ShowGenericError(PopupAdditionMode mode = PopupAdditionMode::STACK);

    // False when nobody can be blocked or reported here.
    static bool ShowBlockOrReportUserPopup(const VGUserModel::Ref& user, std::function<void()> onBlock);
    static std::function<void()> GetDefaultBlockAction(const VGUserModel::Ref& user);

    static bool IsConnectionActive();
    static bool IsFriendModeRequirementMet();

    // All in one bubble, which falls into the camp or waits there. Each is given once, however often its
    // notification comes back. False when nothing was. With them `mark` is claimed, if there is one.
    static bool DropGiftsInCamp(const std::vector<VGGiftModel>& gifts, const std::string& mark = {});
};

} // namespace game
