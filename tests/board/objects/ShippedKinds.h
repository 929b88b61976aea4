#pragma once

#include "beings/dragons/MonsterDefinition.h"
#include "beings/enemies/EnemyDefinition.h"
#include "beings/enemies/EnemyScenarioDefinition.h"
#include "beings/projectiles/ProjectileDefinition.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/loot/LootTable.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"

// Makes the shipped kinds of objects known where maps are drawn by the program.
inline void LoadShippedKinds() {
    const auto maps = engine::Files::ContentFolder();
    engine::Files::SetContentFolder({});
    for (const char* folder : {"board", "hud", "popups", "widgets"})
        engine::Template::AddFolder(engine::Files::ContentFolder() / "templates" / folder);
    game::Globals::Init();
    game::Currencies::Init();
    game::Currencies::SetNewGameData();
    game::LootTable::LoadLootTables();
    game::MatchRecipe::LoadRecipes();
    game::MatchObjectDefinition::LoadAllMatchObjectDefinitions();
    game::MonsterDefinition::LoadAllMonsterDefinitions();
    game::EnemyDefinition::LoadAllEnemyDefinitions();
    game::ProjectileDefinition::LoadProjectileDefinitions();
    game::EnemyScenarioDefinition::LoadEnemyScenarioDefs();
    engine::Files::SetContentFolder(maps);
}
