// Who does something at the turning points of the game, in this order.
#include "game/Moments.h"

#include "analytics/IAnalyticsService.h"
#include "analytics/LoadFunnel.h"
#include "analytics/PerformanceReportingService.h"
#include "beings/homes/MonsterHomeManager.h"
#include "board/objects/DrawnObjectPlaceholderManager.h"
#include "board/objects/PlayEvents.h"
#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "config/AXOManager.h"
#include "data/Globals.h"
#include "data/currencies/RenewableCurrencyManager.h"
#include "data/time/ITimerService.h"
#include "engine/base/Time.h"
#include "features/ads/VGAds.h"
#include "features/ads/W2EManager.h"
#include "features/alarm_clocks/VGAlarmClockManager.h"
#include "features/beacons/AppsFlyerDeeplinkEvent.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/chests/VictoryChestManager.h"
#include "features/cloud_isle/CloudIsleManager.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "features/crm/CRMGifts.h"
#include "features/crm/CRMOfferManagementService.h"
#include "features/crm/CRMRequestController.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/daily_streak/DailyStreakManager.h"
#include "features/daily_streak/VGDailyChestsManager.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/HouseIntros.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "features/events/EventLevel.h"
#include "features/events/EventPoints.h"
#include "features/events/VGEventManager.h"
#include "features/events/offers/EventOffers.h"
#include "features/flyby/FlyByShopsManager.h"
#include "features/notifications/VGNotifications.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/shop/season/VGBoutiqueManager.h"
#include "features/social/dens/DensViewCastle.h"
#include "features/social/dens/chest/DenChestEventManager.h"
#include "features/social/friends/Component_NGUI_FriendNode.h"
#include "features/social/friends/PlayerStats.h"
#include "features/social/friends/VGNakamaCloudSave.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/ends/AndroidBackPathItem.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSyncManager.h"

