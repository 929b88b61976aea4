#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/object/Promise.h"
#include "framework/services/IService.h"

#include <string>

namespace game {

ENUM(ConsentStatus, int, NoResponse = 0, Accept, Deny)

struct ComplianceEventArgs {
    game::ConsentStatus ConsentStatus = game::ConsentStatus::NoResponse;
    std::string SdkVersion = "4.3.0";
};

// What the player agreed to. Start-up ends once OnBootChecksCompleted was raised.
class IComplianceService : public IService {
public:
    virtual void ShowPrivacyPolicySettings() = 0;

    // Whether ads may be chosen for a European, and data about a Californian be sold.
    virtual ConsentStatus GetGDPRConsentStatus() const = 0;
    virtual ConsentStatus GetCCPAConsentStatus() const = 0;
    static bool IsGDPRApplies(); // by the device's locale
    bool IsCCPADenied() const { return GetCCPAConsentStatus() == ConsentStatus::Deny; }
    bool IsAnyComplianceApplies() const { return IsGDPRApplies() || IsCCPADenied(); }
    ConsentStatus GetCurrentComplianceConsentStatus() const; // the one that counts where the player is

    // By which the parent company knows the player: his answers are told again, with it. Only the first
    // counts. False when that failed.
    virtual engine::Promise<bool> SetKvdAndSyncConsentIfNecessary(const std::string& kvd) = 0;

    engine::Event<const ComplianceEventArgs&> OnBootChecksCompleted;
    engine::Event<const ComplianceEventArgs&> OnCCPAConsentChanged, OnGDPRConsentChanged;
};

// Whether a locale such as "de_AT" is one of the European Economic Area, or follows its rules.
bool IsEEAUser(const std::string& locale);

} // namespace game
