/*
 * Runs the panel of the player's own den: the header, the sorted list of members and the menu of
 * options. Opening, a refresh of the members and a change of order all go through ShowMembers,
 * which sorts a copy of the service's list and fills Rows with numbered data. Each row draws
 * itself from its data in Render. A tap gathers the members from all the rows for the member
 * popup, so its arrows follow the order seen here.
 */
#include "features/social/dens/views/DensViewMembers.h"

#include "engine/base/NumberText.h"
#include "engine/object/Register.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/views/DenTexts.h"
#include "features/social/moderation/VGHelpshiftUtils.h"
#include "platform/server/LocalServer.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/EmptyNote.h"
#include "ui/widgets/Portrait.h"

namespace game {

using Dens = VGNakamaGroupService;
using MemberRole = Dens::Member::Rights;
using enum VGDenUtils::MemberSortType;

REGISTER_COMPONENT(DensViewHeader)
REGISTER_COMPONENT(DensViewMembers)
REGISTER_COMPONENT(DensMemberItem)

static const DensPage s_membersPage({.type = DensPanelType::Members,
                                     .look = "Dens-Panel-Members",
                                     .text = "Script/Den_Nav_Members",
                                     .icon = "icon_friends",
                                     .order = 3,
                                     .hasTab = DensPage::IsInDen,
                                     .count = [] {
                                         const Dens::Members* members = Dens::MyGroupMembers();
                                         // The number is left empty until the members are known.
                                         return members ? DenTexts::Count(*members) : std::string();
                                     }});

// --- The den ---

void DensViewHeader::ShowMyDen() {
    const Dens::Group* den = Dens::MyGroup();
    // Without a den the header keeps what it showed before.
    if (!den) return;
    const VGNakamaGroupApi::Metadata facts = den->GetMetadata();
    const Dens::Members* members = Dens::MyGroupMembers();
    Emblem->SetEmblem(facts.Emblem);
    UIUtils::SafeSetText(DenName, den->Name);
    UIUtils::SafeSetText(Motd, facts.MotD);
    // The den may be known before its members are, and then the totals are placeholders until a
    // refresh.
    UIUtils::SafeSetText(Power, members ? DenTexts::TotalPower(*members) : "--");
    UIUtils::SafeSetText(Stars, members ? DenTexts::TotalStars(*members) : "--");
}

static void ShowMyDenInfo() {
    // A list of one, so the popup shows no arrows. Without a den nothing opens.
    if (const Dens::Group* den = Dens::MyGroup()) DensUI::ShowDenInfoPopup({*den}, 0);
}
void DensViewHeader::OnEmblem() {
    VGDenAnalyticsHelper::TrackDenUIClick("Header:Emblem");
    ShowMyDenInfo();
}

// --- Its members ---

void DensViewMembers::SetUpOnCreate() {
    DensViewPanel::SetUpOnCreate();
    Rows->Initialize("Dens-MemberItem");
    // Open doesn't draw the label for the order, so it is set here once and afterwards by OnOrder.
    ShowOrder();
}

void DensViewMembers::Open() {
    ShowMenu(false);
    // ShowMembers draws the header too, but not while the members are unknown, so it is drawn here
    // in any case.
    Header->ShowMyDen();
    ShowMembers();
}

void DensViewMembers::ShowMembers() {
    const Dens::Members* known = Dens::MyGroupMembers();
    // Until the members are known, the rows stay as they are.
    if (!known) return;
    Header->ShowMyDen();
    // Sorting would reorder the service's own list, which is const, so a copy is sorted.
    Dens::Members members = *known;
    // Whatever isn't ascending counts as strongest first, here as in ShowOrder.
    const bool strongestFirst = VGDenUtils::SortType() != DragonPowerAscending;
    // Stable, so members of equal power keep the service's order and don't swap places at random.
    // Powers 300, 500, 300 become 500, then the first 300, then the other. Both comparisons have
    // to be strict for the sort to be valid.
    std::ranges::stable_sort(members, [=](const Dens::Member& a, const Dens::Member& b) {
        const int first = a.User.metadata.dragon_power, second = b.User.metadata.dragon_power;
        return strongestFirst ? first > second : first < second;
    });
    // Taken before Clear and put back once all the rows are there, so a refresh doesn't throw the
    // player back to the top.
    const auto place = Rows->SaveScrollPosition();
    Rows->Clear();
    for (const Dens::Member& member : members) {
        const auto row = std::make_shared<DensMemberData>();
        row->member = member;
        // The place in the present order: no rows yet gives 1, two rows give 3. In ascending order
        // the weakest has rank 1, and members of equal power still get different ranks.
        row->rank = int(Rows->Data().size()) + 1;
        Rows->AddElement(row);
    }
    Rows->LoadScrollPosition(place, true);
    UIUtils::SafeSetActive(ForOne, members.size() == 1);
    // The note also covers an empty list, while ForOne needs exactly one member.
    if (members.size() > 1)
        Alone->Hide();
    else
        platform::LocalServer::IsOwn()
            ? Alone->Show("Friends/Alone", {"Friends/Alone_How", VGHelpshiftUtils::ShowHowFriendsMeet})
            : Alone->Show("Dens/Alone");
}

void DensViewMembers::ShowOrder() {
    const bool strongestFirst = VGDenUtils::SortType() != DragonPowerAscending;
    UIUtils::SafeSetText(
        Order, Localization::Translate("Script/Den_SortBy_DP") + " " +
                   VGDenUtils::GetInlineIconString(strongestFirst ? "DensIconArrowDown" : "DensIconArrowUp"));
}
void DensViewMembers::OnOrder() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenOptions:ToggleSortType");
    // Has to come before the two calls below, as both read the sort type back.
    VGDenUtils::SetSortType(VGDenUtils::SortType() == DragonPowerAscending ? DragonPowerDescending
                                                                           : DragonPowerAscending);
    ShowOrder();
    ShowMembers();
}

