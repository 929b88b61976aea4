/*
 * Puts the friends button on the HUD and keeps its hints and numbers fresh. The HUD entry at the
 * end shows the count of requests and opens the hub, while the component's Tick offers the tip,
 * sets the gift clock and asks for new requests. Both sides share one saved flag: a click that
 * gets past the ban and the warning sets it, and from then on neither arrow nor tip is started
 * here again.
 */
#include "features/social/friends/hub/Component_NGUI_FriendHubButton.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/friends/hub/Component_NGUI_FriendHub.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "presentation/BouncingArrow.h"
#include "presentation/TomeTipManager.h"
#include "presentation/VGCinematicController.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_FriendHubButton)

static constexpr char k_friendTipShown[] = "FRIEND_TIP_SHOWN_KEY";
static constexpr char k_friendsTip[] = "Tip_Friends";

static bool WasHubOpened() {
    return VGServices::GetDB()->GetBool(k_friendTipShown);
}
void Component_NGUI_FriendHubButton::BeginOnFirstFrame() {
    // The arrow goes with this visit.
    const bool isNew = !WasHubOpened() && !TomeTipManager::EverShown(k_friendsTip);
    if (isNew) BouncingArrow::Enable(HelpArrowTypeID::Friends);
}

// Says what the new button is for, as soon as nothing else holds the player.
static void ExplainFriends() {
    if (WasHubOpened() || TomeTipManager::EverShown(k_friendsTip) || KestrinReportManager::IsBanned()) return;
    if (!VGCinematicController::IsInCinematic() && !PopupManager::CurrentDialog())
        TomeTipManager::ShowDialog(k_friendsTip);
}

void Component_NGUI_FriendHubButton::Tick() {
    constexpr double k_updateInterval = 1, k_pollInterval = 60;
    const double now = engine::Time::RealNow();
    // Both times start at zero, so the first tick does everything. Later the poll is reached only
    // through the one-second gate: a poll at second 10 is next due at 70, and goes out with the
    // first update from then on.
    if (now < m_nextUpdate) return;
    m_nextUpdate = now + k_updateInterval;
    ExplainFriends();
    ISocialModuleFriendService& friends = *VGServices::GetFriendService();
    UIUtils::SafeSetActive(FriendNoGiftCooldownPipContainer, friends.GetNumberOfGiftsLeftToSend() < 1);
    if (now < m_nextPoll) return;
    m_nextPoll = now + k_pollInterval;
    friends.GetRequestsList().Forget(); // for the badge
}

// The service may be null, so it is tested before it is asked anything.
static bool AreFriendsOn() {
    const ISocialModuleFriendService* friends = VGServices::GetFriendService();
    return friends && friends->IsSocialModuleEnabled() && VGFriendUtils::IsFriendModeRequirementMet();
}

static void OpenFriendHub() {
    VGAnalyticsHelper::SendUIEvent_Revised("Friends");
    // Whoever is stopped here leaves the flag unset, so arrow and tip stay due.
    if (KestrinReportManager::ShowBan() || KestrinReportManager::ShowWarning()) return;
    VGServices::GetDB()->SetBool(k_friendTipShown, true, true);
    BouncingArrow::Disable(HelpArrowTypeID::Friends);
    Component_NGUI_FriendHub::Open();
}

static const HudButton s_friendsButton(
    {.look = "hud/Friends",
     .group = HudGroup::People,
     .order = 1,
     .places = {HudButtonInfo::InHomeCampLevel},
     .applies = AreFriendsOn,
     .badge = [] { return HudBadge{.count = VGServices::GetFriendService()->GetRequestCount()}; },
     .clicked = OpenFriendHub});

} // namespace game
