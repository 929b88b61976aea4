/*
 * Sets up the plinth of the daily chest and redraws it every half second. Place creates it and
 * keeps it in a static reference, from which ChestPlace reads where the chest is. Each Render asks
 * whether the chest is due and whether dragon power has opened it, and chooses the flames, the
 * picture and the meter from the two answers.
 */
#include "features/chests/VGDailyChestView.h"

#include "assets/PrefabDB.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/objects/DrawnObject.h"
#include "data/time/TimeFormatUtils.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Register.h"
#include "features/beacons/Modal_UnlockDPFeature.h"
#include "features/chests/VGDailyChestsManager.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(VGDailyChestView)

static engine::Ref<VGDailyChestView> s_chestPlinth;

void VGDailyChestView::Place() {
    constexpr engine::Vec2 k_leftOfTheMeadow{0.5f, 14.1f};
    DrawnObject* object =
        s_chestPlinth ? nullptr : DrawnObject::Create("DailyChestPlinth", ItemSource::Untracked);
    if (!object) return;
    object->SetRootPosition(k_leftOfTheMeadow);
    object->UpdateZ(true);
    s_chestPlinth = object->Get<VGDailyChestView>();
}
std::optional<engine::Vec2> VGDailyChestView::ChestPlace() {
    if (!s_chestPlinth || !s_chestPlinth->Chest) return {};
    return s_chestPlinth->Chest->Owner()->Position().XY();
}

void VGDailyChestView::BeginOnFirstFrame() {
    // An icon of the plinth stays a still picture: without the routine it gets no meter and never
    // destroys itself.
    if (!Get<DrawnObject>()->IsIcon) StartRoutine(ShowState());
}
engine::Routine VGDailyChestView::ShowState() {
    while (true) {
        Render();
        co_await engine::Seconds{0.5f};
    }
}

void VGDailyChestView::Render() {
    using Chests = VGDailyChestsManager;
    DrawnObject& object = *Get<DrawnObject>();
    // Nothing below may touch the object once it is destroyed, so this returns at once.
    if (!Chests::IsDailyChestEnabled()) return object.DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
    const bool isDue = Chests::IsDailyChestUnlocked(), isOpen = Chests::IsUnlockedByDP();
    UIUtils::SafeSetActive(LargeFlames.Get(), isDue && isOpen);
    UIUtils::SafeSetActive(SmallFlames.Get(), !isDue || !isOpen);
    UIUtils::SafeSetActive(SkyRays.Get(), isDue && isOpen);
    if (Chest)
        Chest->sprite = isDue ? PrefabDB::GetSpriteFromPrefab(Chests::GetIdOfNextDailyChest()) : nullptr;

    // How much dragon power is missing, or the time until the next one.
    Component_ProgressMeter* meter = object.GetProgressBar();
    // Tells the two meters apart: the one for dragon power has this component, the one for time
    // gives null.
    auto* power = meter && meter->ProgressBar()
                      ? meter->ProgressBar()->Get<Component_NGUI_DragonPowerUnlockMeter>()
                      : nullptr;
    // No meter is needed when the chest can be had. One of the wrong kind, such as a power meter
    // after the power was reached, is only detached here; the next Render attaches the right one.
    if ((isOpen && isDue) || (meter && isOpen == bool(power))) return object.DetachProgressBar();
    constexpr float k_overTheChest = 0.5f;
    if (!meter) {
        meter = object.AttachProgressBar(isOpen ? "NGUI_InWorld_ProgressMeter_AlarmBonus"
                                                : "NGUI_InWorld_ProgressMeter_DragonPowerUnlock",
                                         true, k_overTheChest);
        if (!meter || !meter->ProgressBar()) return;
        power = meter->ProgressBar()->Get<Component_NGUI_DragonPowerUnlockMeter>();
        if (power) power->SetData(Chests::DPThreshold());
    }
    // The power meter got its threshold when it was attached; only the time has to be written
    // again each round.
    if (power) return;
    meter->SetProgress(Chests::GetFractionOfTimePassed());
    meter->SetText(TimeFormatUtils::AsTimeRemaining(Chests::GetTimeUntilDailyChestUnlocked()));
}

} // namespace game
