/*
 * Plays merges through with a simulated finger and looks at what is left on the board. Most tests
 * put objects down, drag one to its partners with the fixture's DragTo and then count kinds. Where
 * the moments right after the drop matter, Hover and TouchUp are called apart and the frames are
 * stepped by hand, because DragTo lets two seconds pass before it returns. Settings of kinds,
 * level or game are changed before the drop that they should affect.
 */
#include "tests/board/objects/ObjectFixture.h"

#include "beings/dragons/Monster.h"
#include "board/grid/Board.h"
#include "board/objects/PlayEvents.h"
#include "board/objects/merge/ChainMatchInfo.h"
#include "board/touch/InputManager.h"
#include "data/ExcelTextDataObject.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "levels/data/LevelData.h"
#include "tests/HeardEvents.h"
#include "texts/Localization.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

namespace game {
namespace {

class Merging : public ObjectFixture {};

TEST_F(Merging, ByDraggingOneToTheOthers) {
    const struct {
        int inputs, made, left;
    } cases[] = {{2, 0, 2}, {3, 1, 0}, {4, 1, 1}, {5, 2, 0}, {7, 2, 1}, {10, 4, 0}};
    Open(9, 9);
    for (const auto& [inputs, made, left] : cases) {
        // Partners fill row 5 from column 2 to 6 and go on in row 6, so they form one connected
        // group. With 10 inputs, i runs to 8: five stand in row 5 and four in row 6. The last one
        // is dropped at (2, 4), right beside (2, 5).
        for (int i = 0; i < inputs - 1; ++i) Put("Green_Tree_1", 2 + i % 5, 5 + i / 5);
        DrawnObject* last = Put("Green_Tree_1", 4, 1);
        Run(1);
        DragTo(*last, 2, 4);
        EXPECT_EQ(Count("Green_Tree_2"), made) << "of " << inputs;
        EXPECT_EQ(Count("Green_Tree_1"), left) << "of " << inputs;
        // The board is emptied after each case, so that the leftovers of one don't count as inputs
        // of the next. With 4 inputs, one made and one left would otherwise still stand there.
        for (DrawnObject* object : DrawnObject::All()) {
            ExpectAtRestOnItsCell(*object);
            object->DestroyDrawnObject(DeathReasonID::CheatUsed);
        }
        Run(1);
    }
    EXPECT_EQ(ChainMatchInfo::RunningChains(), 0);
}

// The one that is carried decides what comes of it.
TEST_F(Merging, SeaFlowersOfAnyColour) {
    Open(6, 6);
    Put("Sea_Flower_Light", 1, 4);
    Put("Sea_Flower_Egg", 2, 4);
    DragTo(*Put("Sea_Flower_Crystal", 4, 1), 3, 4);
    EXPECT_EQ(Count("Crystal_2"), 1);
    EXPECT_TRUE(DrawnObject::ObjectsOfCategory(CategoryID::ForgottenFlowers).empty());
}

TEST_F(Merging, DragonsThatHoverNearEachOther) {
    Open(9, 9);
    // After the loop this is the dragon created last, at (1, 1), well away from the two that hover
    // near each other.
    DrawnObject* dragged = nullptr;
    for (const Vec2 cell : {Vec2{5.2f, 5.7f}, Vec2{6.6f, 5.3f}, Vec2{1, 1}}) {
        dragged = DrawnObject::Create("Dragon_Crimson_1", ItemSource::Untracked);
        dragged->SetRootPosition(Board::MapGridToWorld(cell));
    }
    Run(1);
    auto& dragon = dynamic_cast<Monster&>(*dragged);
    dragon.FirstName = "Ember";
    dragon.m_homeLevelID = "Level_Home"; // it is only a guest here
    DragTo(*dragged, 4, 5);
    EXPECT_EQ(Count("Dragon_Crimson_1"), 3);
    dragon.m_homeLevelID.clear();
    DragTo(*dragged, 5, 5);
    EXPECT_EQ(Count("Dragon_Crimson_1"), 0);
    const auto& grown = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Dragon_Crimson_2"));
    ASSERT_EQ(grown.size(), 1u);
    // The output takes over the name of the dragon that was carried, though it is a new object of
    // another kind.
    EXPECT_EQ(dynamic_cast<Monster&>(*grown[0]).FirstName, "Ember");
}

TEST_F(Merging, NoNewbornDragonHidesTheEggThatIsLeft) {
    Open(7, 7);
    for (const int x : {1, 2, 3}) Put("Dragon_Leaf_0", x, 4);
    DragTo(*Put("Dragon_Leaf_0", 5, 1), 2, 5);
    const auto only = [](const char* kind) {
        // Using at(0) makes a missing egg or dragon throw here, where an index would read past the
        // end of an empty list.
        return DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find(kind)).at(0);
    };
    EXPECT_LT(only("Dragon_Leaf_0")->Y(), only("Dragon_Leaf_1")->Y() - 0.5f);
}

TEST_F(Merging, IsToldToAnalyticsAtOnceAndGathered) {
    Open(6, 6);
    // It has to exist before the first merge to hear it. Both rounds are the same, but the first
    // one makes a Green_Tree_2 that wasn't known yet, hence a single "discover" between the two
    // merges.
    const HeardEvents events;
    for (int i = 0; i < 2; ++i) {
        Put("Green_Tree_1", 2, 2);
        Put("Green_Tree_1", 2, 3);
        DragTo(*Put("Green_Tree_1", 0, 0), 2, 4);
    }
    EXPECT_EQ(events.With("count"), "merge:3 discover merge:3 ");
    // The gathered numbers are asked for explicitly, and both merges of three come out as one
    // entry for the kind.
    VGAnalyticsHelper::TrySendCurrentMergeEventCollection();
    EXPECT_THAT(events.With("merge_v2"), testing::EndsWith("merge_v2:{\"Green_Tree_1\":\"3:0:2\"} "));

    MatchObjectDefinition::Find("Green_Tree_1")->MoodPoints = 2;
    for (const int y : {2, 3}) Put("Green_Tree_1", 2, y);
    DragTo(*Put("Green_Tree_1", 0, 0), 2, 4);
    EXPECT_THAT(events.With("items_merged"), testing::HasSubstr("dh_mood_point_gain:Green_Tree_1: 3 "));
}

TEST_F(Merging, AnOutputThatMergesAgainIsCelebratedOnce) {
    Open(9, 9);
    for (const char* known : {"Green_Tree_2", "Green_Tree_3"}) // or they would be announced, too
        MatchObjectDefinition::Find(known)->SetDiscoveryState(DiscoveryItemStateID::Discovered);
    // Two pairs with the empty row 4 between them: the drop at (2, 4) makes three of level 1, and
    // their output lies beside the two of level 2, which gives a second merge in the same chain.
    for (const int x : {2, 3}) {
        Put("Green_Tree_1", x, 3);
        Put("Green_Tree_2", x, 5);
    }
    Run(1);
    Hover(*Put("Green_Tree_1", 6, 1), 2, 4);
    TouchUp();
    // Keyed by component, so a text that floats through many frames is one entry and a second text
    // would be another. Its wording is overwritten each frame, and the last one seen stays.
    std::map<const engine::Component*, std::string> chainTexts;
    for (int frame = 0; frame < 240; ++frame, Frames())
        for (engine::Object* root : engine::Scene::Roots())
            if (auto* text = root->GetInChildren<engine::TextRenderer>();
                text && root->Name().starts_with("FloatingTextPro_Chain"))
                chainTexts[text] = text->text;
    ASSERT_EQ(chainTexts.size(), 1u);
    // Any of the three wordings will do, so the test doesn't depend on which one is chosen.
    std::set<std::string> row;
    for (const char column : {'A', 'B', 'C'})
        row.insert(Localization::Translate(std::string("Misc/Combo_2") + column));
    EXPECT_TRUE(row.contains(chainTexts.begin()->second)) << chainTexts.begin()->second;
    EXPECT_EQ(Count("Green_Tree_3"), 1);
    EXPECT_EQ(DrawnObject::All().size(), 1u);
}

TEST_F(Merging, AChainEndsWhenWhatCouldGoOnIsGone) {
    Open(6, 6);
    for (const int x : {1, 2}) Put("Green_Tree_1", x, 3);
    Hover(*Put("Green_Tree_1", 4, 1), 2, 2);
    TouchUp();
    while (Count("Green_Tree_2") == 0) Frames();
    // The new tree has no partners, yet the chain still runs in the frame in which it appears.
    // Destroying it must end the chain at once, as no frame passes before the next check.
    EXPECT_EQ(ChainMatchInfo::RunningChains(), 1);
    DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Green_Tree_2"))[0]->DestroyDrawnObject(
        DeathReasonID::Sold);
    EXPECT_EQ(ChainMatchInfo::RunningChains(), 0);
}

