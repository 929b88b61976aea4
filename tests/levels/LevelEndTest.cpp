#include "assembly/StartUp.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/GameActionHandler.h"
#include "board/behaviours/LootOrb.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Scene.h"
#include "engine/store/Files.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/Level.h"
#include "levels/LevelUtils.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/Component_NGUI_BringHomeMenu.h"
#include "levels/ends/LostChances.h"
#include "levels/ends/VictoryGift.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "levels/goals/PurpleStarManager.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_LevelStats.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/board/SaveData_Level.h"
#include "tests/Restart.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {
namespace {

using engine::ListView, engine::Object;

// Makes it a goal to make one of the kind.
void AskFor(const char* kind, Goal& goal) {
    goal.GoalType = GameActionTypeID::Create;
    goal.PrefabName = kind;
    goal.TargetCategory = CategoryID::NONE;
    goal.TimesToComplete = 1;
}

class LevelEndTest : public RestartTest {
protected:
    void Start(const std::string& levelID = "") {
        Game::TutorialOn = false;
        StartUp(levelID);
        Frames(5);
        AskFor("Dragon_Crimson_1", *GoalManager::GetActiveStarQuest(1));
    }
    static Level& Current() { return *Game::CurrentLevel(); }
    static MetaCell LandOfTheGate() {
        return DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Gate_Of_Healing")).at(0)->m_metaCell;
    }
    static void WakeTheGate() {
        for (Cell& cell : LandOfTheGate().Cells()) cell.TryInstantHeal();
    }
    void WaitFor(const std::string& widget, int seconds) {
        while (!IsSeen(widget) && seconds-- > 0) Run(1);
        ASSERT_TRUE(IsSeen(widget));
    }
};

TEST_F(LevelEndTest, ThingsThatAreMadeAndMergedCountForTheGoals) {
    Start();
    EXPECT_EQ(TextOf("Goal1"), "0 / 2");
    Press("Goal1");
    Frames(2);
    Picture("goal.png");
    EXPECT_EQ(TextOf("Info/Count"), "0 / 2");
    EXPECT_FALSE(IsSeen("Goal1/New"));
    Press("Info/Close");
    DrawnObject::CreateInFreeCell("Dragon_Crimson_1", ItemSource::Untracked, {});
    Run(3);
    EXPECT_TRUE(IsSeen("Goal2/Complete"));
    EXPECT_FALSE(IsSeen("Goal1/Complete"));

    Game::Instance()->EnterLevel(Current().Data);
    Run(3);
    EXPECT_TRUE(IsSeen("Goal2/Complete")) << "it is saved with the level";
}

TEST_F(LevelEndTest, ACardAboutAGoalMakesWayForTheNextOneAndForWhoPlaysOn) {
    Start("Level_Start_2");
    Run(3);
    PopupManager::CloseAll();
    Press("Goal1");
    Run(1);
    EXPECT_TRUE(IsSeen("Info/Close"));
    Press("Objective");
    Run(1);
    EXPECT_FALSE(IsSeen("Info/Close"));
    EXPECT_TRUE(IsSeen("ToWin/What"));
    const std::vector<DrawnObject*>& seeds =
        DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Dreamflower_1"));
    const auto seed = std::ranges::find_if(seeds, &DrawnObject::IsInADraggableState);
    ASSERT_NE(seed, seeds.end());
    const Vec2 from = CameraManager::Camera()->WorldToScreen((*seed)->DrawnCenter());
    Drag(from, from + Vec2{60, 0}, 0.5f);
    Run(1);
    EXPECT_FALSE(IsSeen("ToWin/What"));
}

TEST_F(LevelEndTest, WhoCanStillEarnStarsPlaysOnUntilHeTapsTheGateOrHasThemAll) {
    Start("Level_Start_2");
    WakeTheGate();
    Run(3);
    Picture("play_on.png");
    Press("BT_GreenButtonPressed");
    Run(1);
    EXPECT_EQ(Current().State(), LevelStateID::Playing);
    EXPECT_TRUE(IsSeen("Goal3/Complete")) << "the gate's own star";
    EXPECT_TRUE(IsSeen("Objective/Rays")) << "the victory waits";

    Press("ExitLevel");
    Run(1);
    Press("BT_GreenButtonPressed"); // who leaves is asked, too
    Run(1);
    DrawnObject& gate = *LandOfTheGate().Anchor()->Occupant();
    gate.Tapped();
    Run(1);
    Press("BT_RedButtonPressed");
    EXPECT_EQ(Current().State(), LevelStateID::Complete);

    Game::LoadLevel("Level_Start_3");
    Run(3);
    WakeTheGate();
    Run(1);
    LandOfTheGate().Anchor()->Occupant()->Tapped();
    Run(3);
    Press("BT_GreenButtonPressed");
    Run(1);
    EXPECT_FALSE(IsSeen("BT_GreenButtonPressed")) << "it asks once";
    for (Goal* star : *GoalManager::StarGoals())
        if (!star->Complete) star->SetSatisfactionCount(star->TimesToComplete);
    Run(6);
    EXPECT_EQ(Current().State(), LevelStateID::Complete);

    Game::LoadLevel("Level_Grasslands_1");
    Run(3);
    Current().Data->MaxStarsAchieved = 3;
    WakeTheGate();
    Run(1);
    EXPECT_EQ(Current().State(), LevelStateID::Complete) << "he had them all before";
}

TEST_F(LevelEndTest, WhatWasWonIsntLostAnyMore) {
    Start("Level_Start_2");
    WakeTheGate();
    Run(1);
    for (Cell* cell : std::vector(Board::Instance()->LivingCells())) cell->MakeDead(1);
    EXPECT_EQ(Current().State(), LevelStateID::Complete);

    Game::LoadLevel("Level_Start_3");
    Run(3);
    WakeTheGate();
    Run(1);
    Game::Request_LoadWorldMap();
    Run(1);
    EXPECT_EQ(Current().State(), LevelStateID::Complete) << "whichever way he leaves";
}

TEST_F(LevelEndTest, AStarIsOutOfReachWhenNothingIsLeftToEarnItWith) {
    Start();
    for (const auto& [level, kind] : {std::pair("Level_Night_3", "Night_Bud_1"), {"Level_Coral_3", "Boat"}}) {
        Game::LoadLevel(level);
        Run(2);
        PopupManager::CloseAll(); // the level would wait for it
        for (const auto& [group, clouds] : Board::Instance()->Fog()->FogAreas()) clouds->Unfog();
        Run(15);
        const Goal& star = *GoalManager::GetActiveStarQuest(0);
        EXPECT_FALSE(IsOutOfReach(star)) << level;
        const std::vector<DrawnObject*> all = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find(kind));
        for (DrawnObject* object : all) object->DestroyDrawnObject(DeathReasonID::Sold);
        Run(1);
        EXPECT_TRUE(IsOutOfReach(star)) << level;
    }
}

