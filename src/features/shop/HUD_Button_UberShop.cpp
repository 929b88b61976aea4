#include "features/shop/HUD_Button_UberShop.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/UberShop.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "presentation/BouncingArrow.h"
#include "presentation/hints/Calls.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(HUD_Button_UberShop)

static constexpr const char* k_pointsOut = "PointsOut";

void HUD_Button_UberShop::Show(engine::Object* banner) {
    constexpr float k_seconds = 8;
    for (engine::Object* one : {SpendCoinsBanner.Get(), SpendBricksBanner.Get()})
        if (one != banner) UIUtils::SafeSetActive(one, false);
    if (!banner || banner->IsActive()) return;
    banner->SetActive(true);
    banner->GetOrAdd<engine::ClipPlayer>()->Play("appears");
    engine::Tween::Delay(banner, k_seconds, [banner = engine::Ref<engine::Object>(banner)] {
        if (banner) banner->SetActive(false);
    });
}

void HUD_Button_UberShop::OnEnabled() {
    SystemEventManager::Instance().Subscribe(SystemEventType::StarQuestComplete,
                                             {this, &HUD_Button_UberShop::OnStarQuestComplete});
}
void HUD_Button_UberShop::OnDisabled() {
    SystemEventManager::Instance().Unsubscribe(SystemEventType::StarQuestComplete,
                                               {this, &HUD_Button_UberShop::OnStarQuestComplete});
}

// A new camp has used up its eggs by then, and the player has coins.
void HUD_Button_UberShop::OnStarQuestComplete(const SystemEvent&) {
    constexpr int k_stars = 3;
    constexpr float k_afterNewButtons = 15;
    if (Game::InHomeCampArea() && Game::CurrentLevel()->Data->GoalsCompleteInAllChains() == k_stars)
        PointOutIn(k_afterNewButtons);
}
void HUD_Button_UberShop::PointOutIn(float seconds) {
    constexpr float k_patience = 1;
    engine::Tween::Delay(Owner(), seconds, [this] {
        const std::vector<Goal*>* goals = GoalManager::StarGoals();
        if (!goals) return;
        if (Calls::IsTaken() || std::ranges::any_of(*goals, &Goal::Complete))
            return PointOutIn(k_patience); // a star that waits has a hand
        BouncingArrow::Enable(HelpArrowTypeID::ShopButton);
    }).Named(k_pointsOut);
}

void HUD_Button_UberShop::StopPointingOut() {
    if (s_instance) engine::Tween::StopNamed(s_instance->Owner(), k_pointsOut);
    BouncingArrow::Disable(HelpArrowTypeID::ShopButton);
}

void HUD_Button_UberShop::ShowCoinsBanner(bool show) {
    if (s_instance) s_instance->Show(show ? s_instance->SpendCoinsBanner.Get() : nullptr);
}
void HUD_Button_UberShop::ShowBricksBanner(bool show) {
    if (s_instance) s_instance->Show(show ? s_instance->SpendBricksBanner.Get() : nullptr);
}

static void OnClick_OpenShop() {
    VGAnalyticsHelper::SendUIEvent_Revised("UberShop");
    VGAnalyticsHelper::SendMemoryStatsEvent("shop_opened", true);
    HUD_Button_UberShop::ShowCoinsBanner(false);
    HUD_Button_UberShop::StopPointingOut();
    UberShop::OpenShop("shop_hud");
}

static const HudButton s_shopButton(
    {.look = "hud/Shop",
     .group = HudGroup::Main,
     .order = 1,
     .places = {HudButtonInfo::InHomeCampLevel, HudButtonInfo::InChallengeLevel, HudButtonInfo::InEventLevel},
     .applies = [] { return !Game::InAnEventArea() || UberShop::IsOpenInEvent(); },
     .badge = [] { return HudBadge{.count = ShopV2Manager::GetTotalBadgeCount()}; },
     .clicked = OnClick_OpenShop});

} // namespace game