TEST_F(Merging, ARecipeForNothingGivesTheInputsBack) {
    Open(6, 6);
    ExcelTextDataObject table("_Data_Combos", "test.csv");
    // Only the first two columns of the row are filled: the input, and an output whose name no
    // kind has. The merge starts as usual and finds out that it has nothing to make.
    table.ReadCsv("in,out,category,also,chance,item,weight,count,item,weight,count,item,weight,count,item,"
                  "weight,count\n"
                  "Green_Tree_1,Nothing_Of_This_Name,,,,,,,,,,,,,,,\n");
    MatchObjectDefinition::Find("Green_Tree_1")->MatchRecipe = std::make_shared<MatchRecipe>(table.Rows[0]);
    for (const int x : {1, 2, 3}) Put("Green_Tree_1", x, 3);
    DragTo(*Put("Green_Tree_1", 4, 1), 2, 2);
    // Four went in and four must be there again. The later check makes sure that they are also
    // back on cells of their own and not just counted.
    EXPECT_EQ(Count("Green_Tree_1"), 4);
    Run(2);
    for (const DrawnObject* object : DrawnObject::All()) ExpectAtRestOnItsCell(*object);
}

// The seeds are done long before what lay in the way has landed beside another of its kind.
TEST_F(Merging, WhatWasPushedAsideJoinsInWhereItLands) {
    Open(5, 2);
    Put("Dreamflower_1", 0, 0);
    Put("Dreamflower_1", 1, 0);
    Put("Dreamflower_2", 2, 0);
    Put("Dreamflower_2", 4, 0); // between the two is the only free place nearby
    int x = 1;
    for (const char* other : {"Green_Tree_1", "Green_Tree_2", "Mushroom_1", "Mushroom_2"}) Put(other, x++, 1);
    DrawnObject* seed = Put("Dreamflower_1", 0, 1);
    Run(1);
    // The drop fills (2, 0), which completes three seeds in the row and pushes the flower there on
    // to (3, 0). With the seeds' output and the one at (4, 0) that makes three of level 2, so none
    // of them remains and one of level 3 does.
    DragTo(*seed, 2, 0);
    Run(2);
    EXPECT_EQ(Count("Dreamflower_2"), 0);
    EXPECT_EQ(Count("Dreamflower_3"), 1);
}

