#include "features/daily_streak/DailyStreakPlinth.h"

#include "assets/PrefabDB.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/FeatureSign.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/daily_streak/DailyStreakManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudFrame.h"

namespace game {

REGISTER_COMPONENT(DailyStreakPlinth)

static engine::Ref<DailyStreakPlinth> s_plinth;

DrawnObject* DailyStreakPlinth::CreatePlinth(const char* kind) {
    constexpr engine::Vec2 k_leftOfTheMeadow{0.5f, 14.1f};
    DrawnObject* object = DrawnObject::Create(kind, ItemSource::Untracked);
    if (!object) return nullptr;
    object->SetRootPosition(k_leftOfTheMeadow);
    object->UpdateZ(true);
    return object;
}

// Only once there is a gift: before that it would be one thing more that is locked.
void DailyStreakPlinth::Place() {
    const SaveData_DailyStreak& saved = DailyStreakManager::Saved;
    const bool isOpen =
        saved.IsUnlockedDP || DrawnObject::GetCampDragonPower() >= saved.ExperimentData.FeatureUnlockDP;
    if (s_plinth || !isOpen || !DailyStreakManager::IsFeatureEnabled()) return;
    if (const DrawnObject* object = CreatePlinth("DailyStreakPlinth_Root"))
        s_plinth = object->Get<DailyStreakPlinth>();
}
std::optional<engine::Vec2> DailyStreakPlinth::GiftPlace() {
    if (!s_plinth || !s_plinth->RewardItem) return {};
    return s_plinth->RewardItem->Owner()->Position().XY();
}
// In the corner: the rest of the screen shows the meadow, where the player goes on.
void DailyStreakPlinth::ShowInView() {
    constexpr engine::Vec2 k_fromTheMiddle{0.3f, 0.22f}; // of the screen
    CameraManager* camera = CameraManager::Instance();
    if (s_plinth && camera)
        camera->SwoopTo(s_plinth->Object().DrawnCenter().XY() +
                        camera->ScreenSizeInWorldCoords() * k_fromTheMiddle);
}

// Who taps one thing after the other would hit what comes below his finger.
static engine::Routine ShowAfterPause() {
    constexpr float k_pause = 3;
    for (float pause = 0; pause < k_pause; pause += engine::Time::Delta()) {
        co_await engine::NextFrame{};
        if (!CameraManager::Instance()->PlayerRests()) pause = 0;
    }
    DailyStreakPlinth::ShowInView();
}
void DailyStreakPlinth::ShowOnceIdle() {
    if (s_plinth && CameraManager::Instance()) s_plinth->StartRoutine(ShowAfterPause());
}

// On an upright screen it often lies beyond the edge.
void DailyStreakPlinth::PlayGiftBurst() {
    const auto place = GiftPlace();
    if (!place) return;
    engine::Template::CreateAt("ParticleRoot_OpenChest2", engine::Vec3(*place));
    const engine::Camera* camera = CameraManager::Camera();
    if (camera && HudFrame::SignVisibility(camera->WorldToScreen(engine::Vec3(*place))) < 1) ShowInView();
}

DrawnObject& DailyStreakPlinth::Object() const {
    return *Get<DrawnObject>();
}
void DailyStreakPlinth::BeginOnFirstFrame() {
    if (!Object().IsIcon) StartRoutine(ShowState());
}
engine::Routine DailyStreakPlinth::ShowState() {
    while (true) {
        Render();
        co_await engine::Seconds{0.5f};
    }
}

void DailyStreakPlinth::Render() {
    using State = DailyStreakState;
    const State state = DailyStreakManager::CurrentState();
    if (state == State::Disabled) // the daily chest takes its place
        return Object().DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
    const bool isWaitingForPower =
        state == State::Locked &&
        DrawnObject::GetCampDragonPower() < DailyStreakManager::Saved.ExperimentData.FeatureUnlockDP;
    const bool isOpen = !isWaitingForPower;
    const bool isReady = isOpen && state != State::Cooldown;
    if (auto* bowl = Get<engine::SpriteRenderer>())
        bowl->sprite = engine::SpriteLibrary::Get(isOpen ? unlockedSprite : lockedSprite);
    UIUtils::SafeSetActive(Rays.Get(), isReady);
    UIUtils::SafeSetActive(ClaimSign.Get(), isReady);
    const DailyStreakDay* day = DailyStreakManager::GetActiveDay();
    RenderReward(isOpen && day ? day->Reward->PrefabName : "");
    RenderFlame(isOpen && state != State::Expired ? DailyStreakManager::GetFlamePrefab() : "");
    const bool canBeLost = DailyStreakManager::GetDayIndexInMilestone() > 0;
    if (isReady && !canBeLost)
        Object().DetachProgressBar();
    else
        RenderMeter(isWaitingForPower);
}

void DailyStreakPlinth::RenderReward(const std::string& kind) {
    if (!RewardItem || std::exchange(m_reward, kind) == kind) return;
    RewardItem->sprite = kind.empty() ? nullptr : PrefabDB::GetSpriteFromPrefab(kind);
    if (!RewardItem->sprite) return;
    const engine::Vec2 size = RewardItem->sprite->Size();
    const float scale = RewardSize / std::max({size.x, size.y, 0.01f});
    RewardItem->Owner()->SetLocalScale({scale, scale, 1});
}

void DailyStreakPlinth::RenderFlame(const std::string& flame) {
    if (!FlameAnchor || std::exchange(m_flame, flame) == flame) return;
    Destroy(m_flameObject.Get());
    m_flameObject = flame.empty() ? nullptr : engine::Template::Create(flame, FlameAnchor);
    if (!m_flameObject) return;
    m_flameObject->SetLocalScale({0.6f, 0.6f, 1});
    engine::Tween::ScaleTo(m_flameObject, engine::Vec2{1, 1}, 0.6f).With(engine::Ease::OutBack);
}

// How much dragon power is missing, the time until the next gift, or how long this one keeps the flame awake.
void DailyStreakPlinth::RenderMeter(bool isWaitingForPower) {
    constexpr float k_overTheGift = 0.5f;
    Component_ProgressMeter* meter =
        ShowFeatureSign(Object(), isWaitingForPower, DailyStreakManager::Saved.ExperimentData.FeatureUnlockDP,
                        "NGUI_InWorld_ProgressMeter_AlarmBonus", k_overTheGift);
    if (!meter) return;
    const DailyStreakState state = DailyStreakManager::CurrentState();
    const std::string time = DailyStreakManager::GetSecondsRemainingDisplayString();
    const bool isLost = state == DailyStreakState::Expired;
    meter->SetProgress(isLost ? 1 : 1 - float(DailyStreakManager::GetSecondsRemainingInState()) / 86400);
    meter->SetText(isLost ? Localization::Translate("Script/Expired")
                   : state == DailyStreakState::ReadyToCollect
                       ? Localization::Translate("Script/ExpiresIn", time)
                       : time);
}

} // namespace game
