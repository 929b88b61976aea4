/*
 * Leads the player through the house's novelties, in the camp and inside it, and schedules
 * reminders for when the game is closed. The OnEntered functions and OnMoodChanged check the save
 * and the tips shown so far, then start routines on the camera that wait, show banners or tips and
 * move the view. The gifts tip in the camp goes on in OnTipRead, which opens the entry popup after
 * it. Much hangs on the flag for the first surprise and on whether a tip was ever shown.
 */
#include "features/dragon_house/HouseIntros.h"

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/view/CameraManager.h"
#include "engine/base/Clock.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/dragon_house/BunnyMayhem.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "features/dragon_house/HouseGifts.h"
#include "features/dragon_house/Modal_DragonHouseEntry.h"
#include "features/notifications/VGNotifications.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/data/MapData.h"
#include "presentation/BouncingArrow.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "ui/popups/PopupManager.h"

namespace game {

using VGAnalyticsHelper::MayhemFtueStep;
using VGAnalyticsHelper::MayhemFtueType;

// --- In the camp. Each ends with the player's visit ---

static FeatureBeacon* HouseInCamp() {
    // Null until the beacon exists, so the routines wait for it before they look at the house.
    return FeatureBeacon::Of(FeatureBeaconType::DragonHouse);
}
static bool IsTipOver() {
    return !TomeTipManager::AnyTutorialShowing();
}
// Call it only once the beacon is there, as the result of HouseInCamp is used unchecked.
static void LookAtHouse() {
    CameraManager::Instance()->SetFollowTarget(HouseInCamp()->Get<DrawnObject>(), true, true);
}

// The steps depend on each other: the beacon must exist before the camera can follow it, and
// another open tip must be closed before this one is shown. The second wait keeps the camera on
// the house until the player has read the tip. If the tip wasn't shown, there is neither an event
// nor an arrow.
static engine::Routine IntroduceHunt() {
    InLevel_UIEventHandler::ShowBanner("Script/DH_BM_Banner");
    const engine::Until isThere{[] { return HouseInCamp() != nullptr; }}, isRead{&IsTipOver};
    co_await isThere;
    LookAtHouse();
    co_await engine::Seconds{1};
    co_await isRead;
    const bool isExplained = TomeTipManager::ShowGameTip(GameTipTypeID::DH_BM_Tutorial_InCamp);
    if (isExplained)
        VGAnalyticsHelper::TryRegisterMayhemFtueEvent(MayhemFtueStep::camp_dialogue, MayhemFtueType::start);
    co_await isRead;
    CameraManager::Instance()->ClearFollowTarget();
    if (isExplained) BouncingArrow::Enable(HelpArrowTypeID::DragonHouseBeacon);
}

static engine::Routine IntroduceGifts() {
    const engine::Until isThere{[] { return HouseInCamp() != nullptr; }}, isRead{&IsTipOver};
    co_await isThere;
    LookAtHouse();
    co_await engine::Seconds{1};
    co_await isRead;
    TomeTipManager::ShowGameTip(GameTipTypeID::DH_CC_Tutorial_InCamp);
    // Released without waiting for the tip to be read, unlike in IntroduceHunt; the next step
    // follows from the event when the tip is closed.
    CameraManager::Instance()->ClearFollowTarget();
}

// Claimed gifts count too, so this asks whether any was ever reached, not whether one is waiting.
static bool HasGifts() {
    return !HouseGifts::GetAllCCRewardsForMP(DragonHouseManager::MaximumMoodPoints()).empty();
}
// Having read either tip is enough to skip the introduction in the camp.
static bool WereGiftsExplained() {
    return TomeTipManager::EverShown(GameTipTypeID::DH_CC_Tutorial_InCamp) ||
           TomeTipManager::EverShown(GameTipTypeID::DH_CC_Tutorial_InHouse);
}

void HouseIntros::OnEnteredCamp() {
    CameraManager* camera = CameraManager::Instance();
    if (!DragonHouseManager::IsLoaded() || !camera) return;
    // The flag is cleared even when the hunt is over by now, so a past hunt isn't announced later.
    // The early return above leaves it pending.
    const bool isHuntNew = std::exchange(DragonHouseManager::SaveData.MayhemCampIntroIsPending, false);
    if (BunnyMayhem::IsMayhemActive()) DustBunnySpawnHandler::OnEntered();
    // Only one introduction starts per visit, and the hunt goes first. The gifts stay unexplained
    // then and get their turn on a later visit.
    if (isHuntNew && BunnyMayhem::IsMayhemActive())
        camera->StartRoutine(IntroduceHunt());
    else if (Game::TutorialOn && HasGifts() && !WereGiftsExplained())
        camera->StartRoutine(IntroduceGifts());
}

// Who has read of the gifts is led to the house's door.
static void OnTipRead(const SystemEvent& event) {
    const auto* tip = event.DataAs<std::shared_ptr<TomeTip>>();
    // The event comes for other tips too, and its data may be absent or a null pointer.
    if (!tip || !*tip || (*tip)->ID != engine::EnumName(GameTipTypeID::DH_CC_Tutorial_InCamp)) return;
    PopupManager::Show(std::make_shared<DragonHouseEntryDefinition>(0, BunnyMayhem::GetNextMayhemRewardId()),
                       PopupAdditionMode::STACK);
}
static const bool s_opensDoorAfterTip =
    (SystemEventManager::Instance().Subscribe(SystemEventType::TomeTipFinishedShowing, &OnTipRead), true);

// --- In the house ---

static engine::Vec2 MiddleOfRoom(int room) {
    // Averages the world positions of the middles of the room's squares. Squares (2, 3) and (4, 3)
    // contribute the grid points (2.5, 3.5) and (4.5, 3.5). For an unknown room the untouched sum
    // is returned.
    engine::Vec2 sum;
    const auto* squares = Board::Instance()->Map().TryGetZoneCoordinates(room);
    if (!squares) return sum;
    for (const IntCoordinate2D& square : *squares)
        sum = sum + Board::MapGridToWorld(float(square.X) + 0.5f, float(square.Y) + 0.5f);
    return sum * (1 / float(squares->size()));
}

static bool HasFirstSurprise() {
    return DragonHouseManager::SaveData.Tutorial.DidPurchaseRiggedGacha;
}

static engine::Routine ShowWhatIsMissing() {
    const engine::Vec2 place = MiddleOfRoom(1);
    const engine::Ref<engine::Object> outline =
        engine::Template::CreateAt("House_LampOutline", {place.x, place.y, place.y});
    // The outline stays until the first surprise is bought, however long that takes, and is then
    // removed.
    co_await engine::Until{&HasFirstSurprise};
    Destroy(outline.Get());
}

// Who doesn't find the bunnies by himself at first reads of them.
static engine::Routine TellOfBunnies() {
    // The delay gives the player time to find them alone. The list is checked only afterwards, so
    // no banner comes if the bunnies are gone by then.
    co_await engine::Seconds{7};
    if (!DustBunnySpawnHandler::Here().o_bunniesData.empty())
        InLevel_UIEventHandler::ShowBanner("House/State_TimeToClean");
}

void HouseIntros::OnEnteredHouse() {
    CameraManager* camera = CameraManager::Instance();
    // Once the first surprise is bought, neither hint starts again. Before that, both run side by
    // side on each visit.
    if (!camera || HasFirstSurprise()) return;
    camera->StartRoutine(ShowWhatIsMissing());
    camera->StartRoutine(TellOfBunnies());
}
// While a tip is open the land stands still. So what came out of a surprise finds its place first.
static engine::Routine ExplainGifts() {
    co_await engine::Seconds{1.5f};
    TomeTipManager::ShowGameTip(GameTipTypeID::DH_CC_Tutorial_InHouse);
}
// Asks only about the tip inside the house, so a player who has read the one in the camp still
// gets this one.
void HouseIntros::OnMoodChanged() {
    CameraManager* camera = CameraManager::Instance();
    if (camera && Game::TutorialOn && HasGifts() &&
        !TomeTipManager::EverShown(GameTipTypeID::DH_CC_Tutorial_InHouse))
        camera->StartRoutine(ExplainGifts());
}

// --- While the game isn't running ---

static const NotificationRule s_bunnyReminders(80, [](auto& all) {
    // Both reminders read the house's state, which isn't there before loading.
    if (!DragonHouseManager::IsLoaded()) return;
    const std::int64_t now = engine::Clock::UnixSeconds();
    // Aims at 900 seconds before the end. With 3600 seconds left the reminder comes in 2700; with
    // 600 left the result is negative and none is added.
    const std::int64_t beforeEnd =
        BunnyMayhem::IsMayhemActive() ? BunnyMayhem::GetMayhemSecondsRemaining() - 900 : 0;
    if (beforeEnd > 0)
        all.push_back({eVGNotificationCategory::DustBunnies, "bunny_mayhem",
                       "Dialogs/DH_BM_Reminder_Notification", now + beforeEnd});
    const int untilNext = DustBunnySpawnHandler::GetSecondsUntilNextSpawn();
    const bool isClean = DragonHouseManager::SaveData.dustBunniesInDragonHouse.IsWaitingDustBunniesRespawn();
    // The second reminder needs a finished tutorial, a house waiting for new bunnies and a spawn
    // still ahead. It is independent of the hunt, so both can be scheduled.
    if (DustBunnySpawnHandler::IsTutorialComplete() && isClean && untilNext > 0)
        all.push_back({eVGNotificationCategory::DustBunnies, "bunnies_spawn",
                       "Dialogs/DH_Bunny_Collect_Timer_Notification", now + untilNext});
});

} // namespace game
