/*
 * Fills the wishing well's two dialogs: one tells how the well works and lists its goals by
 * points, the other lets the player choose a goal. Both read the event config afresh and refuse to
 * open without one. ShowMergeGoals draws the choices and hands over only their ids; Fill turns
 * these back into goals, and a tapped choice closes its popup and passes its id to the well
 * component.
 */
#include "features/events/well/WishingWellPopups.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/grid/Board.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Picture.h"
#include "features/events/VGEventManager.h"
#include "features/events/well/Component_WishingWell.h"
#include "features/events/well/VGEventWishingWell.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>
#include <array>
#include <map>

namespace game {

REGISTER_COMPONENT(Component_WishingWell_Modal)
REGISTER_COMPONENT(WishingWellRow)
REGISTER_COMPONENT(Component_WishingWell_MergeGoalRow)
REGISTER_COMPONENT(Component_MergeGoals_Modal)
REGISTER_COMPONENT(MergeGoalChoice)

using Wish = VGEventWishingWell::GoalConfig;

// The length of this array sets the number of dots, the clamp in ShowPage and where the right
// arrow stops, so one more key makes one more page.
static constexpr std::array k_wellPages{"Events/Well_How_1", "Events/Well_How_2", "Events/Well_How_3"};

void Component_WishingWell_Modal::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    // Must come before ShowGoals, which uses the config without a check of its own.
    if (!VGEventWishingWell::CurrentConfig()) return Refuse();
    if (const auto wish = VGEventWishingWell::ActiveGoal()) {
        if (GoalIcon) GoalIcon->CreateLayeredObject(wish->ActionIcon, true);
        UIUtils::SafeSetText(GoalText, wish->Text());
    }
    // The timer takes a function, so the time left can be read anew. The clamp keeps an overdue
    // wish at 0 instead of a negative time.
    if (GoalTimer)
        GoalTimer->Show([] { return std::max(VGEventWishingWell::TimeLeft().TotalSeconds(), 0.0); }, true);
    // ShowPage asks for one dot per page, so the rows are made first.
    if (Dots) Dots->SetCount(int(k_wellPages.size()));
    ShowPage(0);
    ShowGoals();
}

void Component_WishingWell_Modal::ShowPage(int page) {
    const int last = int(k_wellPages.size()) - 1;
    // Callers may ask for one page too far: from page 2 the next would be 3 and becomes 2, and
    // from page 0 the previous would be -1 and becomes 0.
    m_page = std::clamp(page, 0, last);
    UIUtils::SafeSetText(Page, Localization::Translate(k_wellPages[std::size_t(m_page)]));
    UIUtils::SafeSetActive(LeftArrow.Get(), m_page > 0);
    UIUtils::SafeSetActive(RightArrow.Get(), m_page < last);
    for (int i = 0; Dots && i <= last; ++i)
        UIUtils::SafeSetSprite(Dots->RowAs<engine::Picture>(i),
                               engine::SpriteLibrary::Get(i == m_page ? "ui_marker_gold" : "ui_marker_grey"));
}

void Component_WishingWell_Modal::ShowGoals() {
    const auto well = VGEventWishingWell::CurrentConfig();
    const int points = VGEventManager::GetCurrentEventCurrency();
    // The map sorts the thresholds, so rows run from the fewest points to the most and the last
    // key is the highest. The pointers lead into the config, which the local pointer holds
    // meanwhile.
    std::map<int, std::vector<const Wish*>> byPoints;
    for (const Wish& goal : well->Goals) byPoints[goal.MinEventPoints].push_back(&goal);
    const int most = byPoints.rbegin()->first;
    UIUtils::SafeSetText(Points, std::to_string(points));
    // With 30 points and a highest threshold of 120 the bar stands at 0.25. If the highest
    // threshold is 0 it is full, which avoids a division by zero.
    UIUtils::SafeSetSlider(Bar, most > 0 ? float(points) / float(most) : 1);
    if (!Goals) return;
    int row = 0;
    bool isStriped = false;
    for (const auto& [threshold, wishes] : byPoints) {
        // Two wishes share a row: five wishes of one threshold take three rows, the last with a
        // null second wish. Only the first of these rows shows the points. The row number runs on
        // across thresholds.
        for (std::size_t i = 0; i < wishes.size(); i += 2, ++row) {
            Goals->SetCount(row + 1);
            Goals->RowAs<WishingWellRow>(row)->Show(i == 0 ? std::to_string(threshold) : "", isStriped,
                                                    points < threshold, wishes[i],
                                                    i + 1 < wishes.size() ? wishes[i + 1] : nullptr);
        }
        // Flips once per threshold, not per row, so all rows of one threshold look alike.
        isStriped = !isStriped;
    }
}

