/*
 * Builds one analytics event from the preferences: it measures each entry, sorts the entries by
 * length and names the longest ones. Of the entries just keys and lengths are sent, not the
 * values.
 */
#include "persistence/keyvalue/PlayerPrefsInspector.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "engine/base/Text.h"
#include "engine/store/Preferences.h"

#include <algorithm>

namespace game {
namespace {

constexpr std::size_t k_reportedEntries = 10;

struct EntryStat {
    std::string key;
    std::size_t length;
};

} // namespace

void PlayerPrefsInspector::TryReportEntries() {
    if (!HalcyraAppConfig::Settings.ReportPlayerPrefsEntries) return;
    std::vector<EntryStat> stats;
    std::size_t dupeEntries = 0, totalLength = 0;
    for (const auto& [key, value] : engine::Preferences::Entries()) {
        stats.push_back({key, engine::Utf16Length(value)});
        totalLength += stats.back().length;
        dupeEntries += key.starts_with("ProgressionDupe_Case_");
    }
    const std::size_t entries = stats.size();
    // Longest first; entries of equal length keep their order. The counts and the total are taken
    // before the cut below, so they cover all entries.
    std::ranges::stable_sort(stats, std::greater(), &EntryStat::length);
    // Without the minimum, a short list would be padded with empty entries.
    stats.resize(std::min(entries, k_reportedEntries));
    std::string longest;
    // Two entries give a text such as "save|120;level|3".
    for (const EntryStat& stat : stats)
        longest += (longest.empty() ? "" : ";") + stat.key + "|" + std::to_string(stat.length);

    VGAnalyticsHelper::SendEvent("player_prefs", {{"dupe_entries", std::to_string(dupeEntries)},
                                                  {"other_entries", std::to_string(entries - dupeEntries)},
                                                  {"longest_entries", longest},
                                                  {"total_length", std::to_string(totalLength)}});
}

} // namespace game
