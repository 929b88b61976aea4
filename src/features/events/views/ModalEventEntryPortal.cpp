/*
 * Fills the window about a live event, before it begins, while it runs and after it, for several
 * layouts told apart by their prefab name. InitFromDefinition picks the event, its state and its
 * save record, and the Show methods draw their parts from these. Tick lets the points run up and
 * fills the whole window again when the event or its state changes. Without an event the parts
 * fall back on the record of the last one, or on fixed prizes. The record is held only while the
 * window is being filled; the event and the points stay for later ticks and taps.
 */
#include "features/events/views/ModalEventEntryPortal.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObjectLists.h"
#include "engine/anim/Tween.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/ScrollView.h"
#include "features/beacons/BeaconTutorialManager.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "features/events/EventAnalytics.h"
#include "features/events/VGEventManager.h"
#include "features/events/views/ModalEventEntryPortalReward.h"
#include "features/shop/UberShop.h"
#include "framework/infra/VGUtils.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(ModalEventEntryPortal)

static constexpr std::string_view k_portal = "ModalEventPortal_UGUI", k_teaser = "ModalEventEntry";

// What the analytics call a window and its buttons. Null: they don't hear of that tap.
struct EventWindowWords {
    const char* screen = nullptr;
    const char *play = nullptr, *update = nullptr, *getDragons = nullptr, *close = nullptr, *beacon = nullptr,
               *prize = nullptr, *up = nullptr, *down = nullptr;
    bool tellsFunnel = true; // that it was closed
};
// A field left out of a table stays null, and TellTap is silent for that button. An unknown window
// gets the plain words: none of its taps are told, but closing it still counts for the funnel.
static const EventWindowWords& WordsOf(const ModalDialogDefinition& window) {
    static constexpr EventWindowWords k_entry{.screen = "event_teaser_screen",
                                              .play = "okay",
                                              .update = "upgrade",
                                              .getDragons = "get_dragons",
                                              .close = "hide",
                                              .beacon = "Beacon_Info",
                                              .tellsFunnel = false},
        k_rewards{.screen = "event_reward_screen",
                  .play = "Play",
                  .close = "Cancel",
                  .beacon = "Beacon_Info",
                  .prize = "rewards_info_expand"},
        k_tracker{.screen = "event_reward_tracker_screen",
                  .play = "Play",
                  .update = "update app version",
                  .getDragons = "get dragons",
                  .close = "hide",
                  .prize = "rewards_info_expand",
                  .up = "up reward preview arrow pressed",
                  .down = "down reward preview arrow pressed",
                  .tellsFunnel = false},
        k_plain{};
    const std::string& name = window.PrefabName;
    if (name == k_portal) return k_tracker;
    if (name == k_teaser) return k_entry;
    const bool showsRewards = name == "ModalEventEntry_Beacon" || name == "ModalQuickEventEntry_Beacon";
    return showsRewards ? k_rewards : k_plain;
}
// The button is given as a pointer to a member, so each handler names its field once and the words
// come from the table of the window that is open.
void ModalEventEntryPortal::TellTap(const char* EventWindowWords::* button) const {
    const EventWindowWords& words = WordsOf(*m_definition);
    if (words.*button) VGAnalyticsHelper::SendUIEvent(words.screen, words.*button);
}

static std::string Say(const char* term) {
    return Localization::Translate(term);
}

// Also called by Tick on an open window, so each part must hide what no longer applies as well as
// show what does.
void ModalEventEntryPortal::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    m_event = VGEventManager::GetCurrentEvent();
    // A finished event is treated as none, so the parts below need only ask whether there is an
    // event.
    if (m_event && m_event->GetEventState() == EventState::Finished) m_event = nullptr;
    m_state = m_event ? m_event->GetEventState() : EventState::Finished;
    // With no event the record is that of the last grinding event, which is also the kind that
    // BeaconType falls back on. It may be null.
    m_record = m_event ? VGEventManager::GetEventSaveDataForCurrentEvent()
                       : VGEventManager::GetLastGrindingEventSaveData();
    ShowHeader();
    ShowBeacon();
    ShowProgress();
    ShowRewards();
    ShowNextLevel(1);
    ShowFooter();
    // Must follow ShowProgress, which starts its run from the points that the player saw last
    // time. Earlier, there would be nothing left to run through.
    if (m_event) VGEventManager::UpdateLastCheckedEventProgress();
    m_record = nullptr; // the list that holds it may change
}

