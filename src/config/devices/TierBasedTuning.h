#pragma once

#include "engine/base/Enum.h"

#include <span>
#include <string>

namespace game {

// How strong this device is: its processor, graphics and memory, compared with those that are known. Only
// reports and statistics ask.
class TierBasedTuning {
public:
    ENUM_IN_CLASS(CoarseTier, int, Ultra = 0, High, Medium, Low, Destitute)
    ENUM_IN_CLASS(MatchingType, int, Original = 0, Fuzzy, None)

    struct Info {
        std::string CPU, GPU; // as the device names them
        int MemoryInMB = 0;
    };
    static Info DeviceInfo();

    static void TellAboutDevice(); // once, when the services have started
};

namespace TierBasedTuningUtility {

struct TierBasedTuningDataHeuristic {
    const char* Name;
    int Score;
};
std::span<const TierBasedTuningDataHeuristic> CPUScores();
std::span<const TierBasedTuningDataHeuristic> GPUScores();

struct MatchingResult {
    TierBasedTuning::MatchingType MatchingType;
    std::string MatchedWith; // the known name that stands for it
    int LevenshteinScore, ComponentScore;
};
// What is like no known name counts as strong: it is newer than they.
MatchingResult TryGetScoreWithBestMatchingName(const std::string& name,
                                               std::span<const TierBasedTuningDataHeuristic> known);
int GetMemoryScore(int megabytes);
TierBasedTuning::CoarseTier GetCoarseGrading(int score);

} // namespace TierBasedTuningUtility
} // namespace game
