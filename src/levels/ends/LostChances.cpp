#include "levels/ends/LostChances.h"

#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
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

// Zomblins come out of burrows, which dragons also break unasked.
bool IsOutOfReach(const Goal& goal) {
    const auto isGone = [](CategoryID category) { return DrawnObject::ObjectsOfCategory(category).empty(); };
    return goal.GoalType == GameActionTypeID::KillZomblins && !goal.Complete && !IsLandHidden() &&
           isGone(CategoryID::ZomblinSpawner) && isGone(CategoryID::Zomblins) &&
           isGone(CategoryID::PetrifiedZomblins);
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
        if (!toldOfStar && std::ranges::any_of(*GoalManager::StarGoals(),
                                               [](const Goal* goal) { return IsOutOfReach(*goal); })) {
            toldOfStar = true;
            if (VGDareHud* guide = VGDareHud::Instance())
                guide->ShowGenericBubble("ui_star_empty", Localization::Translate("Goals/OutOfReach"), "");
        }
        if (IsStuck(*level)) co_return OfferToBeginAgain();
    }
}

} // namespace game
