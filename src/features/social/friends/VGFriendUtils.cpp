/*
 * Ties the friend service to the rest of the game: a settings entry, the camp's greeting, the
 * profile editor, blocking and reporting, and gifts dropped in the camp. The entry and the
 * greeting register themselves during static setup; the other functions run on demand. A missing
 * sign-in and a refused block lead to the same error dialog, which gives way to a notice of a ban.
 * Gifts are recorded through GivenOnce, so that a repeated call skips those already given.
 */
#include "features/social/friends/VGFriendUtils.h"

#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObjectLists.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "data/DragonPowerGoal.h"
#include "features/social/friends/FriendEvents.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/hub/EditCampProfile.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "features/social/moderation/ModerationDialogs.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/GivenOnce.h"
#include "levels/Goods.h"
#include "platform/device/Network.h"
#include "ui/GuiManager.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/settings/Setting.h"

namespace game {

static bool AreFriendsOn() {
    const ISocialModuleFriendService* friends = VGServices::GetFriendService();
    return friends && friends->IsSocialModuleEnabled() && friends->CanSetCampProfile();
}
static const Setting
    s_campProfileSetting({.name = "CampProfile",
                          .text = "Settings/CampProfile",
                          .icon = "icon_camp",
                          .order = 10,
                          .isShown = AreFriendsOn,
                          .pressed = [] { VGFriendUtils::ShowEditProfilePopup(true, true); }});

// The comma expression adds the handler during static setup; the true only gives the variable a
// value. Until the player has set a profile, the greeting stays as it came.
static const bool s_playerNamesCamp = (
    BoardHooks::Greets() +=
    [](std::string& greeting) {
        const ISocialModuleFriendService* friends = VGServices::GetFriendService();
        if (Game::InHomeCampArea() && friends && friends->IsSocialModuleEnabled() &&
            friends->HasCampProfileBeenSet())
            greeting = friends->GetMyUserModel()->CampName;
    },
    true);

// Needs a friend service. When the player isn't signed in, the editor doesn't open later by itself
// and saved is not called: he sees the error, and the sign-in that may start here only helps his
// next try.
void VGFriendUtils::ShowEditProfilePopup(bool canClose, bool andAuthenticate, Action saved) {
    ISocialModuleFriendService& friends = *VGServices::GetFriendService();
    if (friends.CanSetCampProfile()) {
        const auto editor = std::make_shared<EditCampProfileDefinition>();
        editor->CloseWithExternalTap = canClose;
        editor->Saved = std::move(saved);
        return PopupManager::Show(editor, PopupAdditionMode::STACK);
    }
    ErrorReporting::LogErrorToAnalytics("CantEditFriendProfile",
                                        "Tried to edit friend profile, but friend service is not ready.",
                                        "FriendService");
    ShowGenericError();
    if (andAuthenticate) friends.Authenticate().Forget();
}

void VGFriendUtils::ShowGenericError(PopupAdditionMode mode) {
    if (KestrinReportManager::ShowBan()) return; // that is why
    const auto dialog = ModalGeneric1ButtonDefinition::Presets::Simple1Button(
        "Script/Dialog_Purchase_Fail_Title",
        IsConnectionActive() ? "Script/Friend_Generic_Error" : "Dialogs/Friends_Connection_Error");
    PopupManager::Show(dialog, mode);
}

// --- Unkind people ---

bool VGFriendUtils::ShowBlockOrReportUserPopup(const VGUserModel::Ref& user, std::function<void()> onBlock) {
    // Null for a null user and for one who isn't a Friend, so the dereference below is reached
    // only with a real one.
    const auto* known = dynamic_cast<const VGUserModel::Friend*>(user.get());
    if (!HalcyraAppConfig::Settings.ReportingEnabled || !known) return false;
    if (known->ProfileType == VGUserModel::Friend::Guide || known->IsBlocked) return false;
    PopupManager::Show(std::make_shared<ModalBlockOrReportDefinition>(*user, std::move(onBlock)),
                       PopupAdditionMode::STACK);
    return true;
}

std::function<void()> VGFriendUtils::GetDefaultBlockAction(const VGUserModel::Ref& user) {
    return [user] {
        auto* known = dynamic_cast<VGUserModel::Friend*>(user.get());
        if (known) known->IsBlocked = true; // at once; what the server refuses is taken back
        // The answer may come later. Holding user in its handler keeps known valid, since that is
        // a plain pointer into the same object. A user who isn't a Friend has no flag to set or
        // take back, but the block is still sent.
        VGServices::GetFriendService()
            ->BlockPlayer(user)
            .Then([user, known](bool isDone) {
                if (isDone) return SendFriendsEvent("block_friend", user.get());
                if (known) known->IsBlocked = false;
                ShowGenericError();
            })
            .Forget();
    };
}

// --- What friends need ---

bool VGFriendUtils::IsConnectionActive() {
    return platform::Network::IsReachable();
}
// Takes its number from the constant that IsFriendModeRequirementMet compares with, so that the
// goal and the check can't drift apart.
static const DragonPowerGoal s_friendsGoal("Friends/Title",
                                           [] { return VGFriendUtils::k_dragonPowerNeeded; });
bool VGFriendUtils::IsFriendModeRequirementMet() {
    return DrawnObjectLists::TotalDragonPower() >= k_dragonPowerNeeded;
}

// --- Gifts ---

bool VGFriendUtils::DropGiftsInCamp(const std::vector<VGGiftModel>& gifts, const std::string& mark) {
    Goods goods{.source = ItemSource::Custom(ItemSource::CustomSourceFriendGift),
                .bubbleLabel = "Dialogs/Friend_Gift_Orb_Label",
                .bubbleSource = LootOrbSource::FriendGift};
    std::vector<std::string> claims;
    for (const VGGiftModel& gift : gifts) {
        const std::string claim = "gift:" + gift.GiftRequestKey;
        if (GivenOnce::Has(claim)) continue;
        if (!MatchObjectDefinition::Find(gift.GiftId)) {
            GuiManager::ErrorMessage("Tried to collect friend gift but definition does not exist: " +
                                     gift.GiftId);
            continue;
        }
        goods.objects.push_back(gift.GiftId);
        claims.push_back(claim);
    }
    // Claims are made in the callback that Give gets and not in the loop, so that no gift is
    // marked as given while they are still being collected.
    return !claims.empty() && goods.Give([&] {
        for (const std::string& claim : claims) GivenOnce::Claim(claim);
        if (!mark.empty()) GivenOnce::Claim(mark);
        return true;
    });
}

} // namespace game
