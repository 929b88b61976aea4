#include "levels/Level.h"

#include "board/grid/Board.h"
#include "engine/base/Pending.h"
#include "levels/LevelData.h"
#include "levels/MapData.h"

namespace game {

Level::Level(std::shared_ptr<const LevelData> data) : ID(data->LevelID), Data(std::move(data)) {}

bool Level::UnlockedAnyCamps() {
    PENDING("nobody has unlocked a camp");
    return false;
}

void Level::LoadBoard() {
    auto map = std::make_unique<MapData>(ID, Data->EventType);
    Board::Instance()->LoadNewBoard(*this, std::move(map));
    LoadComplete = true;
}

void Level::SetState(LevelStateID state) {
    m_state = state;
    if (state == LevelStateID::Complete || state == LevelStateID::Defeat)
        PENDING("winning and losing a level shows nothing yet");
}

bool Level::ShouldSimulateLevel() const {
    return m_state == LevelStateID::Playing || m_state == LevelStateID::NONE;
}

} // namespace game
