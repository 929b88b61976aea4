#include "platform/crash/LocalStabilityMonitor.h"

#include "engine/base/MainThread.h"
#include "engine/base/Time.h"
#include "platform/crash/ReportFile.h"

#include <nlohmann/json.hpp>

namespace platform {
namespace {
std::unique_ptr<StabilityMonitor> s_monitor;
}

StabilityMonitor& StabilityMonitor::Instance() {
    if (!s_monitor) s_monitor = std::make_unique<LocalStabilityMonitor>();
    return *s_monitor;
}
void StabilityMonitor::Use(std::unique_ptr<StabilityMonitor> monitor) {
    s_monitor = std::move(monitor);
}

LocalStabilityMonitor::~LocalStabilityMonitor() {
    engine::Log::RemoveListener({this, &LocalStabilityMonitor::OnLogged});
}

void LocalStabilityMonitor::Start(const Settings& settings) {
    m_settings = settings;
    engine::Log::RemoveListener({this, &LocalStabilityMonitor::OnLogged});
    engine::Log::AddListener({this, &LocalStabilityMonitor::OnLogged});
}

void LocalStabilityMonitor::LeaveBreadcrumb(const std::string& message) {
    m_breadcrumbs.push_back(message);
    if (m_breadcrumbs.size() > m_settings.mostBreadcrumbs) m_breadcrumbs.pop_front();
}

void LocalStabilityMonitor::OnLogged(const engine::Log::Entry& entry) {
    if (entry.kind != m_settings.reportedFrom) return;
    if (!engine::MainThread::IsCurrent()) return engine::MainThread::Post([this, entry] { OnLogged(entry); });

    const double now = engine::Time::RealNow();
    const auto [last, isNew] = m_reportedAt.try_emplace(entry.message, now);
    if (!isNew && now - last->second < m_settings.secondsBetweenEqualMessages) return;
    last->second = now;
    AddToReportFile({{"message", entry.message},
                     {"stack", entry.stack},
                     {"user", m_userId},
                     {"stage", m_settings.releaseStage},
                     {"breadcrumbs", m_breadcrumbs}});
}

} // namespace platform
