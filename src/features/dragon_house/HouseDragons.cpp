/*
 * Keeps a dragon walking in each unfogged room, as long as the player has free ones. Update looks
 * for rooms without a living dragon and has LetDragonInto spawn one, which gets WhereToWalk as the
 * source of its goals. ShowNews leaves a thing in a room's slot, and the next goal asked for in
 * that room leads there. Both maps are keyed by zone id and shared by all these functions.
 */
#include "features/dragon_house/HouseDragons.h"

#include "beings/dragons/OwnedMonsterManager.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "levels/data/MapData.h"
#include "save/records/board/SaveData_DrawnObject.h"

#include <map>

namespace game {

using engine::Vec2;

// The object turns null when the dragon is destroyed, and that marks the room as vacant. The guid
// then counts no longer.
struct HouseDragon {
    std::uint64_t guid;
    engine::Ref<engine::Object> object;
};
static std::map<int, HouseDragon> s_houseDragons; // by room
static std::map<int, engine::Ref<DrawnObject>> s_houseNews;

static Vec2 WhereToWalk(int room) {
    // Taking the thing out of its slot makes it a goal just once. If it was destroyed in the
    // meantime, the Ref is null and a random point is used.
    if (const engine::Ref<DrawnObject> thing = std::exchange(s_houseNews[room], nullptr))
        return thing->Position2D() - Vec2{0, 0.2f}; // in front of it
    const Board* board = Board::Instance();
    const auto corner = board ? board->TryGetRandomPointInZone(room) : std::nullopt;
    // Half a cell is added to get from the cell's corner to its middle.
    return corner ? *corner + Board::MapGridToWorld({0.5f, 0.5f}) : Vec2{};
}

// These guids go with the request for a new dragon, so that one already walking isn't put into a
// second room.
static std::vector<std::uint64_t> DragonsAtHome() {
    std::vector<std::uint64_t> guids;
    for (const auto& [room, dragon] : s_houseDragons)
        if (dragon.object) guids.push_back(dragon.guid);
    return guids;
}

// With no free dragon the room stays vacant, and Update tries again at its next look.
static void LetDragonInto(int room) {
    const auto free = OwnedMonsterManager::GetRandomMonstersOfTypeFromHomeArea(MonsterTypeID::RANDOM, false,
                                                                               1, DragonsAtHome());
    if (free.empty()) return;
    s_houseDragons[room] = {free.front().m_guid,
                            OwnedMonsterManager::SpawnHeadlessDragon(
                                free.front().m_prefabName, WhereToWalk(room), nullptr, WhereToWalk, room)};
}

void HouseDragons::Update() {
    // Called each frame, but rooms are checked at most once a second. Board::Instance() must exist
    // by then.
    static double s_nextLook = 0;
    if (engine::Time::Now() < s_nextLook) return;
    s_nextLook = engine::Time::Now() + 1;
    const Board& board = *Board::Instance();
    for (const int room : board.Map().GetZoneIds())
        if (board.IsZoneUnfogged(room) && !s_houseDragons[room].object) LetDragonInto(room);
}

void HouseDragons::ShowNews(const DrawnObject& thing) {
    // A thing without a cell is in no room and is ignored. A newer thing replaces one still
    // waiting in the same room.
    const MetaCell& place = thing.m_metaCell;
    if (place)
        s_houseNews[Board::Instance()->GetZoneIdFromCellCoordinates(
            place.CellIndex_Left(), place.CellIndex_Bottom())] = const_cast<DrawnObject*>(&thing);
}

} // namespace game
