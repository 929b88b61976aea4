/*
 * Shows how the wishing well stands in two places: a bubble over the well and a card beside the
 * board. The bubble is refreshed from outside through ShowWishingWellPanel, which gets the state
 * as an argument, while the card asks the well component on each Tick. Both read config, wish and
 * coins anew and store none of them. Taps go on to the well component, if there is one.
 */
#include "features/events/well/WishingWellSigns.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "board/view/CameraManager.h"
#include "engine/anim/StateSwitch.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "features/events/well/VGEventWishingWell.h"
#include "levels/Offering.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(WishingWellPanel)
REGISTER_COMPONENT(Component_WishingWell_HUD)

namespace Wishes = VGEventWishingWell;
using WellState = Component_WishingWell::WWState;

// --- Over the well ---

void ShowWishingWellPanel(DrawnObject& well, WellState state) {
    // In these two states the bubble is taken off the well; the next call with another state
    // attaches it again.
    if (state == WellState::OFF || state == WellState::ANIMATING) return well.DetachProgressBar();
    constexpr float k_overTheRoof = 1.25f;
    const Component_ProgressMeter* meter =
        well.AttachProgressBar("NGUI_InWorld_WishingWell", false, k_overTheRoof);
    engine::Object* bubble = meter ? meter->ProgressBar() : nullptr;
    if (auto* panel = bubble ? bubble->Get<WishingWellPanel>() : nullptr) panel->Show(state);
}

void WishingWellPanel::Show(WellState state) {
    const Wishes::ConfigPtr well = Wishes::CurrentConfig();
    if (!well) return;
    const bool isWaiting = state == WellState::WAITING_FOR_TRANSACTION;
    // While a transaction is pending an active wish is ignored, so the icon falls back to the coin
    // item and the timer is left alone.
    const Wishes::GoalPtr wish = isWaiting ? nullptr : Wishes::ActiveGoal();
    const int paid = Wishes::CoinsPaid(), cost = well->WishCostItemCount;
    UIUtils::SafeSetState(Face, isWaiting ? "Wait" : wish ? "Wish" : "Coins");
    if (Icon) Icon->CreateLayeredObject(wish ? wish->ActionIcon : well->WishCostItemId, true);
    // The casts keep the fraction: 1 of 4 coins gives 0.25, where whole numbers would give 0.
    UIUtils::SafeSetSlider(Bar, float(paid) / float(cost));
    UIUtils::SafeSetText(Paid, std::to_string(paid) + " / " + std::to_string(cost));
    if (Time && wish) Time->Show([] { return Wishes::TimeLeft().TotalSeconds(); }, true);

    // With a wish this counts the things that choose a wish, otherwise the things that pay for
    // one.
    const int things = int(Offering::Available(wish ? well->WishChooseItemId : well->WishCostItemId).size());
    UIUtils::SafeSetState(Pay, isWaiting ? "None" : things > 0 ? "Give" : "Gems");
    // With a wish a tap gives one thing, otherwise no more than is still owed: at cost 5 with 3
    // paid and 4 at hand, the badge shows 2.
    if (Count) Count->SetCount(std::min(things, wish ? 1 : cost - paid));
    UIUtils::SafeSetText(Price, std::to_string(well->WishCostGems));
}

void WishingWellPanel::OnClick_GiveNow() {
    if (auto* well = Component_WishingWell::Instance()) well->GiveNow();
}
void WishingWellPanel::OnClick_PayToRefresh() {
    if (auto* well = Component_WishingWell::Instance()) well->PayToRefresh();
}

// --- Beside the board ---

static bool HasOpenWell() {
    const Component_WishingWell* well = Component_WishingWell::Instance();
    return well && well->State() != WellState::OFF;
}
// Takes HasOpenWell as a function, so the question can be asked while the game runs and not just
// when this static is built.
static const HudButton s_wishCard({.look = "hud/WishingWell",
                                   .group = HudGroup::Goals,
                                   .order = 2,
                                   .places = {HudButtonInfo::InEventLevel},
                                   .applies = HasOpenWell});

void Component_WishingWell_HUD::Tick() {
    const Component_WishingWell* well = Component_WishingWell::Instance();
    const Wishes::ConfigPtr config = Wishes::CurrentConfig();
    if (!well || !config) return;
    const Wishes::GoalPtr wish = Wishes::ActiveGoal();
    // The animation counts as waiting here, although the bubble disappears for it.
    const bool isWaiting =
        well->State() == WellState::WAITING_FOR_TRANSACTION || well->State() == WellState::ANIMATING;
    UIUtils::SafeSetState(Look, isWaiting ? "Loading" : "MergeGoal");
    // Icon and text keep their last content under the loading look.
    if (isWaiting) return;
    if (Icon) Icon->CreateLayeredObject(wish ? wish->ActionSmallIcon : config->WishCostItemId, true);
    // A wish comes first. Without one, the THROW state asks for a coin and the remaining states
    // say that there is none.
    UIUtils::SafeSetText(Text, wish ? wish->Text()
                                    : Localization::Translate(well->State() == WellState::THROW
                                                                  ? "Script/Den_Event_WW_HUD_ThrowCoin"
                                                                  : "Events/Well_NoCoin"));
}

void Component_WishingWell_HUD::OnClick() {
    Component_WishingWell* well = Component_WishingWell::Instance();
    if (!well) return;
    // The camera is optional: without it the wish is still shown.
    if (CameraManager* camera = CameraManager::Instance()) camera->SwoopTo(well->Owner()->Position().XY());
    well->ShowWish();
}

} // namespace game
