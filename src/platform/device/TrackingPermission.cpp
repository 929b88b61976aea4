#include "platform/device/TrackingPermission.h"

namespace platform {

namespace {
struct NoTrackingQuestion : TrackingPermission {
    bool IsSupported() const override { return false; }
    TrackingStatus Status() const override { return TrackingStatus::NotDetermined; }
    void Request(std::function<void(TrackingStatus)>) override {}
    void OpenSettings() override {}
};
std::unique_ptr<TrackingPermission> s_trackingPermission = std::make_unique<NoTrackingQuestion>();
} // namespace

TrackingPermission& TrackingPermission::Instance() {
    return *s_trackingPermission;
}
void TrackingPermission::Use(std::unique_ptr<TrackingPermission> permission) {
    s_trackingPermission = std::move(permission);
}

} // namespace platform
