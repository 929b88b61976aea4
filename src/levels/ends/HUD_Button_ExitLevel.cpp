#include "levels/ends/HUD_Button_ExitLevel.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/ends/AndroidBackPathItem.h"
#include "presentation/BouncingArrow.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupFactory.h"

namespace game {

REGISTER_COMPONENT(HUD_Button_ExitLevel)

static const HudButton s_exitLevelButton(
    {.look = "hud/ExitLevel", .group = HudGroup::Place, .order = 1, .places = HudButton::AnyLevel()});

void HUD_Button_ExitLevel::OnLevelLoaded() {
    UIUtils::SafeSetActive(ExitCamp, Game::InHomeCampArea());
    UIUtils::SafeSetActive(ExitLevel, !Game::InHomeCampArea());
    BouncingArrow::Disable(HelpArrowTypeID::ExitLevel);
}

void HUD_Button_ExitLevel::OnClick_ExitLevel() {
    BouncingArrow::Disable(HelpArrowTypeID::ExitLevel);
    if (Game::InHomeCampArea()) {
        VGAnalyticsHelper::SendUIEvent("InLevel", "WorldMapButton");
        AndroidBackPathItem::AddLevel(Game::CurrentLevel()->ID);
        Game::Request_LoadWorldMap();
    } else if (Game::InAChallengeArea())
        PopupFactory::ShowChallengeExitOptions();
    else
        PopupFactory::ShowLevelExitOptions();
}

} // namespace game
