/*
 * Compares the running game with the versions in the remote settings and puts up the popup that
 * offers or demands an update. FindOut makes a type of two comparisons, TryAddToPopupQueue makes a
 * popup of that type, and Fill sets its words and buttons. Two static objects set this going: one
 * listens for the HUD and handles the blocking case, the other takes a turn among the arrival
 * popups.
 */
#include "features/app_update/Modal_ForceUpdate.h"

#include "config/HalcyraAppConfig.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "framework/infra/VGUtils.h"
#include "game/Game.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Modal_ForceUpdate)

Modal_ForceUpdateDefinition::Modal_ForceUpdateDefinition(bool isBlocking)
    : ModalDialogDefinition("ModalForceUpdate"), IsBlocking(isBlocking) {
    // One value serves both: a blocking popup gets false twice, so neither the back button nor a
    // tap beside it closes it.
    CloseWithBackButton = CloseWithExternalTap = !isBlocking;
}

// A text that can't be read as a version counts as not newer, so a slip in the settings costs a
// warning and no popup.
static bool IsNewerThanThis(const std::string& version) {
    try {
        return VGUtils::CompareAppVersions(version, "") > 0;
    } catch (const engine::FormatError& error) {
        engine::Log::Warning(std::string("The settings name no version: ") + error.what());
        return false;
    }
}

ForceUpdateType Modal_ForceUpdate::FindOut() {
    const auto& settings = HalcyraAppConfig::Settings;
    if (!settings.ForceUpdate) return ForceUpdateType::NONE;
    // The two answers are bits: 1 for blocking, 2 for showing, and both together make 3, which is
    // ShowBlocking.
    const int blocks =
        IsNewerThanThis(settings.BlockingForceUpdateVersion) ? int(ForceUpdateType::Blocking) : 0;
    const int shows = IsNewerThanThis(settings.Version) ? int(ForceUpdateType::Show) : 0;
    return ForceUpdateType(blocks | shows);
}

bool Modal_ForceUpdate::TryAddToPopupQueue(ForceUpdateType forceUpdateType) {
    // This leans on the order of the enum's numbers: NONE (0) and Blocking alone (1) show nothing,
    // Show (2) and ShowBlocking (3) do.
    if (forceUpdateType < ForceUpdateType::Show) return false;
    PopupManager::Show(
        std::make_shared<Modal_ForceUpdateDefinition>(forceUpdateType == ForceUpdateType::ShowBlocking),
        PopupAdditionMode::REPLACE);
    return true;
}

void Modal_ForceUpdate::Fill(const Modal_ForceUpdateDefinition& definition) {
    UIUtils::SafeSetText(Header, Localization::Translate("Dialogs/New_Version_Available_Title"));
    UIUtils::SafeSetText(Description, Localization::Translate("Dialogs/New_Version_Available_Desc"));
    UIUtils::SafeSetText(Needed, Localization::Translate("GameLoader/Update_Needed"));
    // The button has no field for its words, so the label is looked for from the button's owner,
    // and its absence is tolerated.
    if (auto* words = GotoStoreButton->Owner()->GetInChildren<engine::Label>())
        words->SetText(Localization::Translate("Dialogs/New_Version_Available_Upgrade_Now"));
    UIUtils::SafeSetActive(Needed, definition.IsBlocking);
    UIUtils::SafeSetActive(CloseButton, !definition.IsBlocking);
}

void Modal_ForceUpdate::GotoStore() {
    VGUtils::OpenHalcyraStorePage();
}

// Where the game can't go on, this waits for no turn: tips and questions would take it.
static void InsistOnUpdate() {
    if (Game::GameState() == GameStateID::Error) return; // the player must read what went wrong
    const ForceUpdateType type = Modal_ForceUpdate::FindOut();
    // The HUD can be shown many times in a run, so a popup that is still in the queue isn't added
    // again.
    if (type == ForceUpdateType::ShowBlocking && !PopupManager::IsInQueue<Modal_ForceUpdateDefinition>())
        Modal_ForceUpdate::TryAddToPopupQueue(type);
}
// The comma gives the constant its value; what counts is the subscription made on the way, when
// the statics are initialised.
static const bool s_insistsOnUpdate = (UIPanelManager::HudShown() += &InsistOnUpdate, true);

// Else once in a run.
static bool AskForUpdate() {
    static bool wasAsked = false;
    // The flag is set before the settings are looked at, so a first turn that finds no update uses
    // up the run's one question, too.
    return !std::exchange(wasAsked, true) &&
           Modal_ForceUpdate::TryAddToPopupQueue(Modal_ForceUpdate::FindOut());
}
static const ArrivalPopup
    s_updatePopup({.turn = ArrivalTurn::ForYou,
                   .order = 0,
                   .places = {UIPanelManager::State::InWorldMap, UIPanelManager::State::InHomeCampLevel,
                              UIPanelManager::State::InNormalLevel, UIPanelManager::State::InChallengeLevel,
                              UIPanelManager::State::InEventLevel, UIPanelManager::State::InDragonHouseLevel},
                   .tryShow = AskForUpdate});

} // namespace game
