#include "data/InnerMetrics.h"

#include "analytics/Track.h"
#include "save/engine/PlayerFile.h"

namespace game {

static const PlayerFile s_metricsFile(
    +[] { return InnerMetrics::Data(); },
    +[](const SaveData_InnerMetrics& saved) {
        InnerMetrics::Data() = saved;
        // What the player refused on another device holds here, too, also before the next saves are read.
        if (!saved.MetricsOn) Track::Disable();
    });

} // namespace game
