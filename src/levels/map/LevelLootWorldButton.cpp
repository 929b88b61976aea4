#include "levels/map/LevelLootWorldButton.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/object/Template.h"
#include "levels/data/LevelData.h"
#include "presentation/tips/ObjectsRegisterHandler.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/hud/HudButton.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupFactory.h"
#include "ui/widgets/VGDoober.h"

namespace game {

// --- On the world map: how many gifts wait for the player in his camp ---

static int s_waitingGifts = 0; // when last asked

static bool DoGiftsWait() {
    const auto waiting = VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID);
    s_waitingGifts = waiting ? int(waiting->m_drawnObjectsData.size()) : 0;
    return s_waitingGifts > 0;
}

static void ExplainWaitingGifts() {
    VGAnalyticsHelper::SendUIEvent("HUD", "LootWorldButton");
    PopupFactory::ShowMessage("Script/Level_OrbRewardsLable",
                              Localization::Translate("Script/Dialog_LevelLootInfo_Body", s_waitingGifts));
}

static const HudButton s_levelLootButton({.look = "hud/LevelLoot",
                                          .group = HudGroup::People,
                                          .order = 2,
                                          .places = {HudButtonInfo::InWorldMap},
                                          .applies = DoGiftsWait,
                                          .badge = [] { return HudBadge{.count = s_waitingGifts}; },
                                          .clicked = ExplainWaitingGifts});

// --- What joins them ---

static engine::Routine FlyAndGo(VGDoober* gift) {
    constexpr float k_untilPlaced = 0.1f, k_flight = 0.8f; // the first gift brings its button
    co_await engine::Seconds{k_untilPlaced};
    gift->Fly(k_flight).Forget();
    co_await engine::Seconds{k_flight};
    if (gift->Target) engine::Tween::PunchScale(gift->Target, {0.25f, 0.25f}, 0.6f);
    AudioManager::Play(SoundClipId::SFX_VictoryChestHitsHUD);
    engine::Destroy(gift->Owner());
}

void ShowWayToCamp(const std::string& kind, engine::Vec3 from) {
    HudFrame::Refresh();
    const Component_RegisterObject* button = ObjectsRegisterHandler::GetObject("LevelLoot");
    if (!button) return;
    engine::Object* flying = engine::Template::Create(
        "popups/BringHomeFlight", UIPanelManager::GetRootTransform(UIPanelType::UGUI_Tooltip));
    flying->SetPosition(from);
    auto* gift = flying->Get<VGDoober>();
    gift->Target = button->Owner();
    gift->Render(kind);
    gift->StartRoutine(FlyAndGo(gift));
}

} // namespace game
