/*
 * Scores the device's processor, graphics chip and memory, and sends the result to the error
 * reports, the log and analytics. Chip names are looked up in score tables, first exactly and then
 * by edit distance, while memory is scored by thresholds. All three scores pass through the same
 * limits to become coarse tiers. TellAboutDevice runs this whole path, and the functions before it
 * keep no state.
 */
#include "config/devices/TierBasedTuning.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/gpu/GlContext.h"
#include "framework/logging/ErrorReporting.h"
#include "platform/device/Device.h"

namespace game {

namespace TierBasedTuningUtility {

// By falling scores: of equally similar names the first counts.
constexpr TierBasedTuningDataHeuristic k_cpuScores[]{{"Apple A14 Bionic", 165},
                                                     {"Snapdragon 888", 158},
                                                     {"Exynos 2100", 156},
                                                     {"Apple A13 Bionic", 154},
                                                     {"Kirin 9000", 152},
                                                     {"Snapdragon 865", 149},
                                                     {"MT6737T", 46},
                                                     {"Snapdragon 410", 45},
                                                     {"MT6737", 45},
                                                     {"MT6735", 42},
                                                     {"MT6732", 41}};
// Here too the order decides between equally similar names. The apostrophes are typographic ones,
// so a name written with a plain apostrophe can match only by similarity.
constexpr TierBasedTuningDataHeuristic k_gpuScores[]{
    {"A14 Bionic’s GPU", 135}, {"Adreno 660", 131},  {"A13 Bionic’s GPU", 126}, {"Mali-G78 MP24", 124},
    {"Mali-G78 MP22", 122},    {"Mali-G52 MC2", 82}, {"Mali-T720 MP1", 40},     {"Adreno 308", 39},
    {"PowerVR GE8100", 32},    {"Adreno 306", 31},   {"Mali-450 MP4", 27}};
struct MemoryScore {
    int megabytes, score;
};
// Sizes must rise, because GetMemoryScore keeps the last one reached.
constexpr MemoryScore k_memoryScores[]{{1024, 25},  {2048, 50},   {4096, 80},  {6144, 90},
                                       {8192, 100}, {10240, 120}, {12288, 140}};

std::span<const TierBasedTuningDataHeuristic> CPUScores() {
    return k_cpuScores;
}
std::span<const TierBasedTuningDataHeuristic> GPUScores() {
    return k_gpuScores;
}

MatchingResult TryGetScoreWithBestMatchingName(const std::string& name,
                                               std::span<const TierBasedTuningDataHeuristic> known) {
    using enum TierBasedTuning::MatchingType;
    // An unknown name gets 100 points, which GetCoarseGrading counts as Ultra. The starting
    // distance of 999 lies above the limit of 10, so the first name within the limit is always
    // taken.
    constexpr int k_mostDifferent = 10, k_scoreIfUnknown = 100, k_noDistance = 999;
    // This pass minds case, the one below does not. A name that differs only in case is therefore
    // reported as Fuzzy with distance 0.
    for (const auto& [knownName, score] : known)
        if (name == knownName) return {Original, name, 0, score};
    MatchingResult best{None, name, k_noDistance, k_scoreIfUnknown};
    // An empty name is only 6 edits away from "MT6737" and would otherwise pass as similar to it.
    if (engine::Trim(name).empty()) return best;
    for (const auto& [knownName, score] : known) {
        const int distance = engine::EditDistance(engine::ToLower(knownName), engine::ToLower(name));
        // "Snapdragon 885" is one edit away from both "Snapdragon 888" and "Snapdragon 865". The
        // strict comparison keeps the earlier entry, so it scores 158 and not 149.
        if (distance <= k_mostDifferent && distance < best.LevenshteinScore)
            best = {Fuzzy, knownName, distance, score};
    }
    return best;
}

int GetMemoryScore(int megabytes) {
    // Starting with the lowest score gives 25 to devices below 1024 MB as well. With 8000 MB the
    // last size reached is 6144, so the score is 90, and beyond 12288 it stays at 140.
    int reached = k_memoryScores[0].score;
    for (const auto& [size, score] : k_memoryScores)
        if (megabytes >= size) reached = score;
    return reached;
}

TierBasedTuning::CoarseTier GetCoarseGrading(int score) {
    using enum TierBasedTuning::CoarseTier;
    // Each limit belongs to the higher tier: 75 is High and 74 Medium. The comparisons must run
    // from the top down, as the first that holds decides.
    return score > 99 ? Ultra : score >= 75 ? High : score >= 50 ? Medium : score >= 25 ? Low : Destitute;
}

} // namespace TierBasedTuningUtility

TierBasedTuning::Info TierBasedTuning::DeviceInfo() {
    return {platform::Device::ProcessorName(), engine::GlContext::DeviceName(),
            platform::Device::MemoryInMegabytes()};
}

// Shows the reported name beside the matched one, so the log reveals which entry a score was
// borrowed from.
static std::string TextOf(const std::string& name, const TierBasedTuningUtility::MatchingResult& match) {
    return engine::FormatText("MatchingType: {0}, Original: {1}, MatchedWith: {2}, LevenshteinScore: {3}",
                              match.MatchingType, name, match.MatchedWith, match.LevenshteinScore);
}

void TierBasedTuning::TellAboutDevice() {
    using namespace TierBasedTuningUtility;
    const Info device = DeviceInfo();
    const std::string memory = std::to_string(device.MemoryInMB);
    // These keys are set before the matching, so an error reported further down already carries
    // them.
    ErrorReporting::RecordKey("CPU", device.CPU);
    ErrorReporting::RecordKey("GPU", device.GPU);
    ErrorReporting::RecordKey("Memory MB", memory);

    VGAnalyticsHelper::EventFields fields;
    // The part's name is the prefix of the event fields: "cpu" gives cpu_name, cpu_score and
    // cpu_tier, but "memory" gives memory_amount instead of memory_name.
    const auto tell = [&fields](const std::string& part, const std::string& name, int score) {
        fields.Set(part + (part == "memory" ? "_amount" : "_name"), name);
        fields.Set(part + "_score", std::to_string(score));
        fields.Set(part + "_tier", engine::EnumName(GetCoarseGrading(score)));
    };
    // Sends the name the device reported, not the table entry it matched. The match type is what
    // tells whether the score belongs to exactly that name. Memory is not matched by name and so
    // has no such field.
    const auto tellMatched = [&](const std::string& part, const std::string& name,
                                 const MatchingResult& match) {
        tell(part, name, match.ComponentScore);
        fields.Set(part + "_match_type", engine::EnumName(match.MatchingType));
    };
    const MatchingResult cpu = TryGetScoreWithBestMatchingName(device.CPU, CPUScores()),
                         gpu = TryGetScoreWithBestMatchingName(device.GPU, GPUScores());
    const int memoryScore = GetMemoryScore(device.MemoryInMB);
    tellMatched("cpu", device.CPU, cpu);
    tellMatched("gpu", device.GPU, gpu);
    tell("memory", memory, memoryScore);
    using engine::FormatText;
    engine::Log::Info(FormatText("Info: Memory reported: {0}\n CPU match: {1}\nGPU match: {2}", memory,
                                 TextOf(device.CPU, cpu), TextOf(device.GPU, gpu)));
    // One pattern serves both lines, first with the tiers and then with the scores behind them.
    constexpr const char* k_scores = "{0}: CPU: {1}, GPU: {2}, Memory: {3}";
    engine::Log::Info(FormatText(k_scores, "Coarse", GetCoarseGrading(cpu.ComponentScore),
                                 GetCoarseGrading(gpu.ComponentScore), GetCoarseGrading(memoryScore)));
    engine::Log::Info(FormatText(k_scores, "Fine", cpu.ComponentScore, gpu.ComponentScore, memoryScore));
    // Comes last because the fields for all three parts must be filled in first.
    VGAnalyticsHelper::SendEvent("login_device_info", fields);
}

} // namespace game
