#include "features/events/EventPrizes.h"

#include "save/records/features/SaveData_Event.h"

#include <algorithm>

namespace game {

FeatureBeaconType EventPrizes::BeaconOf(VGEventType type) {
    switch (type) {
    case VGEventType::Grinding:
        return FeatureBeaconType::GrindingEvent;
    case VGEventType::Merge5:
    case VGEventType::MergeCombo:
    case VGEventType::CampAndChill:
        return FeatureBeaconType::CampEvent;
    default:
        return FeatureBeaconType::None;
    }
}

EventPrizes::Reward EventPrizes::At(const VGEventDefinition& event, int tier, int levelsAbove) {
    const VGEventRewardTier& prize = event.GetRewardTiers().at(std::size_t(tier));
    return BeaconMissionManager::GetFeatureReward(prize.rewardIdPerLevel, prize.rewardId,
                                                  BeaconOf(event.GetEventType()), levelsAbove);
}

EventPrizes::Reward EventPrizes::Shown(const VGEventDefinition& event, const SaveData_Event* record,
                                       int tier) {
    const bool isReached =
        record && record->m_eventProgress >= event.GetRewardTiers().at(std::size_t(tier)).scoreThreshold;
    if (!isReached || !record->m_rewardMap || tier >= int(record->m_rewardMap->size()))
        return At(event, tier);
    const SaveData_RewardCount& kept = (*record->m_rewardMap)[std::size_t(tier)];
    return {kept.Name, kept.Count};
}

void EventPrizes::Remember(const VGEventDefinition& event, SaveData_Event& record) {
    std::vector<SaveData_RewardCount> now, next;
    std::vector<int> thresholds;
    for (const VGEventRewardTier& tier : event.GetRewardTiers()) {
        const Reward prize = Shown(event, &record, tier.level), better = At(event, tier.level, 1);
        now.push_back({prize.kind, prize.count});
        next.push_back({better.kind, better.count});
        thresholds.push_back(tier.scoreThreshold);
    }
    record.m_rewardMap = std::move(now);
    record.m_nextTierRewardMap = std::move(next);
    record.m_rewardProgressThresholds = std::move(thresholds);
}

std::vector<EventPrizes::Step> EventPrizes::StepsOf(const VGEventDefinition& event) {
    const std::int64_t forDen =
        event.HasCompetition() ? event.Custom().competition->UnlockRewardsThreshold : 0;
    std::vector<Step> steps;
    for (const VGEventRewardTier& tier : event.GetRewardTiers()) {
        if (!steps.empty() && steps.back().points < forDen && forDen < tier.scoreThreshold)
            steps.push_back({int(forDen), {}});
        steps.push_back({tier.scoreThreshold, tier.level});
    }
    return steps;
}

VGEventProgress EventPrizes::ProgressOn(const std::vector<Step>& steps, int points) {
    const auto next = std::ranges::find_if(steps, [=](const Step& step) { return step.points > points; });
    if (steps.empty()) return {};
    const auto shown = std::min(next, steps.end() - 1); // the last one stays, full
    const int from = shown == steps.begin() ? 0 : (shown - 1)->points, span = shown->points - from;
    return {int(next - steps.begin()), span, std::min(points - from, span)};
}

Goods EventPrizes::GoodsOf(const VGEventDefinition& event, int from, int to) {
    Goods goods{.source = ItemSource::FromLiveEvent(event.EventId()),
                .bubbleLabel = "Script/Event_OrbRewardsLabel",
                .bubbleSource = LootOrbSource::EventReward};
    for (int tier = from; tier < to; ++tier) {
        const Reward prize = At(event, tier);
        goods.objects.insert(goods.objects.end(), std::size_t(prize.count), prize.kind);
    }
    return goods;
}

int EventPrizes::TiersReached(const SaveData_Event& record) {
    if (!record.m_rewardProgressThresholds) return 0;
    return int(std::ranges::count_if(*record.m_rewardProgressThresholds,
                                     [&](int threshold) { return threshold <= record.m_eventProgress; }));
}

} // namespace game
