/*
 * Shows how far the player's invitations have come and how many dragons are left, and gives the
 * dragon once the friend service allows it. OnEnabled and Tick both lead to UpdateUI, which
 * redraws about once a second and also tries the claim, so a dragon comes without a click. The
 * invite buttons share a text by the system's own sharing or through Facebook, and a redraw then
 * picks up the count from the service. What was given already is counted both in the local save
 * and in the user model.
 */
#include "features/social/friends/hub/Component_NGUI_SocialDragonProgress.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "data/time/TimeFormatUtils.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/friends/FriendEvents.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/moderation/VGHelpshiftUtils.h"
#include "features/social/sharing/VGNativeShare.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/services/VGServices.h"
#include "levels/GivenOnce.h"
#include "platform/server/LocalServer.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_SocialDragonProgress)

static constexpr char k_friendDragon[] = "Dragon_Friend_0";
static const std::string k_friendDragonClaim = "friend dragon:";

static ISocialModuleFriendService& Inviting() {
    return *VGServices::GetFriendService();
}

// The server also knows of those that the player got in an earlier camp.
static int DragonsGiven() {
    // This prefix has to match the claim that TryClaimDragon builds. A change to
    // k_friendDragonClaim would leave dragons that are already saved out of the count.
    const auto here = std::ranges::count_if(GivenOnce::GetSaveDataObject().Ids, [](const std::string& id) {
        return id.starts_with("gift:" + k_friendDragonClaim);
    });
    const auto me = Inviting().GetMyUserModel();
    // The larger of the two and not their sum, as both can count the same dragon: 3 in the save
    // and 5 on the server make 5. Without a user model only the save counts.
    return std::max(int(here), me ? me->RewardsClaimed : 0);
}

// --- What it shows ---

void Component_NGUI_SocialDragonProgress::OnEnabled() {
    UpdateUI();
}
void Component_NGUI_SocialDragonProgress::Tick() {
    if (engine::Time::RealNow() >= m_nextUpdate) UpdateUI();
}

static std::string WhatInvitationsBring() {
    // During the cooldown the text names the time left, which stays current because Tick redraws
    // it each second.
    if (!Inviting().IsSocialInviteInCooldown())
        return Localization::Translate("Dialogs/Friend_Social_Dragon_Desc_Short_Daily");
    const auto left = engine::TimeSpan::FromSeconds(Inviting().SecondsToNewInvites());
    return Localization::Translate("Script/Friend_Social_Dragon_Come_Back",
                                   TimeFormatUtils::InTwoUnits(left));
}

void Component_NGUI_SocialDragonProgress::UpdateUI() {
    // Set before the early return, so that a call that finds nothing left also puts off the next
    // one by a second.
    m_nextUpdate = engine::Time::RealNow() + 1;
    // With a limit of 9 and 7 given, 2 are left. At 0 the component switches itself off and the
    // claim further down isn't reached.
    const int left = SocialDragonClaimLimit - DragonsGiven();
    UIUtils::SafeSetActive(this, left > 0);
    if (left <= 0) return;
    UIUtils::SafeSetText(DragonsLeft, Localization::Translate("Script/Smart_Timed_Shop_Quantity_Left", left));
    // Step i shows when more than i invitations are sent: with 2 sent, steps 0 and 1 show and the
    // later ones are hidden.
    for (std::size_t i = 0; i < Steps.size(); ++i)
        UIUtils::SafeSetActive(Steps[i].Get(), int(i) < Inviting().GetSocialInvitesSent());
    // Needs no timer of its own: the first redraw after m_copiedUntil brings back the usual text.
    const bool wasCopied = engine::Time::RealNow() < m_copiedUntil;
    UIUtils::SafeSetText(ProgressLabel, wasCopied ? Localization::Translate("Friends/Invite_Copied")
                                                  : WhatInvitationsBring());
    TryClaimDragon();
}

static void ShowFriendDragon(const std::string& text) {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Script/Friend_Social_Dragon_Title", text, "Script/Button_Okay", true,
                           MatchObjectDefinition::Find(k_friendDragon), true),
                       PopupAdditionMode::STACK);
}

// --- The dragon ---

