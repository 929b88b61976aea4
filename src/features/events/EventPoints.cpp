/*
 * Turns game actions and tapped coins into points, and points into progress and prizes.
 * EarnByAction values an action and hands it to Earn. Without a competition the points go to
 * s_earnedPoints; with one they first wait in s_toldPoints until they have been heard. Settle
 * drives that queue, then passes the ready points to Count, which adds them to the record and
 * gives the prizes of new tiers. It has to be called again and again for the queue to move. The
 * record also holds the sum still to be told, so that a restart doesn't lose it.
 */
#include "features/events/EventPoints.h"

#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Time.h"
#include "features/events/EventAnalytics.h"
#include "features/events/EventPrizes.h"
#include "features/events/VGEventManager.h"
#include "features/events/competition/EventScoreQueue.h"
#include "features/events/competition/VGNakamaCompetition.h"
#include "features/events/offers/EventEnd.h"
#include "features/events/views/EventBar.h"
#include "features/events/well/VGEventWishingWell.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "presentation/Flasher.h"
#include "presentation/FloatingText.h"
#include "presentation/effects/FXFactory.h"
#include "sound/AudioManager.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

// place stays empty when no object took part; target is null then, and also for points picked up
// again from the record.
struct EarnedPoints {
    int points = 0, multiplier = 1;
    GameActionTypeID action = GameActionTypeID::None;
    const MatchObjectDefinition* target = nullptr;
    std::optional<engine::Vec2> place;
};
// Ready to be counted by Settle. Points in the queue below get here once they are heard.
static std::vector<EarnedPoints> s_earnedPoints;
static EventScoreQueue s_toldPoints;

// --- What is worth how much ---

// Only merges earn points there, more of them when they fit the wish.
static EventPoints::Value WishPoints(const VGEventWishingWell::Config& well, GameActionTypeID action,
                                     const MatchObjectDefinition* merged, int count) {
    using Well = VGEventWishingWell::Config;
    const bool isFive = action == GameActionTypeID::Match5Plus;
    // Without a merged object, or for any action but a merge of three or of five and more, the
    // value stays at 0 points.
    if (!merged || (!isFive && action != GameActionTypeID::Match3)) return {};
    const VGEventWishingWell::GoalPtr wish = VGEventWishingWell::ActiveGoal();
    // A fitting merge is looked up in the goal table, others in the base table, by the level of
    // the merged object. The count isn't multiplied in.
    if (wish && wish->Fits(*merged, count))
        return {well.TryGetPoints(merged->ItemLevel, isFive ? Well::Merge5Goal : Well::Merge3Goal), 1,
                isFive ? EventScoreType::Merge5Goal : EventScoreType::Merge3Goal};
    return {well.TryGetPoints(merged->ItemLevel, isFive ? Well::Merge5Base : Well::Merge3Base), 1,
            isFive ? EventScoreType::Merge5Base : EventScoreType::Merge3Base};
}

EventPoints::Value EventPoints::GetActionRewardValue(GameActionTypeID action,
                                                     const MatchObjectDefinition* target, int count) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event) return {};
    if (const auto well = VGEventWishingWell::CurrentConfig())
        return WishPoints(*well, action, target, count);
    const auto& rewards = event->Custom().actionRewards;
    const auto reward = std::ranges::find(rewards, action, &VGEventActionReward::Action);
    if (reward == rewards.end()) return {};
    constexpr std::int64_t k_most = 1'000'000; // multipliers multiply
    // 0 means that no filter has fitted, and then nothing is earned. The first that fits starts
    // from 1 and later ones multiply: 5 and 3 give 5, then 15. The wide type holds the product
    // before it is cut to k_most.
    std::int64_t factor = 0;
    for (const VGeventActionRewardMultiplier& multiplier : reward->Multipliers)
        if (multiplier.ApplyFilter(target, count))
            factor = std::min(multiplier.CurrencyMultiplier * std::max<std::int64_t>(factor, 1), k_most);
    // These two actions are paid as a whole: a factor of 15 stays 15 however large the count. For
    // others, 15 with a count of 2 makes 30, and the count goes along as the multiplier.
    const bool isTotal = action == GameActionTypeID::MatchCombo || action == GameActionTypeID::HaveHealedLand;
    return isTotal ? Value{int(factor), 1} : Value{int(std::min(factor * count, k_most)), count};
}

