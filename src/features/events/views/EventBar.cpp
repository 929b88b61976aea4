/*
 * Shows how far the player has come towards the next prize of the running event. Tick lets the
 * shown points run after the real ones and passes them to Show, which turns them into a step and
 * the progress within it. The marks and the next prize are drawn again only when the step changes.
 * The bar that is enabled registers itself in a static pointer, through which the static functions
 * find it.
 */
#include "features/events/views/EventBar.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Picture.h"
#include "features/beacons/BeaconExperiments.h"
#include "features/events/EventPopups.h"
#include "features/events/EventPrizes.h"
#include "features/events/VGEventManager.h"
#include "presentation/effects/FXConfig.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/Modal_EventRewardDialog.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(EventBar)

static const HudButton s_eventBar({.look = "hud/EventBar",
                                   .group = HudGroup::Goals,
                                   .order = 1,
                                   .places = {HudButtonInfo::InEventLevel, HudButtonInfo::InHomeCampLevel},
                                   .applies = VGEventManager::IsPlayerInEventLevelAndEventIsPlayable});

// Doesn't own the bar: OnEnabled sets it and OnDisabled clears it, so users must expect null.
static EventBar* s_shownEventBar = nullptr;
// The value itself isn't needed; initialising it registers the target at program start. A function
// is registered and not an object, as there is no bar yet at that time.
static const bool s_pointsFlyToTheBar =
    FXTarget::Register(FXTargetType::POINTS_HUD, {EventBar::PlaceOfCoin, true});

engine::Object* EventBar::PlaceOfCoin() {
    return s_shownEventBar ? s_shownEventBar->Coin.Get() : nullptr;
}
void EventBar::Celebrate(const std::string& kind, int count) {
    // With this experiment the prize has a dialog of its own, and the generic one below isn't
    // used. Both are queued.
    if (k_basicCampExperiment->EventPortalUXRevampEnabled)
        return PopupManager::Show(std::make_shared<Modal_EventRewardDefinition>(kind, count),
                                  PopupAdditionMode::ENQUEUE);
    const MatchObjectDefinition* prize = MatchObjectDefinition::Find(kind);
    if (!prize) return;
    const std::string body = Localization::Translate("Script/Event_Reward_Description", count,
                                                     count > 1 ? prize->NamePlural() : prize->Name());
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Script/Event_Reward_Title", body, "Script/Button_Okay", true, prize, true),
                       PopupAdditionMode::ENQUEUE);
}

void EventBar::ShowAnew() {
    // With -1 the next Tick jumps straight to the real points instead of running up to them, and
    // as no step is numbered -1, Show draws the prizes again.
    if (s_shownEventBar) s_shownEventBar->m_shown = s_shownEventBar->m_reached = -1;
}

void EventBar::OnEnabled() {
    s_shownEventBar = this;
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (auto* coin = Coin ? Coin->Get<engine::Picture>() : nullptr)
        coin->SetEnabled(!event || !event->Custom().eventResourceId.empty());
    // The callback holds its own pointer to the event, so the clock keeps counting to the end of
    // this one even if another becomes current.
    if (event && Time) Time->Show([event] { return event->GetTimeUntilEventEnds().TotalSeconds(); }, true);
    ShowAnew();
}
void EventBar::OnDisabled() {
    // Another bar may have been enabled before this one is disabled, and its entry must stay.
    if (s_shownEventBar == this) s_shownEventBar = nullptr;
}

void EventBar::Tick() {
    const float points = float(VGEventManager::GetCurrentEventCurrency());
    if (m_shown == points || !VGEventManager::GetCurrentEvent()) return;
    constexpr float k_seconds = 0.5f;
    // A share of what is left, so it slows down: with 100 points to go, a frame of 0.05 seconds
    // adds 10, the next one 9. Counting at least 1 point as left lets it arrive.
    const float step = std::max(points - m_shown, 1.f) * engine::Time::Delta() / k_seconds;
    // The first time, and after the points have dropped, there is nothing to run up to, so the
    // value is set at once.
    m_shown = m_shown < 0 || m_shown > points ? points : std::min(m_shown + step, points);
    Show(int(m_shown));
}

void EventBar::Show(int points) {
    // Tick has already made sure that there is an event; Show itself doesn't check.
    const EventPtr event = VGEventManager::GetCurrentEvent();
    const std::vector<EventPrizes::Step> steps = EventPrizes::StepsOf(*event);
    const VGEventProgress progress = EventPrizes::ProgressOn(steps, points);
    UIUtils::SafeSetSlider(Bar, progress.Share());
    UIUtils::SafeSetText(Points, std::to_string(progress.progressInCurrentTier) + " / " +
                                     std::to_string(progress.pointsInCurrentTier));
    // Stores the new step and compares the old one in a single go. From step 2 to 3 it goes on,
    // within step 3 it stops here, which spares redrawing the prizes while the points run.
    if (std::exchange(m_reached, progress.level) == progress.level) return;
    ShowPrizes(steps);
    // When all steps are reached the level equals their number, so the last one stays on show:
    // with 4 steps, level 4 reads index 3.
    const EventPrizes::Step& next = steps[std::min(std::size_t(progress.level), steps.size() - 1)];
    // A step without a tier is won by the den and has no prize of the player's own to draw.
    const bool isForDen = !next.tier;
    UIUtils::SafeSetActive(DenPrizes.Get(), isForDen);
    UIUtils::SafeSetActive(NextReward, !isForDen);
    if (isForDen) return;
    const EventPrizes::Reward prize = EventPrizes::At(*event, *next.tier);
    if (NextReward) NextReward->CreateLayeredObject(prize.kind, true);
    UIUtils::SafeSetText(RewardCount, prize.count > 1 ? "x" + std::to_string(prize.count) : "");
}

void EventBar::ShowPrizes(const std::vector<EventPrizes::Step>& steps) {
    if (!Prizes) return;
    const int count = int(steps.size());
    Prizes->SetCount(count);
    for (int i = 0; i < count; ++i) {
        const bool isLast = i + 1 == count, isReached = i < m_reached, isForDen = !steps[std::size_t(i)].tier;
        // The den's icon goes before the star, even at the last place. It has one sprite for both
        // states, so the colour below dims it to half until it is reached.
        const char* sprite = isForDen ? "icon_den"
                             : isLast ? (isReached ? "ui_star" : "ui_star_empty")
                                      : (isReached ? "ui_marker_gold" : "ui_marker_grey");
        auto* mark = Prizes->RowAs<engine::Picture>(i);
        UIUtils::SafeSetSprite(mark, engine::SpriteLibrary::Get(sprite));
        UIUtils::SafeSetColor(mark, {1, 1, 1, isForDen && !isReached ? 0.5f : 1});
    }
}

void EventBar::OnClick() {
    EventPopups::OpenFromBar();
}

} // namespace game
