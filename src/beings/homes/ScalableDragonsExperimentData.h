#pragma once

namespace game {

struct ScalableDragonsExperimentData {
    bool UseNewExcessDragonFlow = false; // never more dragons outside than may be: HardcapMonsterBailiff
};

} // namespace game
