/*
 * Offers a rewarded video for more chalices, which are the Energy currency here. Tick shows the
 * button while IsWanted agrees; a click opens a dialog, its confirmation starts the video, and
 * GiveChalices, passed along as the video's callback, pays out. The funnel steps visible, confirm
 * and success are sent along this way.
 */
#include "features/ads/Component_ChaliceVideo.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "features/ads/VGAds.h"
#include "features/ads/VGPlayer.h"
#include "game/Game.h"
#include "levels/map/Component_NGUI_LevelInfoPanel.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_ChaliceVideo)

constexpr char k_chaliceSurface[] = "ChaliceFiller";

static void TellChaliceFunnel(const char* step) {
    VGAnalyticsHelper::SendRewardedFunnelEvent("chalice", step);
}

bool Component_ChaliceVideo::IsWanted() const {
    if (!Game::OnAWorldMap()) return false;
    const auto& settings = HalcyraAppConfig::Settings.RewardedVideos;
    const int videosLeft = settings.ChaliceDailyLimit - VGPlayer::RvChaliceWatchCount();
    if (videosLeft <= 0 || settings.ChaliceReward <= 0 || !VGAds::CanShowRewardedVideo()) return false;
    const int chalices = Currencies::GetCurrencyAmount(CurrencyID::Energy);
    const auto* panel = Get<Component_NGUI_LevelInfoPanel>();
    // Without a panel, any amount below the cap will do. With one, the videos left must be able to
    // close the gap to the price: 5 of 20 chalices at a reward of 5 need 3 videos. A hidden panel
    // counts as price 0, which no amount from 0 up lies below.
    if (!panel) return chalices < Currencies::GetCurrencyCapWithBoost(CurrencyID::Energy);
    const int price = panel->IsShowing() ? panel->Price() : 0;
    return chalices < price && price - chalices <= std::int64_t(videosLeft) * settings.ChaliceReward;
}

void Component_ChaliceVideo::Tick() {
    const bool isWanted = IsWanted();
    // Checked before SetActive, so the step is sent once for each appearance and not in each Tick.
    if (isWanted && !rewardedVideoButton->IsActive()) TellChaliceFunnel("visible");
    rewardedVideoButton->SetActive(isWanted);
}

// Also above what he can hold: the last one may have come back by itself meanwhile.
static void GiveChalices() {
    const bool isGiven = VGSaveLoad::InOneStep([] {
        const int left =
            Currencies::Credit(CurrencyID::Energy, HalcyraAppConfig::Settings.RewardedVideos.ChaliceReward,
                               EnumEconEarnType::REWARDED);
        // Puts the part that Credit returned on top of the amount. The video is counted within the
        // same InOneStep call, so reward and daily count go together.
        Currencies::SetCurrencyAmount(CurrencyID::Energy,
                                      Currencies::GetCurrencyAmount(CurrencyID::Energy) + left, true);
        VGPlayer::IncrementRvChaliceCount();
        VGCloudSaveLogging::AddBreadcrumb("WatchRewardedVideoConfirmed");
        return true;
    });
    if (!isGiven) return;
    PopupManager::Show("ModalGotChaliceWithVideo", PopupAdditionMode::REPLACE);
    TellChaliceFunnel("success");
}

void Component_ChaliceVideo::WatchRewardedVideoButtonClicked() {
    VGAds::NotifyRewardedAd(DidPrompt | DidSurface, k_chaliceSurface);
    const auto watch = [] {
        TellChaliceFunnel("confirm");
        VGAds::ShowRewardedVideo(k_chaliceSurface, GiveChalices);
    };
    PopupManager::Show(ModalDialogDefinition::Create("ModalEarnChaliceWithVideo")->SetCallbacks(watch, {}),
                       PopupAdditionMode::STACK);
}

} // namespace game
