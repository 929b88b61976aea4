/*
 * Puts the button of the dens among the people buttons of the home camp's HUD. The static
 * HudButton asks HasDensButton whether to show it and BadgeOfDens what to put on it, while the
 * component draws the look. An enabled component enters itself in s_shownDensButton, through which
 * the static Refresh reaches it.
 */
#include "features/social/dens/DensHUDButton.h"

#include "engine/anim/StateSwitch.h"
#include "engine/object/Register.h"
#include "features/social/dens/DensEmblem.h"
#include "features/social/dens/DensNotificationPip.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestState.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/hud/HudFrame.h"

namespace game {

REGISTER_COMPONENT(DensHUDButton)

// A chest that waits comes before what was said.
static HudBadge BadgeOfDens() {
    // The ban is asked first, so the empty badge hides both a waiting chest and the count.
    if (KestrinReportManager::IsBanned()) return {};
    if (VGDenUtils::DoesUserHaveClaimableDenChest()) return {.isReady = true};
    return {.count = DensNotificationPip::Count(), .isRough = true};
}
// To who is banned the server doesn't tell his den. The button says why.
static bool HasDensButton() {
    return DensUI::CanOpen() ||
           (DensUI::Exists() && VGDenUtils::CanAccessDensUI() && KestrinReportManager::IsBanned());
}
static const HudButton s_densButton({.look = "hud/Dens",
                                     .group = HudGroup::People,
                                     .order = 2,
                                     .places = {HudButtonInfo::InHomeCampLevel},
                                     .applies = HasDensButton,
                                     .badge = BadgeOfDens,
                                     .clicked = DensUI::ToggleMainPanel});

static DensHUDButton* s_shownDensButton = nullptr;

void DensHUDButton::Refresh() {
    // The frame is refreshed even with no button enabled, since a change may be what makes the
    // button appear.
    if (s_shownDensButton) s_shownDensButton->Show();
    HudFrame::Refresh();
}
void DensHUDButton::OnEnabled() {
    s_shownDensButton = this;
    Show();
}
void DensHUDButton::OnDisabled() {
    // If another button was enabled before this one went, the pointer already belongs to that one
    // and must stay.
    if (s_shownDensButton == this) s_shownDensButton = nullptr;
}

void DensHUDButton::Show() {
    const VGNakamaGroupService::Group* den = VGNakamaGroupService::MyGroup();
    UIUtils::SafeSetState(Look, KestrinReportManager::IsBanned() ? "Banned" : den ? "Emblem" : "NoDen");
    if (den && Emblem) Emblem->SetEmblem(den->GetMetadata().Emblem);
}

} // namespace game
