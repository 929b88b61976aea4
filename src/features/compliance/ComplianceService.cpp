#include "features/compliance/ComplianceService.h"

#include "engine/base/Pending.h"
#include "framework/services/ServiceLocator.h"
#include "ui/popups/PopupFactory.h"
#include "ui/settings/Setting.h"

namespace game {

static void ShowPrivacy() {
    if (ServiceLocator::Instance().HasService<IComplianceService>())
        ServiceLocator::Instance().GetService<IComplianceService>().ShowPrivacyPolicySettings();
}
static const Setting s_privacySetting({.name = "Privacy",
                                       .text = "Settings/Privacy",
                                       .icon = "icon_privacy",
                                       .order = 70,
                                       .isShown = [] { return false; }, // until it leads somewhere
                                       .pressed = ShowPrivacy});

void ComplianceService::Start() {
    PENDING("the player isn't asked for consent");
    OnBootChecksCompleted({});
}

void ComplianceService::ShowPrivacyPolicySettings() {
    PENDING("players can't see or delete what is known of them");
    PopupFactory::ShowStillBeingBuilt();
}

} // namespace game
