/*
 * Carries the state of the den's chest between the key-value store and the player's save record.
 * SaveDenChest copies six values from the store into the record and ApplyDenChest writes the same
 * six back, so a value added to one must be added to the other. A static PlayerSection hands both
 * to the save system when the program starts.
 */
#include "game/HCConsts.h"
#include "game/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/records/PlayerSection.h"

namespace game {

// The den's chest lives in the key-value store.
namespace Chest = HCConsts::DenChestEventKeys;

static void SaveDenChest(SaveData_PlayerData& saved) {
    IPersistencyService* store = VGServices::GetDB();
    if (!store) return;
    // Without a store the function has already returned, and the record keeps what it held.
    saved.m_claimableDenChestData = store->GetInt(Chest::CLAIMABLE_DEN_CHEST);
    saved.m_denChestBecomeEligible = store->GetBool(Chest::DEN_CHEST_PASSED_ELIGIBILITY);
    saved.m_claimableDenChestLeaderboardID = store->GetString(Chest::CLAIMABLE_DENCHEST_LEADERBOARD_ID);
    saved.m_firstProgressDenID = store->GetString(Chest::FIRST_PROGRESS_DEN_ID);
    saved.m_hasMadeChestProgress = store->GetBool(Chest::HAS_MADE_PROGRESS);
    saved.m_expectedDenChestEndNotificationID = store->GetString(Chest::EXPECTED_END_NOTIFICATION_ID);
}

static void ApplyDenChest(const SaveData_PlayerData& saved) {
    IPersistencyService* store = VGServices::GetDB();
    if (!store) return;
    store->SetInt(Chest::CLAIMABLE_DEN_CHEST, saved.m_claimableDenChestData);
    store->SetBool(Chest::DEN_CHEST_PASSED_ELIGIBILITY, saved.m_denChestBecomeEligible);
    store->SetString(Chest::CLAIMABLE_DENCHEST_LEADERBOARD_ID, saved.m_claimableDenChestLeaderboardID);
    store->SetString(Chest::FIRST_PROGRESS_DEN_ID, saved.m_firstProgressDenID);
    store->SetBool(Chest::HAS_MADE_PROGRESS, saved.m_hasMadeChestProgress);
    store->SetString(Chest::EXPECTED_END_NOTIFICATION_ID, saved.m_expectedDenChestEndNotificationID);
    // Comes last, so that one call persists the six values together.
    store->PersistData();
}

static const PlayerSection s_denChestSection("the den's chest", SaveDenChest, ApplyDenChest);

} // namespace game
