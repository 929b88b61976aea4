#pragma once

#include "features/beacons/FeatureBeaconType.h"
#include "ui/popups/PopupManager.h"

namespace game {

// When the live event shows which of its windows.
class EventPopups {
public:
    static void OpenEvent(); // from its button or its beacon
    static void OpenFromBar();
    // The event's prizes, also those of the last one; from there the way leads to the beacon's missions.
    static void ShowPortal();
    static void ShowPortalOrMissions(FeatureBeaconType type);
    static void ShowEvent(PopupAdditionMode mode); // before it begins, or while it runs
    static void ShowDenInfo();                     // what the den can win in it
};

} // namespace game
