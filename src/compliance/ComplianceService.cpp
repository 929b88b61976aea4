/*
 * Reports the boot checks as completed as soon as it starts, and answers a request for the privacy
 * settings with a popup.
 */
#include "compliance/ComplianceService.h"

#include "engine/base/Pending.h"
#include "ui/popups/PopupFactory.h"

namespace game {

void ComplianceService::Start() {
    PENDING("the player isn't asked for consent");
    OnBootChecksCompleted({});
}

void ComplianceService::ShowPrivacyPolicySettings() {
    PENDING("players can't see or delete what is known of them");
    PopupFactory::ShowStillBeingBuilt();
}

} // namespace game