TEST_F(Merging, OnlyObjectsThatTouchWithTheirEdges) {
    Open(7, 7);
    for (const auto& [x, y] : {std::pair{1, 3}, {3, 3}}) Put("Green_Tree_1", x, y);
    DrawnObject* dragged = Put("Green_Tree_1", 5, 0);
    Run(1);
    DragTo(*dragged, 2, 2); // they stand at its corners
    EXPECT_EQ(Count("Green_Tree_1"), 3);
    DragTo(*dragged, 2, 3);
    // From (2, 3) it shares an edge with both others, at (1, 3) and (3, 3), and joins them into
    // one group though those two don't touch each other.
    EXPECT_EQ(Count("Green_Tree_2"), 1);
}

TEST_F(Merging, AsThePlayerLikesItInTheCamp) {
    Open(8, 8);
    // The level's data is copied and the copy put in its place, so whoever else holds the original
    // doesn't see the change.
    auto camp = std::make_shared<LevelData>(*Game::CurrentLevel()->Data);
    camp->IsAHomeArea = true;
    Game::CurrentLevel()->Data = camp;
    Game::CampMergeRequiresOverlapToInitiate = Game::PreferDragonMerge5 = true;
    Game::CampAllowChainReactions = false;

    for (const int x : {2, 3}) {
        Put("Green_Tree_1", x, 3);
        Put("Green_Tree_2", x, 4);
    }
    DrawnObject* tree = Put("Green_Tree_1", 6, 1);
    Run(1);
    DragTo(*tree, 1, 3); // beside them
    EXPECT_EQ(Count("Green_Tree_1"), 3);
    DragTo(*tree, 2, 3); // onto one
    EXPECT_EQ(Count("Green_Tree_1"), 0);
    // The output lands next to two of its own kind. With chain reactions off they stay three,
    // where a chain would have turned them into a Green_Tree_3.
    EXPECT_EQ(Count("Green_Tree_2"), 3);

    for (const int x : {1, 2, 3}) Put("Dragon_Leaf_0", x, 6);
    DrawnObject *fourth = Put("Dragon_Leaf_0", 6, 1), *fifth = Put("Dragon_Leaf_0", 7, 1);
    Run(1);
    DragTo(*fourth, 1, 6);
    // Four eggs would do for a merge of three, but with the preference for five they wait. The
    // fifth one sets it off.
    EXPECT_EQ(Count("Dragon_Leaf_0"), 5);
    DragTo(*fifth, 2, 6);
    EXPECT_EQ(Count("Dragon_Leaf_0"), 0);
}

