#include "beings/dragons/OwnedMonsterManager.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "data/InnerMetrics.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/PurchaseHistoryManager.h"
#include "engine/draw/Camera.h"
#include "engine/object/Frame.h"
#include "engine/store/Files.h"
#include "engine/store/SqliteConnection.h"
#include "features/egg_bank/VGEggBankManager.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "game/Game.h"
#include "game/OtherPlaces.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/SaveLoad.h"
#include "save/engine/SyncRecord.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSaveStorage.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "tests/FullDisk.h"
#include "tests/Restart.h"

#include <chrono>
#include <csignal>
#include <thread>
#include <unistd.h>

namespace game {
namespace {

using engine::Files::Path;

using SavedGameTest = RestartTest;

std::string WhatThePlayerHas() {
    std::string all = fmt::format(
        "{}: {} coins, {}\n", ServiceLocator::Instance().GetService<IUserService>().GetUserId(),
        Currencies::GetCurrencyAmount(CurrencyID::Emblems), Game::TapConfirmSettingOn ? "confirms" : "");
    all += fmt::format("spent {} gems, bought {}, banked {}, read {}\n", InnerMetrics::Data().GemsSpent,
                       PurchaseHistoryManager::GetPurchaseCount("egg"),
                       fmt::join(VGEggBankManager::CollectedEggs, " "),
                       fmt::join(TomeTipManager::TipsShownBefore, " "));
    for (const DrawnObject* object : DrawnObject::All())
        all +=
            fmt::format("{} {} at {}\n", object->GUID(), object->ToString(), object->m_metaCell.ToString());
    for (const Cell* cell : Board::Instance()->DeadCells())
        all += fmt::format("{},{} ", cell->XIndex(), cell->YIndex());
    return all;
}

TEST_F(SavedGameTest, ANewPlayerHasAWorldMap) {
    Start();
    EXPECT_EQ(VGSyncManager::Instance()->GetGameState("_WorldMap").ToString(),
              R"({"0":{"0":{"x":2.56,"y":21.41,"z":-10},"1":3},"1":null,"2":{}})");
}

TEST_F(SavedGameTest, DeletingAllSavesBeginsAnew) {
    Start();
    const int coins = Currencies::GetCurrencyAmount(CurrencyID::Emblems);
    Currencies::Credit(CurrencyID::Emblems, 77);
    VGSaveLoad::SavePlayerData();
    engine::Files::Write(DataFolder() / "Tutorial.txt", "of an old version");
    SaveLoad::DELETE_ALL_SAVES();
    Run(3); // red buttons wake late
    Press("BT_GreenButtonPressed");
    Run(3);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Emblems), coins);
    EXPECT_TRUE(Game::InWorld());
    EXPECT_FALSE(engine::Files::Exists(DataFolder() / "Tutorial.txt"));
}

TEST_F(SavedGameTest, ThePlayersRecordKeepsWhatNobodyHasTakenOver) {
    Start();
    SaveData_PlayerData saved = SaveData_PlayerData::GetSaveDataObject();
    saved.MigrationFlags.SetFlag("moved");
    saved.FlyByShopsSaveData.ItemsOffer.PurchaseBubble._items = {{"Egg_1"}};
    saved.m_emblems = 12;
    saved.m_claimableDenChestData = 3;
    saved.InitGameWithLoadedPlayerData();
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Emblems), 12);
    EXPECT_EQ(Export(SaveData_PlayerData::GetSaveDataObject()).ToString(), Export(saved).ToString());
}

TEST_F(SavedGameTest, WhoBeganWithLessRoomHasThatOfANewPlayer) {
    Start();
    const int room = Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Energy);
    SaveData_PlayerData saved = SaveData_PlayerData::GetSaveDataObject();
    saved.m_cap_energy = 10;
    saved.m_cap_emblems += 150; // a storage that he built
    saved.InitGameWithLoadedPlayerData();
    EXPECT_EQ(Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Energy), room);
    EXPECT_EQ(Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Emblems), saved.m_cap_emblems);
}