// It is given first, once for these four; the server only takes note. A lost note is sent again, and nothing
// is given for it.
void Component_NGUI_SocialDragonProgress::TryClaimDragon() {
    const auto me = Inviting().GetMyUserModel();
    // The exchange stands last, so the flag goes up only when there is a user and something to
    // claim. While it is up, the calls from each redraw end here. A success lowers it; after a
    // failure it stays up for as long as this component lives.
    if (!me || !Inviting().CanClaimSocialDragon() || std::exchange(m_isClaiming, true)) return;
    // The number of rewards claimed tells one dragon from the next: user "u1" with 2 rewards gets
    // "friend dragon:u1:2". Until the server has counted this one, a new try builds the same text
    // again.
    const std::string claim = k_friendDragonClaim + me->Id + ":" + std::to_string(me->RewardsClaimed);
    // Popup, sound and event belong to a gift that was really dropped just now; the note to the
    // server below goes out either way.
    if (VGFriendUtils::DropGiftsInCamp({{"", k_friendDragon, claim}})) {
        ShowFriendDragon(Localization::Translate("Script/Friend_Social_Dragon_Obtained",
                                                 MatchObjectDefinition::Find(k_friendDragon)->Name()));
        AudioManager::Play(SoundClipId::SFX_Friend_SocialDragonGet);
        SendFriendsEvent("get_social_dragon");
    }
    Inviting()
        .TryClaimSocialDragon()
        .Then([self = engine::Ref<Component_NGUI_SocialDragonProgress>(this)](bool isDone) {
            if (self) self->m_isClaiming = !isDone; // else the server hears of it when the hub opens again
        })
        .Forget();
}

void Component_NGUI_SocialDragonProgress::OnSocialDragonClicked() {
    AudioManager::Play(SoundClipId::SFX_Friend_SocialDragonProgress);
    ShowFriendDragon("Dialogs/Friend_Social_Dragon_Desc");
}

// --- Inviting ---

static std::string Invitation() {
    const auto me = Inviting().GetMyUserModel();
    std::string page = HalcyraAppConfig::FRIENDS_INVITE_URL();
    // Without a configured page the invitation names the address that the local server gives for
    // others.
    if (page.empty()) page = platform::LocalServer::AddressForOthers();
    return std::string(
        engine::Trim(Localization::Translate("Script/Friend_Email_Body", me ? me->Tag : "", page)));
}
static void SendInviteEvent(const std::string& type, const std::string& ids = {}) {
    VGAnalyticsHelper::EventFields fields{{"type", type}};
    // Left out when empty, as with the native share, which doesn't tell who was invited.
    if (!ids.empty()) fields.Set("invited_user_fb_id", ids);
    VGAnalyticsHelper::SendEvent("friends_invite", fields, {"invited_user_fb_id"});
}

void Component_NGUI_SocialDragonProgress::OnSendInviteClicked() {
    constexpr double k_secondsToRead = 6;
    AudioManager::Play(SoundClipId::SFX_Friend_TapInvite);
    // Nobody could follow an invitation to a game that is alone.
    if (platform::LocalServer::IsOwn()) return VGHelpshiftUtils::ShowHowFriendsMeet();
    // A failed share ends here, so it is neither shown as copied nor counted as an invitation.
    if (!VGNativeShare::Share(Invitation())) return VGFriendUtils::ShowGenericError();
    // Has to be set before UpdateUI, which reads it; the other way round the label would change a
    // second late.
    m_copiedUntil = engine::Time::RealNow() + k_secondsToRead;
    UpdateUI();
    SendInviteEvent("native_message");
    Inviting()
        .SocialInviteSent()
        .Then([self = engine::Ref<Component_NGUI_SocialDragonProgress>(this)](bool) {
            // The result isn't looked at, because the redraw asks the service for the count
            // anyway. The Ref keeps this from touching a component that is gone by then.
            if (self) self->UpdateUI();
        })
        .Forget();
}

static void ShowFacebookInfo() {
    PopupFactory::ShowMessage("Dialogs/Facebook_Info_Title", "Dialogs/Facebook_Info_Desc");
}
void Component_NGUI_SocialDragonProgress::OnFacebookInfoClicked() {
    ShowFacebookInfo();
}

static void InviteThroughFacebook() {
    VGServices::GetFacebookAdapter()->SendAppRequest(
        Localization::Translate("Script/Friend_Email_Subject"),
        [](const std::vector<std::string>& friendIds) {
            std::string ids;
            // Puts a comma between ids but none in front: "12" and "34" become "12, 34".
            for (const std::string& id : friendIds) ids += (ids.empty() ? "" : ", ") + id;
            SendInviteEvent("facebook", ids);
        },
        ShowFacebookInfo);
}
void Component_NGUI_SocialDragonProgress::OnFacebookClicked() {
    AudioManager::Play(SoundClipId::SFX_Friend_TapInvite);
    IFacebookService& facebook = *VGServices::GetFacebookAdapter();
    if (facebook.IsLoggedIn()) return InviteThroughFacebook();
    // The invitation is handed to Login as the step to follow, so the player needn't tap the
    // button twice.
    facebook.Login(InviteThroughFacebook);
}

} // namespace game