TEST_F(LevelEndTest, AStarForASingleDragCountsTheLongestChain) {
    Start();
    Game::LoadLevel("Level_Night_4");
    Run(2);
    const Goal& star = *GoalManager::GetActiveStarQuest(1);
    for (const auto& [chain, counted] : {std::pair(2, 2), {1, 2}, {3, 3}}) {
        GameActionHandler::RegisterAction(GameActionTypeID::MatchCombo, DrawnObject::All().front(), chain);
        EXPECT_EQ(star.TimesDoneSoFar, counted);
    }
}

TEST_F(LevelEndTest, AWonLevelHealsTalliesWhatWasEarnedAndBeginsAnew) {
    Start();
    WakeTheGate();
    Run(1);
    EXPECT_EQ(Current().State(), LevelStateID::Complete);
    WaitFor("Victory", 8); // with the last land that turns green
    WaitFor("Tally/Continue", 10);
    Picture("victory.png");
    EXPECT_FALSE(Board::Instance()->HasDeadCells());
    const int points = Current().Points;
    EXPECT_GT(points, 0);
    EXPECT_EQ(TextOf("Tally/Score/Yours"), std::to_string(points));
    EXPECT_TRUE(IsSeen("Star1/Full"));
    EXPECT_FALSE(IsSeen("Star2/Full"));
    Drag({640, 360}, {700, 300});
    Run(1);
    EXPECT_TRUE(IsSeen("Tally/Continue")) << "a drag was meant for the land";
    Tap({640, 360});
    Run(1);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    const auto stats = VGSaveLoad::LoadLevelStats(Globals::k_firstLevelID);
    ASSERT_TRUE(stats);
    EXPECT_EQ(stats->m_timesWon, 1);
    EXPECT_EQ(stats->m_maxStarsAchieved, 1);
    EXPECT_EQ(stats->m_highScore, points);

    Game::LoadLevel(Globals::k_firstLevelID);
    Run(1);
    EXPECT_EQ(Current().State(), LevelStateID::Playing);
    EXPECT_TRUE(Board::Instance()->HasDeadCells());
    EXPECT_TRUE(IsSeen("Goal3/InProgress"));
}

TEST_F(LevelEndTest, TheFeastWaitsUntilThePlayerRestsAndNobodyPushesItOutOfSight) {
    Start();
    WakeTheGate();
    const Vec2 sky{200, 600}, way{40, -40};
    for (int i = 0; i < 4; ++i) {
        Run(2);
        Drag(sky, sky + way * (i % 2 ? 1 : -1));
    }
    EXPECT_TRUE(Board::Instance()->HasDeadCells()) << "it heals when he no longer plays";
    for (int i = 0; i < 8 && !IsSeen("Victory"); ++i) {
        Tap(sky); // who only taps wants it
        Run(1);
    }
    EXPECT_TRUE(IsSeen("Victory"));
    const Vec2 view = CameraManager::Instance()->Position2D();
    Drag(sky, sky + way * 5);
    EXPECT_LT(engine::Distance(CameraManager::Instance()->Position2D(), view), 0.1f); // the feast shakes it
}

