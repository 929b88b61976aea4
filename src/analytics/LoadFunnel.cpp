#include "analytics/LoadFunnel.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "engine/base/Clock.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "platform/device/Device.h"

#include <algorithm>
#include <vector>

namespace game::VGAnalyticsHelper {
namespace {

int s_pauses = 0;
engine::Json s_stepsBefore = engine::Json::array(); // of the finer count

// One digit for each step, the first at the right: 1 when it was reached.
template <class Step> class Breadcrumbs {
public:
    std::string With(Step step) {
        const auto& all = engine::EnumValues<Step>();
        const auto place = std::ranges::find(all, step) - all.begin() - 1; // behind "none"
        m_text.resize(std::max(m_text.size(), std::size_t(place) + 1), '0');
        m_text[std::size_t(place)] = '1';
        return {m_text.rbegin(), m_text.rend()};
    }

private:
    std::string m_text = std::string(16, '0');
};
Breadcrumbs<LoadEventType> s_breadcrumbs;
Breadcrumbs<LoadEventTypeV3> s_breadcrumbsV3;

template <class Step> EventFields FieldsOf(Step step, std::string breadcrumbs) {
    static const std::string s_instance = GetSessionId(); // of this run
    return {{"type", engine::EnumName(step)},
            {"step", std::to_string(int(step))},
            {"timeDelta", std::to_string(std::int64_t(engine::Time::RealNow() * 1000))},
            {"bg", std::to_string(s_pauses)},
            {"session_instance", s_instance},
            {"breadcrumbs", std::move(breadcrumbs)}};
}

} // namespace

std::string GetSessionId() {
    ServiceLocator& services = ServiceLocator::Instance();
    const std::string user =
        services.HasService<IUserService>() ? services.GetService<IUserService>().GetUserId() : "";
    const std::int64_t ticks = engine::Clock::LocalNow().Ticks();
    return user + "_" + std::to_string(std::int32_t(ticks ^ (ticks >> 32)));
}

void CountPause() {
    ++s_pauses;
}

void SendLoadEvent(LoadEventType step) {
    if (!HalcyraAppConfig::Settings.EnableLoadV1Events) return;
    SendEvent("load", FieldsOf(step, s_breadcrumbs.With(step)));
    ErrorReporting::LeaveBreadcrumb(engine::EnumName(step));
}

void SendLoadEventV3(LoadEventTypeV3 step) {
    if (!HalcyraAppConfig::Settings.EnableLoadV3Events) return;
    EventFields fields = FieldsOf(step, s_breadcrumbsV3.With(step));
    fields.Set("history", engine::JsonText(s_stepsBefore));
    fields.Set("os", platform::Device::OperatingSystem());
    s_stepsBefore.push_back({{"stepName", fields.Get("type")},
                             {"stepId", fields.Get("step")},
                             {"dTime", fields.Get("timeDelta")}});
    SendEvent("load_v3", fields);
    ErrorReporting::LeaveBreadcrumb(engine::EnumName(step));
}

} // namespace game::VGAnalyticsHelper
