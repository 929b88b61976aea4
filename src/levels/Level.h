#pragma once

#include "data/Range.h"
#include "engine/base/Enum.h"

#include <memory>
#include <string>

namespace game {

struct LevelData;

ENUM(LevelStateID, int, NONE = 0, Playing, Complete, Defeat, Resetting)

// The level, or the camp, that is being played.
class Level {
public:
    explicit Level(std::shared_ptr<const LevelData> data);
    static bool UnlockedAnyCamps();

    // Tuning values from the globals table.
    static inline RangeF s_speedBonusPointsMutliplierRange;
    static inline float s_winDeadTileRestorePointsMult = 0;

    std::string ID;
    std::shared_ptr<const LevelData> Data;
    bool LoadComplete = false;
    int Points = 0;

    // Reads its map and builds the board of the scene. Throws a FormatError when the map can't be used.
    void LoadBoard();

    LevelStateID State() const { return m_state; }
    void SetState(LevelStateID state);
    bool ShouldSimulateLevel() const;
    void UpdatePointsCount(int delta) { Points += delta; }

private:
    LevelStateID m_state = LevelStateID::Playing;
};

} // namespace game
