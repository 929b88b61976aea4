#pragma once

#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "features/beacons/FeatureBeacon.h"

namespace game {

// The way from the camp to the missions. Above it runs the time until the next dragons are back.
class DragonMissionsBeacon final : public FeatureBeacon {
    COMPONENT(DragonMissionsBeacon, FeatureBeacon)
public:
    engine::Ref<engine::Object> TapArrow, BadgeContainer; // something waits there
    FIELDS_WITH_BASE(DragonMissionsBeacon, FeatureBeacon, TapArrow, BadgeContainer)

    void OnTap() override;

protected:
    bool IsFeatureUnlocked() const override;
    bool IsFeatureLive() const override;
    int FeatureDPThreshold() const override;
    const char* UnlockTerm() const override { return "Dialogs/Celebration_DragonMissions_Title"; }
    void OnPlaced() override;

private:
    engine::Routine KeepTime();
    void ShowTime();
};

} // namespace game
