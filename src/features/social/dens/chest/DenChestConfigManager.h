#pragma once

#include "config/ExperimentData.h"
#include "data/VGEventType.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "features/social/api/CompetitionConfig.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

// The chest that a den fills together, as the server plans it.
struct DenChestConfig {
    bool IsEventActive = false; // else there is none now
    std::string DenChestEventID, DenChestEventName;
    std::int64_t StartDate = 0, EndDate = 0; // Unix seconds
    struct Custom {
        VGNakamaCompetitionApi::CompetitionConfig competition;
        FIELDS(Custom, competition)
    };
    Custom CustomData;
    std::vector<int> ChestLevelThresholds; // the points for each level; the first is also what a player needs
    float DragonPowerDivideFactor = 0;     // dragon power for a point
    float LocalNotificationTime = 17;      // hour of the player's day
    FIELDS(DenChestConfig, IsEventActive, DenChestEventID, DenChestEventName, StartDate, EndDate, CustomData,
           ChestLevelThresholds, DragonPowerDivideFactor, LocalNotificationTime)
};
struct DenChestExperimentData {
    std::optional<DenChestConfig> Config;
    FIELDS(DenChestExperimentData, Config)
};
inline const ExperimentData<DenChestExperimentData> k_denChestExperiment("hc_den_chest");

// Which chest the player's den fills now. It asks the server whether he may take part.
class DenChestConfigManager {
public:
    ENUM_IN_CLASS(DenChestConfigStatus, int, WaitingToFetchConfig = 0, FetchingConfig, ConfigLoaded, Error,
                  Disabled, Cleared, NoEvent, NoGroup)
    static DenChestConfigStatus Status();
    static inline engine::Event<> OnConfigStatusChanged;

    static const DenChestConfig* GetCurrentEventData(); // null: none is known. It may change at any time
    static bool IsConfigLoaded();                       // with an event that runs, or will
    static int GetEligibilityThreshold();               // of the last one until the next is known
    static bool IsLastOver();                           // and the server hasn't announced another

    static void TryFetchConfig();        // unless it is known, or on its way
    static void ReFetchDenChestConfig(); // the experiment, too; three times a minute at most
    static void ClearConfig();
    static void BeginAnew(); // for another game: what it has of the event, it learns from the config
};

} // namespace game