TEST_F(LevelEndTest, TheVictoryWaitsForTheBannerOfTheLastLand) {
    Start();
    constexpr const char* k_bar = "NGUI_InWorld_ProgressMeter_HP_Normal";
    DrawnObject* gate = LandOfTheGate().Anchor()->Occupant();
    gate->AttachProgressBar(k_bar, true, 0);
    for (Cell* cell : Board::Instance()->AllCells())
        if (cell->Occupant() != gate) cell->TryInstantHeal();
    WakeTheGate();
    WaitFor("Headline", 2);
    EXPECT_TRUE(IsSeen(k_bar));
    for (int frame = 0; frame < 300 && !IsSeen("Victory"); ++frame) Frames(1);
    EXPECT_TRUE(IsSeen("Victory"));
    EXPECT_FALSE(IsSeen("Headline"));
    EXPECT_FALSE(IsSeen(k_bar)) << "it would lie beside the tally";
}

class TakeHomeTest : public LevelEndTest {
protected:
    // Three free coins, which are ticked already, and, for gems, a dragon.
    void WinAndTick() {
        Start();
        if (LevelData* unlocking = LevelDataManager::Find("Level_Grasslands_3")) unlocking->TimesWon = 1;
        LevelData& level = *Current().Data;
        level.FreeRewardEgg = MatchObjectDefinition::Find("Dragon_Leaf_0");
        level.FreeCoin1 = level.FreeReward_Chance1 = MatchObjectDefinition::Find("Magic_Coin_2_Root");
        level.FreeCoin_CountRange = RangeI(3, 3);
        level.MaxFreeLoot = -1;
        Globals::k_pickAndChoose_BasicEggIsFreeChance =
            Globals::k_pickAndChoose_BasicEggIsFreeChance_VictoryChest = m_chanceOfFreeEgg;
        Globals::k_pickAndChoose_ChanceOfBasicEggIfNotFree = 0;
        DrawnObject::CreateInFreeCell("Dragon_Crimson_2", ItemSource::Untracked, {});
        WakeTheGate();
        WaitFor("Tally/Continue", 40);
        Tap({640, 360});
        WaitFor("ModalBringHomeMenu", 3);
        m_gems = Currencies::GetCurrencyAmount(CurrencyID::Premium);
        Tick([](const BringHomeOffer& offer) { return offer.object && offer.object->IsAMonster(); });
    }
    template <class Test> static void Tick(Test isWanted) {
        const auto& menu = dynamic_cast<const BringHomeMenuDefinition&>(*PopupManager::CurrentDefinition());
        const auto offer = std::ranges::find_if(menu.Offers, isWanted);
        ASSERT_NE(offer, menu.Offers.end());
        const Object* row = engine::Scene::FindFirst<ListView>()->Row(int(offer - menu.Offers.begin()));
        row->Get<Component_NGUI_BringHomeMenuItem>()->Event_Pressed();
    }
    static std::size_t Waiting() {
        const auto waiting = VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID);
        return waiting ? waiting->m_drawnObjectsData.size() : 0;
    }
    int m_gems = 0; // before
    float m_chanceOfFreeEgg = 0;
};

TEST_F(TakeHomeTest, WhatThePlayerTakesHomeIsPaidForAndWaitsInTheCamp) {
    WinAndTick();
    Run(0.5f);
    Picture("take_home.png");
    Press("Buttons/Done");
    Run(3);
    EXPECT_LT(Currencies::GetCurrencyAmount(CurrencyID::Premium), m_gems);
    EXPECT_EQ(Waiting(), 4u);
}

TEST_F(TakeHomeTest, AGiftForTheVictoryIsKeptOrOfferedWithoutRoom) {
    int kept = 0;
    bool hasRoom = true;
    const auto chest = [](const LevelData&) { return MatchObjectDefinition::Find("Chest_3"); };
    const VictoryGift gift(
        {chest, chest, [&] { return hasRoom; }, [&](const MatchObjectDefinition&) { ++kept; }});
    WinAndTick();
    EXPECT_EQ(kept, 1);
    EXPECT_EQ(TextOf("Frame/Body/Count"), "Packed: 3 / 3");
    Run(2);
    EXPECT_TRUE(IsSeen("Kept")) << "it has flown to the others";
    Run(1);
    EXPECT_FALSE(IsSeen("ChestPlace")) << "it isn't a button here";
    Press("Buttons/Done");
    Run(3);
    EXPECT_EQ(kept, 1);
    hasRoom = false;
    BringHomeMenuDefinition menu(*LevelDataManager::Find("Level_Grasslands_3"));
    EXPECT_TRUE(menu.Offers[0].isGift);
    EXPECT_FALSE(menu.Offers[0].IsSelected());
}

