/*
 * Chooses which tip about the den's chest is due and lights the view's highlight while it is
 * shown. Check runs when the view asks for it and again when a tip has been read, so that the next
 * one due can follow. The view last explained is remembered for that second path.
 */
#include "features/social/dens/chest/DenChestTutorial.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/object/Register.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/chest/DenChestEventManager.h"
#include "features/social/dens/chest/DenChestPointSystem.h"
#include "features/social/dens/chest/DensViewChest.h"
#include "framework/events/SystemEventManager.h"
#include "presentation/TomeTipManager.h"
#include "presentation/UGUI_TomeTip.h"
#include "ui/UIUtils.h"

#include <optional>

namespace game {

// Stands in the dens' drawer.
class UGUI_TomeTip_Dens : public UGUI_TomeTip {
    COMPONENT(UGUI_TomeTip_Dens, UGUI_TomeTip)
public:
    UIPanelType PanelType() const override { return UIPanelType::UGUI_Tometip_DensUI; }
};
REGISTER_COMPONENT(UGUI_TomeTip_Dens)

static std::optional<GameTipTypeID> NextDenChestTip() {
    using enum GameTipTypeID;
    const bool isEligible = DenChestPointSystem::DidUserPassEligibility();
    if (!DenChestEventManager::IsDenChestEventOnGoing()) return {};
    // The first tip doesn't depend on eligibility, so a player who is already eligible still gets
    // it before the others. One tip is returned per call.
    if (!TomeTipManager::EverShown(Den_Chest_Eligibility)) return Den_Chest_Eligibility;
    if (isEligible && !TomeTipManager::EverShown(Den_Chest_InProgress)) return Den_Chest_InProgress;
    const bool isFull = isEligible && DenChestEventManager::DidDenCompleteEvent();
    if (isFull && !TomeTipManager::EverShown(Den_Chest_NoPoints)) return Den_Chest_NoPoints;
    return {};
}

static engine::Ref<DensViewChest> s_explainedChest;

void DenChestTutorial::Check(DensViewChest& view) {
    const bool isSeen = DensUI::IsPanelOpen() && view.Owner()->IsActiveInScene();
    const auto tip = isSeen ? NextDenChestTip() : std::nullopt;
    const bool isShown = tip && TomeTipManager::ShowGameTip(*tip);
    // Also switches the highlight off if no tip is due, the panel isn't seen or the tip couldn't
    // be shown.
    UIUtils::SafeSetActive(view.Highlight.Get(), isShown);
    if (isShown) s_explainedChest = &view;
}
static void OnDenChestTipRead(const SystemEvent&) {
    // Empty until Check has shown a tip. The event may come from a tip on another subject, which
    // does no harm, as Check works out anew what is due.
    if (DensViewChest* view = s_explainedChest) DenChestTutorial::Check(*view);
}
static const bool s_denChestTipsFollow =
    (SystemEventManager::Instance().Subscribe(SystemEventType::TomeTipFinishedShowing, &OnDenChestTipRead),
     true);

} // namespace game
