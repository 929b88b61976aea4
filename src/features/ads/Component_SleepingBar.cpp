/*
 * Offers a video that wakes a dragon, on the bar of one home at a time. Each tick picks the home
 * anew and shows the button only if this object is that home's progress bar. A click opens a
 * dialog, confirming it starts the video, and the earned reward wakes a dragon. Dragons can wake
 * during these waits, so the choice is checked again at each stage.
 */
#include "features/ads/Component_SleepingBar.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/homes/Component_MonsterHome.h"
#include "beings/homes/MonsterHomeManager.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/Component_ProgressMeterRider.h"
#include "config/HalcyraAppConfig.h"
#include "data/currencies/EconomyEvents.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "features/ads/ModalWakeDragonDefinition.h"
#include "features/ads/VGAds.h"
#include "features/ads/VGPlayer.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_SleepingBar)

static void TellFunnel(const char* step) {
    VGAnalyticsHelper::SendRewardedFunnelEvent("wake_up", step);
}

// --- The offer ---

static Component_MonsterHome* HomeOfStrongestSleeper(int minSecondsLeft) {
    Component_MonsterHome* best = nullptr;
    int most = -1;
    for (const auto& [guid, home] : MonsterHomeManager::AllHomesLookup) {
        const Monster* dragon = home->SecondsLeft() > minSecondsLeft ? home->GetBestMonster() : nullptr;
        // Only a strictly higher capacity replaces the best so far: of 3, 5 and 5, the first 5 met
        // stays. Starting from -1 lets a capacity of 0 still be chosen.
        if (!dragon || dragon->MonsterDef()->WorkCapacity <= most) continue;
        best = home;
        most = dragon->MonsterDef()->WorkCapacity;
    }
    return best;
}

static Component_MonsterHome* HomeToOfferFor() {
    // In seconds, and the comparison is strict: a home with exactly 60 left gets no offer.
    constexpr int k_worthAVideo = 60;
    const bool mayOffer =
        Monster::AllMonstersAlseep() && !HalcyraAppConfig::MANUAL_WAKE_SLEEP_ENABLED() &&
        VGPlayer::RvDragonSleepWatchCount() < HalcyraAppConfig::Settings.RewardedVideos.DragonSleepLimit &&
        VGAds::CanShowRewardedVideo();
    return mayOffer ? HomeOfStrongestSleeper(k_worthAVideo) : nullptr;
}

void Component_SleepingBar::Tick() {
    Component_MonsterHome* home = HomeToOfferFor();
    const auto* meter = home ? home->Get<Component_ProgressMeter>() : nullptr;
    if (!meter || meter->ProgressBar() != Owner()) home = nullptr; // another bar offers it
    if (!Get<Component_ProgressMeterRider>()->OffersSpeedUp()) home = nullptr;
    // Tells of the offer only when it appears, not on each tick. It must come before the
    // assignment below, which overwrites the state of the last tick.
    if (home && !m_showingForHome) TellFunnel("visible");
    m_showingForHome = home;
    rewardedVideoButton->SetActive(home);
}

// --- The video ---

// Dragons may have woken up meanwhile. Then it is another one's turn.
static void WakeForVideo(const engine::Ref<Component_MonsterHome>& offered) {
    // The offered home comes first if it still has a dragon to wake; otherwise any home with sleep
    // time left will do, however short, since the player has already watched the video.
    Component_MonsterHome* home =
        offered && offered->GetBestMonster() ? offered.Get() : HomeOfStrongestSleeper(0);
    if (!home) return VGAds::TellTooLate();
    TellFunnel("success");
    // The wake and its count towards DragonSleepLimit go through one save step. The count rises
    // here, once the reward is earned, so a cancelled dialog or a video closed early uses up
    // nothing.
    VGSaveLoad::InOneStep([&] {
        home->WakeDragonAfterVideoReward(*home->GetBestMonster());
        VGPlayer::IncrementRvDragonSleepCount();
        return true;
    });
    VGAnalyticsHelper::SendEconSpendEvent(CurrencyID::Rewarded, EnumEconSpendType::WAKE_UP,
                                          Game::CurrentLevelId(), {.itemIID = -1}, 1);
}

constexpr char k_wakeSurface[] = "WakeupDragons";

void Component_SleepingBar::OnRewardedButtonClicked() {
    // A copy, because Tick goes on changing m_showingForHome while the dialog and the video are
    // open.
    const auto home = m_showingForHome;
    Monster* dragon = home ? home->GetBestMonster() : nullptr;
    if (!dragon) return;
    const auto watch = [home] {
        // Asked before the video as well as after it, so that nobody watches one when no sleeper
        // is left.
        if (!HomeOfStrongestSleeper(0)) return; // all woke up by themselves
        TellFunnel("confirm");
        VGAds::ShowRewardedVideo(k_wakeSurface, [home] { WakeForVideo(home); });
    };
    VGAds::NotifyRewardedAd(DidPrompt | DidSurface, k_wakeSurface);
    PopupManager::Show(std::make_shared<ModalWakeDragonDefinition>(*dragon)->SetCallbacks(
                           watch, [] { TellFunnel("cancel"); }),
                       PopupAdditionMode::STACK);
}

} // namespace game
