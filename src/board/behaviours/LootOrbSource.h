#pragma once

#include "engine/base/Enum.h"

namespace game {

// Why there is a loot orb. The numbers are saved.
ENUM(LootOrbSource, int, Unknown = 0, Player, LevelReward, DailyLoginBonus, OnTapInteraction, EventReward,
     EventOffer, SeasonBeacon, CampEventBeacon, GrindingEventBeacon, DragonHouseBeacon, DragonMissionsBeacon,
     FriendGift, VictoryChest, RoyalPass, IAP, Debug, CRM, Shop, FlyByShops, StarQuest, BunnyMayhem,
     DragonMission, DenChest, CloudIsle)

} // namespace game
