#pragma once

#include "config/IABTestService.h"
#include "engine/base/Event.h"
#include "features/compliance/ComplianceService.h"
#include "features/compliance/OMBVCoreComplianceService.h"
#include "framework/infra/ApplicationInfo.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace game {

// What the game tells the framework at start-up.
struct VGAppConfig {
    std::string VGAppId; // required
    engine::Delegate<void(const ABTestEventArgs&)> OnABTestRegisterSuccessCallback;
    engine::Delegate<void(const ABTestErrorArgs&)> OnABTestRegisterFailCallback;
    engine::Delegate<void(const ABTestEventArgs&)> OnABTestExitTestCallback;
    engine::Delegate<void()> OnABTestBootFlowCompletedCallback;
    ComplianceService::DeleteDataFromDevice OnDeleteDataFromDeviceCallback;
    // A locale for the libraries underneath, or "invariant"; "" leaves it as it is.
    std::string ForceCultureThreadInfo;
    bool ExplainsTrackingFirst = false; // at the start, in one installation once

    // The two services whose signals start-up waits for.
    std::function<std::shared_ptr<OMBVCoreComplianceService>()> MakeCoreComplianceService =
        std::make_shared<OMBVCoreComplianceService>;
    std::function<std::shared_ptr<ComplianceService>(ComplianceService::DeleteDataFromDevice)>
        MakeComplianceService = [](auto onDelete) { return std::make_shared<ComplianceService>(onDelete); };
};

// Starts the core services in four tiers. The second waits until the core compliance service is ready, the
// fourth until the player has answered the legal dialogs; neither wait gives up.
class VGApp {
public:
    // Once, after the game has filled its configuration sets.
    static void Init(const VGAppConfig& config);
    static inline engine::Event<> OnInitCompleted;
    static bool Initialized();

    // Both throw when a configuration set was missing at start-up.
    static std::string AppId();
    static Mode RunMode();

    static bool IsFirstInstallSession();            // false before the third tier
    static std::int64_t GetFirstInstallTimestamp(); // Unix seconds; -1 before the third tier

    // Whether to ask for tracking consent now, on devices that have such a prompt.
    static bool ShouldShowAppleAppTrackingTransparencyPopup();
};

} // namespace game
