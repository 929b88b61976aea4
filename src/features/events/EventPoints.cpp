#include "features/events/EventPoints.h"

#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "features/events/EventAnalytics.h"
#include "features/events/EventPrizes.h"
#include "features/events/VGEventManager.h"
#include "features/events/views/EventBar.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "presentation/AudioManager.h"
#include "presentation/Flasher.h"
#include "presentation/FloatingText.h"

#include <algorithm>

namespace game {

struct EarnedPoints {
    int points = 0, multiplier = 1;
    GameActionTypeID action = GameActionTypeID::None;
    const MatchObjectDefinition* target = nullptr;
    std::optional<engine::Vec2> place;
};
static std::vector<EarnedPoints> s_earnedPoints;

// --- What is worth how much ---

EventPoints::Value EventPoints::GetActionRewardValue(GameActionTypeID action,
                                                     const MatchObjectDefinition* target, int count) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event) return {};
    const auto& rewards = event->Custom().actionRewards;
    const auto reward = std::ranges::find(rewards, action, &VGEventActionReward::Action);
    if (reward == rewards.end()) return {};
    int factor = 0;
    for (const VGeventActionRewardMultiplier& multiplier : reward->Multipliers)
        if (multiplier.ApplyFilter(target, count))
            factor = multiplier.CurrencyMultiplier * (factor == 0 ? 1 : factor);
    const bool isTotal = action == GameActionTypeID::MatchCombo || action == GameActionTypeID::HaveHealedLand;
    return isTotal ? Value{factor, 1} : Value{factor * count, count};
}

static void PlayPointsSound(const VGEventDefinition& event, GameActionTypeID action, int points) {
    const bool isInCamp = event.GetEventType() == VGEventType::CampAndChill;
    if (!isInCamp && action != GameActionTypeID::Match5Groups) return;
    const int medium = isInCamp ? 6 : 7, large = isInCamp ? 11 : 9;
    AudioManager::Play(points >= large    ? SoundClipId::SFX_PointsEarned_Long_2
                       : points >= medium ? SoundClipId::SFX_PointsEarned_Medium
                                          : SoundClipId::SFX_PointsEarned_Short_2);
}

static void EarnByAction(GameActionTypeID action, DrawnObject* object, int count) {
    if (!VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() || !VGEventManager::HasPermission()) return;
    const MatchObjectDefinition* target = object ? object->Definition : nullptr;
    const EventPoints::Value value = EventPoints::GetActionRewardValue(action, target, count);
    if (value.points < 1) return;
    PlayPointsSound(*VGEventManager::GetCurrentEvent(), action, value.points);
    EarnedPoints earned{value.points, value.multiplier, action, target, {}};
    if (object) {
        earned.place = object->Position2D();
        FloatingText::CreateEventCurrencyAtLocation(object->DrawnObjectPosition(), value.points, 1);
    }
    s_earnedPoints.push_back(earned);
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

void EventPoints::Settle() {
    if (s_earnedPoints.empty()) return;
    const EventPtr event = VGEventManager::GetCurrentEvent();
    for (const EarnedPoints& earned : std::exchange(s_earnedPoints, {}))
        if (event) Count(*event, earned);
}

} // namespace game
