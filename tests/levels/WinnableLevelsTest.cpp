#include "assembly/StartUp.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/LevelUtils.h"
#include "levels/fog/FogGroupID.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "levels/map/CloudDungeon.h"
#include "tests/GameTest.h"
#include "ui/popups/PopupManager.h"

#include <map>

namespace game {
namespace {

// Plays levels as a patient player would: brings keys to their keyholes, opens chests, picks up coins, and
// drops things beside their like until three merge.
class WinnableLevelsTest : public GameTest, public ::testing::WithParamInterface<const char*> {
protected:
    using Objects = std::vector<DrawnObject*>;

    static bool BringAKey() {
        for (const FogGroupID group :
             {FogGroupID::Key_A, FogGroupID::Key_B, FogGroupID::Key_C, FogGroupID::Key_D}) {
            const Cell* keyhole = CloudDungeon::FindKeyholeCellForFogId(group);
            if (!keyhole || !keyhole->IsLockedKeyhole() || keyhole->Dead()) continue;
            for (DrawnObject* key : DrawnObject::ObjectsOfKind(*keyhole->KeyObjectDefinition)) {
                if (!key->IsInADraggableState() || key->State() != MatchStateID::Idle) continue;
                key->UpdateDragOrClickTargetCell(
                    MetaCell(keyhole->XIndex(), keyhole->YIndex(), *key->Definition));
                return true;
            }
        }
        return false;
    }
    static bool TapSomething() {
        const bool hasRoom = Board::Instance()->EmptyLivingCells().size() > 3; // for what comes out
        for (DrawnObject* object : DrawnObject::All()) {
            if (!object->Definition || !object->AvailableForGeneralUse()) continue;
            const MatchObjectDefinition& kind = *object->Definition;
            const bool isFreeChest = kind.HasCategory(CategoryID::TreasureChests) && kind.OnTapGemCost() == 0;
            if (!kind.HasCategory(CategoryID::Coins) &&
                !(hasRoom && (isFreeChest || kind.HasCategory(CategoryID::LootOrbs))))
                continue;
            object->Tapped();
            return true;
        }
        return false;
    }

    static Objects AlikeAround(const Cell& cell, const DrawnObject& object) {
        Objects alike;
        for (const auto& [x, y] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}})
            if (const Cell* next = Board::Instance()->GetCell(cell.XIndex() + x, cell.YIndex() + y))
                if (DrawnObject* other = next->Occupant();
                    other && other != &object && other->Definition == object.Definition)
                    alike.push_back(other);
        return alike;
    }
    // To where it touches two of its like, or at least one. What stands there gives way.
    static bool DropBesideItsLike(DrawnObject& object) {
        const Cell* best = nullptr;
        // Beside a single one it already stands well.
        float bestWorth = AlikeAround(*object.m_metaCell.Anchor(), object).size() == 1 ? 1.f : 0.f;
        for (const Cell* cell : Board::Instance()->LivingCells()) {
            const DrawnObject* there = cell->Occupant();
            if (there == &object || cell->IsLockedKeyhole() ||
                (there && (!there->IsInADraggableState() || there->Definition->WidthInTiles > 1 ||
                           there->Definition == object.Definition)))
                continue;
            Objects group = AlikeAround(*cell, object);
            for (std::size_t i = 0; i < group.size() && group.size() < 5; ++i)
                for (DrawnObject* more : AlikeAround(*group[i]->m_metaCell.Anchor(), object))
                    if (std::ranges::find(group, more) == group.end()) group.push_back(more);
            const auto size = float(group.size());
            const float worth = (size <= 2 ? size : 1 / size) - (there ? 0.5f : 0.f);
            if (worth > bestWorth) {
                best = cell;
                bestWorth = worth;
            }
        }
        if (!best) return false;
        object.UpdateDragOrClickTargetCell(MetaCell(best->XIndex(), best->YIndex(), *object.Definition));
        return true;
    }
    static bool MergeSomething() {
        std::map<std::string, Objects> kinds;
        for (DrawnObject* object : DrawnObject::All()) {
            const MatchObjectDefinition* kind = object->Definition;
            if (kind && kind->Matchable() && kind->Draggable && object->m_metaCell &&
                object->AvailableForGeneralUse())
                kinds[kind->PrefabName].push_back(object);
        }
        for (auto& [kind, objects] : kinds) {
            if (objects.size() < 3) continue;
            // One that already has a neighbour stays, if another can come.
            std::ranges::stable_partition(objects, [](const DrawnObject* object) {
                return AlikeAround(*object->m_metaCell.Anchor(), *object).empty();
            });
            for (DrawnObject* object : objects)
                if (DropBesideItsLike(*object)) return true;
        }
        return false;
    }
};
INSTANTIATE_TEST_SUITE_P(Levels, WinnableLevelsTest,
                         ::testing::Values("Level_Start_1", "Level_Start_2", "Level_Start_3", "Level_Start_4",
                                           "Level_Grasslands_1", "Level_Grasslands_2", "Level_Grasslands_3",
                                           "Level_Grasslands_4", "Level_Grasslands_5", "Level_Grasslands_6",
                                           "Level_Grasslands_7", "Level_Grasslands_8", "Level_Grasslands_9",
                                           "Level_Grasslands_10", "Level_Outskirts_1", "Level_Outskirts_2",
                                           "Level_Outskirts_3", "Level_Outskirts_4", "Level_Outskirts_5",
                                           "Level_Outskirts_6", "Level_Grove_1", "Level_Grove_2",
                                           "Level_Grove_3", "Level_Grove_4", "Level_Grasslands_7_Challenge1",
                                           "Level_Outskirts_4_Challenge1", "Level_Grove_3_Challenge1"));

TEST_P(WinnableLevelsTest, ByMergingAlone) {
    Game::TutorialOn = false;
    StartUp(GetParam());
    Run(1);
    PopupManager::CloseAll(); // a race begins with one
    const Level& level = *Game::CurrentLevel();
    LevelUtils::levelStats = {};
    int moves = 0, waited = 0; // one a second
    for (; level.State() == LevelStateID::Playing && moves + waited < 600; Run(1))
        ++(BringAKey() || TapSomething() || MergeSomething() ? moves : waited);
    int stars = 0;
    if (const auto* goals = GoalManager::StarGoals())
        for (const Goal* goal : *goals) stars += goal->Complete;
    RecordProperty("moves", moves);
    RecordProperty("merges", LevelUtils::levelStats.mergeCount);
    RecordProperty("stars", stars);
    RecordProperty("waited", waited);
    RecordProperty("dead", int(Board::Instance()->DeadCells().size()));
    EXPECT_EQ(level.State(), LevelStateID::Complete);
}

} // namespace
} // namespace game
