#include "assembly/StartUp.h"
#include "board/GameActionHandler.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/discovery/Menu_ItemsDiscovered.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "engine/draw/Camera.h"
#include "engine/object/Scene.h"
#include "features/debug/AutoMergeUtility.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/goals/Goal.h"
#include "presentation/TomeTipManager.h"
#include "tests/GameTest.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

class NewCamp : public GameTest {
protected:
    // Reads each tip, and lets somebody play who knows only what shows.
    void Play(int seconds) {
        for (; seconds > 0; --seconds) {
            if (IsSeen("Buttons/Done"))
                Press("Buttons/Done");
            else if (!AutoMergeUtility::IsPlaying())
                AutoMergeUtility::AutoPlayLevel();
            Run(1);
            m_mostPointers = std::max(m_mostPointers, CountPointers());
        }
    }
    int CountPointers() const {
        const auto arrows = std::ranges::count_if(DrawnObject::All(), &DrawnObject::HasTapArrow);
        return int(arrows) + (engine::Scene::Find("Hint_Hand") != nullptr) + IsSeen("Shop/HelpArrow") +
               IsSeen("Goal1/Hand") + IsSeen("Goal2/Hand") + IsSeen("Goal3/Hand");
    }

    int m_mostPointers = 0; // at a time
};

TEST_F(NewCamp, BeginsSmallAndGrowsWithItsFirstDragons) {
    StartUp("Level_Home");
    Run(4);
    const Board& board = *Board::Instance();
    const std::size_t land = board.AllCells().size();
    EXPECT_GT(board.LivingCells().size(), 3 * board.DeadCells().size());
    EXPECT_TRUE(IsSeen("Goal1"));
    EXPECT_FALSE(IsSeen("Goal2"));
    EXPECT_FALSE(IsSeen("ScrollLock"));
    EXPECT_FALSE(IsSeen("Shop/Badge")) << "there is nothing to buy with yet";
    Game::ScrollLock_SavedState = true; // in an earlier level
    Run(1);
    EXPECT_TRUE(IsSeen("ScrollLock")) << "who closed it must be able to open it";
    Game::ScrollLock_SavedState = false;
    Play(120);
    Picture("new_camp.png");
    EXPECT_GT(board.AllCells().size(), land) << "the first dragon opens clouds";
    EXPECT_GE(DrawnObject::TotalDragonPower(), 2) << "below them are eggs for another";
    EXPECT_GE(Game::CurrentLevel()->Data->GoalsCompleteInAllChains(), 3)
        << "the next goals come by themselves";
    EXPECT_TRUE(IsSeen("Goal3"));
    EXPECT_TRUE(IsSeen("Shop/Badge"));
    EXPECT_EQ(m_mostPointers, 1);
    EXPECT_TRUE(IsSeen("ScrollLock"));
}

TEST_F(NewCamp, CountsWhatWasDoneBeforeItWasAskedFor) {
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(2);
    const auto isDone = [](const char* goal) {
        return (*Game::CurrentLevel()->Data->AllGoalsIDMap.Find(goal))->Complete;
    };
    DrawnObject* flower = DrawnObject::CreateInFreeCell("Dreamflower_4", ItemSource::Untracked, {});
    GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, flower, 1);
    EXPECT_TRUE(isDone("A1_Five")) << "before there is a dragon";
    Run(5);
    EXPECT_FALSE(isDone("B1_Create") || isDone("B2_Create"));
    DrawnObject::CreateInFreeCell("Dragon_Crimson_1", ItemSource::Untracked, {});
    Run(5);
    EXPECT_TRUE(isDone("B1_Create")) << "the flower has even grown since";
    EXPECT_FALSE(isDone("B2_Create"));
}

TEST_F(NewCamp, HelpsItsFirstDragonOutOfTheEggThoughThereIsAStarAlready) {
    StartUp("Level_Home");
    Run(2);
    GameActionHandler::RegisterAction(GameActionTypeID::Match5Plus, DrawnObject::All().front(), 1);
    EXPECT_EQ(Game::CurrentLevel()->Data->GoalsCompleteInAllChains(), 1);
    const auto isHelped = [] { return engine::Scene::Find("Hint_Hand") != nullptr; };
    for (int seconds = 0; seconds < 20 && !isHelped(); ++seconds) {
        if (IsSeen("Buttons/Done")) Press("Buttons/Done");
        Run(1);
    }
    EXPECT_TRUE(isHelped());
}

