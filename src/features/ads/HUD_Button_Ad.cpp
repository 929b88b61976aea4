// An egg for a video. It isn't offered to players: developers see it while they bypass the pauses of ads.

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DebugSwitches.h"
#include "data/InnerMetrics.h"
#include "data/time/TimeStamp.h"
#include "features/ads/VGAds.h"
#include "levels/Goods.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

// Runs as the earned action of the video, so a video closed before it gives credit brings no egg.
static void GiveEgg() {
    Goods{.objects = {"EggBankMystery"}, .source = ItemSource::Custom("video")}.Give([] { return true; });
}

// The dialog stands between the tap and the video: only its action calls ShowRewardedVideo, so a
// tap on the button alone plays nothing.
static void OfferEgg() {
    VGAnalyticsHelper::SendUIEvent("HUD", "Ad");
    // The time is noted when the dialog opens, whether or not a video follows.
    InnerMetrics::Data().TimeStamp_MostRecentAdDialog = TimeStamp().GetSaveDataObject();
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Script/Dialog_WatchAdConfirm_Title", "Script/Dialog_WatchAdConfirm_Body",
                           "Script/Button_WatchForEgg", "Script/Button_HideThis",
                           [] { VGAds::ShowRewardedVideo("hud_egg", GiveEgg); }, {}, {}, false, true,
                           MatchObjectDefinition::Find("Category_MysteryEggs_Root"), true),
                       PopupAdditionMode::STACK);
    HUDButtonSpotManager::UpdateButtonVisibility();
}

// Described by a lambda that is called on the spot while the program's statics are set up. The
// condition inside needs both the developer switch and a video that can be shown; if either is
// missing, the button isn't wanted.
static const HudButton s_eggForVideo([] {
    HudButtonInfo info = HUDButtonSpotManager::Describe(HUDButtonSharedSpotIDs::Ad, "hud/EggForVideo", [] {
        return DebugSwitches::BypassAdTimeouts && VGAds::CanShowRewardedVideo();
    });
    info.clicked = OfferEgg;
    return info;
}());

} // namespace game