TEST_F(TakeHomeTest, TheMakersHearOfAGiftThatGemsTookHome) {
    int told = 0;
    const auto chest = [](const LevelData&) { return MatchObjectDefinition::Find("VictoryChest_T1"); };
    const VictoryGift gift({.draw = chest,
                            .announce = chest,
                            .hasRoom = [] { return false; },
                            .keep = [](const MatchObjectDefinition&) {},
                            .tellOfPurchase = [&](const MatchObjectDefinition&) { ++told; }});
    WinAndTick();
    Tick([](const BringHomeOffer& offer) { return offer.isGift; });
    Press("Buttons/Done");
    Run(3);
    EXPECT_EQ(told, 1);
}

TEST_F(TakeHomeTest, WhatTheShipAsksForIsMarked) {
    WinAndTick();
    EXPECT_FALSE(IsSeen("Wanted"));
    SaveData_PlayerData player = SaveData_PlayerData::GetSaveDataObject();
    player.m_dailyQuestData = SaveData_DailyQuest{
        .hasActiveQuest = true, .requestedItemId = "Magic_Coin_2_Root", .requestedItemCount = 3};
    player.InitGameWithLoadedPlayerData();
    PopupManager::Show(std::make_shared<BringHomeMenuDefinition>(*Current().Data), PopupAdditionMode::STACK);
    Run(1);
    Picture("take_home_wanted.png");
    EXPECT_TRUE(IsSeen("Wanted"));
}

TEST_F(TakeHomeTest, WhatAGoalOfTheCampNeedsIsMarked) {
    WinAndTick();
    EXPECT_FALSE(IsSeen("ForGoal"));
    const LevelData& camp = *LevelDataManager::Find(Globals::k_homeLevelID);
    const auto& chain = camp.ChainGoals.begin()->second;
    SaveData_Level saved;
    saved.m_goals.Set(chain[0]->LocalID, {.m_localID = chain[0]->LocalID, .m_completed = true});
    VGSaveLoad::SaveLevelData(saved, camp.LevelID);
    const auto isMarkedFor = [&](Goal& goal, GameActionTypeID type) {
        const std::string before = std::exchange(goal.PrefabName, "Magic_Coin_2_Root");
        const GameActionTypeID typeBefore = std::exchange(goal.GoalType, type);
        PopupManager::Show(std::make_shared<BringHomeMenuDefinition>(*Current().Data),
                           PopupAdditionMode::STACK);
        Run(1);
        Picture("take_home_goal.png");
        goal.PrefabName = before, goal.GoalType = typeBefore;
        return IsSeen("ForGoal");
    };
    EXPECT_FALSE(isMarkedFor(*chain[0], GameActionTypeID::Match)) << "it is complete";
    EXPECT_FALSE(isMarkedFor(*chain[1], GameActionTypeID::Create)) << "he is to make it himself";
    EXPECT_TRUE(isMarkedFor(*chain[1], GameActionTypeID::Match));
}

TEST_F(TakeHomeTest, WhatIsGivenBackCostsNothing) {
    WinAndTick();
    Tick([](const BringHomeOffer& offer) { return offer.object && offer.object->IsAMonster(); });
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), m_gems);
    EXPECT_EQ(Waiting(), 3u);
}

TEST_F(TakeHomeTest, WhatWasTickedOutlivesAKill) {
    PlayEarlier([&] { WinAndTick(); });
    StartUp();
    Run(1);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    EXPECT_EQ(LevelDataManager::Find(Globals::k_firstLevelID)->TimesWon, 1);
    EXPECT_EQ(Waiting(), 4u);
}

TEST_F(TakeHomeTest, AKillWhileTheMenuOpensCostsNothingThatIsFree) {
    PlayEarlier([&] {
        m_chanceOfFreeEgg = 1;
        SaveEvents::Saved += [](bool) { // as soon as the victory counts
            const LevelData* level = LevelDataManager::Find(Globals::k_firstLevelID);
            if (level && level->TimesWon > 0) Kill();
        };
        WinAndTick();
    });
    StartUp();
    Run(1);
    EXPECT_EQ(Waiting(), 4u) << "an egg and three coins";
}

TEST_F(LevelEndTest, NobodyLeavesAVictoryThatCameBehindAPopup) {
    Start();
    Press("ExitLevel");
    Run(0.5f);
    Picture("level_options.png");
    EXPECT_EQ(TextOf("Return/Cost"), "Coming back costs nothing");
    WakeTheGate();
    Run(0.5f);
    Press("WorldMap");
    Run(2);
    EXPECT_EQ(Current().State(), LevelStateID::Complete);
    EXPECT_EQ(Game::GameState(), GameStateID::InLevel);
}

TEST_F(LevelEndTest, ALostLevelIsntBegunAnewByAKill) {
    PlayEarlier([&] {
        Start();
        Current().SetState(LevelStateID::Defeat);
        Run(3);
        VGSaveLoad::SavePlayerData();
    });
    StartUp();
    Run(1);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
}

TEST_F(LevelEndTest, WhoThrewTooMuchAwayMayBeginAgain) {
    Start();
    int seedsLeft = 2;
    for (DrawnObject* object : DrawnObject::All())
        if (object->Definition->PrefabName != "Gate_Of_Healing" && seedsLeft-- <= 0)
            object->DestroyDrawnObject(DeathReasonID::CheatUsed);
    Run(12);
    Picture("level_stuck.png");
    Press("BT_GreenButtonPressed");
    Run(2);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    EXPECT_FALSE(VGSaveLoad::LevelSaveVersion(Globals::k_firstLevelID));
}

