#pragma once

#include "features/season_pass/SeasonData.h"

namespace game {

ENUM(RoyalPassConfigStatus, int, WaitingToFetchConfig = 0, FetchingConfig, FetchingAssets, ConfigLoaded,
     Error, Disabled, AssetsError)

// The season as the server describes it. Once it is loaded, it stays as it is until it ends or the game is
// started anew.
class RoyalPassConfigManager {
public:
    static RoyalPassConfigStatus Status();
    static void TryFetchConfig(); // with the pictures that it needs; again whenever the server says something
    static void ClearConfig();    // the next one may come

    static const RoyalPassExperimentData* Data();         // null unless it is loaded
    static const SeasonQuestData* FindQuest(int questId); // null, too, when it can't be read
};

} // namespace game
