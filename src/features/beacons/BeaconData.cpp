/*
 * Gathers the beacons of all registered sources into one list, built at the first question and
 * kept until SourceChanged throws it away. Lookups by type and power go through that list, and
 * regenerated experiments discard it.
 */
#include "features/beacons/BeaconData.h"

#include "config/VGExperimentState.h"
#include "data/DragonPowerGoal.h"

#include <algorithm>

namespace game {

// The list lives inside the function because sources in other files register during static
// initialisation, whose order between files isn't fixed.
static std::vector<BeaconSource::Read>& BeaconSources() {
    static std::vector<BeaconSource::Read> s_sources;
    return s_sources;
}
static std::optional<std::vector<BeaconPtr>> s_knownBeacons;

BeaconSource::BeaconSource(Read read) {
    // A source added after the list was built isn't asked until SourceChanged.
    BeaconSources().push_back(std::move(read));
}

void BeaconData::SourceChanged() {
    // A BeaconPtr that someone holds outlives this, but a reference got from All() must not be
    // kept across it.
    s_knownBeacons.reset();
}
static const bool s_beaconsFollowExperiments =
    (VGExperimentState::DataRegenerated += BeaconData::SourceChanged, true);

const std::vector<BeaconPtr>& BeaconData::All() {
    if (!s_knownBeacons) {
        s_knownBeacons.emplace();
        for (const auto& read : BeaconSources())
            for (FeatureBeaconExperiment& beacon : read())
                s_knownBeacons->push_back(std::make_shared<FeatureBeaconExperiment>(std::move(beacon)));
    }
    return *s_knownBeacons;
}

BeaconPtr BeaconData::Of(FeatureBeaconType type) {
    // When two sources give the same type, the earlier source wins.
    const auto found = std::ranges::find(All(), type, [](const BeaconPtr& beacon) { return beacon->Type(); });
    return found == All().end() ? nullptr : *found;
}

int BeaconData::PowerFor(FeatureBeaconType type) {
    const BeaconPtr beacon = Of(type);
    return beacon ? beacon->DpThreshold : 0;
}

static const BeaconSource s_campBeacons([] {
    std::vector<FeatureBeaconExperiment> beacons = k_basicCampExperiment->Beacons;
    const auto& ofSeason = k_royalPassBeaconExperiment->BeaconData; // a season may bring its own
    if (ofSeason.empty()) return beacons;
    // Works on a copy, so the experiment keeps its own season beacon for when the season brings
    // none.
    std::erase_if(beacons, [](const auto& beacon) { return beacon.Type() == FeatureBeaconType::Season; });
    beacons.insert(beacons.end(), ofSeason.begin(), ofSeason.end());
    return beacons;
});
static const DragonPowerGoal s_eventsGoal("Dialogs/Beacon_Grinding_Event_Title", [] {
    return BeaconData::PowerFor(FeatureBeaconType::GrindingEvent);
});

} // namespace game