static void PlayPointsSound(const VGEventDefinition& event, GameActionTypeID action, int points) {
    const bool isInCamp = event.GetEventType() == VGEventType::CampAndChill;
    if (!isInCamp && action != GameActionTypeID::Match5Groups) return;
    // So 10 points sound medium in the camp and long elsewhere, while 5 are short in both.
    const int medium = isInCamp ? 6 : 7, large = isInCamp ? 11 : 9;
    AudioManager::Play(points >= large    ? SoundClipId::SFX_PointsEarned_Long_2
                       : points >= medium ? SoundClipId::SFX_PointsEarned_Medium
                                          : SoundClipId::SFX_PointsEarned_Short_2);
}

// The server counts for those on the leaderboard.
static bool IsCountedByServer(const VGEventDefinition& event, int newPoints) {
    // The new points count too: with 95 so far, 10 new ones and a threshold of 100, the server is
    // asked.
    return event.Custom().competition && VGEventManager::GetCurrentEventCurrency() + newPoints >=
                                             event.Custom().competition->UnlockLeaderboardsThreshold;
}

// In a competition they stand over the board until whoever counts them has heard. The server gets the whole
// sum, so that nothing is lost or counted twice, however often it hears of it.
static void TellPoints(const VGEventDefinition& event, const EarnedPoints& earned, FloatingText* shown) {
    // The lambdas outlive this call, so they keep the event's id and ask again which event is
    // current.
    const auto isOn = [id = event.EventId()] { // the next event has nothing to do with them
        const EventPtr current = VGEventManager::GetCurrentEvent();
        return current && current->EventId() == id;
    };
    const auto tell = [isOn, points = earned.points](std::function<void(bool)> answer) {
        if (!isOn()) return answer(false);
        // The sum is made afresh whenever the queue runs this. Below the threshold no server is
        // needed, and the answer is yes at once.
        if (!IsCountedByServer(*VGEventManager::GetCurrentEvent(), points)) return answer(true);
        VGNakamaCompetition::SubmitTotal(VGEventManager::GetCurrentEventCurrency() + points,
                                         std::move(answer));
    };
    const auto done = [isOn, earned, text = engine::Ref<FloatingText>(shown)](bool isHeard) {
        if (text) text->Expire();
        SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
        if (!isHeard || !isOn() || !record) return; // the event is over
        // Heard points leave the waiting sum before Settle counts them; max keeps that sum from
        // falling below 0.
        record->m_pointsToTell = std::max(record->m_pointsToTell - earned.points, 0);
        s_earnedPoints.push_back(earned);
    };
    s_toldPoints.Add({event.EventId(), tell, done});
}
static void Earn(const VGEventDefinition& event, const EarnedPoints& earned, FXFactory::Played shown) {
    SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
    if (!event.HasCompetition() || !record) return s_earnedPoints.push_back(earned);
    // Noted in the record before anyone is told, so TellWhatIsLeft can find them after a restart.
    record->m_pointsToTell += earned.points;
    // The number has to stand until the answer comes; done takes it away.
    if (shown.text) shown.text->DontDestroyOnDeath();
    TellPoints(event, earned, shown.text);
}

// A wish that was paid for begins in its turn.
static void TellOfWish(const VGEventDefinition& event) {
    s_toldPoints.Add({.eventId = event.EventId(),
                      .tell =
                          [](std::function<void(bool)> answer) {
                              const EventPtr event = VGEventManager::GetCurrentEvent();
                              // With 0 new points this asks whether he has reached the leaderboard
                              // already. If not, or if there is no event, the answer is yes
                              // without the server, and done begins the wish.
                              if (!event || !IsCountedByServer(*event, 0)) return answer(true);
                              VGNakamaCompetition::AskForWish(std::move(answer));
                          },
                      .done =
                          [](bool isHeard) {
                              if (isHeard) VGEventWishingWell::BeginOwedWish(); // unless the server did
                          }});
}

