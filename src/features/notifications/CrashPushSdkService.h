#pragma once

#include "engine/base/Event.h"
#include "features/compliance/IOMBVCoreComplianceService.h"
#include "framework/services/AbstractService.h"

namespace platform {
class CrashReporter;
}

namespace game {

struct CrashPushSdkInitializationError {
    std::string DependencyStatus;
};

// Starts the kit that brings pushed messages and takes crash reports, and tells whether that worked.
class ICrashPushSdkService : public IService {
public:
    engine::Event<platform::CrashReporter&> OnInitializationSucceed;
    engine::Event<const CrashPushSdkInitializationError&> OnInitializationError;

    virtual platform::CrashReporter* SdkApp() const = 0; // null until it has started
};

class CrashPushSdkService : public AbstractService, public ICrashPushSdkService {
public:
    void Start() override;
    platform::CrashReporter* SdkApp() const override { return m_app; }

private:
    platform::CrashReporter* m_app = nullptr;
};

// Comes with the kit: whoever refuses to be tracked sends no reports.
class CrashPushSdkComplianceListenerService : public AbstractService, public IService {
public:
    void Start() override;
    void Destroy() override;

private:
    void OnConsentChanged(AppTrackingAuthorizationStatus) { Follow(); }
    void Follow() const;

    ServiceDependency<IOMBVCoreComplianceService> m_compliance{this};
};

} // namespace game
