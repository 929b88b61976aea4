#pragma once

#include "engine/base/Enum.h"

namespace game {

// What the system-event bus tells, and with what data. Some are never raised: look before you listen.
ENUM(SystemEventType, int,
     CurrencyChanged = 0, // CurrencyID
     AxoUpdated,
     LevelLoaded, // std::string, the level's id
     ShopV2BasketUpdated, TimedShopSlotsUpdated, TimedShopItemPurchased, TotalStarsChanged, ItemDiscovered,
     BoutiqueInitialized, BoutiqueActiveIdChanged,
     HardCoinPurchaseMade, // PremiumCurrencyPackDefinition
     TimedShopUiExpired, BoutiqueUiExpired, DailyPassStatusChanged,
     GemsPurchased,     // PremiumCurrencyPackDefinition
     PurchaseCompleted, // PremiumCurrencyPackDefinition
     DragonPowerIncreased,
     ShopV2ItemInfoPressed,   // the item-info view's parameters
     ShopV2ItemCannotAfford,  // MatchObjectDefinition*
     ShopV2BadgeCountChanged, // the shop tab
     OnConstructionCompleted, ShopV2PremiumItemsUpdated, OnW2EStateChanged,
     OnW2EFeatureStateChanged, // the watch-to-earn feature
     DragonHouseDailyDealsExpired, DragonHouseDailyDealsUpdated,
     DragonHouseDailyDealsItemPurchased, // MatchObjectDefinition*
     MoodPointsChanged, DragonHousePremiumItemsUpdated,
     DragonHouseItemInfoPressed,   // the item-info view's parameters
     DragonHouseItemCannotAfford,  // MatchObjectDefinition*
     DragonHouseBadgeCountChanged, // the dragon-house tab
     DragonHouseInventoryUpdated,
     DragonHouseBasketItemPurchased, // MatchObjectDefinition*
     DragonHouseBasketItemRemoved,
     DragonHouseGachaBought,   // MatchObjectDefinition*
     OnFlyByShopItemPurchased, // int, the item's index
     OnTimeOffsetChanged, OnFlyByShopAllItemsPurchased,
     AllVisibleDustBunniesDiscovered, // the object released last
     DragonHouseBasketItemInserted,   // MatchObjectDefinition*, or std::string when moved from the level
     AllDustBunniesCollected, NewBatchOfDustBunniesAssigned, DragonMissionsMasteryBadgeEarned,
     TomeTipFinishedShowing, // the TomeTip
     DragonMissionHubIslandRefresh, AllPopupsClosed,
     DenChestOnOpenPremiumChest,     // the chest object and its gem cost
     DenChestOnClaimChest,           // int
     DenChestOnReceiveNewChestEvent, // bool
     DenChestOnChestProgress,        // the dragon's board object
     DenChestOnBecomeEligible,
     OnDragonCreated, // OnDragonCreatedData
     OnPersistentNotificationParsed,
     OnDenChestLeaderboardListed, // the leaderboard response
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