TEST_F(SavedGameTest, GoesOnAfterARestart) {
    const Path notes = DataFolder() / "notes";
    PlayEarlier([&] {
        Start();
        const std::string fresh = WhatThePlayerHas();
        DrawnObject::All().front()->DestroyDrawnObject(DeathReasonID::Sold);
        Board::Instance()->DeadCells().front()->TryInstantHeal();
        Currencies::Credit(CurrencyID::Emblems, 3);
        Currencies::Charge(CurrencyID::Premium, 1);
        PurchaseHistoryManager::IncPurchaseCount("egg");
        VGEggBankManager::CollectedEggs = {"Dragon_Leaf_0", "Dragon_Water_0"};
        TomeTipManager::TipsShownBefore = {"Tip_Pause"};
        Frames(5);
        Game::Instance()->OnAppPaused(true);
        Game::TapConfirmSettingOn = true;
        VGSaveLoad::SaveSettings();
        EXPECT_NE(WhatThePlayerHas(), fresh);
        engine::Files::Write(notes, WhatThePlayerHas());
    });
    Start();
    EXPECT_EQ(WhatThePlayerHas(), engine::Files::Read(notes));
}

TEST_F(SavedGameTest, AKillTakesSeconds) {
    const auto nests = [] {
        return DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find("Dragon_Violet_Nest"));
    };
    PlayEarlier([&] {
        OpenCamp();
        Run(10);
        ASSERT_EQ(nests(), 0);
        const DrawnObject* nest =
            DrawnObject::CreateInFreeCell("Dragon_Violet_Nest", ItemSource::Untracked, {});
        Run(1);
        const Vec2 place = CameraManager::Camera()->WorldToScreen(nest->DrawnCenter());
        TouchDown(place);
        TouchMove(place + Vec2(50, 0)); // and he holds it, undecided
        Run(6);
        EXPECT_TRUE(MasterObjectMover::IsDraggingObject());
    });
    StartUp("Level_Home");
    Frames(5);
    EXPECT_EQ(nests(), 1);
}

TEST_F(SavedGameTest, GoesOnWhereThePlayerWas) {
    PlayEarlier([&] {
        Start();
        Game::Request_LoadWorldMap();
        Run(1);
    });
    PlayEarlier([&] {
        Start();
        ASSERT_EQ(Game::GameState(), GameStateID::WorldMap);
        Game::LoadLevel("Level_Grasslands_1");
        Run(1);
    });
    Start();
    ASSERT_TRUE(Game::CurrentLevel());
    EXPECT_EQ(Game::CurrentLevel()->ID, "Level_Grasslands_1");
}

TEST_F(SavedGameTest, WhatWasSoldStaysSold) {
    const Path notes = DataFolder() / "notes";
    PlayEarlier([&] {
        Start();
        DrawnObject::All().front()->DestroyDrawnObject(DeathReasonID::Sold);
        Currencies::Credit(CurrencyID::Emblems, 5);
        VGSaveLoad::SavePlayerData();
        engine::Files::Write(notes, WhatThePlayerHas());
    });
    Start();
    EXPECT_EQ(WhatThePlayerHas(), engine::Files::Read(notes));
}

TEST_F(SavedGameTest, WhatALevelGaveOutlivesIt) {
    PlayEarlier([&] {
        Start();
        Currencies::Credit(CurrencyID::Emblems, 5);
        Game::Instance()->LevelCompleted();
        Frames();
        engine::Files::Write(DataFolder() / "notes",
                             std::to_string(Currencies::GetCurrencyAmount(CurrencyID::Emblems)));
    });
    Start();
    EXPECT_EQ(std::to_string(Currencies::GetCurrencyAmount(CurrencyID::Emblems)),
              engine::Files::Read(DataFolder() / "notes"));
}