namespace game {

static void FollowTheFinger() {
    // The order matters: the camera gives way to the finger first, then the input is worked out,
    // then the camera moves by it, and the input closes the frame last.
    if (CameraManager* camera = CameraManager::Instance()) camera->YieldToFinger();
    if (Game::GameState() == GameStateID::InLevel) InputManager::LateTick_PlayingState();
    // Not an else: the state is asked again, so a step that leaves the level in the line above is
    // already seen here.
    if (Game::OnAWorldMap() || Game::GameState() == GameStateID::InFriendCamp)
        InputManager::LateTick_WorldMap();
    // Asked for anew, so that no pointer to the camera is held across the input calls, which may
    // change a lot.
    if (CameraManager* camera = CameraManager::Instance()) camera->LateTick();
    InputManager::FinalUpdate();
}

// The device's clock may have been changed while nobody looked.
static void CheckTime() {
    ITimerService* timers = VGServices::GetTimerService();
    if (!timers) return;
    // Marked first, so that the update finds the remote time in doubt instead of relying on what
    // was known before the pause.
    timers->MarkRemoteTimeDirty();
    timers->UpdateRemoteTime();
}

static void KeepSettings() {
    // In the lists for pausing and ending, this stands behind the player's session, so that what
    // the session step writes to the store is kept too.
    if (IPersistencyService* store = VGServices::GetDB()) store->PersistData();
}

static void FlushSaves() {
    // There is no sync manager until the first step of loading has made one, and then nothing
    // waits to be written.
    if (VGSyncManager* saves = VGSyncManager::Instance()) saves->Flush();
}

static void LookAtOffers() {
    // Shared by the camp and the world map. In both lists it follows the entry that makes the
    // requests for that place.
    CRMOfferManagementService::Instance().OnArrived();
}

static void UpdateLevel() {
    // The usual case: a level that stands is updated, whatever the state says.
    if (Level* level = Game::CurrentLevel()) return level->Update();
    // No level is normal outside the state InLevel, for instance on the world map.
    if (Game::GameState() != GameStateID::InLevel) return;
    ErrorReporting::RecordException(
        "GameStateInLevelException",
        "Something has gone horribly wrong: GameState == InLevel but CurrentLevel == null!");
    // A state without its level would leave the player looking at nothing, so after the report he
    // is sent to the world map.
    Game::Request_LoadWorldMap();
}

static void MeasureFrame() {
    // Set at the first call only, so the first frame measures nearly nothing instead of the whole
    // time since the start.
    static double before = engine::Time::RealNow();
    const double now = engine::Time::RealNow();
    // The exchange hands out the old time and keeps the new one for the next frame: 10.000 and
    // then 10.016 reports 0.016.
    PerformanceReportingService::Instance().Update(now - std::exchange(before, now));
}

static void NotePause() {
    // Stands before the place is saved in the list, so the log gives the reason ahead of the save
    // itself.
    VGCloudSaveLogging::AddBreadcrumb("OnApplicationPause");
}
static void NoteEnd() {
    Globals::LogEngineMessage("Shutting Down...");
    VGCloudSaveLogging::AddBreadcrumb("RunShutdownTasks");
}

// A template, so that each of the two cases is a function without arguments, as the lists need it.
template <bool isPaused> static void TellAnalyticsOfPause() {
    // The end of the program uses the same function with true, so it counts as a pause as well.
    if (isPaused) VGAnalyticsHelper::CountPause();
    ServiceLocator& services = ServiceLocator::Instance();
    // A pause can come before the analytics are registered. It is counted above all the same, but
    // no service hears of it.
    if (services.HasService<IAnalyticsService>())
        services.GetService<IAnalyticsService>().OnAppPaused(isPaused);
}

static void TellWhatWasGathered() {
    // What is gathered over many merges and taps would be lost with the program. The lists call
    // this before the session is ended, so that it still belongs to that session.
    VGAnalyticsHelper::TrySendCurrentMergeEventCollection();
    VGAnalyticsHelper::TrySendCurrentUseEventCollection();
}

// A new line shouldn't move the others.
// clang-format off

// After everything else of a frame, also while the game loads.
static const Moments s_frame(MomentID::Frame, {
    {"art that came late", [] { DrawnObjectPlaceholderManager::Instance().Tick(); }},
    {"how smoothly it runs", MeasureFrame},
    {"what merges and taps tell the analytics", [] { VGAnalyticsHelper::UpdateConsolidatedEvents(engine::Time::Delta()); }},
});

// The same, once the player is somewhere.
static const Moments s_frameOfPlay(MomentID::FrameOfPlay, {
    {"the back key", Game::AnswerBackKey},
    {"finger and camera", FollowTheFinger},
    {"currencies that refill", [] { RenewableCurrencyManager::Instance().Update(); }},
    {"videos that earn", [] { W2EManager::Instance().Update(); }},
    {"offers that fly by", FlyByShopsManager::Update},
    {"experiments", AXOManager::Update},
    {"system events", [] { SystemEventManager::Instance().Update(); }},
    {"points of live events", EventPoints::Settle},
    {"which live event it is", VGEventManager::Update},
    {"the level of a live event", EventLevel::Update},
    {"what a live event sells", VGEventOfferManager::Update},
    {"the den's chest", DenChestEventManager::Update},
    {"chests that need time", VictoryChestManager::Update},
    {"the season", RoyalPassManager::Update},
    {"the cloud isle", CloudIsleManager::Update},
    {"the camp that friends visit", VGNakamaCloudSave::Update},
    {"what friends hear of the player", ShareStats},
    {"the dragon house", DragonHouseManager::Update},
    {"the level", UpdateLevel},
});

// Making the object registers the list, and its entries run from top to bottom. An arrival can
// happen many times in one run, so an entry must bear being called again. The link to a beacon is
// looked at before the beacons are placed.
static const Moments s_enteredCamp(MomentID::EnteredCamp, {
    {"codes and gifts", CRMGifts::OnArrivedInCamp},
    {"offers", CRMRequestController::OnArrivedInCamp},
    {"offers that run", LookAtOffers},
    {"alarm clocks", VGAlarmClockManager::OnEnterHome},
    {"a link that leads to a beacon", AppsFlyerDeeplinkEvent::OnEnterCamp},
    {"dragons on missions", DragonMissionsManager::OnEnterCamp},
    {"beacons", FeatureBeacon::PlaceAll},
    {"the castle of the dens", DensViewCastle::PlaceInCamp},
    {"the dragon house", HouseIntros::OnEnteredCamp},
    {"live events", VGEventManager::TryLoadEvent},
    {"the daily streak", DailyStreakManager::OnEnterCamp},
    {"the daily chest", VGDailyChestsManager::OnEnterCamp},
    {"Zazo", DailyQuestManager::OnEnterCamp},
    {"the boutique", VGBoutiqueManager::Prepare},
});

// A list of its own, so entries meant for every arrival have to be added here as well as for the
// camp.
static const Moments s_enteredHouse(MomentID::EnteredDragonHouse, {
    {"the dragon house", DragonHouseManager::OnEntered},
});

// A level or the camp, while it still stands.
static const Moments s_leaving(MomentID::Leaving, {
    {"the dragon house", VGAnalyticsHelper::OnLeavingDragonHouse},
});

// Live events and running offers are looked at here as in the camp, because the player may stay on
// the map without going there. An addition to one list isn't seen by the other.
static const Moments s_enteredWorldMap(MomentID::EnteredWorldMap, {
    {"a video that earns", VGAds::PrepareRewardedVideo},
    {"offers", CRMRequestController::OnArrivedOnWorldMap},
    {"offers that run", LookAtOffers},
    {"live events", VGEventManager::TryLoadEvent},
    {"friends' faces", Component_NGUI_FriendNode::ShowAll},
});

// The system may end a paused program without a word.
static const Moments s_paused(MomentID::Paused, {
    {"merges and taps that weren't told", TellWhatWasGathered},
    {"the player's session", TellAnalyticsOfPause<true>},
    {"settings", KeepSettings},
    {"why it is saved", NotePause},
    {"the place", Game::SavePlace},
    {"the copy in the cloud", [] { VGCloudSaveManager::Instance().OnApplicationPause(); }},
    {"what is on its way to the disk", FlushSaves},
    {"reminders", VGNotifications::ScheduleNotifications},
});

// The session goes on first, so what the later entries report falls into it. The clock is looked
// at before the dragons catch up, since their sleep is reckoned in time that has passed.
static const Moments s_resumed(MomentID::Resumed, {
    {"the player's session", TellAnalyticsOfPause<false>},
    {"the clock", CheckTime},
    {"reminders", VGNotifications::OnReturn},
    {"dragons that slept", MonsterHomeManager::CatchUp},
    {"the way that the player came", AndroidBackPathItem::ResetAndInitStack},
});

// Much like a pause, but it copies nothing to the cloud. The reason is noted first, what was
// gathered goes out before the session ends, and the settings are kept after the place is saved.
static const Moments s_ending(MomentID::Ending, {
    {"why it is saved", NoteEnd},
    {"merges and taps that weren't told", TellWhatWasGathered},
    {"the player's session", TellAnalyticsOfPause<true>},
    {"the place", Game::SavePlace},
    {"settings", KeepSettings},
    {"reminders", VGNotifications::ScheduleNotifications},
});

// clang-format on

} // namespace game
