/*
 * Works out one state for the season and lets the button follow it: whether it is there, its
 * caption and badge, what a tap does and which funnel step is sent. CurrentState computes the
 * state afresh on each call, while the component keeps a copy that Tick renews about once a second
 * to notice changes. A tap while offline asks for the server's time and turns the state into
 * Loading for a few seconds, by way of s_timeAskedAt.
 */
#include "features/season_pass/views/Component_UGUI_SeasonPassHUD.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/time/ITimerService.h"
#include "data/time/Timer.h"
#include "data/time/VGDate.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonEvents.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "presentation/BouncingArrow.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/PopupManager.h"
#include "ui/tooltips/TooltipManager.h"

#include <cmath>

namespace game {

REGISTER_COMPONENT(Component_UGUI_SeasonPassHUD)

using Hud = Component_UGUI_SeasonPassHUD;
using Progress = RoyalPassProgressManager;
using HudState = SeasonPassHUDState;

// The start value lies far enough back that the wait is over from the beginning: at RealNow 0 the
// limit is -1000 + 5 = -995, so the state is Offline and not Loading.
static double s_timeAskedAt = -1000; // after a tap while the server's time was unknown

// The first check that fits wins, so their order is the priority: being offline hides a claimable
// reward, and a claimable reward hides the quest that is running.
SeasonPassHUDState Hud::CurrentState() {
    if (!RoyalPassManager::IsSeasonVisible()) return HudState::Disabled;
    if (!RoyalPassManager::IsFeatureUnlocked()) return HudState::NotEnoughMagicPower;
    if (!Progress::HasAnyProgress()) return HudState::NoProgress;
    if (!Progress::IsOfflineProgressAllowed()) {
        constexpr double k_patience = 5;
        // A tap at second 100 gives Loading until 105. If offline progress is still not allowed by
        // then, the state falls back to Offline and a tap can ask again.
        return engine::Time::RealNow() < s_timeAskedAt + k_patience ? HudState::Loading : HudState::Offline;
    }
    if (Progress::GetFirstClaimableQuestId()) return HudState::Claimable;
    if (Progress::GetActiveQuest())
        return Progress::HasGoldPass() ? HudState::ProgressGolden : HudState::Progress;
    // With nothing to claim and no active quest, either the season is done or the next quest has
    // not been unlocked yet.
    return Progress::Saved.m_didCompleteAllQuests ? HudState::Finished : HudState::WaitForNextQuest;
}

static HudCaption CaptionOfSeason() {
    switch (Hud::CurrentState()) {
    case HudState::Progress:
    case HudState::ProgressGolden:
        return {std::to_string(Progress::Saved.m_activeQuestProgress) + " / " +
                std::to_string(Progress::Saved.m_activeQuestTarget)};
    case HudState::Claimable:
        return {Localization::Translate("Script/Button_Claim"), true};
    case HudState::WaitForNextQuest:
        // Counted from the server's clock, as the unlock date is, and not from the device's.
        return {Timer::GetDisplayString(Progress::GetNextQuestUnlockDate() - VGDate::ServerUtcNow(), 1)};
    case HudState::Offline:
        return {Localization::Translate("Script/Event_Camp_Side_Button_Offline")};
    case HudState::Loading:
        return {"…"};
    case HudState::Finished:
        return {Localization::Translate("Dialogs/SB_SR_Fulfilled")};
    // Disabled, NotEnoughMagicPower and NoProgress go without a caption.
    default:
        return {};
    }
}
// The callbacks have no component at hand, which is why CurrentState and OnClick are static. The
// button is offered in the level places and, added to them, in the world map.
static const HudButton s_seasonButton([] {
    std::vector places = HudButton::AnyLevel();
    places.push_back(HudButtonInfo::InWorldMap);
    return HudButtonInfo{
        .look = "hud/Season",
        .group = HudGroup::Now,
        .order = 2,
        .places = places,
        .applies = [] { return Hud::CurrentState() != HudState::Disabled; },
        .badge = []() -> HudBadge { return {.isNew = Hud::CurrentState() == HudState::Claimable}; },
        .caption = CaptionOfSeason,
        .clicked = Hud::OnClick};
}());

void Hud::ShowMissingPower() {
    const RoyalPassExperimentData* season = RoyalPassConfigManager::Data();
    // The threshold comes from the season's config; without a season there is nothing to tell.
    if (!season) return;
    PopupManager::Show(std::make_shared<UnlockDPFeatureDefinition>("ModalSeasonNotEnoughDragonPower",
                                                                   season->Config.DragonPowerThreshold),
                       PopupAdditionMode::STACK);
}

void Hud::OnClick() {
    // Sent before the state is looked at, so taps that the switch ignores are counted too.
    VGAnalyticsHelper::SendUIEvent(Game::InWorld()          ? "World"
                                   : Game::InHomeCampArea() ? "Camp"
                                   : Game::InAnEventArea()  ? "Event"
                                                            : "Level",
                                   "SeasonHUD");
    switch (CurrentState()) {
    case HudState::Disabled:
    // The time has been asked for already; a further tap must not ask again until the wait is
    // over.
    case HudState::Loading:
        return;
    case HudState::NotEnoughMagicPower:
        SeasonEvents::SendFunnel("fail_no_dp");
        return ShowMissingPower();
    case HudState::Offline:
        SeasonEvents::SendFunnel("offline");
        // From here CurrentState says Loading for as long as the server's time is missing and the
        // wait lasts.
        s_timeAskedAt = engine::Time::RealNow();
        return VGServices::GetTimerService()->UpdateRemoteTime();
    // Also reached with NoProgress, WaitForNextQuest and Finished: the window opens in these
    // states too, and the arrow that points here has done its work.
    default:
        SeasonEvents::SendFunnel("click");
        BouncingArrow::Disable(HelpArrowTypeID::RoyalPass);
        SeasonUIHelper::ShowSeason();
    }
}

void Hud::SetUpOnCreate() {
    Progress::OnQuestUpdated() += {this, &Hud::QuestUpdated};
    Progress::OnQuestCompleted() += {this, &Hud::QuestCompleted};
}
void Hud::QuestUpdated() {
    // m_state is the copy from the last update, so it can lag about a second behind
    // CurrentState().
    if (m_state == HudState::Claimable) return; // it shows no progress then
    // A short pulse of 0.4 seconds that ends at scale 1 again.
    engine::Sequence(Owner())
        .Append(
            engine::Tween::ScaleTo(Owner(), engine::Vec2{1.15f, 1.15f}, 0.2f).With(engine::Ease::OutQuint))
        .Append(engine::Tween::ScaleTo(Owner(), engine::Vec2{1, 1}, 0.2f).With(engine::Ease::InCubic));
}
void Hud::QuestCompleted(int) {
    AudioManager::Play(SoundClipId::SFX_Appear_EggVault);
}

void Hud::ShowIcon() {
    const RoyalPassExperimentData* season = RoyalPassConfigManager::Data();
    if (!season || !IconContainer) return;
    const std::string icon = Progress::HasGoldPass() ? season->Config.GoldIcon : season->Config.FreeIcon;
    // The name is stored before the template is looked up, so a missing template is reported when
    // the name changes and not at each update. The icon is rebuilt when the gold pass replaces
    // FreeIcon with GoldIcon, if the two differ.
    if (std::exchange(m_icon, icon) == icon) return;
    IconContainer->DestroyChildren();
    if (!engine::Template::Exists(icon)) return SeasonEvents::TellFault("missing_icon_prefabs");
    engine::Template::Create(icon, IconContainer);
}

// Tick calls this on a change of state. Going from Progress to ProgressGolden is such a change, so
// "visible" is sent again then; so is "offline" when the wait after a tap ends without the
// server's time.
static void TellOfState(SeasonPassHUDState state) {
    if (state == HudState::Progress || state == HudState::ProgressGolden) SeasonEvents::SendFunnel("visible");
    if (state == HudState::Finished) SeasonEvents::SendFunnel("over");
    if (state == HudState::Offline) SeasonEvents::SendFunnel("offline");
}

void Hud::Tick() {
    // m_nextUpdate starts at 0, so the first Tick does the work at once; later ones do it a second
    // apart.
    if (engine::Time::Now() < m_nextUpdate) return;
    m_nextUpdate = engine::Time::Now() + 1;
    ShowIcon();
    const SeasonPassHUDState state = CurrentState();
    // The first comparison is with Disabled, the initial value, so a button that starts out
    // Disabled reports nothing.
    if (std::exchange(m_state, state) != state) TellOfState(state);
    UIUtils::SafeSetSprite(
        Get<engine::Picture>(),
        engine::SpriteLibrary::Get(Progress::HasGoldPass() ? "ui_round_gold" : "ui_round_violet"));
    UIUtils::SafeSetActive(Lock.Get(), state == HudState::NotEnoughMagicPower);
    const int speed = RoyalPassManager::GetBoostMultiplier(SeasonQuestRewardType::SpeedBoost);
    // The bar needs the gold pass, boosts that may be applied and a speed above zero; the label is
    // set even while the bar is hidden.
    UIUtils::SafeSetActive(BarBoostSpeed.Get(),
                           Progress::HasGoldPass() && RoyalPassManager::CanApplyBoosts() && speed > 0);
    UIUtils::SafeSetText(LabelBuff, "+" + std::to_string(speed) + "%");
    // The arrow comes along with the tip. If ShowGameTip returns false, the next update tries
    // again, as long as the reward waits and the tip was never shown.
    if (state == HudState::Claimable && !TomeTipManager::EverShown(GameTipTypeID::Tip_RoyalPass) &&
        TomeTipManager::ShowGameTip(GameTipTypeID::Tip_RoyalPass))
        BouncingArrow::Enable(HelpArrowTypeID::RoyalPass);
}

void Hud::OnSpeedBoostClick() {
    const engine::Vec3 place = BarBoostSpeed->Position();
    TooltipManager::ShowSeasonBoostInfoTooltip(SeasonQuestRewardType::SpeedBoost, place.x, place.y,
                                               RectTransformPresets::TopCenter);
}

} // namespace game
