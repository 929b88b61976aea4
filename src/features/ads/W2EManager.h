#pragma once

#include "engine/base/OrderedMap.h"
#include "features/ads/W2EDiscounts.h"
#include "save/records/shop/SaveData_W2E.h"
#include "save/records/shop/W2EFeature.h"

#include <cstdint>
#include <functional>
#include <string>

namespace game {

// Watch to earn: rewarded videos that take the place of gems or of waiting. Each feature may offer one so
// often and for things up to a price.
class W2EManager {
public:
    using Feature = W2EFeature;
    static W2EManager& Instance();

    void Init(); // reads the tables
    void Update();
    void OnLoad(const SaveData_W2E& saved);
    SaveData_W2E GetSaveDataObject() const;

    bool IsW2EAvailable(Feature feature, int gemCost) const;
    // False when it isn't available; else the action runs once the video has been watched. It says whether
    // it gave anything: a video for what is gone by then doesn't count.
    bool TryPlayW2EVideo(Feature feature, int gemCost, std::function<bool()> onWatched);
    void OnFeatureVisible(Feature feature) const; // the player sees the offer

    // With what a watched video takes off.
    int GetDiscountedGemCost(Feature feature, int cost) const;
    int GetDiscountedTimeInSeconds(Feature feature, int seconds) const;

private:
    struct RateConfig {
        int CooldownInSeconds = 0;
        int LimitPerPeriod = 0, PeriodInMinutes = 0;
        int MaxGemCostAllowed = 0; // below 1: any

        bool HasRateLimit() const { return LimitPerPeriod >= 0 && PeriodInMinutes > 0; }
    };
    struct FeatureState {
        std::string RateConfigId, GemDiscountConfigId, TimeDiscountConfigId, StatKey, SurfaceName;
        SaveData_W2E_FeatureState Saved;
        bool IsOpen = true; // neither cooling down nor at its limit, as last told
    };

    const RateConfig& RateOf(Feature feature, const FeatureState& state) const;
    bool IsFeatureEnabled(Feature feature) const;
    bool IsOpen(Feature feature, const FeatureState& state) const;
    bool IsInPeriod(Feature feature, const FeatureState& state) const;
    void CountVideo(Feature feature);

    W2EDiscounts m_discounts;
    engine::OrderedMap<std::string, RateConfig> m_rateConfigs;
    engine::OrderedMap<Feature, FeatureState> m_featureStates;
    SaveData_W2E m_loaded; // also of features that the tables don't know now
};

} // namespace game
