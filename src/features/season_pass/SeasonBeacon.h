#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "features/beacons/FeatureBeacon.h"
#include "save/records/features/SaveData_BeaconMissionProgress.h"

namespace game {

// Stands for the season in the camp. Its missions let it grow, and a higher beacon makes the season's rewards
// better.
class SeasonBeacon final : public FeatureBeacon {
    COMPONENT(SeasonBeacon, FeatureBeacon)
public:
    engine::Ref<engine::Object> _tapArrow;
    FIELDS_WITH_BASE(SeasonBeacon, FeatureBeacon, _tapArrow)

    void OnTap() override;
    void SetUpOnCreate() override;

protected:
    bool IsFeatureUnlocked() const override;
    bool IsFeatureLive() const override;
    const char* UnlockTerm() const override { return "Dialogs/Celebration_Seasons_Title"; }
    void OnPlaced() override;
    void OnLevelUpBegins() override;
    void OnLevelUp() override { engine::Destroy(m_upgradeBonus); }

private:
    engine::Routine Teach();
    void FocusToBeacon() const;
    void ShowTapArrow() const;

    engine::Ref<engine::Object> m_upgradeBonus;
};

// A bubble over the beacon: what its mission asks, or that there is something to take.
class SeasonBeaconToolTip final : public engine::Component {
    COMPONENT(SeasonBeaconToolTip, engine::Component)
public:
    engine::Ref<engine::StateSwitch> Look;            // "Task", "Completed", "ReadyToUpgrade", "Nothing"
    engine::Ref<engine::SpriteRenderer> Item, Action; // what is wanted, and what to do with it
    engine::Ref<engine::Object> Attention;            // it can be done now
    FIELDS(SeasonBeaconToolTip, Look, Item, Action, Attention)

    void Tick() override;

private:
    void ShowTask(const SaveData_BeaconMission& mission);

    double m_nextUpdate = 0;
    int m_updates = 0;
    std::string m_shown;
};

} // namespace game