// What begins or ends under the open window fills it anew.
void ModalEventEntryPortal::Tick() {
    if (!IsShowing()) return;
    constexpr float k_shareInASecond = 3; // of what is missing: ever more slowly
    // With 100 points missing, a frame of 0.02 seconds adds 6. Less than 5 missing counts as 5, so
    // the end is reached, and the outer minimum keeps it from running past.
    if (const float missing = m_points - m_shownPoints; missing > 0)
        ShowPoints(std::min(m_shownPoints + std::max(missing, 5.f) * k_shareInASecond * engine::Time::Delta(),
                            m_points));
    const EventPtr event = VGEventManager::GetCurrentEvent();
    // Read the same way as in InitFromDefinition: no event and a finished one are both Finished.
    // Otherwise a finished event that is still current would fill the window again at each tick.
    const EventState state = event ? event->GetEventState() : EventState::Finished;
    // Has to come before the refill, which would drop the finished event and show the last one's
    // prizes instead.
    if (state == EventState::Finished && m_event && m_event->HasCompetition())
        return Hide(); // its prizes go with it
    // The great event may take a small one's place.
    if (state != m_state || (m_event && event != m_event)) InitFromDefinition(m_definition);
}

// Own points bring nothing more, neither to the player nor to a den.
static bool IsAllWon(const VGEventDefinition& event, const SaveData_Event* record) {
    const std::vector<EventPrizes::Step> steps = EventPrizes::StepsOf(event);
    // The level counts the steps that the points have passed, so it equals their number when
    // nothing is left. An event with a competition isn't counted as won, and neither is one
    // without a record.
    return record && !event.HasCompetition() &&
           EventPrizes::ProgressOn(steps, record->m_eventProgress).level >= int(steps.size());
}

// Who has nothing left to heal may think that there is nothing left to win.
static bool IsAllLandHealed(const VGEventDefinition& event) {
    const Board* board = Board::Instance();
    // Only a grinding event is asked, and only while the player stands in its level, as the board
    // is whichever one is loaded now.
    return event.GetEventType() == VGEventType::Grinding && board &&
           VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() &&
           board->IsAllLandHealed_ExcludingFoggedPremium();
}

void ModalEventEntryPortal::ShowHeader() {
    ShowTitle();
    ShowDescription();
    const std::string hint = HintText();
    UIUtils::SafeSetText(Hint, hint);
    // An empty hint hides its label.
    UIUtils::SafeSetActive(Hint, !hint.empty());
    for (engine::Picture* teaser : {Teaser.Get(), TeaserEnd.Get()}) {
        if (teaser && m_event && m_event->wideTeaserTexture) teaser->texture = m_event->wideTeaserTexture;
        // Grey tells that the event is over. With an event the full colour is set again, as the
        // window may be refilled.
        UIUtils::SafeSetColor(teaser,
                              m_event ? engine::Color(1, 1, 1, 1) : engine::Color(0.7f, 0.7f, 0.7f, 1));
    }
    ShowTime();
}

void ModalEventEntryPortal::ShowTitle() {
    std::string name = m_event ? m_event->EventName() : m_record ? m_record->m_eventLocalizedName : "";
    // The name comes from the event, then from the record of the last one, and from this fixed
    // term when neither has any.
    if (!m_event && name.empty()) name = Say("Script/Pets_Event_Rerelease_Name");
    const bool isDenEventComing = m_definition->PrefabName == "ModalEventEntry_DenEvent";
    UIUtils::SafeSetText(
        Title, isDenEventComing ? Localization::Translate("Script/Den_Event_Popup_Title", name) : name);
}

