// An experiment chooses how homes deal with more dragons than may be outside.
#include "beings/homes/MonsterHomeManager.h"
#include "config/ExperimentData.h"

namespace game {

struct ScalableDragonsExperimentData {
    bool s_UseNewExcessDragonFlow = false;
    FIELDS_NAMED(ScalableDragonsExperimentData, (s_UseNewExcessDragonFlow, "use_new_excess_dragon_flow"))
};
static const ExperimentData<ScalableDragonsExperimentData> s_scalableDragons("hc_scalabledragons");

static const bool s_homesKeepHardCap =
    (MonsterHomeManager::KeepsHardCap = [] { return s_scalableDragons->s_UseNewExcessDragonFlow; }, true);

} // namespace game
