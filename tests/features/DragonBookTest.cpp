#include "features/dragon_book/DragonBook.h"
#include "beings/dragons/Monster.h"
#include "beings/homes/Component_MonsterHome.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "game/Game.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/Restart.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {
namespace {

// The player's camp, in which no dragon lives yet.
class DragonBookTest : public RestartTest {
protected:
    void Begin() {
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Run(3);
        for (DrawnObject* object : DrawnObject::All())
            if (object->IsAMonster() || object->HasCategory(CategoryID::Eggs))
                object->DestroyDrawnObject(DeathReasonID::CheatUsed);
        Frames(2);
    }
    Monster& Hatch(const std::string& kind) {
        DrawnObject* dragon = DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        Run(1);
        return *dragon->As<Monster>();
    }
    // Two of the three sleep.
    void HatchThree() {
        Component_MonsterHome& home =
            *DrawnObject::CreateInFreeCell("MonsterHouse_1", ItemSource::Untracked, {})
                 ->Get<Component_MonsterHome>();
        Run(1);
        Hatch("Dragon_Crimson_1").FirstName = "Ivy";
        for (int i = 0; i < 2; ++i) home.EnterHome(Hatch("Dragon_Crimson_1"), HomeEnterReasonID::Sleep);
        Run(1);
    }
    void OpenBook() {
        Run(3); // until the button has come
        Press("DragonBook");
        Run(1);
    }
    static int Count(const char* kind) {
        return DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find(kind));
    }
};

TEST_F(DragonBookTest, MergesThreeOfWhomTwoSleep) {
    Begin();
    EXPECT_FALSE(IsSeen("HUD/DragonBook"));
    HatchThree();
    Hatch("Dragon_Leaf_3");
    OpenBook();
    Press("Merge");
    Run(1);
    Press("BT_GreenButtonPressed");
    Run(6);
    EXPECT_EQ(Count("Dragon_Crimson_1"), 0);
    EXPECT_EQ(Count("Dragon_Crimson_2"), 1);
    EXPECT_EQ(PopupManager::CurrentDialog(), nullptr);
}

// One is sold while the player thinks.
TEST_F(DragonBookTest, AMergeThatCannotBeginLeavesAllAsTheyWere) {
    Begin();
    HatchThree();
    Monster& awake = *Monster::Monsters.front();
    Monster& asleep = *Monster::Monsters[1];
    Monster::Monsters[2]->DestroyDrawnObject(DeathReasonID::Sold);
    EXPECT_FALSE(DragonBook::TryMerge(awake.GUID(), 3));
    EXPECT_FALSE(awake.HasMatchPartners());
    EXPECT_EQ(awake.State(), MatchStateID::Idle);
    EXPECT_TRUE(asleep.HomeCurrentlyInside);
}

TEST_F(DragonBookTest, NothingIsLostWhenTheProgramEndsDuringAMerge) {
    PlayEarlier([&] {
        Begin();
        HatchThree();
        VGSaveLoad::SavePlayerData();
        ASSERT_TRUE(DragonBook::TryMerge(Monster::Monsters.front()->GUID(), 3));
        Frames(5);
        Game::Instance()->OnAppPaused(true);
    });
    Start();
    Run(3);
    EXPECT_EQ(Count("Dragon_Crimson_1") + 3 * Count("Dragon_Crimson_2"), 3);
}

} // namespace
} // namespace game
