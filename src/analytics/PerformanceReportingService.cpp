#include "analytics/PerformanceReportingService.h"

#include "engine/base/NumberText.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <unistd.h>
#include <utility>

namespace game {

PerformanceReportingService& PerformanceReportingService::Instance() {
    static PerformanceReportingService s_service;
    return s_service;
}

bool PerformanceReportingService::Rate::Add(double seconds) {
    passed += seconds;
    ++frames;
    return passed >= length;
}
float PerformanceReportingService::Rate::Take(bool keepsExcess) {
    const float rate = float(frames / passed);
    passed = keepsExcess ? passed - length : 0;
    frames = 0;
    return rate;
}

void PerformanceReportingService::Update(double seconds) {
    if (seconds <= 0) return;
    if (m_instant.Add(seconds)) m_current = m_instant.Take(false);
    if (m_periodic.Add(seconds)) m_seconds.Add(m_periodic.Take(seconds < m_periodic.length));
}

std::string PerformanceReportingService::GetCurrentFPS() const {
    return fmt::format("{:.6f}", m_current);
}

std::string PerformanceReportingService::GetAverageFPS(int seconds) const {
    constexpr int k_most = 3600; // the number comes from the server's settings
    std::string text;
    for (const float rate : m_seconds.ReadBackFromIndex(std::size_t(std::clamp(seconds, 0, k_most)))) {
        const std::string value = fmt::format("{:.2f}", rate);
        text += (text.empty() ? "" : ",") + (value.starts_with("0.") ? value.substr(1) : value);
    }
    return text;
}

engine::OrderedMap<std::string, std::string> PerformanceReportingService::GetMemoryStats() {
    double pages = 0, resident = 0, total = 0, available = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    std::ifstream system("/proc/meminfo");
    for (std::string name, unit; system >> name && available == 0;) {
        double kilobytes = 0;
        system >> kilobytes >> unit;
        if (name == "MemTotal:") total = kilobytes / 1024;
        if (name == "MemAvailable:") available = kilobytes / 1024;
    }
    const double own = resident * double(sysconf(_SC_PAGESIZE)) / 1024 / 1024, low = total / 20;
    const auto text = [](double megabytes) { return engine::ToText(float(megabytes)); };
    return {{"app_memory", text(own)},
            {"free_memory", text(available)},
            {"used_system_memory", text(total - available)},
            {"memory_threshold", text(low)},
            {"is_memory_low", available < low ? "True" : "False"}};
}

} // namespace game
