#pragma once

#include "engine/base/Enum.h"

#include <string>

namespace game {

// How far starts of the game come, in two counts: "load" and the finer "load_v3".
ENUM(LoadEventType, int, none = 0, core_services_init, additional_services_init, game_services_init,
     asset_map_loaded, indicator_init, asset_bundles_loaded, ab_test_loaded, core_data_loaded, save_migration,
     all_data_loaded, game_data_load_finish, load_into_world, finish)
ENUM(LoadEventTypeV3, int, none = 0, core_services_init = 10, additional_services_init = 20,
     game_services_init = 30, indicator_init = 40, ab_test_loaded = 50, asset_map_loaded = 60,
     asset_bundles_loaded = 70, data_globals = 80, data_definitions = 90, core_data_loaded = 100,
     save_migration = 110, save_essentials = 120, all_data_loaded = 130, game_data_load_finish = 140,
     load_into_game = 150, deeplink_into_game = 155, deeplink_failed = 156, finish = 160)

namespace VGAnalyticsHelper {

void SendLoadEvent(LoadEventType step);
void SendLoadEventV3(LoadEventTypeV3 step);
void CountPause(); // of the program

std::string GetSessionId(); // a new one, of the player and the moment

} // namespace VGAnalyticsHelper
} // namespace game
