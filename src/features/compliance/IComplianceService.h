#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "framework/services/IService.h"

#include <string>

namespace game {

ENUM(ConsentStatus, int, NoResponse = 0, Accept, Deny)

struct ComplianceEventArgs {
    game::ConsentStatus ConsentStatus = game::ConsentStatus::NoResponse;
    std::string SdkVersion = "4.3.0";
};

// The legal dialogs. Start-up ends once OnBootChecksCompleted was raised.
class IComplianceService : public IService {
public:
    virtual void ShowPrivacyPolicySettings() = 0;
    // Whether a Californian agrees that data about him is sold.
    virtual ConsentStatus GetCCPAConsentStatus() const = 0;

    engine::Event<const ComplianceEventArgs&> OnBootChecksCompleted;
    engine::Event<const ComplianceEventArgs&> OnCCPAConsentChanged;
};

} // namespace game
