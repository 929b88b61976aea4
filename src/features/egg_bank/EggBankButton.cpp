/*
 * Puts the egg bank on the HUD as a button with badge and caption that opens the bank's window.
 * The HUD gets a static description whose functions ask VGEggBankManager for its state when they
 * are called, so the only state kept here is the end time of the "full" message and the button
 * itself. The component merely remembers itself, to give eggs a place to fly to. The manager's
 * update event is tied to a refresh of the HUD.
 */
#include "features/egg_bank/EggBankButton.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "features/egg_bank/VGEggBankManager.h"
#include "game/Game.h"
#include "levels/InLevel_UIEventHandler.h"
#include "texts/Localization.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(EggBankButton)

static engine::Ref<EggBankButton> s_eggBankButton;
// An end time, not a duration: another refusal within the three seconds starts them anew.
static double s_saysFullUntil = 0;

void EggBankButton::SetUpOnCreate() {
    s_eggBankButton = this;
}
engine::Object* EggBankButton::Place() {
    return s_eggBankButton ? s_eggBankButton->Owner() : nullptr;
}
void EggBankButton::ShowFullStatus() {
    constexpr double k_seconds = 3;
    s_saysFullUntil = engine::Time::Now() + k_seconds;
    HudFrame::Refresh();
}

void InLevel_UIEventHandler::ShowEggBank() {
    if (VGEggBankManager::IsFeatureActive() && Game::InHomeCampArea())
        PopupManager::Show("ModalEggBank", PopupAdditionMode::STACK);
}

static HudCaption EggsInBank() {
    // Tested before IsFull, since a full bank would otherwise show the ready caption instead.
    if (engine::Time::Now() < s_saysFullUntil) return {Localization::Translate("Script/EggBank_HUD_Full")};
    if (VGEggBankManager::IsFull()) return {Localization::Translate("Script/EggBank_HUD_Ready"), true};
    return {std::to_string(VGEggBankManager::CollectedEggs.size()) + " / " +
            std::to_string(VGEggBankManager::MaxEggs)};
}
static const HudButton s_eggBankHudButton(
    {.look = "hud/EggBank",
     .group = HudGroup::Main,
     .order = 3,
     .places = {HudButtonInfo::InHomeCampLevel},
     .applies =
         [] { return VGEggBankManager::IsFeatureActive() && !VGEggBankManager::CollectedEggs.empty(); },
     .badge = [] { return HudBadge{.count = VGEggBankManager::EggsToOpen()}; },
     .caption = EggsInBank,
     .clicked =
         [] {
             VGAnalyticsHelper::SendUIEvent("InGame", "EggBank");
             InLevel_UIEventHandler::ShowEggBank();
         }});
// The comma expression yields true; what counts is the subscription made at start-up.
static const bool s_eggBankButtonFollows = (VGEggBankManager::Updated() += HudFrame::Refresh, true);

} // namespace game