TEST_F(LevelEndTest, AWonLevelCantBeReset) {
    Start();
    Press("ExitLevel");
    Run(0.5f);
    WakeTheGate(); // land heals on behind popups
    Run(0.5f);
    Press("Reset");
    Run(0.5f);
    Press("BT_GreenButtonPressed");
    Run(2);
    EXPECT_EQ(Current().State(), LevelStateID::Complete);
}

TEST_F(LevelEndTest, WhatWasBoughtOutlivesALevelThatIsLostOrBegunAnew) {
    for (const LevelStateID end : {LevelStateID::Resetting, LevelStateID::Defeat})
        PlayEarlier([&] {
            Start(Globals::k_firstLevelID);
            const Goods bought{.objects = {"Chest_2"}, .bubbleLabel = "Any", .levelID = Current().ID};
            bought.Give([] { return true; });
            LootOrb::Create({"Life_Particle_1_Root"}, {})->SetLabel("Script/ComboBonus"); // for this land
            Frames(2);
            Current().SetState(end);
        });
    RestartTest::Start(); // on the map
    const auto waiting = VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID);
    ASSERT_TRUE(waiting);
    EXPECT_EQ(waiting->m_drawnObjectsData.size(), 2u);
}

TEST_F(LevelEndTest, WhoBeginsAgainPaysNoMoreForLeavingBefore) {
    Start();
    Current().Data->TimesExitedWithoutEnd = 2;
    Current().SetState(LevelStateID::Resetting);
    Run(2);
    EXPECT_EQ(VGSaveLoad::LoadLevelStats(Globals::k_firstLevelID)->m_timesExitedWithoutEnd, 0);
    EXPECT_TRUE(IsSeen("Play")) << "the map asks whether to play it again";
}

TEST_F(LevelEndTest, DragonsFromTheCampFlyHomeFromALevelThatBeginsAgain) {
    Start();
    auto* guest = DrawnObject::CreateInFreeCell("Dragon_Leaf_2", ItemSource::Untracked, {})->As<Monster>();
    guest->m_homeLevelID = Globals::k_homeLevelID;
    Run(1);
    Current().SetState(LevelStateID::Resetting);
    Run(1);
    EXPECT_EQ(Game::GameState(), GameStateID::InLevel) << "the player sees it go";
    Run(3);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    EXPECT_EQ(OwnedMonsterManager::GetMonstersWithCurrentLevel(Globals::k_homeLevelID).size(), 1u);
}

TEST_F(LevelEndTest, WhatWinsMayStandThereAlready) {
    Start();
    LevelData& level = *Current().Data;
    level.LevelCompletion_PrefabAmount = 2;
    WakeTheGate();
    Run(1);
    EXPECT_EQ(Current().State(), LevelStateID::Playing);
    level.LevelCompletion_PrefabAmount = 1; // as a newer table may have it
    Game::Instance()->EnterLevel(Current().Data);
    Run(2);
    EXPECT_EQ(Current().State(), LevelStateID::Complete);
}

TEST_F(LevelEndTest, TheFirstSaveShowsTheLand) {
    Start();
    const auto saved = VGSaveLoad::LoadLevelData(Globals::k_firstLevelID);
    EXPECT_EQ(saved->m_cameraData.m_position.XY(), CameraManager::Instance()->Position2D());
}

TEST_F(LevelEndTest, CoinsLeftOnTheLandGoToThePurse) {
    Start();
    const int coins = Currencies::GetCurrencyAmount(CurrencyID::Emblems);
    DrawnObject::CreateInFreeCell("Magic_Coin_3_Root", ItemSource::Untracked, {});
    Frames(5);
    WakeTheGate();
    WaitFor("Tally/Continue", 40);
    EXPECT_GE(Currencies::GetCurrencyAmount(CurrencyID::Emblems),
              coins + int(MatchObjectDefinition::Find("Magic_Coin_3_Root")->Strength));
}

