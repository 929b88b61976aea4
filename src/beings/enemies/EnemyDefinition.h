#pragma once

#include "beings/BeingDefinition.h"

namespace game {

// A kind of zomblin, a row of its own table.
class EnemyDefinition : public BeingDefinition {
public:
    EnemyDefinition() { Type = MatchObjectDefinitionTypeID::Enemy; }

    static void LoadAllEnemyDefinitions();

    RangeF IdleTimeRange;
    float Chance_EvilAction = 0;
    float AttackObjectRange = 0; // so near a tile it must come to drain it

    // What evil it does, each with its weight among the others. One that it doesn't do has no value.
    struct Break {
        float Weight = 0;
        int UpToLevel = 0; // of what it breaks
        RangeF SecondsToAttackFor;
    };
    struct KillTile {
        float Weight = 0;
        int UpToLevel = 0; // how dead the tile can become
        float Seconds = 0;
    };
    struct Steal {
        float Weight = 0;
        int UpToLevel = 0;
        float SecondsPerLevel = 0;
    };
    std::optional<Break> Breaks;
    std::optional<KillTile> KillsTiles;
    std::optional<Steal> Steals;
    std::string ChannelSpellPrefabEffectName; // while it drains a tile

private:
    void LoadEnemy(const ExcelRowData& row, const ExcelRowData& asObject);
};

} // namespace game
