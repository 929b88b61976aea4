/*
 * Follows what VGCloudSaveLogging collects until an event is sent, using an analytics service that
 * writes the parameters down as text. CloudState decides what happens: breadcrumbs left before it
 * is set are dropped, and while the state is inactive an event goes out only if the last argument
 * of SendEvent is true.
 */
#include "save/engine/VGCloudSaveLogging.h"

#include "analytics/IAnalyticsService.h"
#include "config/HalcyraAppConfig.h"
#include "framework/services/ServiceLocator.h"
#include "save/records/SaveData_Cloud.h"

#include <gtest/gtest.h>

namespace game {
namespace {

struct Analytics : AbstractService, IAnalyticsService {
    std::string events;
    void TrackEvent(const std::string&, const AnalyticsParameters& parameters) override {
        // A parameter without a value is written as none, so it still shows in the text.
        for (const auto& [key, value] : parameters) events += key + "=" + value.value_or("none") + " ";
    }
};

TEST(CloudSaveLogging, TellsOfSavesOnlyWhileTheCloudIsUsed) {
    const auto analytics = std::make_shared<Analytics>();
    ServiceLocator::Instance().LoadServices(ServiceMap().Add<IAnalyticsService>(analytics));
    HalcyraAppConfig::Settings.EnableCloudLoggingEvent = true;
    VGCloudSaveLogging::AddBreadcrumb("before the cloud");
    SaveData_Cloud cloud{true, {"a", "b"}};
    VGCloudSaveLogging::CloudState = &cloud;
    VGCloudSaveLogging::AddBreadcrumb("TrySave");
    VGCloudSaveLogging::AddBreadcrumb("CloudSave");
    VGCloudSaveLogging::SetFileData("a", 5, "17");
    // CloudState points at this object, so the change counts at once; what was collected before is
    // kept.
    cloud.IsActive = false;
    VGCloudSaveLogging::SendEvent("upload_success", false);
    EXPECT_EQ(analytics->events, "");
    VGCloudSaveLogging::SendEvent("download_success", true);
    EXPECT_EQ(analytics->events,
              "type=download_success queue=a->b-> files=a l:5 t:17-> breadcrumbs=TrySave->CloudSave ");
}

} // namespace
} // namespace game
