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
#include "features/events/views/EventBar.h"
#include "features/social/dens/VGNakamaCompetition.h"
#include "game/Game.h"
#include "game/SystemEventManager.h"
#include "levels/Goods.h"
#include "presentation/Flasher.h"
#include "presentation/FloatingText.h"
#include "presentation/effects/FXFactory.h"
#include "sound/AudioManager.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

struct EarnedPoints {
    int points = 0, multiplier = 1;
    GameActionTypeID action = GameActionTypeID::None;
    const MatchObjectDefinition* target = nullptr;
    std::optional<engine::Vec2> place;
};
static std::vector<EarnedPoints> s_earnedPoints;
static EventScoreQueue s_toldPoints;

// --- What is worth how much ---

EventPoints::Value EventPoints::GetActionRewardValue(GameActionTypeID action,
                                                     const MatchObjectDefinition* target, int count) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event) return {};
    const auto& rewards = event->Custom().actionRewards;
    const auto reward = std::ranges::find(rewards, action, &VGEventActionReward::Action);
    if (reward == rewards.end()) return {};
    constexpr std::int64_t k_most = 1'000'000; // multipliers multiply
    std::int64_t factor = 0;
    for (const VGeventActionRewardMultiplier& multiplier : reward->Multipliers)
        if (multiplier.ApplyFilter(target, count))
            factor = std::min(multiplier.CurrencyMultiplier * std::max<std::int64_t>(factor, 1), k_most);
    const bool isTotal = action == GameActionTypeID::MatchCombo || action == GameActionTypeID::HaveHealedLand;
    return isTotal ? Value{int(factor), 1} : Value{int(std::min(factor * count, k_most)), count};
}

static void PlayPointsSound(const VGEventDefinition& event, GameActionTypeID action, int points) {
    const bool isInCamp = event.GetEventType() == VGEventType::CampAndChill;
    if (!isInCamp && action != GameActionTypeID::Match5Groups) return;
    const int medium = isInCamp ? 6 : 7, large = isInCamp ? 11 : 9;
    AudioManager::Play(points >= large    ? SoundClipId::SFX_PointsEarned_Long_2
                       : points >= medium ? SoundClipId::SFX_PointsEarned_Medium
                                          : SoundClipId::SFX_PointsEarned_Short_2);
}

// Once the player is on the leaderboard of a competition, the server counts first; until then they stand over
// the board.
static void Earn(const VGEventDefinition& event, const EarnedPoints& earned, FXFactory::Played shown) {
    if (!event.HasCompetition()) return s_earnedPoints.push_back(earned);
    const int total = VGEventManager::GetCurrentEventCurrency() + earned.points;
    const bool isOnLeaderboard = total >= event.Custom().competition->UnlockLeaderboardsThreshold;
    if (shown.text) shown.text->DontDestroyOnDeath();
    s_toldPoints.Add({.eventId = event.EventId(),
                      .tell =
                          [isOnLeaderboard, points = earned.points](std::function<void(bool)> answer) {
                              if (!isOnLeaderboard) return answer(true);
                              VGNakamaCompetition::SubmitScoreAsync(points, 0, std::move(answer));
                          },
                      .done =
                          [earned, text = engine::Ref<FloatingText>(shown.text)](bool isHeard) {
                              if (isHeard) s_earnedPoints.push_back(earned);
                              if (text) text->Expire();
                          }});
}

static void TellOfWishingCoins(GameActionTypeID action, const MatchObjectDefinition* target) {
    using enum GameActionTypeID;
    const bool isCounted = action == Create || action == Match5Plus || action == Match3;
    if (isCounted && target && target->HasCategory(CategoryID::WishingCoins) &&
        VGEventManager::GetCurrentEvent()->Custom().wishingWell.is_object())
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
    const EventScoreResult score{
        .score = value.points, .multiplier = value.multiplier, .itemLevel = target ? target->ItemLevel : 0};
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
            const int coins = std::max(int(currency->Strength()), 1);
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
        if (!event->Custom().actionRewards.empty()) return; // the tap itself is what counts
        const int points = int(currency->Strength());
        FloatingText::CreateGainText(points, currency->DrawnObjectPosition(), "FloatingTextPro_Points");
        s_earnedPoints.push_back({points, 1, GameActionTypeID::Activate, currency->Definition, place});
        EventPoints::Settle();
    });

// --- Prizes ---

// Points and prizes are stored together. A track that is full takes no more.
static void Count(const VGEventDefinition& event, const EarnedPoints& earned) {
    const SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
    if (!record) return;
    const int before = event.GetEventProgress(record->m_eventProgress).level;
    if (before >= event.GetMaxLevel()) return;
    const int after = event.GetEventProgress(record->m_eventProgress + earned.points).level;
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
    if (!goods.Give(add)) return;
    AudioManager::Play(SoundClipId::SFX_Moon_RewardObtained);
    EventAnalytics::SendScore(earned.action, earned.target, earned.points, earned.multiplier);
    for (int tier = before; tier < after; ++tier) {
        const EventPrizes::Reward prize = EventPrizes::At(event, tier);
        EventAnalytics::SendReward(tier, *MatchObjectDefinition::Find(prize.kind), prize.count);
        EventBar::Celebrate(prize.kind, prize.count);
    }
}

bool EventPoints::IsTimedOut() {
    return s_toldPoints.State() == EventScoreQueue::TimeoutState::TimedOut;
}

void EventPoints::Settle() {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    const bool isLive = event && event->GetEventState() == EventState::Live;
    s_toldPoints.Update(engine::Time::RealNow(), isLive ? event->EventId() : "");
    for (const EarnedPoints& earned : std::exchange(s_earnedPoints, {}))
        if (event) Count(*event, earned);
}

} // namespace game
