/*
 * Holds the switches of the "hc_w2e" experiment: one for all of watch to earn and a block per
 * feature, whose config ids win over the feature's table row when W2EManager knows them.
 */
#pragma once

#include "config/ExperimentData.h"

#include <string>

namespace game {

struct W2EFeatureExperimentData {
    bool Enabled = true;
    std::string RateConfigId, GemDiscountConfigId, TimeDiscountConfigId; // others than the feature's own
    FIELDS(W2EFeatureExperimentData, Enabled, RateConfigId, GemDiscountConfigId, TimeDiscountConfigId)
};

struct W2EExperimentData {
    bool Enabled = true;
    W2EFeatureExperimentData DuplicateItems, QuestSkip, ChestRoom, RenewableCurrencyRefill;
    FIELDS(W2EExperimentData, Enabled, DuplicateItems, QuestSkip, ChestRoom, RenewableCurrencyRefill)
};
inline ExperimentData<W2EExperimentData> k_w2eExperiment("hc_w2e");

} // namespace game
