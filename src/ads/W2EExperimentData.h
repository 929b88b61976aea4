#pragma once

#include <string>

namespace game {

struct W2EFeatureExperimentData {
    bool Enabled = true;
    std::string RateConfigId; // another row of the rates than the feature's own
};

struct W2EExperimentData {
    bool Enabled = true;
    W2EFeatureExperimentData DuplicateItems, QuestSkip, ChestRoom, RenewableCurrencyRefill;
};

} // namespace game