void ModalEventEntryPortal::ShowDescription() {
    std::string howTo =
        m_event ? m_event->EventPopupHowToPlayInfo() : Say("Dialogs/Grinding_beacon_event_past");
    if (const std::string more = m_event ? m_event->Text("eventDescriptionSubtext") : ""; !more.empty())
        howTo += "\n" + more;
    // Only when neither the event's instructions nor its subtext say anything does the general
    // call to play stand here.
    UIUtils::SafeSetText(Description,
                         howTo.empty() ? Say("Dialogs/Grinding_Event_Reward_NoMax_PlayCTA") : howTo);
}

std::string ModalEventEntryPortal::HintText() const {
    if (!m_event) return "";
    // The first hint that fits wins. This one goes before the event's own text, but only while
    // there are still prizes to win.
    if (IsAllLandHealed(*m_event) && !IsAllWon(*m_event, m_record)) return Say("Events/AllHealed");
    const bool isLive = m_state == EventState::Live;
    const std::string own = m_event->Text(isLive ? "eventInfoFloating" : "teaserInfoFloating");
    if (!own.empty()) return own;
    if (m_event->IsInCamp()) return Say(isLive ? "Script/InCampNow" : "Script/ComingSoonToCamp");
    // The general words are for the small teaser window alone; elsewhere an event without a text
    // of its own has no hint.
    const bool isTeaser = m_state == EventState::Countdown && m_definition->PrefabName == k_teaser;
    return isTeaser ? Localization::Translate("Script/ComingSoon", m_event->EventName()) : "";
}

void ModalEventEntryPortal::ShowTime() {
    UIUtils::SafeSetActive(Time, m_event != nullptr);
    if (!Time || !m_event) return;
    const bool isLive = m_state == EventState::Live;
    // The event and the state are captured by value, as the clock goes on asking after this method
    // has returned. When the state changes, Tick refills the window and a new callback takes over.
    const auto secondsLeft = [event = m_event, isLive] {
        return (isLive ? event->GetTimeUntilEventEnds() : event->GetTimeUntilEventStarts()).TotalSeconds();
    };
    Time->Show(secondsLeft, isLive, Say(isLive ? "Script/EndsIn" : "Script/StartsIn"));
}

FeatureBeaconType ModalEventEntryPortal::BeaconType() const {
    return m_event ? EventPrizes::BeaconOf(m_event->GetEventType()) : FeatureBeaconType::GrindingEvent;
}
void ModalEventEntryPortal::ShowBeacon() {
    const BeaconPtr beacon = BeaconData::Of(BeaconType());
    // A beacon is shown only if it has levels to climb and the event's prizes depend on more than
    // one reward level; after the last event the first is enough.
    const bool hasLevels = beacon && !beacon->Levels.empty() && (!m_event || m_event->IsMultiReward());
    UIUtils::SafeSetActive(Beacon.Get(), hasLevels);
    if (!hasLevels) return;
    using Tutorial = BeaconTutorialManager;
    UIUtils::SafeSetActive(TeaserArrow.Get(), Tutorial::IsPending(Tutorial::Step::Reward) ||
                                                  Tutorial::IsPending(Tutorial::Step::Upgrade));
    constexpr int k_pictures = 4;
    // Beacon levels count from 0 and the player sees them from 1. The line below takes the 1 off
    // again before it asks.
    const int level = BeaconMissionManager::LevelOf(BeaconType()) + 1;
    const bool isHighest = beacon->IsLastLevel(level - 1); // its missions go on
    UIUtils::SafeSetText(BeaconWords, Say(isHighest ? "Events/MaxLevel" : "Events/BetterPrizes"));
    if (BeaconButton) {
        BeaconButton->SetText(Say(isHighest ? "Events/Missions" : "Events/Upgrade"));
        const bool isReady = BeaconMissionManager::IsUpgradeReady(BeaconType());
        UIUtils::SafeSetSprite(BeaconButton->Get<engine::Picture>(),
                               engine::SpriteLibrary::Get(isReady ? "ui_button_green" : "ui_button_blue"));
    }
    UIUtils::SafeSetText(BeaconLevel, Localization::Translate("Dialogs/Beacon_Upgrade_Preview", level));
    // Higher levels share the last picture: level 6 still shows number 4.
    UIUtils::SafeSetSprite(BeaconPicture, engine::SpriteLibrary::Get(
                                              "beacon_event_" + std::to_string(std::min(level, k_pictures))));
}

