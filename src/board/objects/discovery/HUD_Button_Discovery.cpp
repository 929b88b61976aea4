/*
 * Offers a HUD button while newly discovered kinds wait to be looked at, and opens the menu for
 * the oldest of them. The static description gives HUDButtonSpotManager the condition for showing
 * it, and the component created last is the one that Instance hands out.
 */
#include "board/objects/discovery/HUD_Button_Discovery.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/discovery/Menu_ItemsDiscovered.h"
#include "data/Globals.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(HUD_Button_Discovery)

// A newcomer learns to merge before anything else.
static bool IsFirstLevelStillToBeWon() {
    const Level& level = *Game::CurrentLevel();
    return level.ID == Globals::k_firstLevelID && !level.Data->EverCompleted();
}
static const HudButton
    s_discoveryButton(HUDButtonSpotManager::Describe(HUDButtonSharedSpotIDs::Discovery, "hud/Discovery", [] {
        // WantsToShow must be asked first: it is false outside of levels, and the second test uses
        // the current level without a check for null.
        return HUD_Button_Discovery::WantsToShow() && !IsFirstLevelStillToBeWon();
    }));

static engine::Ref<HUD_Button_Discovery> s_button;

void HUD_Button_Discovery::SetUpOnCreate() {
    s_button = this;
}

HUD_Button_Discovery* HUD_Button_Discovery::Instance() {
    // Outside of levels the answer is null even if the component still exists.
    return Game::InLevelOrHome() ? s_button.Get() : nullptr;
}

engine::Object* HUD_Button_Discovery::DiscoveryButtonObj() {
    const HUD_Button_Discovery* button = Instance();
    return button ? button->Owner() : nullptr;
}

bool HUD_Button_Discovery::WantsToShow() {
    return Game::InLevelOrHome() && Game::CurrentLevel()->State() == LevelStateID::Playing &&
           !Menu_ItemsDiscovered::NewDiscoveryList.empty();
}

bool HUD_Button_Discovery::IsShowing() const {
    return Owner()->IsActive();
}

void HUD_Button_Discovery::Pressed() {
    VGAnalyticsHelper::SendUIEvent_Revised("Discovery");
    const auto& found = Menu_ItemsDiscovered::NewDiscoveryList;
    // The list can have been emptied since the button appeared. It then hides itself instead of
    // reading the front of an empty list.
    if (found.empty()) return Owner()->SetActive(false);
    // The kind stays on the list here, so opening the menu does not by itself make the button go.
    PopupManager::Show(
        std::make_shared<DiscoveryMenuDefinition>(*found.front(), DiscoveryMenuTypeID::Discovery),
        PopupAdditionMode::STACK);
}

} // namespace game
