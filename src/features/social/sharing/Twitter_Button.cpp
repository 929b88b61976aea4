/*
 * Opens a Twitter search for the game's hashtag, but only once the player has agreed in a
 * two-button popup. A press reports the click, then stacks the popup, whose callback opens the
 * link.
 */
#include "features/social/sharing/Twitter_Button.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/crypto/Encoding.h"
#include "engine/object/Register.h"
#include "platform/device/Network.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Twitter_Button)

void Twitter_Button::BeginOnFirstFrame() {
    if (ButtonContainerObj) ButtonContainerObj->SetActive(false);
}

void Twitter_Button::Event_Pressed() {
    VGAnalyticsHelper::SendUIEvent("HUD", k_TWITTER);
    PopupManager::Show(
        ModalGeneric2ButtonDefinition::Presets::Simple2Button(
            k_TWITTER, "Script/Twitter_Dialog_Body", "Script/Twitter_Dialog_Button", true, &Twitter_Confirmed)
            ->SetLook(AnswerLook::Free),
        PopupAdditionMode::STACK);
}

void Twitter_Button::Twitter_Confirmed() {
    // The hashtag must be escaped: a bare # would begin the URL's fragment, and the search word
    // would never reach the server.
    platform::Network::OpenLink("https://twitter.com/search?src=typd&q=" + engine::EscapeUrl(k_HASHTAG));
}

} // namespace game
