/*
 * Runs the popup that holds the friend tabs. Its page and edit mode live in the definition: Fill
 * applies them to the tabs, and Tick writes back what the player has changed, so filling again
 * from the same definition restores them. Fill also sets m_friendsTab, which Tick relies on.
 */
#include "features/social/friends/hub/Component_NGUI_FriendHub.h"

#include "engine/object/Register.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/friends/hub/Component_NGUI_FriendsTab.h"
#include "framework/services/VGServices.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_FriendHub)

void Component_NGUI_FriendHub::Open() {
    PopupManager::Show(std::make_shared<FriendHubDefinition>(), PopupAdditionMode::STACK);
}

void Component_NGUI_FriendHub::Fill(const FriendHubDefinition& definition) {
    ISocialModuleFriendService& friends = *VGServices::GetFriendService();
    ShowOnline(friends.CanSetCampProfile());
    // Without a profile the hub opens on the friends page, whichever was asked for.
    if (!friends.HasCampProfileBeenSet()) definition.Tab = Friends;
    if (definition.Tab != Tabs->Page()) Tabs->ShowPage(definition.Tab);
    m_friendsTab = Owner()->GetInChildren<Component_NGUI_FriendsTab>(true);
    m_friendsTab->SetEditMode(definition.IsEditing);
    // Only the first filling from a definition renews the list; the exchange marks it as done for
    // later ones.
    if (definition.Tab == Friends && !std::exchange(definition.IsUpToDate, true)) m_friendsTab->Renew();
    if (friends.CanSetCampProfile()) return;
    // The offline view stands until this answers, which may be after the popup has gone; hence the
    // Ref.
    friends.Authenticate()
        .Then([self = engine::Ref<Component_NGUI_FriendHub>(this)](bool isOnline) {
            if (self && isOnline) self->ShowOnline(true);
        })
        .Forget();
}

void Component_NGUI_FriendHub::ShowOnline(bool isOnline) {
    UIUtils::SafeSetActive(OnlineMode, isOnline);
    UIUtils::SafeSetActive(OfflineMode, !isOnline);
}

void Component_NGUI_FriendHub::Tick() {
    const auto& definition = static_cast<const FriendHubDefinition&>(*m_definition);
    const ISocialModuleFriendService& friends = *VGServices::GetFriendService();
    definition.IsEditing = m_friendsTab->IsInEditMode();
    if (RequestCount) RequestCount->SetCount(friends.GetRequestCount());
    // The exchange stores the present page and gives back the former one, so a page flip passes
    // this line just once. Fill has already matched the two, so opening doesn't count as a flip.
    if (std::exchange(definition.Tab, Tabs->Page()) == Tabs->Page()) return;
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
    if (definition.Tab == Friends) m_friendsTab->Renew();
    const bool isForKnownPlayers = definition.Tab != Friends; // there he meets others, who see his name
    if (isForKnownPlayers && !friends.HasCampProfileBeenSet())
        VGFriendUtils::ShowEditProfilePopup(true, false);
}

void Component_NGUI_FriendHub::OnCloseClicked() {
    PlayDialogClosedSound();
    Hide();
}

} // namespace game
