#include "persistence/keyvalue/PlayerPrefsInspector.h"

#include "analytics/IAnalyticsService.h"
#include "config/HalcyraAppConfig.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "framework/services/ServiceLocator.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace game {
namespace {

struct Analytics : AbstractService, IAnalyticsService {
    std::string events;
    void TrackEvent(const std::string& name, const AnalyticsParameters& parameters) override {
        events += name;
        for (const auto& [key, value] : parameters) events += " " + key + "=" + value.value_or("none");
    }
};

TEST(PlayerPrefsInspector, ReportsCountsAndTheLongestEntriesWhenAsked) {
    const TemporaryFolder folder;
    engine::Files::SetDataFolder(folder.Path());
    const auto analytics = std::make_shared<Analytics>();
    ServiceLocator::Instance().LoadServices(ServiceMap().Add<IAnalyticsService>(analytics));
    for (int length = 1; length <= 11; ++length)
        engine::Preferences::SetText("k" + std::to_string(length), std::string(length, 'x'));
    // Counted apart from the others and left out of the longest ten. The total is 1 + 2 + ... + 11
    // = 66, plus 2 for the digits of 42.
    engine::Preferences::SetInt("ProgressionDupe_Case_7", 42);

    PlayerPrefsInspector::TryReportEntries();
    // Nothing is sent as long as the setting is off.
    EXPECT_EQ(analytics->events, "");
    HalcyraAppConfig::Settings.ReportPlayerPrefsEntries = true;
    PlayerPrefsInspector::TryReportEntries();
    EXPECT_EQ(analytics->events,
              "player_prefs dupe_entries=1 other_entries=11 longest_entries=k11|11;k10|10;k9|9;k8|8;"
              "k7|7;k6|6;k5|5;k4|4;k3|3;k2|2 total_length=68");
}

} // namespace
} // namespace game