// The markers stand above their prizes, so each stretch of the bar is as long as the others. Until it begins,
// the way to the prizes stands there in a few words.
void ModalEventEntryPortal::ShowProgress() {
    const bool isLive = m_state == EventState::Live && m_record;
    // Both are cleared first. For an event that isn't live they stay equal, so Tick finds nothing
    // missing and doesn't call ShowPoints, which needs an event and a bar.
    m_points = m_shownPoints = 0;
    UIUtils::SafeSetActive(Progress.Get(), isLive);
    UIUtils::SafeSetActive(NextRewardText, isLive);
    const std::string steps = m_event ? m_event->Text("eventPopupActionsList") : "";
    UIUtils::SafeSetActive(Steps, !isLive);
    // The text holds the steps separated by semicolons, which become bullets on one line.
    UIUtils::SafeSetText(Steps, engine::ReplaceAll(steps, ";", "  \u2022  "));
    if (!isLive || !Bar) return;
    const int prizes = int(EventPrizes::StepsOf(*m_event).size());
    m_points = float(m_record->m_eventProgress);
    // Starts from what the player saw last time, and Tick runs it up to m_points. The minimum
    // covers a stored value above the present one.
    ShowPoints(std::min(float(m_record->m_eventProgressSinceLastChecked), m_points));
    if (!Markers) return;
    // The window may be filled more than once, and the old markers would stay below the new ones.
    Markers->DestroyChildren();
    // A bar 600 wide with 6 prizes gives steps of 100: markers at 100 to 500, and the star for the
    // sixth.
    const float step = engine::RectTransform::Of(Markers.Get())->Width() / float(prizes);
    for (int i = 0; i < prizes; ++i) { // the star at the end knows its place
        engine::Object* marker =
            engine::Template::Create(i + 1 < prizes ? "widgets/TrackMarker" : "widgets/TrackStar", Markers);
        engine::RectTransform::Of(marker)->SetAnchoredPosition({i + 1 < prizes ? step * float(i + 1) : 0, 0});
    }
}

void ModalEventEntryPortal::ShowPoints(float points) {
    m_shownPoints = points;
    const std::vector<EventPrizes::Step> steps = EventPrizes::StepsOf(*m_event);
    const VGEventProgress progress = EventPrizes::ProgressOn(steps, int(points));
    const bool isAll = progress.level >= int(steps.size());
    // The check for the end must come first: once all is won the level equals the number of steps
    // and would read past the last one.
    const bool isForDen = !isAll && !steps[std::size_t(progress.level)].tier;
    UIUtils::SafeSetText(NextRewardText,
                         isAll ? Say("Dialogs/SB_SR_Fulfilled")
                               : Say(isForDen ? "Dialogs/Den_Event_Den_Track_Title" : "Events/NextPrize") +
                                     ": <b>" + std::to_string(progress.progressInCurrentTier) + " / " +
                                     std::to_string(progress.pointsInCurrentTier) + "</b>");
    // Each step takes an equal part of the bar, however many points it needs. Two of four steps
    // and half of the third give 2.5 / 4, so 0.625.
    Bar->SetValue(isAll ? 1 : (float(progress.level) + progress.Share()) / float(steps.size()));
}

// Each prize stands below its marker.
static void Spread(engine::ListView& prizes, const engine::Slider* bar) {
    auto* row = prizes.Get<engine::RowLayout>();
    // An empty list would make the step below a division by zero.
    if (!row || !bar || prizes.Count() == 0) return;
    constexpr float k_prize = 80;
    const float step = engine::RectTransform::Of(bar->Owner())->Width() / float(prizes.Count());
    // With steps of 100 and prizes 80 wide, the padding is 60 and the spacing 20, so the centres
    // lie at 100, 200 and so on, as the markers do. When steps are too narrow the spacing stays at
    // 2 and the row grows longer than the bar.
    row->padding.left = std::max(step - k_prize / 2, 0.f);
    row->spacing = std::max(step - k_prize, 2.f);
}

