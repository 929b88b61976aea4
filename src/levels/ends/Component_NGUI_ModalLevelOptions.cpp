#include "levels/ends/Component_NGUI_ModalLevelOptions.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/PlaceRules.h"
#include "data/currencies/Currencies.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/ends/LastStars.h"
#include "levels/map/WorldMapManager.h"
#include "sound/MusicManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalLevelOptions)

void Component_NGUI_ModalLevelOptions::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    UIUtils::SafeSetInteractable(ButtonLoadHome, Level::UnlockedAnyCamps);
    UIUtils::SafeSetInteractable(ButtonReset, PlaceRules::Here().canBeginAnew);
    UIUtils::SafeSetActive(ButtonReset, PlaceRules::Here().canBeginAnew);
    const int cost = WorldMapManager::CostToReturn(*Game::CurrentLevel()->Data);
    UIUtils::SafeSetText(ReturnCost, cost > 0 ? Localization::Translate("Levels/Options_ReturnCost", cost)
                                              : Localization::Translate("Levels/Options_ReturnFree"));
    UIUtils::SafeSetActive(ReturnChalice, cost > 0);
    UIUtils::SafeSetActive(CloseNote, cost > 0);
    if (cost > 0 && !Currencies::CanAfford(CurrencyID::Energy, cost)) // who leaves now can't come back soon
        UIUtils::SafeSetColor(ReturnCost, engine::Color::Rgb(0xe0203c));
    MusicManager::FadeOut(1, 0.25f);
}

void Component_NGUI_ModalLevelOptions::OnClosed() {
    if (!Game::IsChangingScenes) MusicManager::FadeInDefault();
}

// The land may have won behind this popup: its feast isn't left.
static bool IsOver() {
    const Level* level = Game::CurrentLevel();
    return level && (level->State() != LevelStateID::Playing || VictoryWaits());
}

void Component_NGUI_ModalLevelOptions::Event_WorldButtonPressed() {
    if (IsOver()) return Hide();
    VGAnalyticsHelper::SendUIEvent("LevelOptions", "WorldButton");
    Game::Request_LoadWorldMap();
    Hide();
}
void Component_NGUI_ModalLevelOptions::Event_CampButtonPressed() {
    if (IsOver()) return Hide();
    VGAnalyticsHelper::SendUIEvent("LevelOptions", "CampButton");
    Game::Request_LoadHome();
    Hide();
}

static void ResetLevel() {
    if (Level* level = Game::CurrentLevel()) level->SetState(LevelStateID::Resetting);
}
void Component_NGUI_ModalLevelOptions::Event_ResetLevelButtonPressed() {
    VGAnalyticsHelper::SendUIEvent("LevelOptions", "ResetLevelButton");
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Script/Dialog_ResetLevel_Title", "Script/Dialog_ResetLevel_Body",
                           "Script/Button_Reset", true, ResetLevel),
                       PopupAdditionMode::REPLACE);
}

void Component_NGUI_ModalLevelOptions::Event_CloseBoxPressed() {
    VGAnalyticsHelper::SendUIEvent("LevelOptions", "Close");
    Hide();
}

} // namespace game
