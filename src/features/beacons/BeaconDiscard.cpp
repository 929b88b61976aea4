/*
 * Runs the discarding of an event mission in two stages: Choose marks it and starts a wait, and
 * FollowThrough ends the mission and starts the pause before another may be chosen. Settle gets
 * there by time, HurryForGems by payment and HurryForVideo by a video. All state is in the mission
 * manager's saved data.
 */
#include "features/beacons/BeaconDiscard.h"

#include "data/time/TimeStamp.h"
#include "features/ads/W2EManager.h"
#include "features/beacons/BeaconEvents.h"
#include "features/beacons/BeaconMissionManager.h"
#include "levels/Goods.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>

namespace game {

using Manager = BeaconMissionManager;
using enum FeatureBeaconType;

static constexpr int k_secondsToRegenerate = 12 * 3600, k_secondsToWait = 3 * 3600;

// When the clock was set back, the player waits once more, from now.
static int SecondsLeftOf(int length, std::int64_t& since) {
    // The start is taken by reference, so a clock set back also corrects the saved time. A start
    // of 0 means that nothing is running and gives 0. Of 10800 seconds begun 1000 ago, 9800 are
    // left.
    const std::int64_t now = TimeStamp::GetUnixEpochSeconds();
    since = std::min(since, now);
    return since > 0 ? int(std::max<std::int64_t>(length - (now - since), 0)) : 0;
}

int BeaconDiscard::SecondsUntilAvailable() {
    // Counted from the end of the old mission, not from the choice: one chosen at hour 0 and
    // settled at hour 3 allows the next choice at hour 15.
    return SecondsLeftOf(k_secondsToRegenerate, Manager::Saved.LastTimeDiscardFollowedThrough);
}
bool BeaconDiscard::IsWaiting() {
    return Manager::Saved.SkippingGrindingBeaconMission;
}
int BeaconDiscard::SecondsLeft() {
    return SecondsLeftOf(k_secondsToWait, Manager::Saved.LastTimeDiscardChosen);
}

void BeaconDiscard::Choose() {
    if (IsWaiting() || SecondsUntilAvailable() > 0 || !Manager::MissionInProgress(GrindingEvent)) return;
    // Sent while the mission is still there, as the event is built from it.
    BeaconEvents::SendMissionEvent(GrindingEvent, "skip");
    VGSaveLoad::InOneStep([] {
        Manager::Saved.SkippingGrindingBeaconMission = true;
        Manager::Saved.LastTimeDiscardChosen = TimeStamp::GetUnixEpochSeconds();
        return true;
    });
}

static bool FollowThrough() {
    Manager::Saved.SkippingGrindingBeaconMission = false;
    Manager::Saved.LastTimeDiscardChosen = 0;
    Manager::Saved.LastTimeDiscardFollowedThrough = TimeStamp::GetUnixEpochSeconds();
    Manager::EndMission(GrindingEvent);
    return true;
}
// The end of the wait changes nothing by itself; the mission goes at the first call after it.
void BeaconDiscard::Settle() {
    if (IsWaiting() && SecondsLeft() == 0) VGSaveLoad::InOneStep(FollowThrough);
}

int BeaconDiscard::HurryPrice() {
    constexpr int k_highest = 40, k_least = 4, k_secondsPerGem = 300, k_grace = 1500;
    // With 3 hours left this is 4 + 12300 / 300 = 45, held at 40; with one hour left it is 4 + 17
    // = 21, and at 0 seconds 9.
    return std::min(k_highest, k_least + (SecondsLeft() + k_grace) / k_secondsPerGem);
}
bool BeaconDiscard::HurryForGems() {
    const Price price{CurrencyID::Premium, HurryPrice(), EnumEconSpendType::SKIP_BEACON_MISSION};
    // A payment that fails stops the step before the mission is touched.
    return IsWaiting() && VGSaveLoad::InOneStep([&] { return price.TryPay() && FollowThrough(); });
}

bool BeaconDiscard::CanHurryForVideo() {
    return W2EManager::Instance().IsW2EAvailable(W2EFeature::QuestSkip, HurryPrice());
}
void BeaconDiscard::HurryForVideo() {
    W2EManager::Instance().TryPlayW2EVideo(W2EFeature::QuestSkip, HurryPrice(), [] {
        // The wait may have ended while the video played, and then there is nothing left to hurry.
        if (!IsWaiting()) return false;
        BeaconEvents::SendMissionEvent(GrindingEvent, "skip_rewarded_video");
        return FollowThrough();
    });
}

} // namespace game
