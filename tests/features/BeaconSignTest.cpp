/*
 * Opens a camp with a running event and taps first the sign at the beacon, then the beacon itself,
 * to see that each opens its own window.
 */
#include "board/view/CameraManager.h"
#include "engine/draw/Camera.h"
#include "features/beacons/FeatureBeacon.h"
#include "tests/features/EventFixture.h"

namespace game {
namespace {

struct BeaconSignTest : EventFixture {};

TEST_F(BeaconSignTest, LeadsToTheMissionsWhileTheBeaconLeadsToTheEvent) {
    OpenCamp({}, "hc_event_3_lanterns", 2, {"hc_basic_camp"});
    FeatureBeacon::PlaceAll();
    FeatureBeacon* beacon = FeatureBeacon::Of(FeatureBeaconType::GrindingEvent);
    ASSERT_TRUE(beacon);
    Run(12); // it opens, with a feast
    PopupManager::CloseAll();
    Run(3);
    // Tap needs a point on the screen, so the camera goes to the place first. The name is copied
    // before the windows close, and it is empty when nothing opened.
    const auto tap = [&](const engine::Object& place) {
        CameraManager::Instance()->SwoopTo(place.Position().XY());
        Run(2);
        Tap(CameraManager::Camera()->WorldToScreen(place.Position()));
        Run(1);
        const std::string opened =
            PopupManager::CurrentDefinition() ? PopupManager::CurrentDefinition()->PrefabName : "";
        PopupManager::CloseAll();
        Run(1);
        return opened;
    };
    const engine::Object* sign =
        beacon->missionRuns->IsActive() ? beacon->missionRuns.Get() : beacon->missionAvailable.Get();
    EXPECT_EQ(tap(*sign), "ModalDialog_EventPortalUpgrade");
    EXPECT_EQ(tap(*beacon->Owner()), "ModalEventPortal_UGUI");
}

} // namespace
} // namespace game
