#pragma once

#include "engine/base/News.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "features/beacons/BeaconData.h"

namespace game {

class DrawnObject;

// On an object in the camp that stands for a feature. Locked, it shows how much dragon power is missing;
// open, it shows its level, and whether something is on. Each kind of beacon says what a tap does.
class FeatureBeacon : public engine::Component {
    COMPONENT(FeatureBeacon, engine::Component)
public:
    std::string lockedSprite;
    std::vector<std::string> levelSprites;                     // higher levels look like the last
    engine::Ref<engine::Object> upgradeVFX, liveVFX;           // it can grow; something is on
    engine::Ref<engine::Object> missionAvailable, missionRuns; // signs above it
    engine::Ref<engine::Object> levelBadge;                    // with a text
    FIELDS(FeatureBeacon, lockedSprite, levelSprites, upgradeVFX, liveVFX, missionAvailable, missionRuns,
           levelBadge)

    static void PlaceAll();                           // in the camp; those that stand there already stay
    static FeatureBeacon* Of(FeatureBeaconType type); // null when it doesn't stand there
    static engine::News<FeatureBeacon&>& Placed();

    FeatureBeaconType Type() const { return m_data ? m_data->Type() : FeatureBeaconType::None; }
    bool IsUnlocked() const { return m_isUnlocked; } // as it shows

    virtual void OnTap() = 0;
    bool IsSignTouched() const; // it leads to the missions, whatever else is on

    void OnDestroyed() override;

protected:
    virtual void OnPlaced() {}
    virtual bool IsFeatureUnlocked() const;
    virtual bool WasOpenBefore() const { return true; } // else it opens while the player looks
    virtual bool IsFeatureLive() const { return false; }
    virtual int FeatureDPThreshold() const { return m_data->DpThreshold; }
    virtual const char* UnlockTerm() const = 0; // what the banner says when it opens
    virtual std::string Look() const;           // a sprite
    virtual void OnLevelUpBegins() {}           // with its celebration
    virtual void OnLevelUp() {}                 // after it

    // It shrinks, changes, and comes back at its place. Ends at once when the player leaves.
    engine::Routine Celebrate(const char* term, std::function<void()> change);
    void UpdateLook();
    DrawnObject& Object() const;

    BeaconPtr m_data;

private:
    void SetData(BeaconPtr data);
    void PlaceAt(engine::Vec2 place);
    engine::Routine WaitForDragonPower();
    engine::Routine ShowStatus();
    engine::Routine CelebrateLevelUp();

    bool m_isUnlocked = false;
    int m_shownLevel = -1;
};

} // namespace game
