/*
 * Shows a popup for one member out of a list, with arrows to the others and what can be done about
 * that person. ShowMemberInfoPopup puts the list and an index into a definition; Fill and Step
 * both end in ShowMember, which draws the member at that index and closes the menu. The buttons
 * for leaders are decided later, in ShowAdminOptions, each time the menu opens. Visiting and
 * inviting get their answers later, so their handlers hold a Ref and ask whether the popup still
 * shows before they touch it.
 */
#include "features/social/dens/views/DensViewMemberInfo.h"

#include "engine/base/NumberText.h"
#include "engine/object/Register.h"
#include "features/social/api/VGUserModel.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/views/DenTexts.h"
#include "features/social/friends/FriendEvents.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "framework/services/VGServices.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/Portrait.h"

namespace game {

using Dens = VGNakamaGroupService;
using Rights = Dens::Member::Rights;
using enum Dens::PermissionType;

REGISTER_COMPONENT(DensViewMemberInfo)

void DensUI::ShowMemberInfoPopup(Dens::Members members, int index) {
    // Refuses an empty list as well as a bad index, so that Shown() can index without a check and
    // Step never divides by 0.
    if (index < 0 || index >= int(members.size())) return;
    ShowPopup(std::make_shared<DensMemberInfoDefinition>(std::move(members), index));
}

void DensUI::ReportMember(const Dens::Member& member) {
    // This refers into the member that was passed and is used after the popup is closed, so the
    // caller has to pass one that doesn't belong to the popup.
    const std::string& id = member.User.metadata.ombrevia_id;
    // If a report can't be made, the player is told so and the popup stays; otherwise the popup
    // closes first and the report follows.
    if (!KestrinReportManager::CanReport(ReportType::User, id))
        return ShowErrorPopup("Script/Report_Already_Submitted",
                              "Dialogs/Block_Reporting_User_Already_Reported");
    CloseActivePopup();
    KestrinReportManager::Report(ReportType::User, id, member.User.display_name);
}

void DensViewMemberInfo::Fill(const DensMemberInfoDefinition& definition) {
    const bool isList = definition.Members.size() > 1;
    UIUtils::SafeSetActive(Prev.Get(), isList);
    UIUtils::SafeSetActive(Next.Get(), isList);
    ShowMember();
}

void DensViewMemberInfo::Step(int by, const char* click) {
    VGDenAnalyticsHelper::TrackDenUIClick(std::string("MemberInfo:") + click);
    const int count = int(Own().Members.size());
    // Wraps at both ends: of 3 members, index 0 and by -1 give (0 - 1 + 3) % 3 = 2, and index 2
    // and by 1 give 6 % 3 = 0.
    Own().Index = (Own().Index + by + count) % count;
    ShowMember();
}

void DensViewMemberInfo::ShowMember() {
    const Member& member = Shown();
    const bool isMe = member.User.id == VGDenUtils::GetMyUserId();
    const ISocialModuleFriendService* friends = VGServices::GetFriendService();
    // May be empty, and then Details stays empty too instead of showing the preface with nothing
    // after it.
    const std::string seen = DenTexts::LastSeen(member);
    Face->Show(member.User.avatar_url);
    UIUtils::SafeSetActive(Face->Crown, member.Role == Rights::SuperAdmin);
    // The player himself counts as online without being looked up, since he is looking at the
    // popup.
    UIUtils::SafeSetActive(Face->Online, isMe || member.IsOnline());
    UIUtils::SafeSetText(PlayerName, member.User.display_name);
    UIUtils::SafeSetText(
        Details,
        seen.empty() ? "" : Localization::Translate("Script/Den_Member_LastSeen_Preface") + " " + seen);
    UIUtils::SafeSetText(Power, Localization::Number(member.User.metadata.dragon_power));
    UIUtils::SafeSetText(Stars, Localization::Number(member.User.metadata.stars));
    UIUtils::SafeSetActive(Dots.Get(), !isMe);
    UIUtils::SafeSetActive(Visit.Get(), !isMe);
    // The service may be null, so it is tested before it is asked; without it the button is
    // hidden.
    UIUtils::SafeSetActive(Add.Get(), !isMe && friends && friends->CanInvite(member.User.id));
    UIUtils::SafeSetActive(EditProfile.Get(), isMe);
    // The buttons in the menu were decided for the member shown before, so it closes and has to be
    // opened anew.
    UIUtils::SafeSetActive(Menu, false);
}

// --- What may be done about him ---

void DensViewMemberInfo::ShowAdminOptions() {
    const Member& member = Shown();
    const bool leads = member.Role == Rights::SuperAdmin, isMe = member.User.id == VGDenUtils::GetMyUserId();
    // Promote and Demote exclude each other through the member's role. For another player who is
    // SuperAdmin, with all rights granted, Demote and Kick appear and Promote doesn't; for one who
    // isn't, it is Promote and Kick. On the player's own entry none of the three appears.
    UIUtils::SafeSetActive(Promote.Get(), !isMe && !leads && Dens::CheckMyPermission(PromoteUser));
    UIUtils::SafeSetActive(Demote.Get(), !isMe && leads && Dens::CheckMyPermission(DemoteUser));
    UIUtils::SafeSetActive(Kick.Get(), !isMe && Dens::CheckMyPermission(KickUser));
    // Comes last, so the menu appears with its buttons already right.
    UIUtils::SafeSetActive(Menu, true);
}

bool DensViewMemberInfo::CloseMenu() {
    // Read before the menu is hidden, since callers need to know how it was.
    const bool wasOpen = Menu && Menu->IsActive();
    UIUtils::SafeSetActive(Menu, false);
    return wasOpen;
}
void DensViewMemberInfo::OnMenu() {
    VGDenAnalyticsHelper::TrackDenUIClick("MemberInfo:ContextMenu");
    // Works as a switch: an open menu is closed by the test itself, a closed one is filled and
    // shown.
    if (!CloseMenu()) ShowAdminOptions();
}

void DensViewMemberInfo::OnPromote() {
    VGDenAnalyticsHelper::TrackDenUIClick("MemberInfo:Promote");
    // Changes nothing yet; a popup asks first, as it does for a kick. Demoting goes ahead at once.
    DensUI::ShowConfirmPromotePopup(Shown());
}
void DensViewMemberInfo::OnDemote() {
    VGDenAnalyticsHelper::TrackDenUIClick("MemberInfo:Demote");
    // Both ids are copied before Hide, because Shown() reads from this popup's definition.
    const std::string userId = Shown().User.id;
    const std::string groupId = Dens::MyGroup() ? Dens::MyGroup()->Id : "";
    Hide();
    Dens::DemoteUserAsync(groupId, userId).Forget(); // the drawer tells what came of it
}
void DensViewMemberInfo::OnKick() {
    VGDenAnalyticsHelper::TrackDenUIClick("MemberInfo:Kick");
    DensUI::ShowConfirmKickPopup(Shown());
}
void DensViewMemberInfo::OnReport() {
    VGDenAnalyticsHelper::TrackDenUIClick("MemberInfo:Report");
    // The copy lives until the whole call is done, so ReportMember can close this popup and still
    // use the member.
    DensUI::ReportMember(Member(Shown()));
}

// --- What anybody may do ---

void DensViewMemberInfo::OnClose() {
    VGDenAnalyticsHelper::TrackDenUIClick("MemberInfo:Close");
    Hide();
}

void DensViewMemberInfo::OnVisit() {
    VGDenAnalyticsHelper::TrackDenUIClick("MemberInfo:VisitCamp");
    // With the menu open, the press only closes it and no visit starts.
    if (CloseMenu()) return;
    // Used twice: the service gets it to ask while it works, and the answer below asks it again.
    const auto isHere = [self = engine::Ref<DensViewMemberInfo>(this)] { return self && self->IsShowing(); };
    VGServices::GetFriendService()
        ->VisitCamp(VGUserModel::FromApiUser(Shown().User), isHere)
        .Then([isHere](bool isOpening) {
            // An opening camp closes the main panel even if this popup is gone. A failure is told
            // just while the popup still shows; after that it passes in silence.
            if (isOpening)
                DensUI::CloseMainPanel();
            else if (isHere())
                DensUI::ShowErrorPopup("Dialogs/Friend_NoCamp_Error_Title", "Dialogs/Friend_NoCamp_Error");
        })
        .Forget();
}

void DensViewMemberInfo::OnAdd() {
    VGDenAnalyticsHelper::TrackDenUIClick("MemberInfo:AddFriend");
    if (CloseMenu()) return;
    // Made now and carried into the answer, so the event names the one who was asked, even if the
    // player has stepped on to another member by then.
    const auto user = VGUserModel::FromApiUser(Shown().User);
    VGServices::GetFriendService()
        ->InviteFriend(user)
        .Then([self = engine::Ref<DensViewMemberInfo>(this), user](bool isAsked) {
            // Unlike a failed visit, a failed invitation is told even after the popup was closed.
            // The event is sent for a successful one alone.
            if (!isAsked) return DensUI::ShowGenericError();
            SendFriendsEvent("add_friend", user.get());
            if (self && self->IsShowing()) self->Hide();
        })
        .Forget();
}

void DensViewMemberInfo::OnEditProfile() {
    VGDenAnalyticsHelper::TrackDenUIClick("MemberInfo:EditProfile");
    Hide();
    VGFriendUtils::ShowEditProfilePopup(true, false);
}

} // namespace game
