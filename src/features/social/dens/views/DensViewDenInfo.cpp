/*
 * Shows a popup for one den out of a list, with arrows to the others and buttons to join, edit or
 * report it. ShowDenInfoPopup packs the list and an index into a definition, and Fill and Step
 * both end in ShowDen, which draws the den at that index. ShowDen draws at once from what is
 * known, then starts FetchMembers, whose answer redraws just the parts that depend on the members.
 * While a join is under way the index stays put, so the popup keeps showing the den being joined.
 */
#include "features/social/dens/views/DensViewDenInfo.h"

#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/views/DenTexts.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "texts/LanguageManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/Portrait.h"

#include <numeric>

namespace game {

using Dens = VGNakamaGroupService;

REGISTER_COMPONENT(DensViewDenInfo)

void DensUI::ShowDenInfoPopup(std::vector<Dens::Group> groups, int index) {
    // An index outside the list opens nothing, and neither does an empty list. Den() and Step rely
    // on this: one indexes without a check, the other divides by the size of the list.
    if (index < 0 || index >= int(groups.size())) return;
    ShowPopup(std::make_shared<DensDenInfoDefinition>(std::move(groups), index));
}

void DensViewDenInfo::Fill(const DensDenInfoDefinition& definition) {
    // With one den a step would lead back to it, (0 + 1 + 1) % 1 = 0, so both arrows are hidden.
    const bool isList = definition.Groups.size() > 1;
    UIUtils::SafeSetActive(Prev.Get(), isList);
    UIUtils::SafeSetActive(Next.Get(), isList);
    ShowDen();
}

void DensViewDenInfo::Step(int by, const char* click) {
    // Counted before the test below, so a click during a join is tracked though it moves nothing.
    VGDenAnalyticsHelper::TrackDenUIClick(std::string("DenInfo:") + click);
    if (Waiting && Waiting->IsActive()) return; // he is joining the one that he sees
    const int count = int(Own().Groups.size());
    // Adding count first keeps the step back from the first den from going negative: of 5 dens,
    // index 0 and by -1 give (0 - 1 + 5) % 5 = 4, and index 4 and by 1 give 10 % 5 = 0.
    Own().Index = (Own().Index + by + count) % count;
    ShowDen();
}

void DensViewDenInfo::ShowDen() {
    const Dens::Group& den = Den();
    const VGNakamaGroupApi::Metadata facts = den.GetMetadata();
    const bool isMine = Dens::IsMyGroup(den.Id);
    Emblem->SetEmblem(facts.Emblem);
    UIUtils::SafeSetText(DenName, den.Name);
    UIUtils::SafeSetText(Motd, facts.MotD);
    UIUtils::SafeSetText(Description, den.Description);
    UIUtils::SafeSetText(Kind, DenTexts::Kind(facts.PlayType));
    UIUtils::SafeSetText(KindDescription, DenTexts::KindDescription(facts.PlayType));
    UIUtils::SafeSetText(Language, LanguageManager::GetLanguageNameFromLanguageCode(den.LangTag));
    UIUtils::SafeSetText(LeastPower, DenTexts::LeastPower(facts.MinDP));
    UIUtils::SafeSetText(Age, DenTexts::Age(den.CreateTime));
    // The permission check isn't told which den is meant, so isMine is what ties the right to the
    // den shown here.
    UIUtils::SafeSetActive(Edit.Get(),
                           isMine && Dens::CheckMyPermission(Dens::PermissionType::UpdateGroupProfile));
    UIUtils::SafeSetActive(Join.Get(), !isMine);
    // Grey for too little power, or for a player who already has a den. OnJoin tests both again
    // and says which one it was.
    Join->SetGrey(!VGDenUtils::HasMinDpRequirementForGroup(den) || Dens::MyGroup());
    UIUtils::SafeSetActive(Waiting, false);
    UIUtils::SafeSetActive(Menu, false);
    // Either source may give null when the members are not known, which ShowMembers takes as its
    // cue for placeholders.
    ShowMembers(isMine ? Dens::MyGroupMembers() : Dens::GetCachedGroupMembers(den.Id));
    FetchMembers(den.Id).Forget();
}

// The id is taken by value, since the coroutine needs it after the await, when the player may have
// gone on to another den.
engine::Task<> DensViewDenInfo::FetchMembers(std::string groupId) {
    const engine::Ref<DensViewDenInfo> self = this;
    const auto found = co_await Dens::RetrieveMembersAsync(groupId, false);
    // An answer counts only if the popup is still showing the den it was asked for: after a step
    // from den A to den B, the late answer for A is dropped. The order matters, as Den() may be
    // read only once self has been tested. A failed request leaves what was drawn before.
    if (self && IsShowing() && Den().Id == groupId && found.ResponseCode == RpcResponseCode::Success)
        ShowMembers(&found.Data);
}

// Called up to twice for a den, first with what is known and then with what was fetched, so it
// sets every part both ways. Null gives "--" and hides the leader; a list without a leader still
// shows its totals.
void DensViewDenInfo::ShowMembers(const Dens::Members* members) {
    const Dens::Member* leader = members ? DenTexts::LeaderOf(*members) : nullptr;
    UIUtils::SafeSetText(Power, members ? DenTexts::TotalPower(*members) : "--");
    UIUtils::SafeSetText(Stars, members ? DenTexts::TotalStars(*members) : "--");
    UIUtils::SafeSetText(Members, members ? DenTexts::Count(*members) : "--");
    UIUtils::SafeSetActive(Leader.Get(), leader != nullptr);
    UIUtils::SafeSetText(LeaderName, leader ? leader->User.display_name : "");
    if (leader) Leader->Show(leader->User.avatar_url);
}

// --- What the player does ---

void DensViewDenInfo::OnClose() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenInfo:Close");
    Hide();
}

