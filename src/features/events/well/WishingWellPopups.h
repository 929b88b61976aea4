/*
 * Declares the well's two modal dialogs, the rows they fill and the definition that carries the
 * drawn goals into the choice. The dialogs push data down into their rows through Show or public
 * fields. In the other direction, a choice row keeps a reference to its popup and the id of its
 * goal, so that it can act on a tap by itself.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <string>
#include <vector>

namespace game {

class Component_UGUI_DrawnObjectIcon;
class TimeLeft;
namespace VGEventWishingWell {
// The name is enough here, since the rows take goals by pointer or reference.
struct GoalConfig;
}

// The wish, how the well works, and with how many points which wishes can come.
class Component_WishingWell_Modal : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_WishingWell_Modal, UGUI_UpgradedModalDialog)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> GoalIcon;
    engine::Ref<engine::Label> GoalText, Page, Points;
    engine::Ref<TimeLeft> GoalTimer;
    engine::Ref<engine::ListView> Dots; // one for each page
    engine::Ref<engine::Object> LeftArrow, RightArrow;
    // The player's points as a part of the highest threshold among the goals.
    engine::Ref<engine::Slider> Bar;
    // Its rows are WishingWellRow components, two wishes in each.
    engine::Ref<engine::ListView> Goals;
    FIELDS(Component_WishingWell_Modal, GoalIcon, GoalText, Page, Points, GoalTimer, Dots, LeftArrow,
           RightArrow, Bar, Goals)

    void OnClose() { Hide(); }
    void OnClick_NextCarouselPage() { ShowPage(m_page + 1); }
    void OnClick_PreviousCarouselPage() { ShowPage(m_page - 1); }
    METHODS(Component_WishingWell_Modal, OnClose, OnClick_NextCarouselPage, OnClick_PreviousCarouselPage)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;

private:
    void ShowPage(int page);
    void ShowGoals();

    // Counts from 0. ShowPage keeps it within the pages, so the arrow handlers can pass one more
    // or one less without a check.
    int m_page = 0;
};

// In that list: the points, and two of the wishes that they bring.
class WishingWellRow : public engine::Component {
    COMPONENT(WishingWellRow, engine::Component)
public:
    engine::Ref<engine::Label> Points;
    // First and Second each need a Component_WishingWell_MergeGoalRow; a cell without one is
    // switched on or off but not filled.
    engine::Ref<engine::Object> Stripe, First, Second;
    FIELDS(WishingWellRow, Points, Stripe, First, Second)

    using Goal = VGEventWishingWell::GoalConfig;
    // Either goal may be null, which hides its cell.
    void Show(const std::string& points, bool isStriped, bool isLocked, const Goal* first,
              const Goal* second);
};
// One wish cell inside a WishingWellRow. It has no logic of its own; the row writes its fields.
class Component_WishingWell_MergeGoalRow : public engine::Component {
    COMPONENT(Component_WishingWell_MergeGoalRow, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    engine::Ref<engine::Label> GoalText;
    // Shown while the player has fewer points than the wish needs.
    engine::Ref<engine::Object> LockedGoal;
    FIELDS(Component_WishingWell_MergeGoalRow, Icon, GoalText, LockedGoal)
};

// For a frog the player chooses among three wishes.
void ShowMergeGoals();

struct MergeGoalsDefinition : ModalDialogDefinition {
    explicit MergeGoalsDefinition(std::vector<std::string> goals)
        : ModalDialogDefinition("ModalDialog_MergeGoals"), Goals(std::move(goals)) {}
    // These are goal ids. Fill looks each up again, so a popup that waited holds no pointers into
    // an older config.
    std::vector<std::string> Goals; // drawn once
};
// Cancel only hides the dialog and passes no choice to the well.
class Component_MergeGoals_Modal : public ModalView<MergeGoalsDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Component_MergeGoals_Modal, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::ListView> Choices;
    FIELDS(Component_MergeGoals_Modal, Choices)

    void OnClick_CancelButton() { Hide(); }
    METHODS(Component_MergeGoals_Modal, OnClick_CancelButton)

protected:
    void Fill(const MergeGoalsDefinition& definition) override;
};
class MergeGoalChoice : public engine::Component {
    COMPONENT(MergeGoalChoice, engine::Component)
public:
    engine::Ref<engine::Label> TextGoalInfo;
    engine::Ref<Component_UGUI_DrawnObjectIcon> ImageGoalIcon;
    FIELDS(MergeGoalChoice, TextGoalInfo, ImageGoalIcon)

    void OnClick_SelectOkay();
    METHODS(MergeGoalChoice, OnClick_SelectOkay)

    void Show(Component_MergeGoals_Modal& popup, const VGEventWishingWell::GoalConfig& goal);

private:
    // Set by Show and empty before it; the click handler tests it first.
    engine::Ref<Component_MergeGoals_Modal> m_popup;
    std::string m_goalId;
};

} // namespace game