// After a restart, too: what the record holds and nobody was told of.
static void TellWhatIsLeft(const VGEventDefinition& event) {
    const SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
    // The queue must be empty: points in it are part of the record's sum as well, and would be
    // told twice.
    if (!record || !s_toldPoints.IsEmpty() || !VGEventManager::HasPermission()) return;
    // All that is left goes as one sum, without the actions and objects that earned it. A wish
    // waits until no points are left.
    if (record->m_pointsToTell > 0) return TellPoints(event, {.points = record->m_pointsToTell}, nullptr);
    if (VGEventWishingWell::IsWishOwed()) TellOfWish(event);
}

static void TellOfWishingCoins(GameActionTypeID action, const MatchObjectDefinition* target) {
    using enum GameActionTypeID;
    const bool isCounted = action == Create || action == Match5Plus || action == Match3;
    if (isCounted && target && target->HasCategory(CategoryID::WishingCoins) &&
        VGEventManager::GetCurrentEvent()->HasWishingWell())
        EventAnalytics::SendWishingCoin(action, *target);
}

static FXFactory::Played ShowPoints(engine::Vec3 place, const EventScoreResult& score) {
    const std::vector<FXConfig> effects = FXFactory::FindScoreResultFX(score);
    if (!effects.empty()) return FXFactory::PlayFXSequence(effects, place, score);
    return {.text = FloatingText::CreateEventCurrencyAtLocation(place, score.score, 1)};
}

static void EarnByAction(GameActionTypeID action, DrawnObject* object, int count) {
    if (!VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() || !VGEventManager::HasPermission()) return;
    const EventPtr event = VGEventManager::GetCurrentEvent();
    const MatchObjectDefinition* target = object ? object->Definition : nullptr;
    TellOfWishingCoins(action, target);
    const EventPoints::Value value = EventPoints::GetActionRewardValue(action, target, count);
    if (value.points < 1) return;
    const EventScoreResult score{.scoreType = value.type,
                                 .score = value.points,
                                 .multiplier = value.multiplier,
                                 .itemLevel = target ? target->ItemLevel : 0};
    // m_pointsThisBoon grows by goal merges alone, and at once, not when the points are heard.
    const bool isForWish =
        value.type == EventScoreType::Merge3Goal || value.type == EventScoreType::Merge5Goal;
    if (SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent(); record && isForWish)
        record->m_pointsThisBoon += value.points;
    // Listeners hear of the score right away; the progress in the record follows later, in Count.
    SystemEventManager::Instance().RaiseEvent(SystemEventType::EventPointsScored, score);
    PlayPointsSound(*event, action, value.points);
    const engine::Vec3 place =
        object ? object->DrawnObjectPosition() : GuiManager::GetScreenCenterInWorldSpace();
    EarnedPoints earned{value.points, value.multiplier, action, target, {}};
    if (object) earned.place = object->Position2D();
    Earn(*event, earned, ShowPoints(place, score));
}
static const bool s_actionsEarnPoints = (GameActionHandler::OnAction() += EarnByAction, true);

// --- Objects that stand for points ---

