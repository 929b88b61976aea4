#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "engine/base/Math.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

class DrawnObject;
class MatchObjectDefinition;

// What the analytics hear of the dragon house.
namespace VGAnalyticsHelper {

std::optional<std::string> GetDragonHomesZone(engine::Vec2 place); // "room2"; none off the board
std::string GetDragonHomesLevelZone(engine::Vec2 place);           // "House_room2"

// --- What is done there ---

void SendMoodPointsChange(const std::string& source, const std::string& itemId,
                          const std::string& previousRoom, const std::string& currentRoom);
void SendMoodPointsGain(const std::string& source, const std::string& itemsMerged);
void SendDragonHouseGachaEvent(const std::vector<std::string>& boxes); // that were bought
// Steps are "send_item_to_inventory", "send_item_to_home", "open", "close" and "leave".
void SendDragonHouseInventoryEvent(const std::string& step, const std::optional<std::string>& itemId = {},
                                   const std::optional<std::string>& room = {});
void SendDHRoomStateEvent(); // what stands where, and the mood of each room
void SendItemRotateEvent(const DrawnObject& thing);
// The step is "open" or "collect".
void SendDragonHouseCCEvent(const std::string& step, int tier, const std::string& itemId);
void OnLeavingDragonHouse(); // or the camp

// Steps are "visible", "click", "pre_enter", "data_problem", "confirm_ok", "success" and "confirm_cancel".
void SendDragonHouseFunnelEvent(const std::string& step);

// --- Deals ---

ENUM(DragonHouseShopEventType, int, Visible = 0, Purchase, FreeReward, CompletePaidItems, CompleteAllItems,
     RevealFreeItem, RevealPaidItem)
struct DragonHouseShopItem {
    std::optional<std::string> ItemId;
    int Price = 0, Remaining = 0;
    std::optional<std::string> Currency;
    FIELDS(DragonHouseShopItem, ItemId, Price, Remaining, Currency)
};
void SendDragonHouseDailyDealsEvent(DragonHouseShopEventType type,
                                    const std::optional<DragonHouseShopItem>& bought = {});

// --- Dust bunnies in the camp ---

ENUM(MayhemFunnelStep, int, start = 0, release_bunny, collect_bunny, finish, crate, expired)
void SendMayhemFunnelEvent(MayhemFunnelStep step, const std::string& itemId = {});
void SendMayhemCrateEvent(const std::string& step, const std::string& crate,
                          const std::vector<std::string>& loot = {}); // "get", "tap"

// Each step of the tutorial begins once in a run, and then succeeds or fails once.
ENUM(MayhemFtueStep, int, dh_dialogue = 0, camp_dialogue)
ENUM(MayhemFtueType, int, undefined = 0, start, success, fail)
void TryRegisterMayhemFtueEvent(MayhemFtueStep step, MayhemFtueType type);

} // namespace VGAnalyticsHelper
} // namespace game
