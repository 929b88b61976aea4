#pragma once

#include "engine/anim/StateSwitch.h"
#include "features/beacons/FeatureBeacon.h"

namespace game {

// The house as it stands in the camp: its mood, and what dust bunnies are up to.
class DragonHouseBeacon final : public FeatureBeacon {
    COMPONENT(DragonHouseBeacon, FeatureBeacon)
public:
    ENUM_IN_CLASS(NotificationState, int, None = 0, WaitingForBunnies, TimeToClean, MayhemActive)

    engine::Ref<engine::Object> Dust; // on the house, while it is to be cleaned
    FIELDS_WITH_BASE(DragonHouseBeacon, FeatureBeacon, Dust)

    void OnTap() override;

protected:
    bool IsFeatureLive() const override;
    bool WasOpenBefore() const override;
    const char* UnlockTerm() const override { return "Dialogs/DH_Unlocked_Celebration"; }
    void OnPlaced() override;

private:
    engine::Routine KeepStatus();
    void ShowStatus();
};

} // namespace game