void DensViewDenInfo::OnMenu() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenInfo:ContextMenu");
    UIUtils::SafeSetActive(Menu, !Menu->IsActive());
}

void DensViewDenInfo::OnReport() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenInfo:Report");
    if (!KestrinReportManager::CanReport(ReportType::Den, Den().Id))
        return DensUI::ShowErrorPopup("Script/Report_Already_Submitted",
                                      "Script/Report_Already_Submitted_Desc");
    // Copied, because Den() refers into this popup's definition and the id and name are still
    // needed after Hide.
    const Dens::Group den = Den();
    Hide();
    KestrinReportManager::Report(ReportType::Den, den.Id, den.Name);
}

void DensViewDenInfo::OnEdit() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenInfo:Edit");
    DensUI::ShowMainPanel(DensPanelType::Create);
}

void DensViewDenInfo::OnJoin() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenInfo:Join");
    const char* failed = "Script/CloudSave_Upload_UploadFail_Header";
    // Membership is tested before power, so a player who has a den reads that reason even if his
    // power is too low as well.
    if (Dens::MyGroup()) return DensUI::ShowErrorPopup(failed, "Script/Den_CantJoin_AlreadyJoined");
    if (!VGDenUtils::HasMinDpRequirementForGroup(Den()))
        return DensUI::ShowErrorPopup(failed, "Script/Den_CantJoin_MinDp");
    // Join gives way to Waiting, which also stops a second press and, through Step, the arrows.
    UIUtils::SafeSetActive(Join.Get(), false);
    UIUtils::SafeSetActive(Waiting, true);
    JoinDen(Den().Id).Forget();
}

// The drawer tells what came of it.
engine::Task<> DensViewDenInfo::JoinDen(std::string groupId) {
    const engine::Ref<DensViewDenInfo> self = this;
    co_await Dens::JoinGroupAsync(groupId);
    // The popup closes whatever the answer was, unless it is already gone or closed.
    if (self && IsShowing()) Hide();
}

} // namespace game
