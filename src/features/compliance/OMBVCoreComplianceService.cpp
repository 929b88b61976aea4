#include "features/compliance/OMBVCoreComplianceService.h"

#include "engine/base/Pending.h"

namespace game {

void OMBVCoreComplianceService::Start() {
    PENDING("the player's personal data can't be looked up");
    OnServiceInitialized();
}

} // namespace game