TEST_F(LevelEndTest, TheFeastWaitsForWhatHeHoldsAndOpensHisChests) {
    Start();
    const int coins = Currencies::GetCurrencyAmount(CurrencyID::Emblems);
    for (int i = 0; i < 3; ++i) DrawnObject::CreateInFreeCell("Chest_3", ItemSource::Untracked, {});
    DrawnObject* flower = DrawnObject::CreateInFreeCell("Dreamflower_2", ItemSource::Untracked, {});
    Run(2);
    const Vec2 place = CameraManager::Camera()->WorldToScreen(flower->DrawnCenter());
    const Vec2 view = CameraManager::Instance()->Position2D();
    TouchDown(place);
    TouchMove(place + Vec2{40, 0});
    WakeTheGate();
    Run(10);
    EXPECT_EQ(Current().State(), LevelStateID::Complete);
    EXPECT_FALSE(IsSeen("Victory"));
    EXPECT_TRUE(flower->Selected());
    EXPECT_LT(engine::Distance(CameraManager::Instance()->Position2D(), view), 0.1f);
    TouchUp();
    WaitFor("Tally/Continue", 40);
    EXPECT_TRUE(DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Chest_3")).empty());
    EXPECT_GT(Currencies::GetCurrencyAmount(CurrencyID::Emblems), coins);
}

TEST_F(LevelEndTest, CoinsAndChalicesForWhichThereIsNoRoomWaitInTheCamp) {
    Start();
    Currencies::Fill(CurrencyID::Emblems);
    Currencies::Fill(CurrencyID::Energy);
    Currencies::Fill(CurrencyID::Stone);
    DrawnObject::CreateInFreeCell("Magic_Coin_3_Root", ItemSource::Untracked, {});
    DrawnObject::CreateInFreeCell("Energy_1_Root", ItemSource::Untracked, {});
    DrawnObject::CreateInFreeCell("Stone_2_Root", ItemSource::FromGoal("Any"), {});
    Frames(5);
    WakeTheGate();
    WaitFor("Tally/Continue", 40);
    while (!Game::InWorld()) {
        if (IsSeen("Tally/Continue")) Tap({640, 360});
        Run(1);
    }
    const auto waiting = VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID);
    ASSERT_TRUE(waiting);
    ASSERT_EQ(waiting->m_drawnObjectsData.size(), 3u) << "each once, also what a goal gave";
    EXPECT_EQ(waiting->m_drawnObjectsData[0].m_prefabName, "Energy_1_Root");
    EXPECT_GE(waiting->m_drawnObjectsData[2].m_dynamicStrength,
              MatchObjectDefinition::Find("Magic_Coin_3_Root")->Strength);
}

TEST_F(LevelEndTest, TheFeastSaysOnceThatThePurseIsFull) {
    Start();
    Currencies::Fill(CurrencyID::Emblems);
    for (int i = 0; i < 5; ++i) DrawnObject::CreateInFreeCell("Magic_Coin_3_Root", ItemSource::Untracked, {});
    Frames(5);
    WakeTheGate();
    std::ptrdiff_t mostAtOnce = 0;
    for (int i = 0; i < 400 && !IsSeen("Tally/Continue"); ++i, Run(0.1f))
        mostAtOnce = std::max(
            mostAtOnce,
            std::ranges::count_if(engine::Scene::FindAll<FloatingText>(), [](const FloatingText* words) {
                return words->Owner()->GetInChildren<engine::TextRenderer>()->text == "Your purse is full.";
            }));
    EXPECT_EQ(mostAtOnce, 1);
}

TEST_F(LevelEndTest, AVictoryCountsOnceAlsoWhenThePlayerLeavesDuringTheFeast) {
    Start();
    WakeTheGate();
    Run(4);
    Game::Instance()->EnterLevel(Current().Data);
    Run(2);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    EXPECT_EQ(LevelDataManager::Find(Globals::k_firstLevelID)->TimesWon, 1);
}

TEST_F(LevelEndTest, AKillDuringTheFeastCostsNoStarAndNoPoint) {
    const auto notes = DataFolder() / "notes";
    for (const bool isTallied : {false, true}) {
        PlayEarlier([&] {
            Game::TutorialOn = false;
            StartUp(Globals::k_firstLevelID);
            Frames(5);
            WakeTheGate(); // the same land reaches a goal of its own
            Run(1);
            if (isTallied) WaitFor("Tally/Continue", 40);
            engine::Files::Write(notes, std::to_string(Current().Points));
        });
        PlayEarlier([&] {
            StartUp("");
            Run(1);
            const LevelData& level = *LevelDataManager::Find(Globals::k_firstLevelID);
            EXPECT_EQ(level.MaxStarsAchieved, 2);
            EXPECT_EQ(std::to_string(level.HighScore), engine::Files::Read(notes));
        });
    }
}

TEST_F(LevelEndTest, LandThatHealsWhileThePlayerLeavesStillWins) {
    Start();
    for (const Cell& cell : LandOfTheGate().Cells()) cell.DeathComponent()->HitByLifeParticle(50, 1);
    Frames(30);
    ASSERT_EQ(Current().State(), LevelStateID::Playing);
    Game::Instance()->EnterLevel(Current().Data);
    Run(1);
    EXPECT_EQ(Current().State(), LevelStateID::Complete);
    EXPECT_FALSE(DrawnObject::ObjectsOfCategory(CategoryID::LifeParticles).empty())
        << "what was too much flies on";
}

TEST_F(LevelEndTest, TheNextPlaceHasItsButtonsAlsoWhenTheLastWasWonWhileThePlayerLeft) {
    Start();
    WakeTheGate();
    Game::LoadLevel("Level_Start_2");
    Run(2);
    ASSERT_EQ(Current().ID, "Level_Start_2");
    EXPECT_TRUE(IsSeen("Settings"));
}

