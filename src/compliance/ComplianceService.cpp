#include "compliance/ComplianceService.h"

#include "engine/base/Pending.h"

namespace game {

void ComplianceService::Start() {
    PENDING("the player isn't asked for consent");
    OnBootChecksCompleted({});
}

} // namespace game