TEST_F(Merging, AWonderIsShownFromNearForAMoment) {
    Open(6, 6);
    engine::Template::Create("hud/Cinematic");
    const CameraManager& camera = *CameraManager::Instance();
    // Remembered before the merge, since the view has to return to just this zoom. Halfway through
    // it is 3.5 and the player can't change it.
    const float zoom = camera.Zoom();
    for (const int x : {1, 2}) Put("Temple_1", x, 3);
    Hover(*Put("Temple_1", 4, 1), 2, 2);
    TouchUp();
    while (Count("Temple_2") == 0) Frames();
    Run(1.2f);
    EXPECT_FLOAT_EQ(camera.Zoom(), 3.5f);
    EXPECT_TRUE(InputManager::IsZoomDisabled);
    Run(2);
    EXPECT_FLOAT_EQ(camera.Zoom(), zoom);
    EXPECT_FALSE(InputManager::IsZoomDisabled);
}

TEST_F(Merging, PartnersLeanInAndReturn) {
    Open(6, 6);
    const DrawnObject* near = Put("Green_Tree_1", 3, 3);
    Put("Green_Tree_1", 4, 3);
    DrawnObject* dragged = Put("Green_Tree_1", 0, 0);
    Run(2);
    // Taken after two seconds of rest, so that it is the place without any lean. Both the lean and
    // the return are measured against it.
    const engine::Vec2 home = near->DrawnObjectPosition2D();
    TouchDown(OnScreen(0, 0));
    for (int step = 1; step <= 10; ++step) TouchMove(Lerp(OnScreen(0, 0), OnScreen(2, 3), float(step) / 10));
    float lean = 0;
    // The largest distance of 60 frames is kept, because the lean may swing and a single frame
    // could miss its peak.
    for (int frame = 0; frame < 60; ++frame, Frames())
        lean = std::max(lean, Distance(near->DrawnObjectPosition2D(), home));
    EXPECT_NEAR(lean, 0.4f, 1e-3f);
    TouchMove(OnScreen(1, 0));
    Run(0.5f);
    // The finger is still down here: the partner has to let go as soon as the dragged one is
    // elsewhere, not when it is dropped.
    EXPECT_EQ(near->State(), MatchStateID::Idle);
    EXPECT_LT(Distance(near->DrawnObjectPosition2D(), home), 1e-4f);
    TouchUp();
    Run(1);
    ExpectAtRestOnItsCell(*dragged);
}

} // namespace
} // namespace game
