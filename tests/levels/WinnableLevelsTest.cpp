#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "game/Game.h"
#include "game/StartUp.h"
#include "levels/CloudDungeon.h"
#include "levels/FogGroupID.h"
#include "levels/Level.h"
#include "tests/GameTest.h"

#include <map>

namespace game {
namespace {

// Plays levels as a patient player would: merges what there is three of, and brings keys to their keyholes.
class WinnableLevelsTest : public GameTest, public ::testing::WithParamInterface<const char*> {
protected:
    using Objects = std::vector<DrawnObject*>;

    static std::map<std::string, Objects> Movable() {
        std::map<std::string, Objects> kinds;
        for (DrawnObject* object : DrawnObject::All())
            if (object->Definition && object->IsInADraggableState())
                kinds[object->Definition->PrefabName].push_back(object);
        return kinds;
    }
    static bool BringAKey(const std::map<std::string, Objects>& kinds) {
        for (const FogGroupID group : {FogGroupID::Key_A, FogGroupID::Key_B}) {
            Cell* keyhole = CloudDungeon::FindKeyholeCellForFogId(group);
            if (!keyhole || !keyhole->IsLockedKeyhole()) continue;
            const auto keys = kinds.find(keyhole->KeyObjectDefinition->PrefabName);
            if (keys == kinds.end()) continue;
            keys->second.front()->UpdateDragOrClickTargetCell(
                MetaCell(keyhole->XIndex(), keyhole->YIndex(), *keyhole->KeyObjectDefinition));
            return true;
        }
        return false;
    }
    static void MergeThree(const std::map<std::string, Objects>& kinds) {
        for (const auto& [kind, objects] : kinds) {
            const auto* recipe = MatchRecipe::MatchRecipes().Find(kind);
            if (objects.size() < 3 || !recipe) continue;
            for (int i = 0; i < 3; ++i) objects[i]->DestroyDrawnObject(DeathReasonID::SlaveMatched);
            for (const std::string& output : (*recipe)->GetPrefabsOfOutputs())
                DrawnObject::CreateInFreeCell(output, ItemSource::Untracked, {});
            return;
        }
    }
};
INSTANTIATE_TEST_SUITE_P(Levels, WinnableLevelsTest,
                         ::testing::Values("Level_Start_1", "Level_Grasslands_1", "Level_Grasslands_2",
                                           "Level_Grasslands_3"));

TEST_P(WinnableLevelsTest, ByMergingAlone) {
    Game::TutorialOn = false;
    StartUp(GetParam());
    Run(1);
    const Level& level = *Game::CurrentLevel();
    int seconds = 0;
    for (; level.State() == LevelStateID::Playing && seconds < 600; ++seconds) {
        const auto kinds = Movable();
        if (!BringAKey(kinds)) MergeThree(kinds);
        Run(1);
    }
    EXPECT_EQ(level.State(), LevelStateID::Complete);
}

} // namespace
} // namespace game
