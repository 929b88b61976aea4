#pragma once

#include "features/compliance/IOMBVCoreComplianceService.h"
#include "framework/services/AbstractService.h"

namespace game {

// Would switch an engine's own analytics by the player's consent; ours collects nothing.
class EngineComplianceListenerService : public AbstractService, public IService {
    ServiceDependency<IOMBVCoreComplianceService> m_coreComplianceService{this};
};

} // namespace game