TEST_F(LevelEndTest, OnlyWhoHasWonBeforeCanBreakARecord) {
    Start();
    for (const int best : {0, 1}) {
        Current().Data->HighScore = best;
        WakeTheGate();
        WaitFor("Tally/Continue", 40);
        EXPECT_EQ(IsSeen("Tally/Best"), best > 0);
        EXPECT_EQ(IsSeen("Tally/Record"), best > 0);
        Tap({640, 360});
        Run(1);
        Game::LoadLevel(Globals::k_firstLevelID);
        Run(1);
    }
}

TEST_F(LevelEndTest, WithoutLivingLandTheLevelIsLostAndBeginsAnew) {
    Start();
    for (Cell* cell : std::vector(Board::Instance()->LivingCells())) cell->MakeDead(1);
    EXPECT_EQ(Current().State(), LevelStateID::Defeat);
    WaitFor("Defeat", 8);
    Run(1);
    Picture("defeat.png");
    Run(12);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    EXPECT_EQ(LevelDataManager::Find(Globals::k_firstLevelID)->TimesLost, 1);
    Game::LoadLevel(Globals::k_firstLevelID);
    Run(1);
    EXPECT_FALSE(Board::Instance()->LivingCells().empty());
}

TEST_F(GameTest, AGoalThatIsReachedAtOnceNamesNoNumber) {
    StartUp("Level_Start_1");
    Run(1);
    int count = 0;
    for (const auto& level : LevelDataManager::All())
        for (const auto& [name, goal] : level->AllGoalsIDMap) {
            if (goal->TimesToComplete != 1) continue;
            ++count;
            EXPECT_EQ(goal->Text().find('1'), std::string::npos) << goal->Text();
        }
    EXPECT_GT(count, 0);
    for (const auto& [name, five] : LevelDataManager::Find("Level_Grasslands_3")->AllGoalsIDMap) {
        if (name.find("Five") == std::string::npos) continue;
        five->TimesToComplete = 1; // as another table may have it
        EXPECT_EQ(five->Text(), "Merge five alike at once.");
    }
}

TEST_F(GameTest, NoHelpForAGoalInvitesToTapWhatATapUsesUp) {
    StartUp("Level_Start_1");
    Run(1);
    int count = 0;
    for (const auto& level : LevelDataManager::All())
        for (const auto& [name, goal] : level->AllGoalsIDMap) {
            const MatchObjectDefinition* wanted = MatchObjectDefinition::Find(goal->PrefabName);
            if (!wanted || goal->m_locKey_helpText != "Goals/Create_Help") continue;
            ++count;
            for (int position = 1; position <= wanted->ChainPosition; ++position) {
                const auto* kind = DiscoveryChain::GetChainSiblingAtIndex(wanted, position);
                EXPECT_FALSE(kind && kind->TapBehavior && kind->TapBehavior->DieOnTap)
                    << level->LevelID << " asks for " << goal->PrefabName;
            }
        }
    EXPECT_GT(count, 0);
}

TEST_F(GameTest, TheBannerOfAPlaceMakesWayForACardAboutAGoal) {
    engine::Screen::SetSize(720, 1280);
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(1);
    ASSERT_TRUE(InLevel_UIEventHandler::IsBannerShown());
    Press("Goal1");
    EXPECT_FALSE(InLevel_UIEventHandler::IsBannerShown());
    Picture("goal_on_arrival.png");
}

TEST_F(GameTest, OneNewGoalAtATimeAsksToBeRead) {
    Game::TutorialOn = false;
    StartUp("Level_Start_1");
    Run(1);
    EXPECT_TRUE(IsSeen("Goal1/New"));
    EXPECT_FALSE(IsSeen("Goal2/New"));
    Press("Goal1");
    EXPECT_FALSE(IsSeen("Goal1/New"));
    EXPECT_TRUE(IsSeen("Goal2/New"));
}

TEST_F(GameTest, AGoalTellsItsFirstStepItsHalfAndOnceItsEnd) {
    Game::TutorialOn = false;
    StartUp("Level_Start_1");
    Run(1);
    Goal& goal = *GoalManager::GetActiveStarQuest(0);
    goal.TimesToComplete = 6;
    std::vector<int> told;
    for (int step = 1; step < 6; ++step) {
        goal.SetSatisfactionCount(step);
        Run(2);
        if (IsSeen("Goal1/Toast")) told.push_back(step);
        Run(3);
    }
    EXPECT_EQ(told, (std::vector{1, 3}));
    goal.SetSatisfactionCount(6);
    Frames(2);
    UIPanelManager::HideHUD(); // the view glides somewhere, and is there before the goal tells it
    Frames(2);
    UIPanelManager::ShowHUD(true);
    Run(1);
    EXPECT_FALSE(IsSeen("Goal1/Complete")) << "it would be told once more";
    Run(0.6f);
    EXPECT_TRUE(IsSeen("Goal1/Complete"));
}

