#pragma once

#include "save/records/SaveData_FeatureFlags.h"
#include "save/records/SaveData_MigrationFlags.h"
#include "save/records/basics/SaveData_TimeStamp.h"
#include "save/records/features/SaveData_BeaconV5.h"
#include "save/records/features/SaveData_DailyQuest.h"
#include "save/records/features/SaveData_DailyStreak.h"
#include "save/records/features/SaveData_DragonHouse.h"
#include "save/records/features/SaveData_DragonShrine.h"
#include "save/records/features/SaveData_Event.h"
#include "save/records/features/SaveData_VictoryChest.h"
#include "save/records/shop/SaveData_FlyByShops.h"
#include "save/records/shop/SaveData_PermaCostIncs.h"
#include "save/records/shop/SaveData_RenewableCurrencies.h"
#include "save/records/shop/SaveData_SeasonalOffers.h"
#include "save/records/shop/SaveData_Shop.h"
#include "save/records/shop/SaveData_ShopV2.h"
#include "save/records/shop/SaveData_W2E.h"

namespace game {

class VGSyncObject;

// The player: the wallet, and what the features keep over all levels.
struct SaveData_PlayerData {
    static constexpr const char* FileID = "_playerData";
    static constexpr int k_lastBinaryKey = 34;

    // The wallet. Caps are those without a boost.
    int m_emblems = 0, m_stone = 0, m_premium = 0, m_energy = 0, m_dust = 0;
    int m_cap_emblems = 0, m_cap_stone = 0, m_cap_premium = 0, m_cap_energy = 0, m_cap_dust = 0;
    std::optional<SaveData_TimeStamp> m_saveDataNextEnergyTimestamp;
    std::optional<SaveData_PermaCostIncs> m_permaCostIncs;
    SaveData_RenewableCurrencies RenewableCurrenciesSaveData;

    // Shops
    std::optional<SaveData_Shop> m_shopData;
    std::string LastBoutiqueId;
    SaveData_ShopV2 ShopV2SaveData;
    SaveData_FlyByShops FlyByShopsSaveData;
    SaveData_SeasonalOffers SeasonalOffersSaveData;

    // Live events
    std::vector<SaveData_Event> eventsData;
    bool m_unlockedRoyalPass = false;
    std::optional<SaveData_BeaconV5> BeaconV5SaveData;
    SaveData_FeatureFlags FeaturesUnlocked;
    SaveData_MigrationFlags MigrationFlags;

    // Coming back every day
    std::optional<SaveData_DailyQuest> m_dailyQuestData;
    std::int64_t timeOfLastDailyChest = 0; // a file time
    int totalDailyChestsReceived = 0;
    bool unlockedDailyChestsWithDP = false;
    std::vector<SaveData_VictoryChest> victoryChestsInventory; // by slot
    SaveData_DailyStreak DailyStreakSaveData;
    SaveData_DragonShrine DragonShrineSaveData;

    std::vector<int> spawnedStarGoals; // of the alarm clock, like the next two
    std::vector<std::string> purchasedAlarmIds;
    int totalSleepReduction = 0;
    bool HasReceivedFreeTimeBoost = false;
    std::optional<SaveData_W2E> W2ESaveData;
    std::optional<SaveData_DragonHouse> DragonHouseData;

    // The chest that a den earns together
    int m_claimableDenChestData = 0;
    bool m_denChestBecomeEligible = false;
    std::string m_claimableDenChestLeaderboardID, m_firstProgressDenID;
    bool m_hasMadeChestProgress = false;
    std::string m_expectedDenChestEndNotificationID;

    bool m_showingInfoBar = true, m_scrollLock = true, m_unlockedAnyCamps = false;
    int m_earnedAdditionalConcurrentHarvesters = 0;
    bool WasSavedInLevel = false; // the next start opens that level again
    std::string SavedInLevelId;
    bool m_notificationPermissionPromptShown_1 = false, m_notificationPermissionPromptShown_2 = false;

    std::int64_t m_lastSavedTime = 0; // Unix seconds, as the file says; 0 for a new player

    FIELDS_NAMED(SaveData_PlayerData, (m_emblems, "0"), (m_stone, "1"), (m_premium, "2"), (m_energy, "3"),
                 (m_cap_emblems, "4"), (m_cap_stone, "5"), (m_cap_premium, "6"), (m_cap_energy, "7"),
                 (m_saveDataNextEnergyTimestamp, "8"), (m_permaCostIncs, "9"), (m_shopData, "10"),
                 (eventsData, "11"), (m_showingInfoBar, "12"), (m_scrollLock, "13"),
                 (m_unlockedAnyCamps, "14"), (m_earnedAdditionalConcurrentHarvesters, "15"),
                 (WasSavedInLevel, "16"), (SavedInLevelId, "17"),
                 (m_notificationPermissionPromptShown_1, "18"), (m_notificationPermissionPromptShown_2, "19"),
                 (m_dailyQuestData, "20"), (timeOfLastDailyChest, "21"), (totalDailyChestsReceived, "22"),
                 (spawnedStarGoals, "23"), (purchasedAlarmIds, "24"), (totalSleepReduction, "25"),
                 (victoryChestsInventory, "26"), (HasReceivedFreeTimeBoost, "34"),
                 (m_unlockedRoyalPass, "57"), (unlockedDailyChestsWithDP, "58"), (LastBoutiqueId, "59"),
                 (DailyStreakSaveData, "60"), (BeaconV5SaveData, "61"), (FeaturesUnlocked, "62"),
                 (MigrationFlags, "63"), (ShopV2SaveData, "64"), (W2ESaveData, "65"), (m_dust, "66"),
                 (m_cap_dust, "67"), (DragonHouseData, "68"), (FlyByShopsSaveData, "69"),
                 (RenewableCurrenciesSaveData, "70"), (SeasonalOffersSaveData, "72"),
                 (m_claimableDenChestData, "73"), (m_denChestBecomeEligible, "74"),
                 (m_claimableDenChestLeaderboardID, "75"), (m_firstProgressDenID, "76"),
                 (m_hasMadeChestProgress, "77"), (m_expectedDenChestEndNotificationID, "78"),
                 (DragonShrineSaveData, "79"))

    void AfterImport(const VGSyncObject& document);

    // As everything is now. What no feature has taken over since the last record was applied is kept from it.
    static SaveData_PlayerData GetSaveDataObject();
    // Before the settings are applied.
    void InitGameWithLoadedPlayerData() const;
};

} // namespace game