TEST_F(SavedGameTest, DragonsBelongToThePlayer) {
    StartUp(Globals::k_homeLevelID);
    Frames(5);
    const auto here = [] {
        return DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find("Dragon_Leaf_1"));
    };
    const auto enter = [&](const char* id) {
        auto level = std::make_shared<LevelData>();
        level->LevelID = id;
        level->IsAHomeArea = id == std::string(Globals::k_homeLevelID);
        Game::Instance()->EnterLevel(std::move(level));
        Run(0.5f);
    };
    DrawnObject* dragon = DrawnObject::CreateInFreeCell("Dragon_Leaf_1", ItemSource::Untracked, {});
    Frames(2);
    const std::uint64_t guid = dragon->GUID();
    enter(Globals::k_firstLevelID);
    EXPECT_EQ(here(), 0);
    const SaveData_DrawnObject* known = OwnedMonsterManager::GetMonsterSaveDataWithGUID(guid);
    ASSERT_TRUE(known);
    EXPECT_TRUE(known->m_monsterData->IsAtHome());
    enter(Globals::k_homeLevelID);
    EXPECT_EQ(here(), 1);

    // The last one may go, too.
    DrawnObject::TryGetFromGuidMap(guid)->DestroyDrawnObject(DeathReasonID::Sold);
    enter(Globals::k_homeLevelID);
    EXPECT_TRUE(Game::CurrentLevel());
    EXPECT_EQ(OwnedMonsterManager::GetOwnedMonstersCount(), 0);
    EXPECT_EQ(here(), 0);
}

TEST_F(SavedGameTest, StopsAndSaysSoWhenTheDiskIsFull) {
    Start();
    {
        const FullDisk full;
        Game::CurrentLevel()->Save();
    }
    Frames(60);
    EXPECT_FALSE(Game::CurrentLevel());
    EXPECT_EQ(TextOf("Header"), "Your game can't be saved");
    Press("BT_ConfirmButtonPressed");
}

TEST_F(SavedGameTest, StopsAlsoOnTheWayToAFriendWhenTheDiskIsFull) {
    OpenCamp();
    EXPECT_TRUE(EnterOtherPlace({.loading = GameStateID::LoadingFriendCamp,
                                 .shown = GameStateID::InFriendCamp,
                                 .scene = "Scene_Camp",
                                 .loadingText = "Script/Load_EnteringCamp",
                                 .open = [] {}}));
    const FullDisk full;
    Run(1);
    EXPECT_EQ(TextOf("Header"), "Your game can't be saved");
}

TEST_F(SavedGameTest, NoCoverHidesThatTheDiskIsFull) {
    OpenCamp();
    Game::Request_LoadWorldMap();
    const FullDisk full;
    Game::SavePlace(); // the program is put aside while the cover comes
    Run(1);
    Press("BT_ConfirmButtonPressed");
}

TEST_F(SavedGameTest, LeavesADamagedDatabaseAlone) {
    VGSaveStorage::RunAndroidMigration();
    const std::string file = VGSaveStorage::DatabaseInfo().dbPath, damaged(5000, '?');
    engine::Files::Write(file, damaged);
    StartUp();
    Frames(60);
    EXPECT_EQ(TextOf("Header"), "Your saves can't be opened");
    EXPECT_EQ(engine::Files::Read(file), damaged);
    EXPECT_NE(engine::Files::Read(DataFolder() / "crash_reports.jsonl").find("LoadingFunnelFail"),
              std::string::npos);
}

TEST_F(SavedGameTest, TakesAnEmptyDatabaseForADamagedOne) {
    PlayEarlier([&] { Start(); });
    engine::Files::Write(VGSaveStorage::DatabaseInfo().dbPath, "");
    StartUp();
    Frames(60);
    EXPECT_EQ(TextOf("Header"), "Your saves can't be opened");
}

TEST_F(SavedGameTest, GoesOnFromTheLastCopyWhenTheSavesAreDamaged) {
    const std::string damaged(5000, '?');
    PlayEarlier([&] {
        Start();
        Currencies::SetCurrencyAmount(CurrencyID::Premium, 77, true);
        VGSaveLoad::SavePlayerData();
    });
    PlayEarlier([&] { Start(); }); // copies what is there
    const std::string file = VGSaveStorage::DatabaseInfo().dbPath;
    engine::Files::Write(file, damaged);
    engine::Files::Delete(file + "-wal"); // from which it could be mended
    PlayEarlier([&] {
        StartUp();
        Frames(60);
        const FullDisk full;
        Press("BT_GreenButtonPressed");
        Frames(60);
        EXPECT_EQ(TextOf("Header"), "There is no room left");
    });
    PlayEarlier([&] {
        StartUp();
        Frames(60);
        Picture("saves_copy.png");
        Press("BT_GreenButtonPressed");
    });
    const auto aside = engine::Files::List(Path(file).parent_path(), "hc_db.db.damaged");
    ASSERT_EQ(aside.size(), 1u);
    EXPECT_EQ(engine::Files::Read(aside[0]), damaged);
    Start();
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 77);
}

