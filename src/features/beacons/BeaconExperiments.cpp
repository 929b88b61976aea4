#include "features/beacons/BeaconExperiments.h"

#include <algorithm>

namespace game {

FeatureBeaconType FeatureBeaconTypeFromPrefab(std::string_view prefabName) {
    static constexpr std::pair<std::string_view, FeatureBeaconType> k_kinds[] = {
        {"Grinding_Event_Beacon", FeatureBeaconType::GrindingEvent},
        {"RoyalPass_Beacon", FeatureBeaconType::Season},
        {"Camp_Event_Beacon", FeatureBeaconType::CampEvent},
        {"DragonHome_Beacon", FeatureBeaconType::DragonHouse},
        {"DragonMissions_Beacon", FeatureBeaconType::DragonMissions},
        {"CloudIsle_Beacon", FeatureBeaconType::CloudIsle}};
    const auto* kind = std::ranges::find(k_kinds, prefabName, [](const auto& each) { return each.first; });
    return kind == std::end(k_kinds) ? FeatureBeaconType::None : kind->second;
}

const FeatureBeaconLevelExperiment* FeatureBeaconExperiment::LevelAt(int level) const {
    if (Levels.empty()) return nullptr;
    return &Levels[std::size_t(std::clamp(level, 0, int(Levels.size()) - 1))];
}

int FeatureBeaconExperiment::MissionsNeededIn(int level) const {
    if (Levels.empty()) return 0;
    level = std::clamp(level, 0, int(Levels.size()) - 1);
    const int before = level > 0 ? Levels[std::size_t(level) - 1].MissionThreshold : 0;
    return Levels[std::size_t(level)].MissionThreshold - before;
}

std::vector<FeatureBeaconExperiment> BasicCampExperimentData::DefaultBeacons() {
    FeatureBeaconExperiment events{.Prefab = "Grinding_Event_Beacon",
                                   .InitialPosition = {13, 20, 0},
                                   .UnlockedPosition = {-10.55f, 8.11f, 0},
                                   .DpThreshold = 70};
    events.Levels = {{7500, 5, "Gold_Statue_1"}, {17500, 10, "Gold_Statue_1"}, {30000, 20, "Gold_Statue_1"}};
    return {events,
            {.Prefab = "Camp_Event_Beacon",
             .InitialPosition = {-8, 15.5f, 0},
             .UnlockedPosition = {-7.72f, 4.73f, 0},
             .DpThreshold = 250},
            {.Prefab = "RoyalPass_Beacon",
             .InitialPosition = {1.5f, 21.6f, 0},
             .UnlockedPosition = {-13.35f, 11.92f, 0},
             .DpThreshold = 3000}};
}

} // namespace game
