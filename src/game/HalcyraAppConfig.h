#pragma once

// The game's remotely tunable settings. So far only those that crash reporting reads, with their defaults.
namespace game::HalcyraAppConfig {

struct CrashlyticsConfig {
    bool EnableLogs = true;
    bool EnableCollection = true;
    bool EnableCustomKeys = true;
    bool EnableCustomReporting = true;
};

struct GameSettingsExperiment {
    HalcyraAppConfig::CrashlyticsConfig CrashlyticsConfig;
};

inline GameSettingsExperiment Settings;

} // namespace game::HalcyraAppConfig
