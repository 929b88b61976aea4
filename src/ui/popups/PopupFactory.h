#pragma once

#include "ui/popups/PopupManager.h"

#include <string>

namespace game {

struct SaveData_DragonMissionInstance;

// Popups that many features show in the same way. Those of a single feature are written in its own folder.
class PopupFactory {
public:
    // A banner over the place. Without one in the scene nothing happens, and the action doesn't run either.
    static void ShowVictoryAnimation(const std::string& localizedText, Action whenHidden = {});
    static void ShowLevelExitOptions();
    static void ShowChallengeExitOptions();
    static void ShowBuyTimePopup();

    // Screens of the dragon missions, below the popups of the queue. Defined in
    // features/dragon_missions/DragonMissionsScreens.cpp.
    static void ShowDragonMissions(const std::string& worldId);
    static void ShowDragonMissionsPrep(const std::string& missionId);
    static void ShowDragonMissionsComplete(const SaveData_DragonMissionInstance& mission, Action whenClosed);

    // From which place, for statistics. Defined in features/shop/UberShop.cpp.
    static void OpenShop(const std::string& from);
    static void OpenEggShop(const std::string& from);

    // A message with "Okay".
    static void ShowMessage(const std::string& header, const std::string& body, bool externalTapClose = true,
                            PopupAdditionMode mode = PopupAdditionMode::STACK);

    static void ShowGenericNetworkError();
    static void ShowGenericPurchaseDisabled(bool externalTapClose, PopupAdditionMode mode);
    static void ShowGenericPurchaseFailed(bool externalTapClose, PopupAdditionMode mode);
    static void ShowNotForSale(); // what the player wanted can't be had just now
};

} // namespace game
