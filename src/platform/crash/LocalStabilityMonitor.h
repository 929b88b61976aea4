#pragma once

#include "platform/crash/StabilityMonitor.h"

#include <map>

namespace platform {

// Adds what it notices to the same file as the local crash reporter. A game that no longer answers can't be
// noticed from here.
class LocalStabilityMonitor : public StabilityMonitor {
public:
    ~LocalStabilityMonitor() override;
    void Start(const Settings& settings) override;
    void SetUserId(const std::string& userId) override { m_userId = userId; }
    void LeaveBreadcrumb(const std::string& message) override;

private:
    void OnLogged(const engine::Log::Entry& entry);

    Settings m_settings;
    std::string m_userId;
    std::deque<std::string> m_breadcrumbs;
    std::map<std::string, double> m_reportedAt;
};

} // namespace platform