// Since the player looked last. His prizes are better now.
static bool NoticeHigherBeacon(FeatureBeaconType beacon) {
    constexpr const char* k_seen = "EventPopupBeaconLevelSeen";
    const int level = BeaconMissionManager::LevelOf(beacon);
    // The present level is the default, so the first look ever doesn't count as a rise.
    const int seen = VGServices::GetDB()->GetInt(k_seen, level);
    // Asking also stores the level, so a second call would say no. Ask once for each fill and keep
    // the answer.
    VGServices::GetDB()->SetInt(k_seen, level);
    return seen < level;
}

static void Hop(engine::Object* prize, float delay) {
    using engine::Tween;
    // Each prize waits half a second and its own delay, grows by a quarter and springs back. Rows
    // get 0.1 seconds more each, so row 3 starts after 0.8.
    engine::Sequence(prize)
        .Wait(0.5f + delay)
        .Append(Tween::ScaleTo(prize, engine::Vec2{1.25f, 1.25f}, 0.15f).With(engine::Ease::OutQuad))
        .Append(Tween::ScaleTo(prize, engine::Vec2{1, 1}, 0.3f).With(engine::Ease::OutBack));
}

// What events bring, for who hasn't played one yet.
static std::vector<EventPrizes::Reward> UsualPrizes(bool isNextLevel) {
    // Both versions have ten entries in the same order, so a prize and its better form stand at
    // the same place in the two rows.
    return {{"Dragon_Zeus_0", 1},
            {isNextLevel ? "Green_Tree_3" : "Green_Tree_2", 1},
            {"Dragon_Zeus_0", 1},
            {"Dragon_Anubis_0", 1},
            {"Dragon_Zeus_0", 1},
            {isNextLevel ? "Elder_Tree_5" : "Elder_Tree_4", 1},
            {"Dragon_Zeus_0", 1},
            {"Greek_Camp_Reward_1", 1},
            {isNextLevel ? "Dragon_Anubis_3_Root" : "Dragon_Anubis_2_Root", 1},
            {isNextLevel ? "Dragon_Anubis_3_Root" : "Dragon_Anubis_2_Root", isNextLevel ? 1 : 2}};
}
static std::vector<EventPrizes::Reward> PrizesOfLast(const SaveData_Event* last, bool isNextLevel) {
    // Used when there is no record, and also for a record that kept no rewards.
    if (!last || !last->m_rewardMap) return UsualPrizes(isNextLevel);
    // A record without prizes for the next level shows its ordinary ones in that row too.
    const bool hasNext = last->m_nextTierRewardMap && !last->m_nextTierRewardMap->empty();
    std::vector<EventPrizes::Reward> prizes;
    for (const auto& prize : hasNext&& isNextLevel ? *last->m_nextTierRewardMap : *last->m_rewardMap)
        prizes.push_back({prize.Name, prize.Count});
    return prizes;
}

void ModalEventEntryPortal::ShowPast(engine::ListView& row, const std::vector<EventPrizes::Reward>& prizes,
                                     int reached) const {
    // The first rows up to the number reached are marked as claimed: with 3 reached, those are
    // rows 0 to 2.
    row.SetCount(int(prizes.size()));
    Spread(row, Bar);
    for (int i = 0; i < row.Count(); ++i)
        row.RowAs<ModalEventEntryPortalReward>(i)->SetData(prizes[std::size_t(i)],
                                                           {.isClaimed = i < reached});
}

void ModalEventEntryPortal::ShowRewards() {
    if (!Rewards) return;
    if (!m_event)
        return ShowPast(*Rewards, PrizesOfLast(m_record, false),
                        m_record ? EventPrizes::TiersReached(*m_record) : 0);
    const std::vector<EventPrizes::Step> steps = EventPrizes::StepsOf(*m_event);
    const bool isLive = m_state == EventState::Live;
    // The number of steps passed is also the index of the next one. Without a record it is counted
    // from 0 points.
    const int next = EventPrizes::ProgressOn(steps, m_record ? m_record->m_eventProgress : 0).level;
    const bool hasGrown = NoticeHigherBeacon(BeaconType());
    Rewards->SetCount(int(steps.size()));
    Spread(*Rewards, Bar);
    for (int i = 0; i < Rewards->Count(); ++i) {
        const std::optional<int> tier = steps[std::size_t(i)].tier; // none: he shares in what his den wins
        Rewards->RowAs<ModalEventEntryPortalReward>(i)->SetData(
            tier ? EventPrizes::Shown(*m_event, m_record, *tier) : EventPrizes::Reward(),
            {.isClaimed = i < next, .isNext = i == next && isLive});
        // Only prizes that are still to be won hop, as a better beacon no longer changes those
        // already claimed.
        if (hasGrown && i >= next) Hop(Rewards->Row(i), 0.1f * float(i));
    }
    // Passes how far along the row the next prize is, 3 of 10 giving 0.3. The maximum avoids
    // dividing by zero when there are no rows.
    StartRoutine(ScrollTo(float(next) / float(std::max(Rewards->Count(), 1))));
}

