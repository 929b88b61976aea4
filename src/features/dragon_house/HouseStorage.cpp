/*
 * Moves things of the dragon house between its floor, the shelves and the basket. Shelves and
 * basket are counts by kind in DragonHouseManager::SaveData, while a thing on the floor is a
 * DrawnObject. A move changes both sides inside one VGSaveLoad::InOneStep and raises its event
 * afterwards, so listeners find the finished state. PutAway chooses between shelves and basket for
 * a thing on the floor, and FlushBasket brings the basket's content back onto it. The moves are
 * refused outside a dragon house area.
 */
#include "features/dragon_house/HouseStorage.h"

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Log.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/HouseDragons.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>
#include <tuple>

namespace game {

using Result = HouseStorage::Result;

// A reference into the live save data, so a change through it is a change of the save and belongs
// inside a step.
static SaveData_DragonHouse_Inventory& Shelves() {
    return DragonHouseManager::SaveData.InventoryData;
}
static SaveData_DragonHouse_Inventory& Basket() {
    return DragonHouseManager::SaveData.Basket;
}
static void Tell(SystemEventType event, std::any data = {}) {
    SystemEventManager::Instance().RaiseEvent(event, std::move(data));
}

// Matches the part anywhere in the name. What counts as a surprise or as dust hangs on these names
// alone.
static bool IsNamed(const std::string& kind, const char* part) {
    return kind.find(part) != std::string::npos;
}
static bool IsSurprise(const std::string& kind) {
    return IsNamed(kind, "Gacha");
}
static bool IsDust(const std::string& kind) {
    return IsNamed(kind, "PileOfDust");
}

// What lies in a surprise is drawn as it comes onto the floor. One that the house doesn't know now would be
// empty for good.
static bool CanBeFilled(const std::string& surprise) {
    const DragonHouseConfig* config = DragonHouseManager::Config();
    // Without a config no surprise can be filled, so none is placed.
    return config && config->GachaData.TryGet(surprise);
}

// --- Onto the floor ---

// Its place there is the floor's; whoever had it gives it away in the same step.
static Result PlaceOne(SaveData_DragonHouse_Inventory& from, const MatchObjectDefinition& kind) {
    // Every refusal that can be known beforehand comes before the thing is made, so it leaves both
    // floor and count as they were.
    if (!Game::InADragonHouseArea()) return Result::UnknownError;
    // FlushBasket calls this until it fails, and running out of a kind is how its loop normally
    // ends.
    if (from.GetItemAmount(kind) < 1) return Result::LootUndefined;
    if (IsSurprise(kind.PrefabName) && !CanBeFilled(kind.PrefabName)) return Result::LootUndefined;
    if (Board::Instance()->BoardTooFullFor(kind)) return Result::BoardTooFull;
    DrawnObject* thing = DrawnObject::CreateInFreeCell(
        kind.PrefabName, ItemSource::Untracked,
        {.particles = "ParticleRoot_ShopBuyImpact", .shakeCamera = true, .allowLootOrb = false});
    if (!thing) return Result::UnknownError;
    thing->CreatedFromInventory = true;
    // Taken off only once the thing really exists; a failed creation costs the player nothing.
    from.AddItemAmount(kind, -1);
    HouseDragons::ShowNews(*thing);
    return Result::Success;
}

Result HouseStorage::TryMoveItemFromInventoryToLevel(const MatchObjectDefinition& kind) {
    Result result = Result::UnknownError;
    VGSaveLoad::InOneStep([&] {
        result = PlaceOne(Shelves(), kind);
        // Tells the step whether anything was moved.
        return result == Result::Success;
    });
    if (result == Result::Success) Tell(SystemEventType::DragonHouseInventoryUpdated);
    return result;
}

// Dust first, then surprises: so they lie in the middle of the screen.
static std::vector<std::string> InOrder(const SaveData_DragonHouse_Inventory& basket) {
    // A separate list of names, because FlushBasket takes things out of the basket while it walks
    // through them.
    std::vector<std::string> kinds;
    for (const auto& [kind, count] : basket) kinds.push_back(kind);
    std::ranges::sort(kinds, {}, [](const std::string& kind) {
        // False sorts before true: dust gives (false, true), a surprise (true, false), anything
        // else (true, true). The name comes last and keeps the order the same each time.
        return std::tuple(!IsDust(kind), !IsSurprise(kind), kind);
    });
    return kinds;
}

Result HouseStorage::FlushBasket() {
    if (!Game::InADragonHouseArea()) return Result::UnknownError;
    bool isTooFull = false;
    // Compared with the count afterwards to learn whether anything left the basket, even if the
    // flush stopped halfway.
    const int before = GetBasketItemCount();
    VGSaveLoad::InOneStep([&] {
        for (const std::string& name : InOrder(Basket())) {
            const MatchObjectDefinition* kind = MatchObjectDefinition::Find(name);
            if (!kind) {
                engine::Log::Error("Found unknown item in the player's basket: " + name);
                // An unknown kind stays in the basket and doesn't hold up the others.
                continue;
            }
            Result result = Result::Success;
            while (result == Result::Success) result = PlaceOne(Basket(), *kind);
            // Goes on with the next kind, since room is asked for by kind and another one may
            // still fit.
            isTooFull |= result == Result::BoardTooFull;
        }
        return GetBasketItemCount() < before;
    });
    // One event for the whole flush. With 3 in the basket and room for 2, it is raised once and
    // the result is BoardTooFull.
    if (GetBasketItemCount() < before) Tell(SystemEventType::DragonHouseBasketItemRemoved);
    // A full board outranks other leftovers, such as unknown kinds, which give UnknownError.
    return isTooFull ? Result::BoardTooFull : !Basket().IsEmpty() ? Result::UnknownError : Result::Success;
}

// --- Off the floor ---

static void TakeFromFloor(DrawnObject& thing, SaveData_DragonHouse_Inventory& to) {
    // Counted first and destroyed second, because the kind is read from the thing itself.
    VGSaveLoad::InOneStep([&] {
        to.AddItemAmount(*thing.OriginalDefinition, 1);
        thing.DestroyDrawnObject(DeathReasonID::MoveToInventory);
        return true;
    });
}

Result HouseStorage::TryMoveItemFromLevelToInventory(DrawnObject& thing) {
    if (!Game::InADragonHouseArea()) return Result::UnknownError;
    // The limit covers more than the shelves; see TotalInventoryCount.
    if (TotalInventoryCount() >= TotalInventoryLimit()) return Result::InventoryFull;
    // Name and room are read now, as the thing is destroyed before they are reported.
    const std::string kind = thing.GetOriginalPrefabName();
    const std::optional<std::string> room = VGAnalyticsHelper::GetDragonHomesZone(thing.Position2D());
    TakeFromFloor(thing, Shelves());
    DragonHouseManager::SaveData.PlayerNotSeenInventoryItems.Add(kind);
    Tell(SystemEventType::DragonHouseInventoryUpdated);
    VGAnalyticsHelper::SendDragonHouseInventoryEvent("send_item_to_inventory", kind, room);
    VGAnalyticsHelper::SendDHRoomStateEvent();
    return Result::Success;
}
// Asks for no limit: PutAway sends only surprises this way, and those don't count towards it.
Result HouseStorage::TryMoveItemFromLevelToBasket(DrawnObject& thing) {
    if (!Game::InADragonHouseArea()) return Result::UnknownError;
    const std::string kind = thing.GetOriginalPrefabName();
    TakeFromFloor(thing, Basket());
    Tell(SystemEventType::DragonHouseBasketItemInserted, kind);
    VGAnalyticsHelper::SendDHRoomStateEvent();
    return Result::Success;
}

// A surprise that gave something already would be whole again.
bool HouseStorage::CanPutAway(const DrawnObject& thing) {
    const MatchObjectDefinition& kind = *thing.OriginalDefinition;
    // PlaceOne refuses a surprise that can't be filled, so one like that doesn't count here
    // either.
    const bool isClosedSurprise =
        IsSurprise(kind.PrefabName) && !thing.HasBeenTapped && CanBeFilled(kind.PrefabName);
    return Game::InADragonHouseArea() && thing.m_metaCell && thing.IsInASelectableState() &&
           (kind.HasMoodPoints() || isClosedSurprise);
}
void HouseStorage::PutAway(DrawnObject& thing) {
    // Checked again here, so a thing that may not be moved just stays, without a message.
    if (!CanPutAway(thing)) return;
    const Result result = IsSurprise(thing.GetOriginalPrefabName()) ? TryMoveItemFromLevelToBasket(thing)
                                                                    : TryMoveItemFromLevelToInventory(thing);
    if (result == Result::InventoryFull)
        PopupFactory::ShowMessage("Script/Info_NotEnoughSpace", "Dialogs/DH_Storage_Nospace_Body");
}

// --- Shelves and basket ---

Result HouseStorage::TryMoveItemFromInventoryToBasket(const MatchObjectDefinition& kind) {
    if (!Game::InADragonHouseArea()) return Result::UnknownError;
    if (Shelves().GetItemAmount(kind) < 1) return Result::LootUndefined;
    // Both counts change in one step; between the two lines the thing is in neither place.
    VGSaveLoad::InOneStep([&] {
        Shelves().AddItemAmount(kind, -1);
        AddItemToBasket(kind);
        return true;
    });
    Tell(SystemEventType::DragonHouseInventoryUpdated);
    Tell(SystemEventType::DragonHouseBasketItemInserted, &kind);
    return Result::Success;
}

// Only adds to the count. Opening the step and raising an event are left to the caller.
void HouseStorage::AddItemToBasket(const MatchObjectDefinition& kind) {
    Basket().AddItemAmount(kind, 1);
}
int HouseStorage::GetBasketItemCount() {
    return Basket().GetTotalItemCount();
}
std::vector<SaveData_BoughtItem> HouseStorage::BasketItems() {
    std::vector<SaveData_BoughtItem> items;
    // Turns counts into single items: a count of 3 gives three equal entries.
    for (const auto& [kind, count] : Basket()) items.insert(items.end(), std::size_t(count), {kind, false});
    return items;
}
int HouseStorage::TotalInventoryCount() {
    // With 10 on the shelves, and 2 pieces of furniture and 3 surprises in the basket, this is 12.
    // Things that wait in the basket can thus use up room on the shelves.
    return Shelves().GetTotalItemCount() + Basket().GetTotalItemCount({"Gacha", "PileOfDust"});
}
int HouseStorage::TotalInventoryLimit() {
    const DragonHouseConfig* config = DragonHouseManager::Config();
    // Without a config the limit is the default of InventoryConfig.
    return (config ? config->Inventory : InventoryConfig()).TotalItemLimit;
}

} // namespace game
