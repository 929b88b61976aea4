/*
 * Describes the buttons that share one spot, and hides or shows them together through one flag
 * that each button's condition reads when it is asked.
 */
#include "ui/hud/HUDButtonSpotManager.h"

#include "ui/hud/HudFrame.h"

namespace game {

HudButtonInfo HUDButtonSpotManager::Describe(HUDButtonSharedSpotIDs id, std::string look,
                                             std::function<bool()> wantsToShow) {
    using enum UIPanelManager::State;
    // The rank is the negated id, so DailyGems gets -3 and Discovery -1.
    return {.look = std::move(look),
            .group = HudGroup::Now,
            .order = 4,
            .rank = -int(id),
            .places = {InHomeCampLevel, InNormalLevel, InChallengeLevel, InWorldMap},
            .applies = [wantsToShow = std::move(wantsToShow)] { return s_areShown && wantsToShow(); }};
}

void HUDButtonSpotManager::Show(bool show) {
    s_areShown = show;
    HudFrame::Refresh();
}

} // namespace game