// A null wish hides the cell, as for the second half of a row with an odd last wish.
static void ShowWishCell(engine::Object* cell, const Wish* wish, bool isLocked) {
    UIUtils::SafeSetActive(cell, wish != nullptr);
    auto* row = cell && wish ? cell->Get<Component_WishingWell_MergeGoalRow>() : nullptr;
    if (!row) return;
    if (row->Icon) row->Icon->CreateLayeredObject(wish->ActionIcon, true);
    UIUtils::SafeSetText(row->GoalText, wish->Text());
    UIUtils::SafeSetActive(row->LockedGoal.Get(), isLocked);
}
void WishingWellRow::Show(const std::string& points, bool isStriped, bool isLocked, const Goal* first,
                          const Goal* second) {
    UIUtils::SafeSetText(Points, points);
    UIUtils::SafeSetActive(Stripe.Get(), isStriped);
    ShowWishCell(First.Get(), first, isLocked);
    ShowWishCell(Second.Get(), second, isLocked);
}

// --- The choice ---

void ShowMergeGoals() {
    const auto well = VGEventWishingWell::CurrentConfig();
    // While a choice is already queued, a second call draws nothing new.
    if (!well || PopupManager::IsInQueue<MergeGoalsDefinition>()) return;
    const Board* board = Board::Instance();
    const auto current = VGEventWishingWell::ActiveGoal();
    std::vector<std::string> choices;
    for (const Wish* goal : well->GetRandomGoalChoices(board ? board->GetHealedCellCount() : 0,
                                                       VGEventManager::GetCurrentEventCurrency(),
                                                       current ? current->GoalId : ""))
        choices.push_back(goal->GoalId);
    PopupManager::Show(std::make_shared<MergeGoalsDefinition>(std::move(choices)), PopupAdditionMode::STACK);
}

void Component_MergeGoals_Modal::Fill(const MergeGoalsDefinition& definition) {
    const auto well = VGEventWishingWell::CurrentConfig();
    if (!well || !Choices) return Refuse();
    std::vector<const Wish*> goals;
    // An id that the current config no longer knows is skipped. The row count therefore comes from
    // the goals found: three ids with one unknown give two rows.
    for (const std::string& id : definition.Goals)
        if (const Wish* goal = well->TryGetGoalConfig(id)) goals.push_back(goal);
    Choices->SetCount(int(goals.size()));
    for (std::size_t i = 0; i < goals.size(); ++i)
        Choices->RowAs<MergeGoalChoice>(int(i))->Show(*this, *goals[i]);
}

void MergeGoalChoice::Show(Component_MergeGoals_Modal& popup, const Wish& goal) {
    m_popup = &popup;
    m_goalId = goal.GoalId;
    UIUtils::SafeSetText(TextGoalInfo, goal.Text());
    if (ImageGoalIcon) ImageGoalIcon->CreateLayeredObject(goal.ActionIcon, true);
}
void MergeGoalChoice::OnClick_SelectOkay() {
    // A tap counts only while the popup is showing, and a row that Show has not filled has no
    // popup and does nothing.
    if (!m_popup || !m_popup->IsShowing()) return;
    m_popup->Hide();
    if (Component_WishingWell* well = Component_WishingWell::Instance()) well->Choose(m_goalId);
}

} // namespace game
