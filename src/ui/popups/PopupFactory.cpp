#include "ui/popups/PopupFactory.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Log.h"
#include "engine/object/Template.h"
#include "features/dragon_missions/DragonMissionsScreens.h"
#include "game/Game.h"
#include "game/HalcyraAppConfig.h"
#include "levels/ChallengeExitDefinition.h"
#include "levels/Component_VictoryPopup.h"
#include "levels/Level.h"
#include "levels/VGChallengeLevelController.h"
#include "presentation/BouncingArrow.h"
#include "shop/UberShop.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"

namespace game {
namespace {

void ShowMessage(const std::string& header, const std::string& body, bool externalTapClose,
                 PopupAdditionMode mode) {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(header, body)
                           ->SetExternalTapClose(externalTapClose),
                       mode);
}

void TellChallengeFunnel(const char* step) {
    const auto* challenge =
        VGChallengeLevelController::Exists() ? VGChallengeLevelController::Instance() : nullptr;
    if (const Level* level = Game::CurrentLevel(); level && challenge)
        VGAnalyticsHelper::SendChallengeFunnelEvent(level->ID, step, challenge->TimeLeftInSeconds(),
                                                    HalcyraAppConfig::CHALLENGE_LEVELS_OPTIONAL());
}

void ShowLevelOptions() {
    PopupManager::Show("ModalDialog_LevelOptions", PopupAdditionMode::STACK);
}

template <class Screen, class... Arguments>
void ShowDragonMissionsScreen(const char* prefabName, const Arguments&... arguments) {
    engine::Object* screen = engine::Template::Create(
        prefabName, UIPanelManager::GetRootTransform(UIPanelType::UGUI_DragonMissions));
    if (auto* view = screen ? screen->Get<Screen>() : nullptr) view->Show(arguments...);
}

} // namespace

void PopupFactory::ShowVictoryAnimation(const std::string& localizedText, Action whenHidden) {
    if (Component_VictoryPopup* holder = Component_VictoryPopup::Instance())
        if (holder->victoryPopup) holder->victoryPopup->Show(localizedText, "", std::move(whenHidden));
}

void PopupFactory::ShowLevelExitOptions() {
    VGAnalyticsHelper::SendUIEvent("InLevel", "LevelOptionsButton");
    BouncingArrow::Disable(HelpArrowTypeID::ExitLevel);
    ShowLevelOptions();
}

void PopupFactory::ShowChallengeExitOptions() {
    PopupManager::Show(std::make_shared<ChallengeExitDefinition>([] { UberShop::OpenShop("challenge"); },
                                                                 ShowBuyTimePopup, ShowLevelOptions),
                       PopupAdditionMode::STACK);
    PopupManager::RemoveFromQueue("ModalChallengeCountdown");
    TellChallengeFunnel("stuck");
}

void PopupFactory::ShowBuyTimePopup() {
    if (!Game::InAChallengeArea() || !VGChallengeLevelController::Exists()) {
        engine::Log::Error("Tried to show 'ModalBuyTime' while not in a challenge level!");
        return;
    }
    VGChallengeLevelController* challenge = VGChallengeLevelController::Instance();
    PopupManager::Show(ModalDialogDefinition::Create("ModalBuyTime")
                           ->SetCallbacks({challenge, &VGChallengeLevelController::OnExtraTimePurchased},
                                          {challenge, &VGChallengeLevelController::OnExtraTimeCancelled})
                           ->SetExternalTapClose(false),
                       PopupAdditionMode::STACK);
    TellChallengeFunnel("add_time");
}

void PopupFactory::ShowDragonMissions(const std::string& worldId) {
    ShowDragonMissionsScreen<Component_UGUI_ModalDragonMissions>("DragonMissions/ModalDragonMissions",
                                                                 worldId);
}
void PopupFactory::ShowDragonMissionsPrep(const std::string& missionId) {
    ShowDragonMissionsScreen<Component_UGUI_ModalDragonMissions_MissionPrep>(
        "DragonMissions/ModalDragonMissionPrep", missionId);
}
void PopupFactory::ShowDragonMissionsComplete(const SaveData_DragonMissionInstance& mission,
                                              Action whenClosed) {
    ShowDragonMissionsScreen<Component_UGUI_ModalDragonMissions_MissionComplete>(
        "DragonMissions/ModalDragonMissionComplete", mission, whenClosed);
}

void PopupFactory::ShowStillBeingBuilt() {
    ShowMessage("Dialogs/StillBeingBuilt_Title", "Dialogs/StillBeingBuilt_Body", true,
                PopupAdditionMode::STACK);
}

void PopupFactory::ShowGenericNetworkError() {
    ShowMessage("Script/Dialog_Purchase_Fail_Title", "Dialogs/Online_Connection_Warning", true,
                PopupAdditionMode::STACK);
}
void PopupFactory::ShowGenericPurchaseDisabled(bool externalTapClose, PopupAdditionMode mode) {
    ShowMessage("Script/Dialog_CannotSpendGemsChild_Title", "Script/Dialog_CannotSpendGemsChild_Body",
                externalTapClose, mode);
}
void PopupFactory::ShowGenericPurchaseFailed(bool externalTapClose, PopupAdditionMode mode) {
    ShowMessage("Script/Dialog_Purchase_Fail_Title", "Script/Dialog_Purchase_Fail_Body", externalTapClose,
                mode);
}

} // namespace game
