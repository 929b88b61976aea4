/*
 * Carries the chest's state over from the device's key-value store into the save data, then
 * empties the store of it. TakeOver copies the values and leaves them where they are; Forget
 * removes them, but only if TakeOver found an event in this run, which the two share through
 * s_isTakenOver. Call Forget after the save, because from then on the old values can't be read
 * again.
 */
#include "features/social/dens/chest/OldDenChest.h"

#include "features/social/dens/chest/DenChestState.h"
#include "framework/infra/VGJson.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <algorithm>
#include <utility>

namespace game {

namespace DenChestEventKeys {
static constexpr char PROCESSED_END_NOTIFICATION_IDS[] =
    "halcyra_den_chest_event_processed_end_notification_ids";
static constexpr char DEN_CHEST_THRESHOLDS[] = "halcyra_den_chest_event_den_chest_thresholds";
static constexpr char TRANSIENT_POINTS[] = "halcyra_den_chest_event_transient_points";
static constexpr char TRANSIENT_POINTS_EVENT_ID[] = "halcyra_den_chest_event_transient_points_event_id";
static constexpr char EVENT_COMPLETE_COMMUNICATION_COUNT_KEY[] =
    "halcyra_den_chest_event_event_complete_communication_count";
static constexpr char EVENT_COMPLETE_COMMUNICATION_LAST_EVENT_ID_KEY[] =
    "halcyra_den_chest_event_event_complete_communication_last_event_id";
// The player's record has these, too.
static constexpr char CLAIMABLE_DEN_CHEST[] = "halcyra_den_chest_event_claimable_den_chest";
static constexpr char CLAIMABLE_DENCHEST_LEADERBOARD_ID[] =
    "halcyra_den_chest_event_claimable_den_chest_leaderboard_id";
static constexpr char DEN_CHEST_PASSED_ELIGIBILITY[] = "halcyra_den_chest_event_passsed_eligibility";
static constexpr char FIRST_PROGRESS_DEN_ID[] = "halcyra_den_chest_event_first_progress_den_id";
static constexpr char HAS_MADE_PROGRESS[] = "halcyra_den_chest_point_has_made_progress";
static constexpr char EXPECTED_END_NOTIFICATION_ID[] = "halcyra_den_chest_has_made_progress";
} // namespace DenChestEventKeys

using namespace DenChestEventKeys;

// Kept in memory alone: if the app ends between the two calls, the keys are still there and the
// next TakeOver reads them afresh.
static bool s_isTakenOver = false;

template <class T> static std::vector<T> ListIn(const char* key) {
    return VGJson::DeserializeEach<T>(VGServices::GetDB()->GetString(key));
}

void OldDenChest::TakeOver(SaveData_DenChest& chest) {
    IPersistencyService& store = *VGServices::GetDB();
    const std::string event = store.GetString(EVENT_COMPLETE_COMMUNICATION_LAST_EVENT_ID_KEY);
    // Without an event id nothing counts as kept: the chest stays as it was and a later Forget
    // does nothing.
    if (event.empty()) return;
    s_isTakenOver = true;
    chest.m_eventId = event;
    chest.m_thresholds = ListIn<int>(DEN_CHEST_THRESHOLDS);
    chest.m_timesToldFull = store.GetInt(EVENT_COMPLETE_COMMUNICATION_COUNT_KEY);
    // Of the settled ids just the last in the list is carried over; an empty list leaves the field
    // as it was.
    if (const auto settled = ListIn<std::string>(PROCESSED_END_NOTIFICATION_IDS); !settled.empty())
        chest.m_settledLeaderboardId = settled.back();
    chest.m_pointsTold = -1;
    // The id kept with the points need only contain the event's id, so a longer one with something
    // before or after it matches, too. Points of another event are left out.
    const bool areOfThisEvent = store.GetString(TRANSIENT_POINTS_EVENT_ID).find(event) != std::string::npos;
    if (areOfThisEvent) chest.m_pointsToTell = std::max(store.GetInt(TRANSIENT_POINTS), 0);
}

void OldDenChest::Forget() {
    // The exchange clears the flag as it reads it, so a second call returns here.
    if (!std::exchange(s_isTakenOver, false)) return;
    IPersistencyService& store = *VGServices::GetDB();
    for (const char* key :
         {PROCESSED_END_NOTIFICATION_IDS, DEN_CHEST_THRESHOLDS, TRANSIENT_POINTS, TRANSIENT_POINTS_EVENT_ID,
          EVENT_COMPLETE_COMMUNICATION_COUNT_KEY, EVENT_COMPLETE_COMMUNICATION_LAST_EVENT_ID_KEY,
          CLAIMABLE_DEN_CHEST, CLAIMABLE_DENCHEST_LEADERBOARD_ID, DEN_CHEST_PASSED_ELIGIBILITY,
          FIRST_PROGRESS_DEN_ID, HAS_MADE_PROGRESS, EXPECTED_END_NOTIFICATION_ID})
        store.Remove(key);
    store.PersistData();
}

} // namespace game