static const bool s_eventCurrency =
    CustomCalls::OnObject("CustomCall_EventCurrencyTapped", [](DrawnObject* currency) {
        if (currency->IsFlyingToUI() || currency->IsDying()) return; // it has been counted
        if (Game::InAHomeArea()) {                                   // left over from a past event
            // At least one: a strength of 0.4 would become 0.
            const int coins = std::max(int(currency->Strength()), 1);
            // The coins are paid only if the object could be set to dying, so a refused one gives
            // nothing.
            if (!currency->TrySetToSetToDying(DeathReasonID::ReachedTarget)) return;
            Currencies::CreateCurrencyInCamp(CurrencyID::Emblems, coins, ItemSource::Untracked,
                                             LootOrbSource::OnTapInteraction);
            return;
        }
        const EventPtr event = VGEventManager::GetCurrentEvent();
        if (!VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() || !VGEventManager::HasPermission())
            return;
        const engine::Vec2 place = currency->Position2D();
        if (engine::Object* bar = EventBar::PlaceOfCoin())
            currency->TryFlyToUIAtScreenLocation(bar);
        else
            currency->TrySetToSetToDying(DeathReasonID::ReachedTarget);
        if (!currency->IsFlyingToUI() && !currency->IsDying()) return; // others hold it
        currency->Deselect();
        currency->VacateMetaCell();
        Flasher::FlashWhite(currency->Root());
        // EarnByAction values the tap when there are action rewards; adding the strength here as
        // well would pay twice.
        if (!event->Custom().actionRewards.empty()) // the tap itself is what counts
            return AudioManager::Play(SoundClipId::SFX_Moon_RewardObtained);
        const int points = int(currency->Strength());
        FloatingText::CreateCurrencyFloatingText("+" + std::to_string(points), CurrencyID::Emblems,
                                                 currency->DrawnObjectPosition(),
                                                 currency->Definition->ItemLevel);
        s_earnedPoints.push_back({points, 1, GameActionTypeID::Activate, currency->Definition, place});
        EventPoints::Settle();
    });

// --- Prizes ---

// Points and prizes are stored together. A track that is full takes no more, but a den goes on counting.
static void Count(const VGEventDefinition& event, const EarnedPoints& earned) {
    const SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
    if (!record) return;
    const int before = event.GetEventProgress(record->m_eventProgress).level;
    if (before >= event.GetMaxLevel() && !event.HasCompetition()) return;
    const int after = event.GetEventProgress(record->m_eventProgress + earned.points).level;
    // Handed to Give when there are prizes, so it fetches the record anew rather than rely on the
    // pointer taken above.
    const auto add = [&] {
        VGEventManager::GetEventSaveDataForCurrentEvent()->m_eventProgress += earned.points;
        VGEventManager::SaveCurrentEventRewards();
        return true;
    };
    if (after <= before) {
        add();
        if (event.IsInCamp())
            AudioManager::Play(SoundBundleId::SFX_Bundle_ModularPointsBanked);
        else
            AudioManager::Play(SoundClipId::SFX_Moon_GaugeUp);
        return EventAnalytics::SendScore(earned.action, earned.target, earned.points, earned.multiplier);
    }
    Goods goods = EventPrizes::GoodsOf(event, before, after);
    if (Game::InHomeCampArea()) goods.from = earned.place;
    // When Give refuses, nothing below happens: no sound, no celebration and no report.
    if (!goods.Give(add)) return;
    AudioManager::Play(SoundClipId::SFX_Moon_RewardObtained);
    // Prizes are numbered from the level before: going from 2 to 4 gives those at 2 and 3.
    for (int tier = before; tier < after; ++tier) {
        const EventPrizes::Reward prize = EventPrizes::At(event, tier);
        EventAnalytics::SendReward(tier, *MatchObjectDefinition::Find(prize.kind), prize.count);
        EventBar::Celebrate(prize.kind, prize.count);
    }
    EventAnalytics::SendScore(earned.action, earned.target, earned.points, earned.multiplier);
}

bool EventPoints::IsTimedOut() {
    return s_toldPoints.State() == EventScoreQueue::TimeoutState::TimedOut;
}

// The waiting sum in the record isn't touched, so TellWhatIsLeft can pick those points up later.
void EventPoints::Forget() {
    s_toldPoints = {};
    s_earnedPoints.clear();
}

void EventPoints::Settle() {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    const bool isLive = event && event->GetEventState() == EventState::Live;
    // The order matters: the queue is refilled from the record, then asked whether it is empty,
    // then run, and what is heard during that run is counted in the loop below.
    if (isLive && event->HasCompetition()) TellWhatIsLeft(*event);
    if (s_toldPoints.IsEmpty()) EventEnd::CountUntoldPoints();
    s_toldPoints.Update(engine::Time::RealNow(), isLive ? event->EventId() : "");
    // The list is taken out before the loop, so points added while prizes are given wait for the
    // next call. With no event they are dropped.
    for (const EarnedPoints& earned : std::exchange(s_earnedPoints, {}))
        if (event) Count(*event, earned);
}

} // namespace game
