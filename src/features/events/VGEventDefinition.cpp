#include "features/events/VGEventDefinition.h"

#include "beings/dragons/DragonBreed.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/time/TimeFormatUtils.h"
#include "data/time/VGDate.h"
#include "engine/base/TextFormat.h"
#include "features/events/LiveEventCheck.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

VGEventDefinition::VGEventDefinition(VGLiveEventResponse document) : m_document(std::move(document)) {
    CheckLiveEvent(m_document);
    if (m_document.Name.empty()) m_document.Name = "UNDEFINED";
    int before = 0;
    for (const LiveEventRewardTierRO& tier : m_document.RewardData->Tiers) {
        m_tiers.push_back({.level = int(m_tiers.size()),
                           .scoreThreshold = tier.Tier,
                           .pointsInTier = tier.Tier - before,
                           .rewardId = tier.RewardObjectID,
                           .rewardIdPerLevel = tier.RewardObjectIDPerLevel});
        before = tier.Tier;
    }

    VGEventCustomData& custom = *m_document.CustomParameters;
    if (!custom.eventOffers) { // older documents have one
        custom.eventOffers.emplace();
        if (!custom.offerKey.empty())
            custom.eventOffers->push_back(
                {custom.offerKey, custom.offerNotificationThreshold, custom.offerItems, "45%"});
    }
}

// --- Texts ---

std::string VGEventDefinition::Text(const std::string& key) const {
    const auto* languages = m_document.Localizations.Find(key);
    return languages ? languages->GetOr(Localization::CurrentLanguageCode(), languages->GetOr("en", "")) : "";
}
std::string VGEventDefinition::FormatTimeSpan(engine::TimeSpan span) {
    return TimeFormatUtils::InTwoUnits(span);
}
std::string VGEventDefinition::GetEventTimerLongText() const {
    const auto text = [](const char* term, engine::TimeSpan span) {
        return Localization::Translate(term, FormatTimeSpan(span));
    };
    switch (GetEventState()) {
    case EventState::Live:
        return text("Script/Event_Camp_Side_Button_During", GetTimeUntilEventEnds());
    case EventState::Countdown:
        return text("Script/Event_Camp_Side_Button_Before", GetTimeUntilEventStarts());
    default:
        return "";
    }
}
std::string VGEventDefinition::GetExternalResourcePath(const std::string& use) const {
    const std::string* path = m_document.ExternalResources.Find(use);
    if (!path) return "";
    const bool isWhole = path->find("://") != std::string::npos;
    return isWhole ? *path : Custom().productionServerUrl + *path;
}

// --- Time ---

static engine::TimeSpan TimeUntil(std::int64_t unixSeconds) {
    return engine::DateTime::FromUnixSeconds(unixSeconds) - VGDate::ServerUtcNow();
}
engine::TimeSpan VGEventDefinition::GetTimeUntilEventStarts() const {
    return TimeUntil(m_document.StartDateTimestamp);
}
engine::TimeSpan VGEventDefinition::GetTimeUntilEventEnds() const {
    return TimeUntil(m_document.EndDateTimestamp);
}
EventState VGEventDefinition::GetEventState() const {
    const engine::TimeSpan now;
    if (TimeUntil(m_document.TeaserStartDateTimestamp) > now) return EventState::Pending;
    if (GetTimeUntilEventStarts() > now) return EventState::Countdown;
    return GetTimeUntilEventEnds() > now ? EventState::Live : EventState::Finished;
}

// --- Rules ---

bool VGEventDefinition::IsInCamp() const {
    return GetLevelId() == Globals::k_homeLevelID;
}
bool VGEventDefinition::HasCompetition() const {
    constexpr int k_betweenDens = 3;
    return Custom().competition && Custom().competition->PrimaryType == k_betweenDens;
}
bool VGEventDefinition::HasWishingWell() const {
    return HasCompetition() && Custom().wishingWell && Custom().wishingWell->HasData();
}
bool VGEventDefinition::IsMultiReward() const {
    return std::ranges::any_of(m_tiers, [](const auto& tier) { return !tier.rewardIdPerLevel.empty(); });
}

void VGEventDefinition::KeepThresholds(const std::vector<int>& won) {
    int before = 0;
    for (VGEventRewardTier& tier : m_tiers) {
        const auto place = std::size_t(tier.level);
        tier.scoreThreshold = std::max(before, place < won.size() ? won[place] : tier.scoreThreshold);
        tier.pointsInTier = tier.scoreThreshold - std::exchange(before, tier.scoreThreshold);
    }
}

VGEventProgress VGEventDefinition::GetEventProgress(int points) const {
    int before = 0;
    for (const VGEventRewardTier& tier : m_tiers) {
        const bool isLast = tier.level == GetMaxLevel() - 1;
        if (tier.scoreThreshold <= points && !isLast) {
            before = tier.scoreThreshold;
            continue;
        }
        const int span = tier.scoreThreshold - before, gained = points - before;
        return {tier.level + (gained >= span ? 1 : 0), span, std::min(gained, span)};
    }
    return {};
}

bool VGGameActionParams::ApplyFilter(const MatchObjectDefinition* target, int actionCount,
                                     bool moreIsFine) const {
    if (ActionStep != 0 && (moreIsFine ? actionCount < ActionStep : actionCount != ActionStep)) return false;
    const bool wantsTarget = Level != 0 || PrefabName || !Chain.empty() || BreedRarity != RarityID::NONE ||
                             (Category != CategoryID::NONE && Category != CategoryID::ANY);
    if (!wantsTarget) return true;
    if (!target) return false;
    if (Level != 0 && target->ItemLevel != Level) return false;
    if (Category != CategoryID::NONE && Category != CategoryID::ANY && !target->HasCategory(Category))
        return false;
    if (PrefabName && target->PrefabName != *PrefabName) return false;
    if (!Chain.empty() && target->m_locKey_Chain != Chain) return false;
    return BreedRarity == RarityID::NONE ||
           std::ranges::any_of(GameData::breeds, [&](const DragonBreed& breed) {
               return breed.id == target->m_locKey_Chain && breed.rarity == BreedRarity;
           });
}

} // namespace game
