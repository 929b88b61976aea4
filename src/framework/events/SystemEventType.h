#pragma once

#include "engine/base/Enum.h"

namespace game {

// What the system-event bus tells, and with what data. Nobody raises TimedShopUiExpired,
// DragonHouseDailyDealsExpired, OnTimeOffsetChanged and AllDustBunniesCollected.
ENUM(SystemEventType, int,
     CurrencyChanged = 0, // CurrencyID
     AxoUpdated,
     LevelLoaded,         // std::string, the level's id
     ShopV2BasketUpdated, // const MatchObjectDefinition*
     TimedShopSlotsUpdated, TimedShopItemPurchased, TotalStarsChanged, ItemDiscovered, BoutiqueInitialized,
     BoutiqueActiveIdChanged,
     HardCoinPurchaseMade, // PremiumCurrencyPackDefinition
     TimedShopUiExpired, BoutiqueUiExpired, DailyPassStatusChanged,
     GemsPurchased,     // PremiumCurrencyPackDefinition
     PurchaseCompleted, // PremiumCurrencyPackDefinition
     DragonPowerIncreased,
     ShopV2ItemInfoPressed,   // const MatchObjectDefinition*
     ShopV2ItemCannotAfford,  // const MatchObjectDefinition*
     ShopV2BadgeCountChanged, // the shop tab
     OnConstructionCompleted, ShopV2PremiumItemsUpdated, OnW2EStateChanged,
     OnW2EFeatureStateChanged, // the watch-to-earn feature
     DragonHouseDailyDealsExpired, DragonHouseDailyDealsUpdated,
     DragonHouseDailyDealsItemPurchased, // const MatchObjectDefinition*
     MoodPointsChanged, DragonHousePremiumItemsUpdated,
     DragonHouseItemInfoPressed,   // const MatchObjectDefinition*
     DragonHouseItemCannotAfford,  // const MatchObjectDefinition*
     DragonHouseBadgeCountChanged, // the dragon-house tab
     DragonHouseInventoryUpdated,
     DragonHouseBasketItemPurchased, // const MatchObjectDefinition*
     DragonHouseBasketItemRemoved,
     DragonHouseGachaBought,   // const MatchObjectDefinition*
     OnFlyByShopItemPurchased, // int, the item's index
     OnTimeOffsetChanged, OnFlyByShopAllItemsPurchased,
     AllVisibleDustBunniesDiscovered, // Ref<DrawnObject>, that came out last
     DragonHouseBasketItemInserted, // const MatchObjectDefinition*, or std::string when moved from the level
     AllDustBunniesCollected, NewBatchOfDustBunniesAssigned, DragonMissionsMasteryBadgeEarned,
     TomeTipFinishedShowing, // the TomeTip
     DragonMissionHubIslandRefresh, AllPopupsClosed,
     DenChestOnOpenPremiumChest,     // std::pair of the chest, a Ref<DrawnObject>, and its gem cost
     DenChestOnClaimChest,           // int, its level
     DenChestOnReceiveNewChestEvent, // bool, whether there is one
     DenChestOnChestProgress,        // Ref<DrawnObject>, the dragon
     DenChestOnBecomeEligible,
     OnDragonCreated, // OnDragonCreatedData
     OnPersistentNotificationParsed,
     OnDenChestLeaderboardListed, // Leaderboard
     EventPointsScored,           // EventScoreResult
     ClaimableDenChestChanged,    // int, the chest level
     CloudIsleLocksGenerated,
     StarQuestActivated, // int, the goal's index; none from a new level
     StarQuestProgress,  // StarQuestProgress
     StarQuestComplete,  // StarQuestComplete
     LevelWin, SceneExit,
     DragonSold, // OnDragonCreatedData
     DragonMissionStateUpdated, LevelComplete)

} // namespace game
