#include "features/dragon_house/BunnyMayhem.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "engine/anim/Tween.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "features/dragon_house/Modal_DragonHouseEntry.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/InLevel_UIEventHandler.h"
#include "presentation/VGCinematicController.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/popups/PopupManager.h"

namespace game {

namespace Clock = engine::Clock;
using VGAnalyticsHelper::MayhemFtueStep;
using VGAnalyticsHelper::MayhemFtueType;
using VGAnalyticsHelper::MayhemFunnelStep;

static SaveData_DragonHouse& HouseSave() {
    return DragonHouseManager::SaveData;
}
static int Today() {
    return engine::DateTime::FromUnixSeconds(Clock::UnixSeconds()).DayOfYear();
}

static bool IsMayhemSound(const DragonHouseMayhemR0& mayhem) {
    static const DragonHouseMayhemR0* s_reported = nullptr;
    const bool isSound = mayhem.IsValid() && MatchObjectDefinition::Find(mayhem.DefaultCrateId);
    if (!isSound && std::exchange(s_reported, &mayhem) != &mayhem)
        engine::Log::Error("Mayhem feature is disabled because the MayhemConfig is invalid!");
    return isSound;
}

bool BunnyMayhem::IsMayhemFeatureEnabled() {
    const DragonHouseConfig* config = DragonHouseManager::Config();
    return config && config->MayhemConfig.Enabled && HouseSave().BeaconUnlocked &&
           DustBunnySpawnHandler::IsTutorialComplete() && IsMayhemSound(config->MayhemConfig);
}
bool BunnyMayhem::IsMayhemActive() {
    return HouseSave().MayhemStartTimestamp != 0 && GetMayhemSecondsRemaining() > 0;
}
bool BunnyMayhem::IsMayhemAvailable() {
    return IsMayhemFeatureEnabled() && !IsMayhemActive() && !DidCollectMayhemCrateToday();
}

bool BunnyMayhem::TryStartMayhem() {
    if (!IsMayhemAvailable()) return false;
    HouseSave().MayhemCampIntroIsPending = true;
    HouseSave().MayhemStartTimestamp = std::uint64_t(Clock::UnixSeconds());
    HouseSave().dustBunniesInCamp = {}; // they come when the player does
    VGAnalyticsHelper::SendMayhemFunnelEvent(MayhemFunnelStep::start);
    return true;
}
void BunnyMayhem::StopMayhem() {
    HouseSave().MayhemStartTimestamp = 0;
    HouseSave().dustBunniesInCamp = {};
}

std::int64_t BunnyMayhem::GetMayhemSecondsElapsed() {
    return Clock::UnixSeconds() - std::int64_t(HouseSave().MayhemStartTimestamp);
}
std::int64_t BunnyMayhem::GetMayhemSecondsRemaining() {
    return IsMayhemFeatureEnabled()
               ? DragonHouseManager::Config()->MayhemConfig.MayhemDuration - GetMayhemSecondsElapsed()
               : 0;
}
int BunnyMayhem::GetMayhemBunniesRemaining() {
    return HouseSave().dustBunniesInCamp.GetVisibleBunniesCount();
}
// Those that haven't come yet aren't found.
int BunnyMayhem::GetMayhemBunniesCollected() {
    const bool haveCome = HouseSave().dustBunniesInCamp.m_timestamp != 0;
    return IsMayhemFeatureEnabled() && haveCome
               ? DragonHouseManager::Config()->MayhemConfig.BunnySpawnAmount - GetMayhemBunniesRemaining()
               : 0;
}
int BunnyMayhem::GetMayhemStampCount() {
    return IsMayhemFeatureEnabled() ? HouseSave().MayhemStampCount : 0;
}
bool BunnyMayhem::DidCollectMayhemCrateToday() {
    return HouseSave().MayhemCrateCollectedDay == Today();
}

std::string BunnyMayhem::GetNextMayhemRewardId() {
    if (!IsMayhemFeatureEnabled()) return "";
    const DragonHouseMayhemR0& mayhem = DragonHouseManager::Config()->MayhemConfig;
    const int next = HouseSave().MayhemCrateCollectedCount + 1;
    const bool isSpecial = mayhem.SpecialCrateInterval > 0 && next % mayhem.SpecialCrateInterval == 0 &&
                           MatchObjectDefinition::Find(mayhem.SpecialCrateID);
    return isSpecial ? mayhem.SpecialCrateID : mayhem.DefaultCrateId;
}

// --- In the camp ---

static void ShowStamp(int stamp, const std::string& crate, engine::Vec2 place) {
    const auto show = [=] {
        PopupManager::Show(std::make_shared<DragonHouseEntryDefinition>(stamp, crate),
                           PopupAdditionMode::STACK);
    };
    CameraManager* camera = CameraManager::Instance();
    if (!camera || !VGCinematicController::TryStartCinematicToPosition(place, 1, 2.3f)) return show();
    constexpr float k_look = 2.2f;
    VGCinematicController::EndCinematic(k_look, true);
    engine::Tween::Delay(camera->Owner(), k_look + 0.4f, show); // not when the player has left
}

// The stamp, the end of the hunt and the crate are one step.
static void TakeStamp() {
    const std::string crate = BunnyMayhem::GetNextMayhemRewardId();
    const engine::Vec2 place = DustBunnySpawnHandler::LastFoundAt();
    const int stamp = HouseSave().MayhemStampCount + 1;
    const bool isCrate = stamp >= BunnyMayhem::MaxMayhemStampCount;
    const auto take = [=] {
        HouseSave().MayhemStampCount = stamp; // as the events tell it
        VGAnalyticsHelper::SendMayhemFunnelEvent(MayhemFunnelStep::finish);
        VGAnalyticsHelper::TryRegisterMayhemFtueEvent(MayhemFtueStep::camp_dialogue, MayhemFtueType::success);
        if (isCrate) {
            VGAnalyticsHelper::SendMayhemFunnelEvent(MayhemFunnelStep::crate);
            HouseSave().MayhemStampCount = 0;
            ++HouseSave().MayhemCrateCollectedCount;
            HouseSave().MayhemCrateCollectedDay = Today();
        }
        BunnyMayhem::StopMayhem();
        return true;
    };
    if (isCrate) {
        Goods{.objects = {crate},
              .source = ItemSource::FromBunnyMayhem(),
              .bubbleLabel = "Script/DH_OrbMayhemCrateLabel",
              .bubbleSource = LootOrbSource::BunnyMayhem,
              .from = place}
            .Give(take);
        VGAnalyticsHelper::SendMayhemCrateEvent("get", crate);
    } else {
        VGSaveLoad::InOneStep(take);
    }
    ShowStamp(stamp, crate, place);
}

static void EndMayhem() {
    VGAnalyticsHelper::SendMayhemFunnelEvent(MayhemFunnelStep::expired);
    VGAnalyticsHelper::TryRegisterMayhemFtueEvent(MayhemFtueStep::camp_dialogue, MayhemFtueType::fail);
    BunnyMayhem::StopMayhem();
    InLevel_UIEventHandler::ShowBanner("Script/DH_BM_Ends");
}

void BunnyMayhem::UpdateCamp() {
    const SaveData_DustBunnies& bunnies = HouseSave().dustBunniesInCamp;
    if (!DragonHouseManager::IsLoaded() || HouseSave().MayhemStartTimestamp == 0) return;
    if (!IsMayhemActive()) return EndMayhem();
    if (bunnies.m_timestamp == 0)
        DustBunnySpawnHandler::SpawnMayhemBunnies();
    else if (bunnies.IsWaitingDustBunniesRespawn())
        TakeStamp();
}

} // namespace game