TEST_F(SavedGameTest, ACampThatCantBeReadDoesntTakeThePlaceOfTheLastCopy) {
    PlayEarlier([&] {
        OpenCamp();
        Game::CurrentLevel()->Save();
    });
    const std::string file = VGSaveStorage::DatabaseInfo().dbPath;
    for (const char* damaged : // its land, its tiles, its objects
         {R"({"1":"?"})", R"({"1":{"0":"?"}})", R"({"2":"?"})", R"({"2":null})"}) {
        engine::SqliteConnection(file).Execute(
            fmt::format("UPDATE storage SET data = '{}' WHERE file = 'Level_Home'", damaged));
        PlayEarlier([&] {
            StartUp("Level_Home");
            Run(2);
            EXPECT_EQ(TextOf("Header"), "Your saves can't be opened") << damaged;
        });
        EXPECT_FALSE(engine::Files::Exists(file + ".copy")) << damaged;
    }
}

TEST_F(SavedGameTest, AsksForRoomWhenTheDiskIsFullAtTheStart) {
    const FullDisk full;
    StartUp();
    Frames(60);
    EXPECT_EQ(TextOf("Header"), "There is no room left");
}

TEST_F(SavedGameTest, ReportsNameThePlayer) {
    Start();
    ErrorReporting::RecordException("Shop", "closed");
    EXPECT_NE(engine::Files::Read(DataFolder() / "crash_reports.jsonl")
                  .find(ServiceLocator::Instance().GetService<IUserService>().GetUserId()),
              std::string::npos);
}

TEST_F(SavedGameTest, OneGameAtATimeUsesTheSaves) {
    int isRunning[2];
    ASSERT_EQ(pipe(isRunning), 0);
    const pid_t first = fork();
    if (first == 0) {
        Start();
        if (write(isRunning[1], "", 1) == 1) pause();
        _exit(1);
    }
    char signal;
    ASSERT_EQ(read(isRunning[0], &signal, 1), 1);
    PlayEarlier([&] {
        StartUp();
        Frames(60);
        EXPECT_EQ(TextOf("Header"), "The game is open already");
        engine::Frame::AnnounceQuit();
    });
    std::thread killer([first] {
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        kill(first, SIGKILL);
        waitpid(first, nullptr, 0);
    });
    Start(); // at once
    killer.join();
    EXPECT_TRUE(Game::CurrentLevel()) << "a killed game leaves no lock behind";
}

TEST_F(SavedGameTest, TakesNoDamagedFileForAnEmptyOne) {
    const auto damage = [&](const char* file) {
        PlayEarlier([&] { Start(); });
        SqliteConnection(VGSaveStorage::DatabaseInfo().dbPath)
            .Execute(fmt::format(R"(REPLACE INTO storage VALUES ('{}', '{{"0":'))", file));
    };
    damage("Level_Start_1");
    PlayEarlier([&] {
        Start();
        EXPECT_TRUE(Game::CurrentLevel()) << "begins afresh";
    });
    EXPECT_EQ(engine::Files::Read(DataFolder() / "files/damaged/Level_Start_1.json"), R"({"0":)");
    damage("Tutorial");
    PlayEarlier([&] {
        Start();
        EXPECT_TRUE(Game::CurrentLevel()) << "tips may be read again";
    });
    damage("_Settings");
    PlayEarlier([&] {
        Start();
        EXPECT_TRUE(Game::CurrentLevel());
        EXPECT_FALSE(Game::CanMakePurchase()) << "somebody may have locked the shop";
    });
    damage("_WorldMap");
    PlayEarlier([&] {
        Start();
        Game::Request_LoadWorldMap();
        Run(1);
        EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
        EXPECT_TRUE(engine::Files::Exists(DataFolder() / "files/damaged/_WorldMap.json"));
    });
    damage("_playerData");
    Start();
    Frames(60);
    EXPECT_EQ(TextOf("Header"), "Your saves can't be opened");
}

} // namespace
} // namespace game