// Upright not all of them fit. How much does is known once the layout has run.
engine::Routine ModalEventEntryPortal::ScrollTo(float share) {
    // Two frames let the layout give the row its width; a position set before that would refer to
    // the old one.
    for (int i = 0; i < 2; ++i) co_await engine::NextFrame{};
    if (auto* view = Rewards->Owner()->GetInParents<engine::ScrollView>()) view->SetPosition({share, 0});
}

// Who waits for a small event sees what the great one brings.
void ModalEventEntryPortal::ShowGreatEvent(const VGEventDefinition& event) {
    // The great event is shown with its prizes as they are now, so there are no beacon levels to
    // step through.
    for (engine::Object* arrow : {Up.Get(), Down.Get()}) UIUtils::SafeSetActive(arrow, false);
    UIUtils::SafeSetActive(NextLevel.Get(), NextRewards.Get() != nullptr);
    UIUtils::SafeSetActive(NextLevelText, NextRewards.Get() != nullptr);
    if (!NextRewards) return;
    UIUtils::SafeSetText(NextLevelText, Localization::Translate("Script/QuickEvents_MainEvents_BannerTitle",
                                                                event.GetDragonPowerThreshold()));
    // One row for each tier, asked by its index from 0. Steps of a den aren't among them.
    NextRewards->SetCount(event.GetMaxLevel());
    Spread(*NextRewards, Bar);
    for (int i = 0; i < event.GetMaxLevel(); ++i)
        NextRewards->RowAs<ModalEventEntryPortalReward>(i)->SetData(EventPrizes::At(event, i));
}

// The same prizes with a better beacon; of the last event, as they were.
void ModalEventEntryPortal::ShowNextLevel(int levelsAbove) {
    // While the player waits for a small event this row belongs to the great one, and the beacon
    // isn't considered.
    if (m_state == EventState::Countdown && VGEventManager::CheckIfUsingQuickEvent())
        return ShowGreatEvent(*VGEventManager::GetCurrentMainEvent());
    const BeaconPtr beacon = BeaconData::Of(BeaconType());
    const int level = BeaconMissionManager::LevelOf(BeaconType());
    // How many levels there are above the player's: 5 entries at level 2 leave 3. At the top this
    // is 0 and the row is hidden.
    const int highest = beacon ? int(beacon->Levels.size()) - level : 0;
    const bool isShown = NextRewards && highest > 0 && (!m_event || m_event->IsMultiReward());
    UIUtils::SafeSetActive(NextLevel.Get(), isShown);
    UIUtils::SafeSetActive(NextLevelText, isShown);
    if (!isShown) return;
    // The arrows pass a value one higher or lower without checking it, so the limits are kept
    // here. The range is valid because a highest of 0 has already returned.
    m_levelsAbove = std::clamp(levelsAbove, 1, highest);
    // The arrows need an event: for a past one the record holds just one better set of prizes.
    UIUtils::SafeSetActive(Up.Get(), m_event && m_levelsAbove < highest);
    UIUtils::SafeSetActive(Down.Get(), m_event && m_levelsAbove > 1);
    // One more is added because the player counts from 1: level 2 seen one above reads 4.
    UIUtils::SafeSetText(
        NextLevelText, Localization::Translate("Dialogs/Beacon_Upgrade_Preview", level + m_levelsAbove + 1));
    if (!m_event) return ShowPast(*NextRewards, PrizesOfLast(m_record, true), 0);
    const std::vector<EventPrizes::Step> steps = EventPrizes::StepsOf(*m_event);
    NextRewards->SetCount(int(steps.size()));
    Spread(*NextRewards, Bar);
    for (int i = 0; i < NextRewards->Count(); ++i) {
        auto* cell = NextRewards->RowAs<ModalEventEntryPortalReward>(i);
        const std::optional<int> tier = steps[std::size_t(i)].tier;
        if (!tier) {
            // The den's prize doesn't grow with the player's beacon, so the cell gets an empty
            // reward and no mark.
            cell->SetData({});
            continue;
        }
        const EventPrizes::Reward now = EventPrizes::At(*m_event, *tier),
                                  then = EventPrizes::At(*m_event, *tier, m_levelsAbove);
        // Marked only where the higher level changes the kind or the count; equal prizes stay
        // plain.
        cell->SetData(then, {.isBetter = now.kind != then.kind || now.count != then.count});
    }
}

