#pragma once

#include "features/beacons/FeatureBeacon.h"

namespace game {

enum class VGEventType : int;

// What the two beacons of live events share.
class EventBeacon : public FeatureBeacon {
    COMPONENT(EventBeacon, FeatureBeacon)
protected:
    virtual VGEventType EventType() const = 0;

    bool IsFeatureUnlocked() const override;
    bool IsFeatureLive() const override;
    int FeatureDPThreshold() const override; // that of the event, if one of this kind is there

    // They say why the player can't go on.
    void ShowMissingPower(const char* popup, int needed) const;
};

// For those that are played in the camp.
class CampEventBeacon final : public EventBeacon {
    COMPONENT(CampEventBeacon, EventBeacon)
public:
    void OnTap() override;

protected:
    VGEventType EventType() const override;
    const char* UnlockTerm() const override { return "Dialogs/Celebration_CampChill_Event_Title"; }
};

// For those with a level of their own. It has missions, and a smaller look while only the small events are
// open.
class GrindingEventBeacon final : public EventBeacon {
    COMPONENT(GrindingEventBeacon, EventBeacon)
public:
    std::string quickSprite, quickLockedSprite;
    FIELDS_WITH_BASE(GrindingEventBeacon, EventBeacon, quickSprite, quickLockedSprite)

    void OnTap() override;

protected:
    VGEventType EventType() const override;
    int FeatureDPThreshold() const override;
    const char* UnlockTerm() const override;
    std::string Look() const override;
    void OnPlaced() override;

private:
    int MainFeatureDpThreshold() const;
    bool MainEventUnlocked() const;
    void ShowMissions();
    engine::Routine WaitForMainEvents();

    bool m_isMain = true; // its look
};

} // namespace game
