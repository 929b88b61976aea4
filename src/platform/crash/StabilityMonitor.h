#pragma once

#include "engine/base/Log.h"

#include <deque>
#include <memory>
#include <string>

namespace platform {

// The second crash reporter: watches the engine's log by itself and sends what happened before (breadcrumbs).
class StabilityMonitor {
public:
    struct Settings {
        std::string notifierKey; // the account; a setting of the deployment
        std::string releaseStage;
        engine::LogKind reportedFrom = engine::LogKind::Exception; // only log entries of this kind
        float secondsBetweenEqualMessages = 5;
        std::size_t mostBreadcrumbs = 25;
    };

    virtual ~StabilityMonitor() = default;
    virtual void Start(const Settings& settings) = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    virtual void LeaveBreadcrumb(const std::string& message) = 0;

    static StabilityMonitor& Instance();
    static void Use(std::unique_ptr<StabilityMonitor> monitor);
};

} // namespace platform
