/*
 * Reports to the analytics what the player does in the dragon house and in the camp. Most
 * functions read the state of the house, the shelves or the bunnies at the moment of the call,
 * turn it into text fields and hand these to SendEvent, so it matters whether a caller changes
 * that state before or after. OnLeavingDragonHouse bundles the reports of a visit and needs the
 * area that is being left to be still the current one. TryRegisterMayhemFtueEvent alone remembers
 * what it has sent, and s_houseFields describes values of the house for the common event fields.
 */
#include "features/dragon_house/DragonHouseEvents.h"

#include "analytics/MissingFields.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "data/currencies/Currencies.h"
#include "engine/json/JsonMapping.h"
#include "features/dragon_house/BunnyMayhem.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseDailyDeals.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/HouseStorage.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/LevelEvents.h"

#include <array>

namespace game::VGAnalyticsHelper {

using engine::EnumName;
using engine::JsonText;
using std::to_string;

std::optional<std::string> GetDragonHomesZone(engine::Vec2 place) {
    const Board* board = Board::Instance();
    const Cell* cell = board ? board->GetCell(place) : nullptr;
    // Without a board or a cell there is no room, and SendItemRotateEvent then leaves its field
    // out rather than name a wrong one.
    if (!cell) return std::nullopt;
    return "room" + to_string(board->GetZoneIdFromCellCoordinates(cell->XIndex(), cell->YIndex()));
}

std::string GetDragonHomesLevelZone(engine::Vec2 place) {
    const std::string& level = Game::CurrentLevel()->ID;
    const std::optional<std::string> room = GetDragonHomesZone(place);
    // Off the board just the level's name remains, without an underscore at its end.
    return room ? level + "_" + *room : level;
}

// --- What is done there ---

void SendMoodPointsChange(const std::string& source, const std::string& itemId,
                          const std::string& previousRoom, const std::string& currentRoom) {
    SendEvent("dh_room_mood_point_change", {{"source", source},
                                            {"item_id", itemId},
                                            {"previous_room", previousRoom},
                                            {"current_room", currentRoom}});
}
void SendMoodPointsGain(const std::string& source, const std::string& itemsMerged) {
    SendEvent("dh_mood_point_gain", {{"source", source}, {"items_merged", itemsMerged}});
}
void SendDragonHouseGachaEvent(const std::vector<std::string>& boxes) {
    // Shares its event name with SendMoodPointsGain. The source tells the two apart, and the boxes
    // go into a field of their own instead of items_merged.
    SendEvent("dh_mood_point_gain",
              {{"source", "purchase_gacha"}, {"item_list", JsonText(engine::ToJson(boxes))}});
}

void SendDragonHouseInventoryEvent(const std::string& step, const std::optional<std::string>& itemId,
                                   const std::optional<std::string>& room) {
    // The count and the list show the shelves as they are now, so a thing that has just been moved
    // is counted only if the move came before this call.
    EventFields fields{
        {"type", step},
        {"total_number_of_items_stored", to_string(HouseStorage::TotalInventoryCount())},
        {"inventory_item_list", JsonText(engine::ToJson(DragonHouseManager::SaveData.InventoryData))}};
    if (itemId) fields.Set("item_id", *itemId);
    if (room) fields.Set("room_id", *room);
    // The last argument names the two fields that may not have been set above.
    SendEvent("dh_inventory", fields, {"item_id", "room_id"});
}

// One standing thing as it goes into state_list, where the things are grouped by zone.
struct RoomObjectData {
    float x, y;
    std::string item_id;
    FIELDS(RoomObjectData, x, y, item_id)
};
void SendDHRoomStateEvent() {
    const Board* board = Board::Instance();
    if (!board) return;
    engine::OrderedMap<int, std::vector<RoomObjectData>> rooms;
    engine::OrderedMap<int, int> moods;
    for (const DrawnObject* thing : DrawnObject::All()) {
        const MetaCell& place = thing->m_metaCell;
        // A thing without a cell stands in no room, and one that is dying is about to leave it.
        if (!place || thing->IsDying()) continue;
        // The left bottom cell decides the room, also for a thing that reaches into two.
        // CountMoodIfChanged goes by the same cell, so a thing is listed in the room that gets its
        // mood.
        const int zone =
            board->GetZoneIdFromCellCoordinates(place.CellIndex_Left(), place.CellIndex_Bottom());
        rooms[zone].push_back({thing->X(), thing->Y(), thing->GetOriginalPrefabName()});
        // Set again for each further thing of the zone, with the same value. A room where nothing
        // stands appears in neither map.
        moods.Set(zone, DragonHouseManager::GetRoomMoodPoints(zone));
    }
    SendEvent("dh_room_state", {{"state_list", JsonText(engine::ToJson(rooms))},
                                {"room_mood_point", JsonText(engine::ToJson(moods))}});
}

void SendItemRotateEvent(const DrawnObject& thing) {
    EventFields fields{{"item_id", thing.GetOriginalPrefabName()}};
    if (const auto room = GetDragonHomesZone(thing.Position2D())) fields.Set("room_id", *room);
    SendEvent("dh_item_rotate", fields, {"room_id"});
}
void SendDragonHouseCCEvent(const std::string& step, int tier, const std::string& itemId) {
    SendEvent("dh_camp_reward_funnel",
              {{"step", step}, {"home_power_reward_tier", to_string(tier)}, {"item_id", itemId}});
}
void SendDragonHouseFunnelEvent(const std::string& step) {
    SendEvent("dh_funnel", {{"type", step},
                            {"stamps_collected", to_string(DragonHouseManager::SaveData.MayhemStampCount)},
                            {"bunny_mayhem_active", BunnyMayhem::IsMayhemActive() ? "True" : "False"}});
}

void OnLeavingDragonHouse() {
    // The area chooses the branch, and the room state needs the board, so this has to run before
    // either is replaced.
    if (Game::InADragonHouseArea()) {
        SendDragonHouseItemList();
        SendDHRoomStateEvent();
        SendDragonHouseInventoryEvent("leave");
        // Going on to load a level counts as success for the dialogue, and leaving in another way
        // as failure. If the step was never started or has already ended,
        // TryRegisterMayhemFtueEvent drops the call.
        if (BunnyMayhem::IsMayhemActive())
            TryRegisterMayhemFtueEvent(MayhemFtueStep::dh_dialogue,
                                       Game::GameState() == GameStateID::LoadingLevel
                                           ? MayhemFtueType::success
                                           : MayhemFtueType::fail);
    } else if (Game::InHomeCampArea() && BunnyMayhem::IsMayhemActive()) {
        // Leaving the camp during the mayhem fails its dialogue only if that is still open: a
        // success told earlier stands.
        TryRegisterMayhemFtueEvent(MayhemFtueStep::camp_dialogue, MayhemFtueType::fail);
    }
}

// --- Deals ---

void SendDragonHouseDailyDealsEvent(DragonHouseShopEventType type,
                                    const std::optional<DragonHouseShopItem>& bought) {
    // The deals are listed with each event, whether or not something was bought.
    EventFields fields{{"type", EnumName(type)},
                       {"shop_items_info",
                        JsonText(engine::ToJson(DragonHouseDailyDeals::GetDailyDealsItemsForAnalytics()))}};
    // The three fields come together or not at all: a missing id or currency is sent as empty
    // text.
    if (bought) {
        fields.Set("item_bought", bought->ItemId.value_or(""));
        fields.Set("item_price", to_string(bought->Price));
        fields.Set("currency", bought->Currency.value_or(""));
    }
    SendEvent("dh_dailydeals", fields);
}

// --- Dust bunnies in the camp ---

void SendMayhemFunnelEvent(MayhemFunnelStep step, const std::string& itemId) {
    EventFields fields{{"time_lapsed", to_string(BunnyMayhem::GetMayhemSecondsElapsed())},
                       {"time_left", to_string(BunnyMayhem::GetMayhemSecondsRemaining())},
                       {"bunnies_left", to_string(BunnyMayhem::GetMayhemBunniesRemaining())},
                       {"bunnies_collected", to_string(BunnyMayhem::GetMayhemBunniesCollected())},
                       {"stamps_collected", to_string(DragonHouseManager::SaveData.MayhemStampCount)}};
    // At the start the number to be spawned replaces the count of those remaining, so the event
    // doesn't depend on how many are out already. This reads the config, so there must be one.
    if (step == MayhemFunnelStep::start)
        fields.Set("bunnies_left", to_string(DragonHouseManager::Config()->MayhemConfig.BunnySpawnAmount));
    const bool isRelease = step == MayhemFunnelStep::release_bunny;
    if (isRelease || step == MayhemFunnelStep::collect_bunny) {
        // A copy, so that the item and the amount don't end up in the funnel event below.
        EventFields bunny = fields;
        bunny.Set("step", isRelease ? "release" : "collect");
        bunny.Set("item_id", itemId);
        bunny.Set("amount", isRelease ? "-1" : "0");
        SendEvent("bunny_mayhem_bunny", bunny);
    }
    // A release is told only as an event of the bunny. A collected one goes on and is told in the
    // funnel too.
    if (isRelease) return;
    fields.Set("step", EnumName(step));
    SendEvent("bunny_mayhem_funnel", fields);
}

void SendMayhemCrateEvent(const std::string& step, const std::string& crate,
                          const std::vector<std::string>& loot) {
    EventFields fields{{"step", step}, {"item_id", crate}};
    std::string names;
    // The comma goes before each name but the first: "a" and "b" become "a,b". With no loot the
    // field is left out.
    for (const std::string& kind : loot) names += (names.empty() ? "" : ",") + kind;
    if (!names.empty()) fields.Set("loot_item_ids", names);
    SendEvent("bunny_mayhem_crate", fields);
}

void TryRegisterMayhemFtueEvent(MayhemFtueStep step, MayhemFtueType type) {
    // Lasts as long as the program and starts as undefined for both steps. It is indexed by the
    // step, so a third step needs a third place here.
    static std::array<MayhemFtueType, 2> s_reached{};
    MayhemFtueType& reached = s_reached[std::size_t(step)];
    // A start is taken only from undefined, and an end only from start. After start and fail, a
    // later success or a second start is dropped.
    const bool follows = type == MayhemFtueType::start ? reached == MayhemFtueType::undefined
                                                       : reached == MayhemFtueType::start;
    // Without the check for undefined, a started step would let it through and be set back, and
    // could then begin again.
    if (type == MayhemFtueType::undefined || !follows) return;
    reached = type;
    SendEvent("bunny_mayhem_ftue", {{"step", EnumName(step)}, {"type", EnumName(type)}});
}

// --- What all events tell ---

template <int (*count)()> static std::optional<std::string> IfThereIsAHouse() {
    // With no house there is no value, which keeps a missing house apart from one with 0 points.
    return DragonHouseManager::IsLoaded() ? std::optional(to_string(count())) : std::nullopt;
}
// The template takes a plain function without arguments that returns a number, so the field with a
// text answer is written out by itself. Asking for the mood can set off a new count in
// DragonHouseManager.
static const CommonEventField s_houseFields[]{
    {"mood_points", IfThereIsAHouse<DragonHouseManager::ActiveMoodPoints>},
    {"max_mood_points", IfThereIsAHouse<DragonHouseManager::MaximumMoodPoints>},
    {"dragon_dust", IfThereIsAHouse<[] { return Currencies::GetCurrencyAmount(CurrencyID::Dust); }>},
    {"inventory_storage", IfThereIsAHouse<HouseStorage::TotalInventoryCount>},
    {"require_overlap_dh",
     []() -> std::optional<std::string> {
         if (!DragonHouseManager::IsLoaded()) return {};
         return DragonHouseManager::MergeRequiresOverlap() ? "True" : "False";
     },
     "settings"}};

} // namespace game::VGAnalyticsHelper