TEST_F(NewCamp, PointsAtNothingButItsFirstSignUntilThatIsTapped) {
    const auto pointedAt = [] {
        std::vector<std::string> names;
        for (const DrawnObject* object : DrawnObject::All())
            if (object->HasTapArrow()) names.push_back(object->Name());
        return names;
    };
    using Names = std::vector<std::string>;
    const Names chest{"Chest_1"}, sign{"FloatingTextPro_Fog_Goal"};
    StartUp("Level_Home");
    Run(4);
    DrawnObject::CreateInFreeCell("Chest_1", ItemSource::Untracked, {});
    Frames(2);
    EXPECT_EQ(pointedAt(), chest);
    DrawnObject::CreateInFreeCell("Dragon_Crimson_1", ItemSource::Untracked, {});
    for (int seconds = 0; seconds < 10; ++seconds) {
        if (IsSeen("Buttons/Done")) Press("Buttons/Done");
        Run(1);
    }
    EXPECT_EQ(pointedAt(), sign);
    Game::Request_LoadWorldMap();
    Run(3);
    Game::LoadLevel("Level_Home");
    Run(4);
    EXPECT_EQ(pointedAt(), sign) << "it still waits";
    for (DrawnObject* object : DrawnObject::All())
        if (object->HasTapArrow()) object->Tapped();
    Run(12);
    EXPECT_EQ(pointedAt(), chest);
}

TEST_F(NewCamp, TellsOfTheGiftsOnTheWindWhenTheFirstOneComes) {
    StartUp("Level_Home");
    constexpr const char* k_tip = "The wind brings these gifts. Tap one, and it is yours!";
    const auto isTold = [&] { return IsSeen("Buttons/Done") && TextOf("Page/Text") == k_tip; };
    for (int seconds = 0; seconds < 90 && !isTold(); ++seconds) {
        if (IsSeen("Buttons/Done")) Press("Buttons/Done");
        Run(1);
    }
    Picture("wind_gifts.png");
    EXPECT_TRUE(isTold());
}

TEST_F(NewCamp, ATipClosesTheCardOfAGoal) {
    StartUp("Level_Home");
    Run(4);
    while (IsSeen("Buttons/Done")) {
        Press("Buttons/Done");
        Run(1);
    }
    Press("Goal1");
    Run(1);
    EXPECT_TRUE(IsSeen("Info/Close"));
    ASSERT_TRUE(TomeTipManager::ShowGameTip(GameTipTypeID::Tip_NonMatchingObjects));
    Run(1);
    EXPECT_FALSE(IsSeen("Info/Close"));
    Press("Goal1");
    Run(1);
    EXPECT_TRUE(IsSeen("Info/Close")) << "he asked for it meanwhile";
}

TEST_F(NewCamp, SaysThatChestsDontMergeWhenThreeLieTogether) {
    StartUp("Level_Home");
    Run(4);
    while (IsSeen("Buttons/Done")) {
        Press("Buttons/Done");
        Run(1);
    }
    MatchObjectDefinition& kind = *MatchObjectDefinition::Find("Chest_1");
    const auto cellsInARow = [&]() -> std::vector<MetaCell> {
        for (const Cell* cell : Board::Instance()->LivingCells()) {
            std::vector<MetaCell> row;
            for (int i = 0; i < 4; ++i) row.emplace_back(cell->XIndex() + i, cell->YIndex(), kind);
            if (std::ranges::all_of(row, [](const MetaCell& place) {
                    return place && place.GetOccupants().empty() && !place.Dead();
                }))
                return row;
        }
        return {};
    }();
    ASSERT_EQ(cellsInARow.size(), 4u);
    CameraManager::Instance()->CenterAt(cellsInARow[1].Center());
    for (const int i : {0, 1})
        kind.CreateInMetaCell(cellsInARow[std::size_t(i)], false, ItemSource::Untracked, false);
    const DrawnObject* third = kind.CreateInMetaCell(cellsInARow[3], false, ItemSource::Untracked, false);
    Run(1);
    const auto onScreen = [](const MetaCell& place) {
        return CameraManager::Camera()->WorldToScreen(engine::Vec3(place.Center()));
    };
    const engine::Vec2 from = onScreen(third->m_metaCell), to = onScreen(cellsInARow[2]);
    TouchDown(from);
    for (int step = 1; step <= 15; ++step) TouchMove(Lerp(from, to, float(step) / 15));
    Run(0.7f);
    EXPECT_FALSE(IsSeen("Buttons/Done"));
    TouchUp();
    Run(2);
    Picture("chests.png");
    EXPECT_EQ(TextOf("Page/Text"), "Things like this don't merge. Use them, or sell them.");
}

TEST_F(NewCamp, TheBookKnowsWhatStandsThere) {
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(2);
    MatchObjectDefinition& tree = *MatchObjectDefinition::Find("Green_Tree_4");
    PopupManager::Show(std::make_shared<DiscoveryMenuDefinition>(tree, DiscoveryMenuTypeID::ChainInfo));
    Run(1);
    Picture("book_in_new_camp.png");
    EXPECT_EQ(tree.DiscoveryState(), DiscoveryItemStateID::Discovered);
    EXPECT_EQ(MatchObjectDefinition::Find("Green_Tree_5")->DiscoveryState(),
              DiscoveryItemStateID::Undiscovered);
}

} // namespace
} // namespace game