void ModalEventEntryPortal::ShowFooter() {
    const char* footer = "None";
    // One footer at a time, the most pressing reason first: an outdated client, then too little
    // dragon power, and only then the button to play. A player already in the event's level gets
    // none.
    if (m_event && VGEventManager::Status() == EventFetchStatus::ClientNeedsUpdate)
        footer = "Update";
    else if (m_event && DrawnObjectLists::GetCampDragonPower() < m_event->GetDragonPowerThreshold())
        footer = "Dragons";
    else if (m_state == EventState::Live && !VGEventManager::IsPlayerInEventLevelAndEventIsPlayable())
        footer = "Play";
    UIUtils::SafeSetState(Footer, footer);
    // The string view compares the characters; comparing the two pointers would compare addresses.
    UIUtils::SafeSetActive(Footer, std::string_view(footer) != "None");
    if (!m_event) return;
    if (Power) Power->SetData(m_event->GetDragonPowerThreshold());
    UIUtils::SafeSetText(NeedDragons, Localization::Translate("Script/Event_Popup_Requirements_Not_Met",
                                                              m_event->GetDragonPowerThreshold()));
}

void ModalEventEntryPortal::OnUpgradeClick() {
    TellTap(&EventWindowWords::beacon);
    // The words of this window have none for the beacon, so TellTap was silent and the tap is told
    // here under the camp instead.
    if (m_definition->PrefabName == k_portal)
        VGAnalyticsHelper::SendUIEvent("Camp", "mission_" + engine::EnumName(BeaconType()));
    Hide();
    Modal_BeaconUpgrade::Show(BeaconType());
}
void ModalEventEntryPortal::OnPlayButtonClick() {
    TellTap(&EventWindowWords::play);
    Hide();
    // Offered by the footer only after the version and the dragon power have been found
    // sufficient.
    VGEventManager::EnterEvent();
}
void ModalEventEntryPortal::OnUpdateClick() {
    TellTap(&EventWindowWords::update);
    // The window stays open, unlike with the other buttons that lead away.
    VGUtils::OpenHalcyraStorePage();
}
void ModalEventEntryPortal::OnGetDragonsClick() {
    TellTap(&EventWindowWords::getDragons);
    Hide();
    UberShop::OpenTab(ShopTabType::Egg, "event");
}
void ModalEventEntryPortal::OnCancelClick() {
    TellTap(&EventWindowWords::close);
    // Only windows whose words ask for it report the cancel; the teaser and the portal don't.
    if (WordsOf(*m_definition).tellsFunnel) EventAnalytics::SendFunnel("confirm_cancel");
    Hide();
}
void ModalEventEntryPortal::OnUpArrowClick() {
    TellTap(&EventWindowWords::up);
    // A past event has no further levels to look at, so the tap is told but changes nothing. Going
    // too far is stopped by the clamp in ShowNextLevel.
    if (m_event) ShowNextLevel(m_levelsAbove + 1);
}
void ModalEventEntryPortal::OnDownArrowClick() {
    TellTap(&EventWindowWords::down);
    if (m_event) ShowNextLevel(m_levelsAbove - 1);
}
void ModalEventEntryPortal::TellOfPrizeInfo() const {
    TellTap(&EventWindowWords::prize);
}

} // namespace game
