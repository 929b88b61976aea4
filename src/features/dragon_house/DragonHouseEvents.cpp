#include "features/dragon_house/DragonHouseEvents.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "game/Game.h"
#include "levels/Level.h"

namespace game::VGAnalyticsHelper {

std::optional<std::string> GetDragonHomesZone(engine::Vec2 place) {
    const Board* board = Board::Instance();
    const Cell* cell = board ? board->GetCell(place) : nullptr;
    if (!cell) return std::nullopt;
    return "room" + std::to_string(board->GetZoneIdFromCellCoordinates(cell->XIndex(), cell->YIndex()));
}

std::string GetDragonHomesLevelZone(engine::Vec2 place) {
    const std::string& level = Game::CurrentLevel()->ID;
    const std::optional<std::string> room = GetDragonHomesZone(place);
    return room ? level + "_" + *room : level;
}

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

} // namespace game::VGAnalyticsHelper
