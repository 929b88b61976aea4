// Saves that can't be used as they are, and the settings that say how they are written.
#include "beings/dragons/OwnedMonsterManager.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "config/AXOManager.h"
#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Text.h"
#include "engine/json/Json.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "engine/store/SqliteConnection.h"
#include "features/crm/CRMOfferManagementService.h"
#include "framework/services/VGServices.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/map/WorldMapManager.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "persistence/sqlite/Helper.h"
#include "save/engine/SavesCopy.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSaveStorage.h"
#include "save/records/SaveData_LevelStats.h"
#include "tests/Restart.h"

#include <fmt/format.h>

#include <limits>
#include <unistd.h>

namespace game {
namespace {

namespace fs = std::filesystem;

struct UnusualSavesTest : RestartTest {
    static fs::path Saves() { return VGSaveStorage::DatabaseInfo().dbPath; }
};

TEST_F(UnusualSavesTest, WhatWasDoneStaysAlsoWhenNoBoardMayBeWrittenWhileItIsLeft) {
    PlayEarlier([&] {
        Start();
        HalcyraAppConfig::Settings.PreventLevelSaveDuringSceneSwitch = true;
        DrawnObject::All().front()->DestroyDrawnObject(DeathReasonID::Sold);
        Frames();
        engine::Files::Write(DataFolder() / "notes", std::to_string(DrawnObject::All().size()));
        Game::Request_LoadWorldMap();
        Run(2);
        ASSERT_TRUE(Game::InWorld());
    });
    StartUp("Level_Start_1");
    Frames(5);
    EXPECT_EQ(std::to_string(DrawnObject::All().size()), engine::Files::Read(DataFolder() / "notes"));
    EXPECT_EQ(Game::CurrentLevel()->Data->TimesExitedWithoutEnd, 1);
}

TEST_F(UnusualSavesTest, CountsBeyondAllLimitsDontKeepTheMapClosed) {
    for (const int nonsense : {std::numeric_limits<int>::min(), std::numeric_limits<int>::max()})
        PlayEarlier([&] {
            PlayEarlier([&] {
                Start();
                for (const auto& level : LevelDataManager::All())
                    VGSaveLoad::SaveLevelStats({.m_timesWon = nonsense,
                                                .m_maxStarsAchieved = nonsense,
                                                .m_numProgressRewardsCollected = nonsense,
                                                .m_timesExitedWithoutEnd = nonsense},
                                               level->LevelID);
            });
            Start();
            Game::Request_LoadWorldMap();
            Run(2);
            EXPECT_TRUE(Game::InWorld());
            EXPECT_GE(LevelDataManager::TotalStarsEarned(), 0);
            EXPECT_GT(WorldMapManager::CostToReturn(*LevelDataManager::Find("Level_Grasslands_2")), 0);
        });
}

struct BreaksLoading : engine::Component {
    COMPONENT(BreaksLoading, engine::Component)
    void SetUpOnCreate() override {
        if (isMemoryShort) throw std::bad_alloc();
        throw std::runtime_error("as nobody foresaw");
    }
    static inline bool isMemoryShort = false;
};
REGISTER_COMPONENT(BreaksLoading)

struct BrokenLevelTest : UnusualSavesTest {
    void OpenBrokenLevel() {
        const fs::path templates = DataFolder() / "templates";
        PlayEarlier([&] {
            Start();
            const std::string name = DrawnObject::All().front()->Definition->TemplateName();
            engine::Files::Write(templates / (name + ".json"), R"({"components": {"BreaksLoading": {}}})");
        });
        engine::Template::AddFolder(templates);
        Start();
        Run(3);
        EXPECT_TRUE(Game::InWorld());
    }
};

TEST_F(BrokenLevelTest, KeepsItsSaveWhenOnlyMemoryWasShort) {
    BreaksLoading::isMemoryShort = true;
    OpenBrokenLevel();
    BreaksLoading::isMemoryShort = false;
    EXPECT_TRUE(VGSaveLoad::LevelSaveVersion("Level_Start_1"));
}

TEST_F(BrokenLevelTest, BeginsAfreshWhenItCantBeBuiltFromItsSave) {
    OpenBrokenLevel();
    EXPECT_FALSE(VGSaveLoad::LevelSaveVersion("Level_Start_1"));
    EXPECT_TRUE(fs::exists(Saves().parent_path() / "damaged/Level_Start_1.json"))
        << "for whoever examines it";
}

// As after a start as root.
TEST_F(UnusualSavesTest, ThoseOfAnotherUserAskForHim) {
    PlayEarlier([&] { Start(); });
    for (const auto& file : fs::recursive_directory_iterator(DataFolder()))
        fs::permissions(file, fs::perms::all);
    for (const fs::path& closed : {Saves(), fs::path(DataFolder())}) {
        fs::permissions(closed, fs::perms::none);
        PlayEarlier([&] {
            constexpr uid_t k_nobody = 65534;
            ASSERT_TRUE(getuid() != 0 || setuid(k_nobody) == 0); // to root nothing is closed
            StartUp();
            Frames(60);
            EXPECT_NE(TextOf("Body").find("another user"), std::string::npos);
        });
        fs::permissions(closed, fs::perms::all);
    }
}

TEST_F(UnusualSavesTest, NoNewGameBeginsWhereADiskIsMissing) {
    PlayEarlier([&] { Start(); });
    fs::remove(Saves());
    fs::create_symlink(DataFolder() / "unplugged/hc_db.db", Saves());
    StartUp();
    Frames(60);
    EXPECT_EQ(TextOf("Header"), "Your saves can't be opened");
    EXPECT_TRUE(fs::is_symlink(Saves()));
}

TEST_F(UnusualSavesTest, NoNewGameBeginsBesideTheCopyOfALostOne) {
    for (int start = 0; start < 2; ++start) PlayEarlier([&] { Start(); }); // the second one makes the copy
    fs::remove(Saves());
    StartUp();
    Frames(60);
    EXPECT_EQ(TextOf("Header"), "Your saves can't be opened");
}

static std::string StoredIn(const fs::path& saves, const std::string& file) {
    return engine::SqliteConnection(saves)
        .Read("SELECT data FROM storage WHERE file = " + Helper::ApplyLiteral(file))
        .cells.at(0)[0]
        .As<std::string>();
}
static void StoreIn(const fs::path& saves, const std::string& file, const std::string& data) {
    engine::SqliteConnection(saves).Execute(fmt::format(
        "REPLACE INTO storage VALUES ({}, {})", Helper::ApplyLiteral(file), Helper::ApplyLiteral(data)));
}

TEST_F(UnusualSavesTest, DamageInALevelsFilesCostsNeitherItsLandNorTheDailyCopy) {
    PlayEarlier([&] { Start(); });
    const std::string level = StoredIn(Saves(), "Level_Start_1");
    StoreIn(Saves(), "Level_Start_1",
            engine::ReplaceAll(level, R"("8":1,)", R"("8":"?",)")); // the map's version
    StoreIn(Saves(), "Level_Grasslands_1_stats", "{");
    Start();
    EXPECT_EQ(Game::CurrentLevelId(), "Level_Start_1");
    EXPECT_TRUE(SavesCopy::Date());
}

// Whatever one value of a save says, the game opens, and all else is there.
TEST_F(UnusualSavesTest, AnOddValueCostsNoOther) {
    const auto stored = [](const std::string& file) { return StoredIn(Saves(), file); };
    const auto store = [](const std::string& file, const std::string& data) { StoreIn(Saves(), file, data); };
    PlayEarlier([&] {
        OpenCamp();
        DrawnObject::CreateInFreeCell("Dragon_Leaf_1", ItemSource::Untracked, {});
        Currencies::SetCurrencyAmount(CurrencyID::Premium, 77, true);
        Run(1);
        Game::Request_LoadWorldMap(); // which is saved, too
        Run(2);
        Game::Request_LoadHome();
        Run(2);
        VGSaveLoad::SavePlayerData();
    });
    const std::vector<std::string> files{"_playerData", "_ownedMonsters", "_WorldMap", "Level_Home"};
    std::vector<std::string> good;
    std::ranges::transform(files, std::back_inserter(good), stored);

    // A star stands for the first of a list or map.
    const struct {
        const char *file, *place, *value;
    } cases[] = {
        {"_playerData", "0", "{}"},            // coins
        {"_playerData", "2", "{}"},            // gems, which the copy made meanwhile still has
        {"_playerData", "4", "null"},          // how many coins can be kept
        {"_playerData", "64.2.3", "[{}]"},     // deep in the shop's settings
        {"_ownedMonsters", "0.*.0", R"("x")"}, // the dragon's guid
        {"_ownedMonsters", "0.*.15", "null"},  // where it lives
        {"_ownedMonsters", "0.*.19", "true"},  // something carries it
        {"_ownedMonsters", "0.*.15.1", R"("x")"},
        {"_WorldMap", "0.0.y", "-1000"}, // the height of the view
        {"Level_Home", "2.*.0", "{}"},
        {"Level_Home", "2.*.18", R"("many")"},
        {"Level_Home", "3.0.x", "1e38"}, // the view
        {"Level_Home", "9", "true"},     // it was won
    };
    for (const auto& [file, place, value] : cases) {
        SCOPED_TRACE(fmt::format("{} {} = {}", file, place, value));
        for (std::size_t i = 0; i < files.size(); ++i) store(files[i], good[i]);
        engine::Json document = engine::ParseJson(stored(file));
        engine::Json* at = &document;
        for (const std::string& key : engine::Split(place, '.'))
            at = key == "*" ? &*at->begin() : &(*at)[key];
        *at = engine::ParseJson(value);
        store(file, engine::JsonText(document));
        PlayEarlier([&] {
            Game::TutorialOn = false;
            Start();
            Run(1);
            ASSERT_EQ(Game::CurrentLevelId(), "Level_Home");
            EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 77);
            EXPECT_GE(Currencies::GetCurrencyCapWithoutBoost(CurrencyID::Emblems), 500);
            EXPECT_EQ(DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Dragon_Leaf_1")).size(), 1u);
            PopupManager::CloseAll();
            Game::Request_LoadWorldMap();
            Run(2);
            ASSERT_TRUE(Game::InWorld());
            EXPECT_EQ(OwnedMonsterManager::GetOwnedMonstersCount(), 1);
            EXPECT_NEAR(CameraManager::Instance()->Y(), 21.4f, 0.5f) << "only sky";
        });
    }
}

// The same for lists and maps that aren't in the saves.
TEST_F(UnusualSavesTest, AnOddEntryCostsNoOther) {
    PlayEarlier([&] {
        Start();
        VGServices::GetDB()->SetString("historic_crm_offers_v2", R"({"odd":[],"basket":{"showCounter":3}})",
                                       true);
        VGServices::GetDB()->SetString("initial_gem_amount", "many", true); // of a test
        VGServices::GetDB()->SetString("locked_chest_cost", "2", true);
        engine::Files::Write(DataFolder() / "experiments.json",
                             R"({"odd":[],"hc_shop":{"Id":"hc_shop","Variant":"main","Variables":{}}})");
    });
    Start();
    EXPECT_EQ(CRMOfferManagementService::Instance().GetShowCount("basket"), 4);
    EXPECT_TRUE(AXOManager::GetExperiment("hc_shop"));
    EXPECT_EQ(HalcyraAppConfig::CHEST_PRICE_MULTIPLIER(), 2);
}

} // namespace
} // namespace game
