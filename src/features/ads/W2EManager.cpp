/*
 * Decides when a rewarded video may be offered for a feature, plays it and counts it. Init fills
 * the rates, the discounts and then one state per feature; OnLoad lays the saved times and counts
 * into those states, so it has to come after Init, which clears them. TryPlayW2EVideo goes through
 * IsW2EAvailable, and only a video that gave something reaches CountVideo, whose numbers IsOpen
 * reads. Update repeats that check and raises an event when its result changes.
 */
#include "features/ads/W2EManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/switches/DebugCommand.h"
#include "data/ExcelTextDataObject.h"
#include "data/time/VGDate.h"
#include "engine/base/IsRecent.h"
#include "engine/base/Log.h"
#include "engine/json/JsonMapping.h"
#include "features/ads/VGAds.h"
#include "features/ads/W2EExperimentData.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/PlayerSection.h"

namespace game {

ENUM(Data_W2E_RateConfigs, int, ConfigId, CooldownInS, LimitPerPeriod, PeriodInM, MaxGemCostAllowed)
ENUM(Data_W2E_Features, int, Feature, RateConfigId, GemDiscountConfigId, TimeDiscountConfigId, Stat_Key,
     Surface_Name)

static const PlayerSection s_watchedSection(
    "watch to earn",
    [](SaveData_PlayerData& saved) { saved.W2ESaveData = W2EManager::Instance().GetSaveDataObject(); },
    [](const SaveData_PlayerData& saved) {
        W2EManager::Instance().OnLoad(saved.W2ESaveData.value_or(SaveData_W2E()));
    });

static const W2EFeatureExperimentData& ExperimentOf(W2EFeature feature) {
    const W2EExperimentData& all = *k_w2eExperiment;
    switch (feature) {
    case W2EFeature::DuplicateItem:
        return all.DuplicateItems;
    case W2EFeature::QuestSkip:
        return all.QuestSkip;
    case W2EFeature::ChestRoom:
        return all.ChestRoom;
    default:
        return all.RenewableCurrencyRefill;
    }
}

W2EManager& W2EManager::Instance() {
    static W2EManager instance;
    return instance;
}

static void OnRewardedVideoChanged() {
    SystemEventManager::Instance().RaiseEvent(SystemEventType::OnW2EStateChanged);
}

// Features come last because their rows are checked against the rates and discounts read before; a
// row that fails is reported and left out.
void W2EManager::Init() {
    m_rateConfigs.Clear();
    m_featureStates.Clear();
    m_discounts.Load();
    if (const auto* table = ExcelTextDataObject::Find<Data_W2E_RateConfigs>())
        for (const ExcelRowData& row : table->Rows) {
            using Column = Data_W2E_RateConfigs;
            const RateConfig rate{row[Column::CooldownInS].Int32(), row[Column::LimitPerPeriod].Int32(),
                                  row[Column::PeriodInM].Int32(), row[Column::MaxGemCostAllowed].Int32()};
            if (!m_rateConfigs.Add(row[Column::ConfigId].String(), rate))
                row[Column::ConfigId].Report("stands in an earlier row already");
        }
    if (const auto* table = ExcelTextDataObject::Find<Data_W2E_Features>())
        for (const ExcelRowData& row : table->Rows) {
            using Column = Data_W2E_Features;
            const std::string& rate = row[Column::RateConfigId].String();
            const std::string &gems = row[Column::GemDiscountConfigId].String(),
                              &time = row[Column::TimeDiscountConfigId].String();
            const FeatureState state{
                rate, gems, time, row[Column::Stat_Key].String(), row[Column::Surface_Name].String(), {}};
            // One fault is reported per row, and the state is added only at the end of the chain.
            // An empty discount id passes, since a feature may have none; the rate is a must, as
            // RateOf relies on finding it.
            if (!m_rateConfigs.Contains(rate))
                row[Column::RateConfigId].Report("is no rate");
            else if (!gems.empty() && !m_discounts.HasGemConfig(gems))
                row[Column::GemDiscountConfigId].Report("is no discount");
            else if (!time.empty() && !m_discounts.HasTimeConfig(time))
                row[Column::TimeDiscountConfigId].Report("is no discount");
            else if (!m_featureStates.Add(row[Column::Feature].Enum<Feature>(), state))
                row[Column::Feature].Report("stands in an earlier row already");
        }
    // Taken off first, so that a second Init doesn't leave the handler in twice.
    VGAds::ReadyChanged -= OnRewardedVideoChanged;
    VGAds::ReadyChanged += OnRewardedVideoChanged;
}

static const DebugCommand s_dumpVideos("W2EManager: W2E_DebugDumpState", [](const std::string&) {
    engine::Log::Info(engine::JsonText(engine::ToJson(W2EManager::Instance().GetSaveDataObject()), true));
});

// --- How often ---

const W2EManager::RateConfig& W2EManager::RateOf(Feature feature, const FeatureState& state) const {
    // The experiment's rate wins if the table has it; otherwise the feature's own is taken, which
    // Init has checked.
    const RateConfig* chosen = m_rateConfigs.Find(ExperimentOf(feature).RateConfigId);
    return chosen ? *chosen : m_rateConfigs.Get(state.RateConfigId);
}

static bool IsWithin(std::int64_t seconds, std::int64_t start) {
    return engine::IsRecent(start, seconds, VGDate::CurrentUnixTimeInS_Synced());
}
bool W2EManager::IsInPeriod(Feature feature, const FeatureState& state) const {
    // Widened before the multiplication: as an int, minutes times 60 would overflow above
    // 35,791,394 minutes.
    return IsWithin(std::int64_t(RateOf(feature, state).PeriodInMinutes) * 60, state.Saved.FirstWatchTime);
}

bool W2EManager::IsOpen(Feature feature, const FeatureState& state) const {
    const RateConfig& rate = RateOf(feature, state);
    const bool isCoolingDown =
        rate.CooldownInSeconds > 0 && IsWithin(rate.CooldownInSeconds, state.Saved.LastWatchTime);
    // With 3 videos per 60 minutes, the third closes the feature until 60 minutes after the first,
    // not after the last. A count left over from a period that has ended doesn't block.
    const bool isAtLimit = rate.HasRateLimit() && state.Saved.ActiveWatchCount >= rate.LimitPerPeriod &&
                           IsInPeriod(feature, state);
    return !isCoolingDown && !isAtLimit;
}

// A feature opens again by time alone, so this has to be called regularly. States start as open,
// so one that is closed after loading is told with the first call.
void W2EManager::Update() {
    for (auto& [feature, state] : m_featureStates) {
        const bool isOpen = IsOpen(feature, state);
        if (std::exchange(state.IsOpen, isOpen) != isOpen)
            SystemEventManager::Instance().RaiseEvent(SystemEventType::OnW2EFeatureStateChanged, feature);
    }
}

void W2EManager::OnLoad(const SaveData_W2E& saved) {
    m_loaded = saved;
    for (auto& [feature, state] : m_featureStates) {
        // A feature without a record starts anew rather than keep the numbers of the save before.
        const auto* record = saved.FeatureStates.Find(feature);
        state.Saved = record ? *record : SaveData_W2E_FeatureState();
    }
}
SaveData_W2E W2EManager::GetSaveDataObject() const {
    // Starts from what was loaded, so that records of features without a table row survive the
    // next save.
    SaveData_W2E saved = m_loaded;
    for (const auto& [feature, state] : m_featureStates) saved.FeatureStates.Set(feature, state.Saved);
    return saved;
}

// --- Discounts ---

int W2EManager::GetDiscountedGemCost(Feature feature, int cost) const {
    const FeatureState* state = m_featureStates.Find(feature);
    if (!state) return cost;
    const std::string& chosen = ExperimentOf(feature).GemDiscountConfigId;
    // An experiment id that the table lacks falls back to the feature's own discount; if there is
    // none either, the cost stays as it is.
    return m_discounts.GemCost(m_discounts.HasGemConfig(chosen) ? chosen : state->GemDiscountConfigId, cost);
}

int W2EManager::GetDiscountedTimeInSeconds(Feature feature, int seconds) const {
    const FeatureState* state = m_featureStates.Find(feature);
    if (!state) return seconds;
    const std::string& chosen = ExperimentOf(feature).TimeDiscountConfigId;
    return m_discounts.Seconds(m_discounts.HasTimeConfig(chosen) ? chosen : state->TimeDiscountConfigId,
                               seconds);
}

// --- Offers ---

bool W2EManager::IsFeatureEnabled(Feature feature) const {
    const bool onlyInCamp = feature == Feature::DuplicateItem || feature == Feature::QuestSkip;
    return k_w2eExperiment->Enabled && ExperimentOf(feature).Enabled && (!onlyInCamp || Game::InAHomeArea());
}

bool W2EManager::IsW2EAvailable(Feature feature, int gemCost) const {
    const FeatureState* state = m_featureStates.Find(feature);
    if (!state || !IsFeatureEnabled(feature) || !IsOpen(feature, *state)) return false;
    // With a maximum of 50 a cost of 50 still passes and 51 doesn't; a maximum below 1 sets no
    // bound.
    const int highest = RateOf(feature, *state).MaxGemCostAllowed;
    return (highest < 1 || gemCost <= highest) && VGAds::CanShowRewardedVideo();
}

bool W2EManager::TryPlayW2EVideo(Feature feature, int gemCost, std::function<bool()> onWatched) {
    if (!IsW2EAvailable(feature, gemCost)) return false;
    const FeatureState& state = m_featureStates.Get(feature);
    VGAnalyticsHelper::SendRewardedFunnelEvent(state.StatKey, "confirm", gemCost);
    // The callback runs later, so it holds copies of the feature and the price and looks the state
    // up anew.
    VGAds::ShowRewardedVideo(state.SurfaceName, [=, this, onWatched = std::move(onWatched)] {
        bool isGiven = false;
        // The reward is given and counted inside the same InOneStep call, which learns from the
        // result whether there was anything to give.
        VGSaveLoad::InOneStep([&] {
            isGiven = onWatched();
            if (isGiven) CountVideo(feature);
            return isGiven;
        });
        if (!isGiven) return VGAds::TellTooLate();
        VGAnalyticsHelper::SendRewardedFunnelEvent(m_featureStates.Get(feature).StatKey, "success", gemCost);
    });
    return true;
}

void W2EManager::CountVideo(Feature feature) {
    FeatureState& state = m_featureStates[feature];
    const std::int64_t now = VGDate::CurrentUnixTimeInS_Synced();
    // A new period starts with the first video after the old one ran out: with 60 minutes and a
    // first watch at 1000, a video at 4700 is 3700 seconds later, so the start becomes 4700 and
    // the count 1. Without a rate limit the count just grows.
    if (RateOf(feature, state).HasRateLimit() && !IsInPeriod(feature, state)) {
        state.Saved.FirstWatchTime = now;
        state.Saved.ActiveWatchCount = 0;
    }
    state.Saved.LastWatchTime = now;
    ++state.Saved.ActiveWatchCount;
}

// Availability isn't checked here, so this is to be called only for an offer that is really shown.
void W2EManager::OnFeatureVisible(Feature feature) const {
    const FeatureState* state = m_featureStates.Find(feature);
    if (!state) return;
    VGAds::NotifyRewardedAd(DidPrompt | DidSurface, state->SurfaceName);
    VGAnalyticsHelper::SendRewardedFunnelEvent(state->StatKey, "visible");
}

} // namespace game
