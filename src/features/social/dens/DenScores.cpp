/*
 * Builds and draws the ranking of what members have won for their den. ShowDenScores joins the
 * den's members with the scores, sorts them, numbers them and fills the list. DenScoreRow then
 * draws one entry from its DenScoreData and opens the member's popup on a tap. Entries whose
 * winner has left the den have no member, which both drawing and tapping allow for.
 */
#include "features/social/dens/DenScores.h"

#include "engine/base/NumberText.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenUtils.h"
#include "ui/UIUtils.h"
#include "ui/widgets/Portrait.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(DenScoreRow)

using Dens = VGNakamaGroupService;

bool DenScoreData::Equals(const VGScrollViewElementData& other) const {
    const auto* row = dynamic_cast<const DenScoreData*>(&other);
    // Rows count as equal by rank alone; member and score are not compared.
    return row && row->rank == rank;
}

void DenScoreRow::Render() {
    const auto* row = DataAs<DenScoreData>();
    if (!row) return;
    constexpr int k_medals = 3;
    // The first three ranks get a medal, but not with 0 points, as when nobody has won anything
    // yet.
    const bool hasMedal = row->rank <= k_medals && row->score > 0;
    UIUtils::SafeSetActive(Medal, hasMedal);
    if (hasMedal)
        UIUtils::SafeSetSprite(Medal, engine::SpriteLibrary::Get("medal_" + std::to_string(row->rank)));
    UIUtils::SafeSetText(Rank, std::to_string(row->rank));
    UIUtils::SafeSetText(Score, engine::FormatNumber(row->score, "n0"));
    const VGNakamaGroupApi::Member* member = row->member ? &*row->member : nullptr;
    UIUtils::SafeSetText(MemberName, member ? member->User.display_name : "?");
    UIUtils::SafeSetActive(You.Get(), member && member->User.id == VGDenUtils::GetMyUserId());
    if (!Face) return;
    Face->Show(member ? member->User.avatar_url : "");
    UIUtils::SafeSetActive(Face->Crown.Get(),
                           member && member->Role == VGNakamaGroupApi::Member::Rights::SuperAdmin);
}
void DenScoreRow::OnTap() {
    const auto* row = DataAs<DenScoreData>();
    if (row && row->member) DensUI::ShowMemberInfoPopup({*row->member}, 0);
}

void ShowDenScores(VGScrollView& list, const DenScores& scores) {
    // Taken before the list is cleared, as the place would be lost with the rows.
    const auto place = list.SaveScrollPosition();
    list.Clear();
    const Dens::Members* members = Dens::MyGroupMembers();
    if (!members) return;
    std::vector<std::shared_ptr<DenScoreData>> rows;
    // A copy, from which each member's score is taken out; what remains belongs to those who left.
    // With scores a: 50 and x: 30 and the members a and b, a gets 50, b stays at 0 and x becomes a
    // row without a member.
    DenScores left = scores; // of those who are no longer there
    for (const Dens::Member& member : *members) {
        rows.push_back(std::make_shared<DenScoreData>());
        rows.back()->member = member;
        if (const auto score = left.extract(member.User.id)) rows.back()->score = score.mapped();
    }
    for (const auto& [user, score] : left) {
        rows.push_back(std::make_shared<DenScoreData>());
        rows.back()->score = score;
    }
    // Highest first by score, then by dragon power, where those who left count as 0. Full ties
    // keep the order in which the rows were added.
    std::ranges::stable_sort(rows, std::ranges::greater(), [](const auto& row) {
        return std::pair(row->score, row->member ? row->member->User.metadata.dragon_power : 0);
    });
    for (const auto& row : rows) {
        // The list was cleared, so the first row gets 1. Equal scores still get different ranks.
        row->rank = int(list.Data().size()) + 1;
        list.AddElement(row);
    }
    list.LoadScrollPosition(place, true);
}

} // namespace game
