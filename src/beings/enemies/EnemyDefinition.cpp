/*
 * Turns the rows of the zomblin table that have a prefab into kinds and hands them to the
 * dictionary of definitions. LoadAllEnemyDefinitions looks at each row through two sets of
 * columns, the zomblins' own and those of objects, and LoadEnemy fills one kind from both. What is
 * read here steers the zomblins later: KillTileAction, for one, takes its speed, its reach and its
 * rate of draining from the kind.
 */
#include "beings/enemies/EnemyDefinition.h"

#include "board/objects/kinds/Data_Object_Definitions.h"
#include "data/ExcelTextDataObject.h"

namespace game {

ENUM(Data_Enemy_Definitions, int, Chain_Order, Prediscovered_, iLvl, Prefab, Text, Visible_Level, Rarity,
     Saves, Can_Drag, Can_Select, Hide_Selection_Info_and_Highlight, Sort_Order, Creation_Score,
     Disc_Reward_Level, Strength, Dragon_Power, SFX_Unique_Appear, Destroyed_SFX, Destroyed_VFX,
     On_Created__Custom_Function, On_Destroyed__Custom_Function, Defeated__Loot_1, Defeated__Loot_2,
     Defeated__Loot_2_Drop_Count_Range, HP, Idle_Time_Range_Seconds, Evil_Action_Chance, Attack_Object_Range,
     Break_Obj__Weight, Break_Obj__Up_to_Level, Break_Obj__Seconds_to_Attack_For, Kill_Tile__Weight,
     Kill_Tile__Death_Level, Kill_Tile__Seconds, Steal__Weight, Steal__Up_To_Level,
     Steal__Secs_per_Item_Level, Projectile_ID__Basic_Attack, Channel_Spell_Particle_Prefab,
     On_Tap__Action_Text, On_Tap__Create, On_Tap__Use_Loot_Orb, On_Tap__Creation_Count, On_Tap__Num_Taps,
     On_Tap__Recharge_Every_N_Seconds, On_Tap__Shrink, On_Tap__Die, On_Tap__Custom_Script, On_Tap__Particles,
     On_Tap__Audio, On_Selected__Game_Tip, Loot_Spawn_Nearby, Loot_Spawn_Count_Range,
     Loot_Spawn_Cycle_Charges, Loot_Spawn_Suppress_Swoop, Loot_Spawn_Pulse_Time_Range, Loot_Spawn_Radius,
     Interaction_Range, Attack_Initiation_Range, Attack_Distance_Range, Move_Speed__Normal_,
     Move_Speed__Fast_, Categories, Key___Name, Key___Name___Plural, Key___Desc)

using ZomblinColumn = Data_Enemy_Definitions;

void EnemyDefinition::LoadAllEnemyDefinitions() {
    const auto* table = ExcelTextDataObject::Find<ZomblinColumn>();
    if (!table) return;
    // The same table seen through the columns of objects. Both views are read with the same index,
    // so their rows must stay in step.
    const auto asObjects = table->WithColumnsOf<Data_Object_Definitions>();
    for (std::size_t i = 0; i < table->Rows.size(); ++i) {
        // A row without a prefab makes no kind.
        if (!table->Rows[i].HasValue(ZomblinColumn::Prefab)) continue;
        auto kind = std::make_shared<EnemyDefinition>();
        kind->LoadEnemy(table->Rows[i], asObjects->Rows[i]);
        AddDefinitionToDictionary(std::move(kind));
    }
}

// What a zomblin has in common with other objects comes from asObject, the rest from row. Both
// must stand for the same row of the table.
void EnemyDefinition::LoadEnemy(const ExcelRowData& row, const ExcelRowData& asObject) {
    LoadAsObject(asObject);
    OnDefeated_Loot1 = LootTableRef(row[ZomblinColumn::Defeated__Loot_1].String());
    OnDefeated_Loot2 = LootTableRef(row[ZomblinColumn::Defeated__Loot_2].String());
    // A cell that gives no range leaves an empty default range, here and for the ranges below that
    // use value_or.
    OnDefeated_Loot2CountRange =
        row[ZomblinColumn::Defeated__Loot_2_Drop_Count_Range].RangeI().value_or(RangeI{});

    IdleTimeRange = row[ZomblinColumn::Idle_Time_Range_Seconds].RangeF().value_or(RangeF());
    Chance_EvilAction = row[ZomblinColumn::Evil_Action_Chance].Float();
    AttackObjectRange = row[ZomblinColumn::Attack_Object_Range].Float();
    // The weight decides whether a kind does this evil at all: without one the optional stays
    // empty, and the other cells of that evil are not looked at. Code that uses Breaks, KillsTiles
    // or Steals must know that it is set; KillTileAction reads KillsTiles without asking.
    if (row.HasValue(ZomblinColumn::Break_Obj__Weight))
        Breaks = {row[ZomblinColumn::Break_Obj__Weight].Float(),
                  row[ZomblinColumn::Break_Obj__Up_to_Level].Int32(),
                  row[ZomblinColumn::Break_Obj__Seconds_to_Attack_For].RangeF().value_or(RangeF())};
    if (row.HasValue(ZomblinColumn::Kill_Tile__Weight))
        KillsTiles = {row[ZomblinColumn::Kill_Tile__Weight].Float(),
                      row[ZomblinColumn::Kill_Tile__Death_Level].Int32(),
                      row[ZomblinColumn::Kill_Tile__Seconds].Float()};
    if (row.HasValue(ZomblinColumn::Steal__Weight))
        Steals = {row[ZomblinColumn::Steal__Weight].Float(), row[ZomblinColumn::Steal__Up_To_Level].Int32(),
                  row[ZomblinColumn::Steal__Secs_per_Item_Level].Float()};
    ChannelSpellPrefabEffectName = row[ZomblinColumn::Channel_Spell_Particle_Prefab].String();

    // The table has two speeds and SetSpeeds takes three, so the normal one is given twice.
    const float walk = row[ZomblinColumn::Move_Speed__Normal_].Float();
    SetSpeeds(walk, row[ZomblinColumn::Move_Speed__Fast_].Float(), walk);
    BasicAttackProjectile = row[ZomblinColumn::Projectile_ID__Basic_Attack].String();
    AttackInitiationRange = row[ZomblinColumn::Attack_Initiation_Range].Float();
    AttackDistanceRange = row[ZomblinColumn::Attack_Distance_Range].RangeF();
}

} // namespace game
