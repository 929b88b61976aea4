#include "features/daily_streak/VGDailyChestView.h"

#include "assets/PrefabDB.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/FeatureSign.h"
#include "board/objects/DrawnObject.h"
#include "data/time/TimeFormatUtils.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Register.h"
#include "features/daily_streak/DailyStreakPlinth.h"
#include "features/daily_streak/VGDailyChestsManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(VGDailyChestView)

static engine::Ref<VGDailyChestView> s_chestPlinth;

void VGDailyChestView::Place() {
    if (s_chestPlinth) return;
    if (const DrawnObject* object = DailyStreakPlinth::CreatePlinth("DailyChestPlinth"))
        s_chestPlinth = object->Get<VGDailyChestView>();
}
std::optional<engine::Vec2> VGDailyChestView::ChestPlace() {
    if (!s_chestPlinth || !s_chestPlinth->Chest) return {};
    return s_chestPlinth->Chest->Owner()->Position().XY();
}

void VGDailyChestView::BeginOnFirstFrame() {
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
    if (!Chests::IsDailyChestEnabled()) return object.DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
    const bool isDue = Chests::IsDailyChestUnlocked(), isOpen = Chests::IsUnlockedByDP();
    UIUtils::SafeSetActive(LargeFlames.Get(), isDue && isOpen);
    UIUtils::SafeSetActive(SmallFlames.Get(), !isDue || !isOpen);
    UIUtils::SafeSetActive(SkyRays.Get(), isDue && isOpen);
    if (Chest)
        Chest->sprite = isDue ? PrefabDB::GetSpriteFromPrefab(Chests::GetIdOfNextDailyChest()) : nullptr;

    constexpr float k_overTheChest = 0.5f;
    UIUtils::SafeSetActive(ClaimSign.Get(), isDue && isOpen);
    Component_ProgressMeter* meter = ShowFeatureSign(object, !isOpen, Chests::DPThreshold(),
                                                     "NGUI_InWorld_ProgressMeter_AlarmBonus", k_overTheChest);
    if (!meter) return;
    meter->SetProgress(Chests::GetFractionOfTimePassed());
    meter->SetText(isDue ? engine::FormatText("{0} (#{1})",
                                              Localization::Translate("Script/Chest_Room_Collect"),
                                              Chests::GetTotalChestsCollected() + 1)
                         : Localization::Translate(
                               "Script/Event_Camp_Side_Button_Before",
                               TimeFormatUtils::AsTimeRemaining(Chests::GetTimeUntilDailyChestUnlocked())));
}

} // namespace game
