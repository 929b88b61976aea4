#pragma once

#include "features/events/VGEventDefinition.h"
#include "save/records/features/SaveData_Event.h"

#include <string>

namespace game {

ENUM(EventFetchStatus, int, NotInitialized = 0, Initialized, InProgress, Success, ClientNeedsUpdate, Error,
     BundleFailed, Holdout, Expired, NakamaError)

// The live event that the player has now. The server names it among his experiments.
//
// It may bring a small one along, which stands in for it while the player hasn't the dragon power. Both have
// one record.
class VGEventManager {
public:
    static void Init();           // once levels and goals are known
    static void ReloadFromSave(); // after another game took this one's place
    static void LoadEvent();      // takes the one that is known
    static void TryLoadEvent();   // on arrival: asks for the next when there is none, or its time is over
    static void HandleEventResponseJson(const std::string& document);
    static EventFetchStatus Status();
    static bool IsEventLoaded();

    // Null when there is none. Keep what you got: another may come at any time.
    static EventPtr GetCurrentEvent(), GetCurrentMainEvent(), GetCurrentQuickEvent();
    static bool UsingBeaconV5();          // there are small events
    static bool CheckIfUsingQuickEvent(); // it stands in now
    static void Update();                 // each frame: the player may have reached the main one

    // Once a kind of event was open to the player, it stays so.
    static bool AreEventsUnlockedForPlayer(VGEventType type);
    static bool AreEventsUnlockedForPlayer(); // those of the current kind
    static bool CanSeeEventPopup();
    static bool DoesCurrentAndActiveEventExist(); // the player may hear of it, and it isn't over
    static bool HasPermission();                  // to earn points; for some events it takes a den
    static void AskForPermission();

    static void EnterEvent();
    // In its own level, while it is live.
    static bool IsPlayerInEventLevelAndEventIsPlayable();
    static bool IsEventItemShopUnlocked(); // by healed land

    // --- What is kept of each event: EventRecords.cpp ---

    static inline std::vector<SaveData_Event> userEventData;
    static SaveData_Event* GetEventSaveDataForCurrentEvent(); // null when there is none
    static const SaveData_Event* GetLastGrindingEventSaveData();
    static int GetCurrentEventCurrency(); // its points
    static void UpdateLastCheckedEventProgress();
    // The server that counts them knows of more, won on another device. Their prizes come, too.
    static void RaiseScoreTo(std::int64_t score);
    // Prizes that were reached stay as they were; the others follow the beacon.
    static void SaveCurrentEventRewards();

private:
    static void HandleEventResponse(VGLiveEventResponse document);
    static bool GoOnWithGoodDocument();
    static bool HasReachedMainEvent();
    static void Choose();
    static void SaveEventData();
};

} // namespace game