// --- What can be done ---

void DensViewMembers::ShowMenu(bool show) {
    UIUtils::SafeSetActive(Menu, show);
    // Checked each time the menu opens or closes, so a change of role shows at the next opening.
    UIUtils::SafeSetActive(Message.Get(), Dens::CheckMyPermission(Dens::PermissionType::UpdateGroupProfile));
    // Grey but still there, because OnLeave opens a popup either way.
    Leave->SetGrey(!VGDenUtils::CanLeaveMyGroup());
}
void DensViewMembers::OnMenu() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenOptions:Menu");
    ShowMenu(!Menu->IsActive());
}
void DensViewMembers::OnSettings() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenOptions:Settings");
    ShowMenu(false);
    ShowMyDenInfo();
}
void DensViewMembers::OnMessage() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenOptions:MOtD");
    ShowMenu(false);
    DensUI::ShowMotdEditor();
}
void DensViewMembers::OnSearch() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenOptions:Search");
    DensUI::ShowMainPanel(DensPanelType::Search);
}
void DensViewMembers::OnLeave() {
    VGDenAnalyticsHelper::TrackDenUIClick("DenOptions:Leave");
    ShowMenu(false);
    DensUI::ShowLeaveGroupPopup(); // which also says why somebody can't
}

// --- One member ---

bool DensMemberData::Equals(const VGScrollViewElementData& other) const {
    const auto* row = dynamic_cast<const DensMemberData*>(&other);
    // The same player is the same row, even when his rank or power has changed. Data of another
    // type fails the cast and is never equal.
    return row && row->member.User.id == member.User.id;
}

void DensMemberItem::Render() {
    const auto* row = DataAs<DensMemberData>();
    // Without data of this type the row is left undrawn.
    if (!row) return;
    const Dens::Member& member = row->member;
    const bool isMe = member.User.id == VGDenUtils::GetMyUserId();
    UIUtils::SafeSetText(Rank, std::to_string(row->rank));
    Face->Show(member.User.avatar_url);
    UIUtils::SafeSetActive(Face->Crown, member.Role == MemberRole::SuperAdmin);
    // As in the member popup, the player's own row is online without being looked up.
    UIUtils::SafeSetActive(Face->Online, isMe || member.IsOnline());
    UIUtils::SafeSetText(PlayerName, member.User.display_name);
    UIUtils::SafeSetText(Power, Localization::Number(member.User.metadata.dragon_power));
    UIUtils::SafeSetText(Seen, DenTexts::LastSeen(member));
    UIUtils::SafeSetActive(Muted, member.User.metadata.muted);
    UIUtils::SafeSetActive(You, isMe);
}

void DensMemberItem::OnTap() {
    Dens::Members all;
    int index = 0;
    for (const auto& data : Owner()->GetInParents<VGScrollView>()->Data()) {
        // Noted before the push, so the number gathered so far is the row's place: for the third
        // row 2 are in, and the index is 2.
        if (data == Data()) index = int(all.size());
        // Unchecked, which holds as long as ShowMembers, which adds nothing but DensMemberData, is
        // what fills this list.
        all.push_back(static_cast<const DensMemberData&>(*data).member);
    }
    DensUI::ShowMemberInfoPopup(std::move(all), index);
}

} // namespace game
