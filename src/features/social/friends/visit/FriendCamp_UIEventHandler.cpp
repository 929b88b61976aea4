// What stands on the screen in another player's camp.
#include "features/social/friends/visit/FriendCamp_UIEventHandler.h"

#include "config/HalcyraAppConfig.h"
#include "engine/base/NumberText.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/friends/FriendEvents.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/friends/visit/VGCamp.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/hud/HudFrame.h"
#include "ui/widgets/Portrait.h"

namespace game {

REGISTER_COMPONENT(FriendCamp_UIEventHandler)

static VGUserModel::Ref Visited() {
    // Asking Exists first gives null outside a visit, which the functions below test for.
    return VGCamp::Exists() ? VGCamp::Instance()->User() : nullptr;
}

void FriendCamp_UIEventHandler::SetUpOnCreate() {
    const VGUserModel::Ref user = Visited();
    // Without a visit the face and labels keep what the scene gave them.
    if (!user) return;
    const auto number = [](int value) { return Localization::Number(value); };
    if (Face) Face->Show(user->ProfilePicUrl);
    UIUtils::SafeSetText(CampName, user->CampName);
    UIUtils::SafeSetText(DragonPower, number(user->DragonPower));
    UIUtils::SafeSetText(Score, number(user->Score));
    UIUtils::SafeSetText(Stars, number(user->StarCount));
}

// --- Asking for friendship ---

static bool s_isAsking = false; // the server hasn't answered yet

static bool MayAsk() {
    const VGUserModel::Ref user = Visited();
    // The model's type tells friends from strangers. The cast gives null for a missing user as
    // well, so user is tested separately, and before its id is read.
    const auto* known = dynamic_cast<const VGUserModel::Friend*>(user.get());
    // Stops holding as soon as a request is under way, so the same player can't be asked twice
    // while the answer is out.
    return user && !known && !s_isAsking && VGServices::GetFriendService()->CanInvite(user->Id);
}
static bool IsAsked() {
    const VGUserModel::Ref user = Visited();
    // Holds from the tap on and not just when the service knows of the invitation, so the player
    // sees the change at once.
    return user && (s_isAsking || VGServices::GetFriendService()->HasInviteBeenSent(user->Id));
}

static void AskForFriendship() {
    // Kept in the callback, so that the event names this player even if the visit has ended before
    // the answer comes.
    const VGUserModel::Ref user = Visited();
    // Raised before the refresh, so that MayAsk and IsAsked already give their new answers when
    // the buttons are drawn again.
    s_isAsking = true;
    HudFrame::Refresh();
    VGServices::GetFriendService()
        ->InviteFriend(user)
        .Then([user](bool isDone) {
            // Lowered before the refresh for the same reason. After a failure the player may ask
            // again; after a success IsAsked rests on HasInviteBeenSent alone.
            s_isAsking = false;
            HudFrame::Refresh();
            if (!isDone) return VGFriendUtils::ShowGenericError();
            SendFriendsEvent("add_friend", user.get());
            AudioManager::Play(SoundClipId::SFX_Friend_AddFriend);
        })
        .Forget();
}

// --- Reports ---

static bool MayReport() {
    const VGUserModel::Ref user = Visited();
    const auto* known = dynamic_cast<const VGUserModel::Friend*>(user.get());
    // Needs a Friend model where MayAsk needs that there is none, so one player is never offered
    // both. Guides and friends already blocked are left out.
    return HalcyraAppConfig::Settings.ReportingEnabled && known &&
           known->ProfileType != VGUserModel::Friend::Guide && !known->IsBlocked;
}
static void ReportVisited() {
    VGFriendUtils::ShowBlockOrReportUserPopup(Visited(), VGFriendUtils::GetDefaultBlockAction(Visited()));
}

// Ties a button to visits alone through places. The table below passes null where a button has no
// condition or no action of its own.
static HudButtonInfo InVisit(const char* look, HudGroup group, int order, bool (*applies)(),
                             void (*clicked)()) {
    return {.look = look,
            .group = group,
            .order = order,
            .places = {HudButtonInfo::InFriendCamp},
            .applies = applies,
            .clicked = clicked};
}
// The two buttons for asking share a group and take turns: once AskForFriendship raises
// s_isAsking, MayAsk turns false and IsAsked true.
static const HudButton s_visitButtons[] = {
    HudButton(InVisit("hud/LeaveVisit", HudGroup::Place, 1, nullptr, Game::Request_LoadHome)),
    HudButton(InVisit("hud/Visited", HudGroup::Place, 2, nullptr, nullptr)),
    HudButton(InVisit("hud/AskVisited", HudGroup::Main, 1, MayAsk, AskForFriendship)),
    HudButton(InVisit("hud/AskedVisited", HudGroup::Main, 2, IsAsked, nullptr)),
    HudButton(InVisit("hud/ReportVisited", HudGroup::Wallet, 1, MayReport, ReportVisited)),
};

} // namespace game
