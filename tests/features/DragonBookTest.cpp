/*
 * These tests play with the dragon book, partly by pressing its buttons and partly by calling
 * DragonBook itself. Begin has to come first in each game, since it starts the camp and clears it
 * of dragons and eggs, so that the counts and the order of Monster::Monsters depend on the test
 * alone. Put adds to that list at its end, and several tests pick their dragons by that order. The
 * tests of merging check what must hold when it succeeds, is refused or is cut short.
 */
#include "features/dragon_book/DragonBook.h"
#include "beings/dragons/Monster.h"
#include "beings/homes/Component_MonsterHome.h"
#include "board/grid/Board.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "presentation/TomeTipManager.h"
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
        // The frames let the destroyed ones leave before a test counts or places anything.
        Frames(2);
    }
    DrawnObject* Put(const std::string& kind) {
        DrawnObject* one = DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {});
        Run(1);
        return one;
    }
    // Two of the three sleep.
    void HatchThree() {
        // The home comes first and then the dragon that stays awake, so Monsters.front() is awake
        // and the two after it sleep. Tests that pick by index rely on this.
        auto* home = Put("MonsterHouse_1")->Get<Component_MonsterHome>();
        Put("Dragon_Crimson_1");
        for (int i = 0; i < 2; ++i)
            home->EnterHome(*Put("Dragon_Crimson_1")->As<Monster>(), HomeEnterReasonID::Sleep);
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

TEST_F(DragonBookTest, ShowsWhoComesWhileItIsOpen) {
    Begin();
    Put("Dragon_Crimson_2");
    OpenBook();
    EXPECT_EQ(TextOf("Card/Name"), "Name me!");
    EXPECT_FALSE(IsSeen("Card/Merge"));
    EXPECT_EQ(TextOf("Words/Next"), "At 8: Friends") << "what more dragons bring";
    // One dragon offered no merge. Two more make three, and the open page has to notice them
    // without being opened again.
    for (int i = 0; i < 2; ++i) Put("Dragon_Crimson_2");
    EXPECT_EQ(TextOf("Card/Merge"), "Merge 3");
}

TEST_F(DragonBookTest, TellsOfADragonAndNamesIt) {
    Begin();
    Monster& dragon = *Put("Dragon_Crimson_3")->As<Monster>();
    Put("Dragon_Sun_1");
    OpenBook();
    Press("Card/Circle/Info");
    Run(1);
    Press("BT_ConfirmButtonPressed");
    Run(1);
    Press("Card/Name");
    Run(1);
    Press("Name");
    Type("Hopper");
    Press("Okay");
    Run(1);
    // The quotation marks belong to the stored name, they are not only drawn around it.
    EXPECT_EQ(dragon.FirstName, "\"Hopper\"");
    EXPECT_EQ(TextOf("Card/Name"), dragon.FirstName);
}

// Its egg alone, which every player knows from the start, makes no breed known.
TEST_F(DragonBookTest, ABreedIsNewUntilItsPageWasOpen) {
    const std::string breed = "Obj/Chain/Dragon_Leaf";
    Begin();
    DragonBook book;
    book.Load();
    book.Refresh();
    EXPECT_FALSE(book.Find(breed)->isDiscovered);
    Put("Dragon_Leaf_0");
    book.Refresh();
    EXPECT_TRUE(book.Find(breed)->isDiscovered);
    EXPECT_FALSE(book.Find(breed)->isSeen);
    book.SetSeen(breed);

    // A second book knows only what Load brings, so this shows that SetSeen has stored the page
    // without a further call.
    DragonBook later;
    later.Load();
    later.Refresh();
    EXPECT_TRUE(later.Find(breed)->isSeen);
}

TEST_F(DragonBookTest, ItsNewButtonIsExplainedOnce) {
    Begin();
    // Begin turns tutorials off, so this has to follow it.
    Game::TutorialOn = true;
    Put("Dragon_Crimson_3");
    const auto isExplained = [] { return TomeTipManager::EverShown(GameTipTypeID::Tip_DragonBook); };
    // Closing what is open makes way for the next tip. The limit of 15 rounds of three seconds
    // lets the test fail rather than run forever.
    for (int i = 0; i < 15 && !isExplained(); ++i) { // other tips come first, and a long rest
        Run(3);
        PopupManager::CloseAll();
    }
    EXPECT_TRUE(isExplained());
    EXPECT_TRUE(IsSeen("DragonBook/HelpArrow"));
    OpenBook();
    EXPECT_FALSE(IsSeen("DragonBook/HelpArrow"));
}

TEST_F(DragonBookTest, WhoFindsItHimselfNeedsNoExplanation) {
    Begin();
    Put("Dragon_Crimson_2");
    OpenBook();
    PopupManager::CloseAll();
    Game::TutorialOn = true;
    EXPECT_FALSE(TomeTipManager::ShowGameTip(GameTipTypeID::Tip_DragonBook));
}

TEST_F(DragonBookTest, MergesThreeOfWhomTwoSleep) {
    Begin();
    EXPECT_FALSE(IsSeen("DragonBook")) << "nobody lives here yet";
    HatchThree();
    Put("Dragon_Leaf_3");
    Press("Goal1");
    OpenBook();
    Press("Merge");
    Run(1);
    Press("BT_GreenButtonPressed");
    Run(6);
    EXPECT_FALSE(IsSeen("Info/Close")) << "a card would hide who is new";
    EXPECT_EQ(Count("Dragon_Crimson_1"), 0);
    EXPECT_EQ(Count("Dragon_Crimson_2"), 1);
    EXPECT_EQ(PopupManager::CurrentDialog(), nullptr);
}

TEST_F(DragonBookTest, MergesThoseWhoWereSentAwayOverTheLand) {
    Begin();
    for (int i = 0; i < 3; ++i) {
        Put("Dragon_Crimson_1");
        // The newest dragon is the last in the list. The three end up at x = -10 with y = 0, 1 and
        // 2.
        Monster::Monsters.back()->SetRootPosition(Vec2{-10, float(i)});
    }
    EXPECT_TRUE(DragonBook::TryMerge(Monster::Monsters.front()->GUID(), 3));
    Run(6);
    ASSERT_EQ(Count("Dragon_Crimson_2"), 1);
    // GetCell gives null where there is no cell, so a dragon left beside the land would fail here.
    EXPECT_TRUE(Board::Instance()->GetCell(Monster::Monsters.front()->Position2D())) << "not in the sky";
}

// One is sold while the player thinks.
TEST_F(DragonBookTest, AMergeThatCannotBeginLeavesAllAsTheyWere) {
    Begin();
    HatchThree();
    Monster& awake = *Monster::Monsters.front();
    Monster& asleep = *Monster::Monsters[1];
    Monster::Monsters[2]->DestroyDrawnObject(DeathReasonID::Sold);
    // Three are asked for and two are left. The refusal has to come before anything is changed: no
    // partners, no new state, and the sleeper stays in its home.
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
        // Five frames are enough to begin the merge but not to end it, so the pause falls into the
        // middle.
        Frames(5);
        Game::Instance()->OnAppPaused(true);
    });
    Start();
    Run(3);
    // A dragon of the second stage is worth three of the first. Unmerged this gives 3 + 3 * 0,
    // merged 0 + 3 * 1. A lost dragon would give 2, and dragons kept beside their result 6.
    EXPECT_EQ(Count("Dragon_Crimson_1") + 3 * Count("Dragon_Crimson_2"), 3);
}

} // namespace
} // namespace game
