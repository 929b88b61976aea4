/*
 * Gives beacon settings their meaning: which type a prefab name stands for, which level entry
 * applies, and how many missions one level takes. It also holds the beacons that the camp has when
 * the experiment brings none of its own.
 */
#include "features/beacons/BeaconExperiments.h"

#include <algorithm>

namespace game {

// Names must match exactly, including case. A new kind of beacon needs a row here, or its Type()
// is None and lookups by type miss it.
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
    // With three levels, 3 and above give the third entry and negative numbers the first. The
    // pointer leads into Levels, so it holds while that vector is unchanged.
    return &Levels[std::size_t(std::clamp(level, 0, int(Levels.size()) - 1))];
}

int FeatureBeaconExperiment::MissionsNeededIn(int level) const {
    if (Levels.empty()) return 0;
    level = std::clamp(level, 0, int(Levels.size()) - 1);
    // Thresholds are running totals, so the one before is taken off: 5, 10 and 20 mean 5, 5 and 10
    // missions. A level past the end repeats the last answer, 10.
    const int before = level > 0 ? Levels[std::size_t(level) - 1].MissionThreshold : 0;
    return Levels[std::size_t(level)].MissionThreshold - before;
}

// Beside the camp's land, as the server places them, too.
ReadableEntries<FeatureBeaconExperiment> BasicCampExperimentData::DefaultBeacons() {
    // Both positions get the same place, so these beacons don't move when they open.
    const auto beacon = [](const char* kind, engine::Vec3 place, int opensAt, int comesAt) {
        return FeatureBeaconExperiment{.Prefab = kind,
                                       .InitialPosition = place,
                                       .UnlockedPosition = place,
                                       .DpThreshold = opensAt,
                                       .VisibilityThreshold = comesAt};
    };
    FeatureBeaconExperiment events = beacon("Grinding_Event_Beacon", {22.3f, 11.2f, 0}, 70, 15);
    // Each entry is total power, total missions and reward; the daily limit keeps its default of
    // 3. The other two beacons have no levels, so they count as fully grown from level 0.
    events.Levels = {{7500, 5, "Gold_Statue_1"}, {17500, 10, "Gold_Statue_1"}, {30000, 20, "Gold_Statue_1"}};
    return {events, beacon("Camp_Event_Beacon", {-7.72f, 4.73f, 0}, 250, 180),
            beacon("RoyalPass_Beacon", {-13.35f, 11.92f, 0}, 3000, 120)};
}

} // namespace game