TEST_F(GameTest, AGoalTellsNothingInTheNextLevel) {
    Game::TutorialOn = false;
    StartUp("Level_Grove_7");
    Run(1);
    GoalManager::GetActiveStarQuest(1)->SetSatisfactionCount(3);
    Game::LoadLevel("Level_Grove_8");
    Run(3);
    ASSERT_EQ(Game::CurrentLevel()->ID, "Level_Grove_8");
    EXPECT_EQ(TextOf("Goal2/InProgress/Count"), GoalManager::GetActiveStarQuest(1)->CountLabelText());
}

TEST_F(GameTest, GoalsOfTheCampEarnStarsAndFollowOneAnother) {
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Frames(2); // the tables are read, and the camp isn't open yet
    LevelData& camp = *LevelDataManager::Find("Level_Home");
    const LevelData::Goals goals = camp.ChainGoals.at(GoalChainID::A);
    AskFor("Mushroom_3", *goals.at(0));
    AskFor("Dreamflower_5", *goals.at(3));
    camp.ChainGoals = {{GoalChainID::A, goals}}; // no other goals
    goals.at(0)->OverrideReward = "Chest_1";
    Run(1);
    EXPECT_FALSE(IsSeen("Total/Tally"));
    DrawnObject::CreateInFreeCell("Mushroom_3", ItemSource::Untracked, {});
    const int chests = DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find("Chest_1"));
    Run(5);
    PopupManager::CloseAll();
    EXPECT_EQ(TextOf("Total/Tally/Number"), "1");
    EXPECT_EQ(DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find("Chest_1")), chests + 1);
    for (const int next : {1, 2}) {
        EXPECT_FALSE(IsSeen("Goal1/Complete")) << "the first ones go on by themselves";
        UIPanelManager::HideHUD(); // the view glides somewhere
        goals.at(std::size_t(next))->Skip(false);
        Frames(2);
        UIPanelManager::ShowHUD(true);
        Run(5);
    }
    DrawnObject::CreateInFreeCell("Dreamflower_5", ItemSource::Untracked, {});
    Run(5);
    PopupManager::CloseAll();
    Picture("camp_goal_waits.png");
    EXPECT_TRUE(IsSeen("Goal1/Complete"));
    EXPECT_TRUE(IsSeen("Goal1/New")) << "it wants to be tapped";
    Press("Goal1");
    Run(0.5f);
    Picture("camp_goal.png");
    Press("Info/Next");
    Run(0.5f);
    EXPECT_FALSE(IsSeen("Goal1/Complete"));
}

TEST_F(GameTest, ATapAloneSkipsNoGoalForGems) {
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(2);
    const Goal& goal = *GoalManager::GetActiveStarQuest(0);
    Currencies::SetCurrencyAmount(CurrencyID::Premium, goal.SkipCostGems, true);
    Press("Goal1");
    Run(0.5f);
    Press("Info/Skip");
    Run(1);
    Picture("goal_skip.png");
    EXPECT_FALSE(goal.Complete);
    Press("Confirm");
    Run(1);
    EXPECT_TRUE(goal.Complete);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 0);
}

TEST_F(GameTest, NowAndThenAGoalGivesAPurpleStar) {
    Game::TutorialOn = false;
    StartUp("Level_Grasslands_3");
    Run(1);
    const auto stars = [&] {
        Run(4);
        return DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find(PurpleStarManager::k_star));
    };
    Goal& goal = *GoalManager::GetActiveStarQuest(0);
    goal.OverrideReward = "Chest_1";
    for (int i = 0; i < 4; ++i) goal.Skip(false);
    EXPECT_EQ(stars(), 0) << "a chest stays a chest";
    goal.OverrideReward.clear();
    for (int i = 0; i < 100; ++i) goal.Skip(false);
    const int found = stars();
    EXPECT_GT(found, 1);
    EXPECT_LT(found, 20);
}

TEST_F(GameTest, AnEventsLevelRemembersWhatWasHarvestedThere) {
    Game::TutorialOn = false;
    StartUp("Level_Event_Lanterns");
    Run(1);
    LevelUtils::levelStats.OnHarvest("Dreamflower_2", true);
    Game::Instance()->EnterLevel(Game::CurrentLevel()->Data);
    Run(2);
    EXPECT_EQ(LevelUtils::levelStats.harvestsByOrder["Dreamflower_2"], 1);
}

TEST_F(GameTest, AGoalsRewardWaitsForThoseWhoLeaveBeforeItFalls) {
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(1);
    Goal& goal = *GoalManager::GetActiveStarQuest(0);
    goal.OverrideReward = "Chest_2";
    goal.Skip(false);
    Frames(30);
    Game::Request_LoadWorldMap();
    Run(2);
    Game::Request_LoadHome();
    Run(2);
    const auto holdsTheReward = [](const DrawnObject* object) {
        const auto* orb = object->Get<LootOrb>();
        return orb && std::ranges::count(orb->Inside(), "Chest_2") == 1;
    };
    EXPECT_EQ(std::ranges::count_if(DrawnObject::All(), holdsTheReward), 1);
}

} // namespace
} // namespace game
