#include "data/InnerMetrics.h"

#include "save/engine/PlayerFile.h"

namespace game {

static const PlayerFile s_metricsFile(InnerMetrics::Data());

} // namespace game
