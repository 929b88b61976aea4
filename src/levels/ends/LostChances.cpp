#include "levels/ends/LostChances.h"

#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "data/loot/LootTable.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/ends/LastStars.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "presentation/tips/VGDareHud.h"
#include "texts/Localization.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

static bool IsLandHidden() {
    const FogMap* fog = Board::Instance()->Fog();
    return fog && !fog->FogAreas().IsEmpty();
}

// They come out of burrows, which dragons also break unasked.
static bool NoZomblinComes() {
    const auto isGone = [](CategoryID category) { return DrawnObject::ObjectsOfCategory(category).empty(); };
    return isGone(CategoryID::ZomblinSpawner) && isGone(CategoryID::Zomblins) &&
           isGone(CategoryID::PetrifiedZomblins);
}

// Nobody makes new rocks.
static bool TooFewBreak(const Goal& goal) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(goal.PrefabName);
    const auto left = kind ? DrawnObject::ObjectsOfKind(*kind).size()
                           : DrawnObject::ObjectsOfCategory(goal.TargetCategory).size();
    return int(left) < goal.TimesToComplete - goal.TimesDoneSoFar;
}

// The wind, a chest or a tree may bring it.
static bool MayDrop(const std::string& kind) {
    const auto isIt = [&](const LootItemChancePair& loot) { return loot.m_objectDefinitionID == kind; };
    return std::ranges::any_of(LootTable::LootTables, [&](const auto& named) {
        const auto& [name, table] = named; // any kind may have one of its own name
        return name != kind && (isIt(table->m_defaultDrop) || std::ranges::any_of(table->m_lootTable, isIt));
    });
}

// Of what lies there, if all is merged in fives, which make two.
static bool CanStillBeMade(const std::string& kind, int count) {
    if (MayDrop(kind)) return true;
    return std::ranges::any_of(MatchRecipe::MatchRecipes(), [&](const auto& named) {
        const auto& [input, recipe] = named;
        if (recipe->DefaultOutput() != kind) return false;
        const MatchObjectDefinition* maker = MatchObjectDefinition::Find(input);
        const bool comesOtherwise = !maker || maker->IsEgg || maker->Event_AdjacentTileRestored;
        if (comesOtherwise || recipe->HasInputCategory()) return true;
        const int missing = (5 * count + 1) / 2 - int(DrawnObject::ObjectsOfKind(*maker).size());
        return missing <= 0 || CanStillBeMade(input, missing);
    });
}

bool IsOutOfReach(const Goal& goal) {
    if (goal.Complete || IsLandHidden()) return false;
    switch (goal.GoalType) {
    case GameActionTypeID::KillZomblins:
        return NoZomblinComes();
    case GameActionTypeID::DestroyFromNoHP:
        return TooFewBreak(goal);
    case GameActionTypeID::Create:
        return !goal.PrefabName.empty() &&
               !CanStillBeMade(goal.PrefabName, goal.TimesToComplete - goal.TimesDoneSoFar);
    case GameActionTypeID::MatchOnDeadLand:
        return !Board::Instance()->HasDeadCells();
    default:
        return false;
    }
}

// It merges, opens, gives something or is still moving.
static bool CanLeadOn(const DrawnObject& object) {
    const MatchObjectDefinition& kind = *object.Definition;
    const bool isResting = object.State() == MatchStateID::Idle || object.Dead();
    return !isResting || (kind.TapBehavior && object.HasTapsAvailable()) || kind.SpawnDefinition ||
           kind.HarvestLoot() || kind.DragonBreakable || object.Get<LootOrb>() ||
           (kind.Matchable() && DrawnObject::ObjectsOfKind(kind).size() >= 3);
}
static bool IsStuck(const Level& level) {
    return !level.Data->LevelCompletion_PrefabName.empty() && !level.Wind() && !IsLandHidden() &&
           std::ranges::none_of(DrawnObject::All(), [](const DrawnObject* object) {
               return object->Definition && !object->IsAMonster() && CanLeadOn(*object);
           });
}

bool CanEarnMoreStars(const Level& level) {
    const bool hadAll = level.Data->MaxStarsAchieved >= level.Data->MaxStars(); // on an earlier visit
    return !hadAll && !IsStuck(level) && std::ranges::any_of(*GoalManager::StarGoals(), [](const Goal* goal) {
        return !goal->Complete && !IsOutOfReach(*goal);
    });
}

static void OfferToBeginAgain() {
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           "Script/Dialog_ResetLevel_Title", "Levels/Stuck_Body", "Script/Button_Reset", true,
                           [] {
                               if (Level* level = Game::CurrentLevel())
                                   level->SetState(LevelStateID::Resetting);
                           }),
                       PopupAdditionMode::STACK);
}

engine::Routine TellOfLostChances() {
    constexpr float k_secondsBetweenLooks = 4;
    bool toldOfStar = false;
    for (;;) {
        co_await engine::Seconds{k_secondsBetweenLooks};
        const Level* level = Game::CurrentLevel();
        if (!level || level->State() != LevelStateID::Playing) co_return;
        if (Game::IsSimulationPaused() || !level->ShouldSimulateLevel()) continue;
        if (VictoryWaits()) {
            if (CanEarnMoreStars(*level)) continue;
            co_return Game::Instance()->LevelCompleted();
        }
        if (!toldOfStar && std::ranges::any_of(*GoalManager::StarGoals(),
                                               [](const Goal* goal) { return IsOutOfReach(*goal); })) {
            toldOfStar = true;
            if (VGDareHud::Exists())
                VGDareHud::Instance()->ShowGenericBubble("ui_star_empty",
                                                         Localization::Translate("Goals/OutOfReach"), "");
        }
        if (IsStuck(*level)) co_return OfferToBeginAgain();
    }
}

} // namespace game
