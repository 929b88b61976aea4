/*
 * Plays the delivery of lands, drawings and asset bundles against a local server whose answers can
 * be cut, delayed, held back or missing. The first part starts the whole game and looks at where
 * the player ends up. The next loads the asset map and checks which source wins. The last puts a
 * small map with three bundles on the server and uses the bundle service directly, once with its
 * queue and once without. Answers come in real time, so tests wait on a condition with WaitFor,
 * while Run lets game time pass.
 */
#include "assembly/PlayerData.h"
#include "assembly/StartUp.h"
#include "assets/AssetBundleDownloaderQueue.h"
#include "assets/AssetBundleService.h"
#include "assets/AssetBundleUtility.h"
#include "assets/PrefabDB.h"
#include "engine/content/AssetBundle.h"
#include "engine/crypto/Gzip.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/json/Json.h"
#include "engine/store/Preferences.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/Context.h"
#include "framework/services/ServiceLocator.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/LevelBundles.h"
#include "levels/data/LevelDataManager.h"
#include "platform/server/LocalServer.h"
#include "tests/Answers.h"
#include "tests/GameTest.h"
#include "tests/TemporaryFolder.h"
#include "ui/popups/ModalDialogCounter.h"

#include <set>

namespace game {
namespace {

namespace LocalServer = platform::LocalServer;

// Answers of the server take real time.
class AssetDeliveryTest : public GameTest {
protected:
    AssetDeliveryTest() {
        // Some tests set this to "none" to be without a server, and the environment outlasts a
        // test. So each begins by clearing it, along with the bundles kept on disk.
        unsetenv("HALCYRA_SERVER");
        engine::ClearBundleCache();
    }
    template <class Condition> bool WaitFor(Condition condition, int frames = 20'000, int milliseconds = 16) {
        // The condition is asked before each frame and once more at the end, so it is called many
        // times and a success in the last frame still counts.
        for (int i = 0; i < frames && !condition(); ++i) {
            Frames();
            AwaitAnswers(milliseconds);
        }
        return condition();
    }
    static void Serve(const std::string& path, const std::string& body, int times = LocalServer::k_always) {
        LocalServer::Next("/assets/Android/" + path,
                          {.says = engine::HttpReply{.body = body}, .times = times});
    }
    // Counts by the end of the address: "3/top" finds "/assets/Android/3/top".
    static int Requests(const std::string& end) {
        const auto calls = LocalServer::Calls();
        return int(
            std::ranges::count_if(calls, [&](const std::string& call) { return call.ends_with(end); }));
    }
    // "R_12"
    std::string LoadMap() {
        AssetMap::Reload();
        WaitFor(AssetMap::IsLoaded, 4000, k_untilAnswered); // the game wouldn't wait so long
        return engine::EnumName(AssetMap::VersionSource) + "_" + std::to_string(AssetMap::GetVersion());
    }
};

TEST_F(AssetDeliveryTest, ALandThatComesBackNeedsTheSameThings) {
    StartUp("Level_Start_1");
    ASSERT_TRUE(WaitFor(Game::CurrentLevel));
    ASSERT_TRUE(LevelDataManager::AddRerun("Level_Event_Lanterns", "Level_Lanterns_Again"));
    // The rerun has an id of its own but must lead to the bundles of the land it was made from.
    EXPECT_EQ(LevelBundles::GetRequiredAssetsForLevel("Level_Lanterns_Again"),
              LevelBundles::GetRequiredAssetsForLevel("Level_Event_Lanterns"));
}

TEST_F(AssetDeliveryTest, ADistantLandComesWhenItIsFirstEntered) {
    Game::TutorialOn = false;
    // The line breaks again and again; what had arrived isn't asked for twice.
    LocalServer::Next("/assets/Android/1/land_grove", {.cutAfter = 80'000, .times = LocalServer::k_always});
    StartUp("Level_Grove_1");
    ASSERT_TRUE(WaitFor([] { return Game::CurrentLevel() && Game::GameState() == GameStateID::InLevel; }));
    EXPECT_EQ(Game::CurrentLevel()->ID, "Level_Grove_1");
    EXPECT_TRUE(engine::SpriteLibrary::Find("tile_grove_a"));
    // What shows a drawing of a land that isn't there yet shows it as soon as it comes.
    const engine::SpritePtr drawing = engine::SpriteLibrary::Get("tile_outskirts_a");
    EXPECT_EQ(drawing->rect.width, 1);
    EXPECT_TRUE(WaitFor([&] { return drawing->rect.width > 100; }));
}

TEST_F(AssetDeliveryTest, WithoutItTheGameGoesOnWithAWord) {
    setenv("HALCYRA_SERVER", "none", 1);
    Game::TutorialOn = false;
    StartUp("Level_Grove_1");
    ASSERT_TRUE(WaitFor([] { return Game::InWorld(); }));
    Run(1);
    EXPECT_TRUE(ModalDialogCounter::AreAnyPopupsShowing());
}

TEST_F(AssetDeliveryTest, DrawingsThatDidntComeAreAskedForAgain) {
    constexpr const char* k_drawing = "edge_grove_down_a";
    StartUp("Level_Start_1");
    ASSERT_TRUE(WaitFor([] { return Game::CurrentLevel() != nullptr; }));
    // The first request has to fail, so downloads are off while Get is called. Afterwards nobody
    // calls Get again: Find just looks, so the drawing can arrive solely by the library's own new
    // try.
    AssetBundleUtility::ForceDisableDownloads(true);
    engine::SpriteLibrary::Get(k_drawing);
    Run(2);
    AssetBundleUtility::ForceDisableDownloads(false);
    Run(30);
    EXPECT_TRUE(WaitFor([] { return engine::SpriteLibrary::Find(k_drawing) != nullptr; }, 500));
}

TEST_F(AssetDeliveryTest, WhoCannotLeaveHisCampFindsItsButtonsAgain) {
    setenv("HALCYRA_SERVER", "none", 1);
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(2);
    ASSERT_TRUE(IsSeen("ExitLevel/Map"));
    int timesLoaded = 0;
    // Subscribed after the camp was loaded, so the count covers the failed journey alone.
    SystemEventManager::Instance().Subscribe(SystemEventType::LevelLoaded,
                                             [&](const SystemEvent&) { ++timesLoaded; });
    Game::LoadLevel("Level_Grove_1");
    Run(3);
    EXPECT_TRUE(Game::InHomeCampArea());
    EXPECT_TRUE(IsSeen("ExitLevel/Map"));
    EXPECT_EQ(timesLoaded, 0) << "statistics would count a start";
}

TEST_F(AssetDeliveryTest, AServerThatNeverAnswersKeepsNobodyWaiting) {
    LocalServer::Next("/", {.delay = LocalServer::k_never, .times = LocalServer::k_always});
    Game::TutorialOn = false;
    StartUp("Level_Start_1");
    Run(2.5f);
    EXPECT_EQ(Game::GameState(), GameStateID::InLevel);
    Game::LoadLevel("Level_Grove_1"); // which isn't shipped
    // After 5 seconds the game still waits for the land. Another 30 later it must have given up
    // and be back in the level it came from.
    Run(5);
    EXPECT_TRUE(Game::IsChangingScenes);
    Run(30);
    EXPECT_FALSE(Game::IsChangingScenes);
    EXPECT_EQ(Game::CurrentLevel()->ID, "Level_Start_1");
}

TEST_F(AssetDeliveryTest, OtherSavesEndTheWayToALandThatIsStillToCome) {
    Game::TutorialOn = false;
    StartUp("Level_Start_1");
    Run(2.5f);
    engine::Promise<> land;
    // Keeps the land's answer back until Resolve, so that the saves are reloaded while the journey
    // is still under way.
    HoldAnswers("land_grove", land);
    Game::LoadLevel("Level_Grove_1");
    Run(2);
    ASSERT_TRUE(Game::IsChangingScenes);
    PlayerData::ReloadFromSave();
    Run(2);
    land.Resolve();
    // The land's drawings still arrive, but they must not resume the old journey. Loading a level
    // afterwards shows that no half finished change of scenes blocks the next one.
    ASSERT_TRUE(WaitFor([] { return engine::SpriteLibrary::Find("tile_grove_a") != nullptr; }));
    Run(2);
    EXPECT_TRUE(Game::InWorld());
    Game::LoadLevel("Level_Start_1");
    Run(2);
    EXPECT_EQ(Game::CurrentLevelId(), "Level_Start_1");
}

TEST_F(AssetDeliveryTest, TheNewestMapCounts) {
    EXPECT_EQ(LoadMap(), "L_1");
    const std::string map = R"({"version": 12, "bundles": [{"name": "extra", "assets": ["Tree"], "crc": 5},
        {"name": "more", "assets": ["Tree", "Bush"]}, {"name": "../evil", "assets": ["Evil"]}]})";
    // The spaces and the line break around the number have to be ignored.
    Serve("version", " 12\n");
    Serve("12/assetmap_a.json", map);
    ASSERT_EQ(LoadMap(), "R_12");
    // Two bundles list "Tree", and the first in the map wins. "Bush" is just in the second. A
    // bundle whose name climbs out of its folder is left out with its assets.
    EXPECT_EQ(AssetMap::TryGetBundleInfoForAsset("Tree")->name, "extra");
    EXPECT_EQ(AssetMap::TryGetBundleInfoForAsset("Bush")->name, "more");
    EXPECT_FALSE(AssetMap::TryGetBundleInfoForAsset("Evil"));
    EXPECT_EQ(LoadMap(), "C_12") << "it is kept, and only a newer one is fetched";
    EXPECT_EQ(Requests("12/assetmap_a.json"), 1);

    Serve("version", "abc");
    // An answer that isn't a number leaves the kept map in use.
    EXPECT_EQ(LoadMap(), "C_12");
    Context::GetInstance().CreateContext(AssetBundleUtility::k_context);
    Context::GetInstance().PutData(AssetBundleUtility::k_context, "assetVersionOverride", std::string("1"),
                                   true);
    // The override wins over the kept map although its version is lower, 1 against 12.
    EXPECT_EQ(LoadMap(), "O_1");
    AssetBundleUtility::ForceDisableDownloads(true);
    AssetMap::ClearCache();
    // The override is still set, but with downloads off and the cache emptied the game falls back
    // to the map it had at the beginning.
    EXPECT_EQ(LoadMap(), "L_1");
}

TEST_F(AssetDeliveryTest, AServerThatIsSlowChangesTheNextStart) {
    engine::Promise<> answer;
    HoldAnswers("/assets/Android/version", answer);
    // Given just once, so the last load in this test has to get its 7 from what was kept.
    Serve("version", "7", 1);
    Serve("7/assetmap_a.json", R"({"version": 7, "bundles": [{"name": "extra"}]})");
    AssetMap::Reload();
    Run(2);
    // After two seconds the game no longer waits for the held answer and goes on with version 1.
    EXPECT_EQ(AssetMap::GetVersion(), 1);
    answer.Resolve();
    EXPECT_TRUE(WaitFor([] { return engine::Preferences::Has("HC_ASSETMAP_JSON_a"); }));
    // The late map is stored but doesn't replace the one in use, as the running game may already
    // have loaded bundles by it. The next load takes it up.
    EXPECT_EQ(AssetMap::GetVersion(), 1);
    EXPECT_EQ(LoadMap(), "C_7");
}

// With a map of three bundles: one needs another, and one arrives damaged.
class BundleServiceTest : public AssetDeliveryTest, public ::testing::WithParamInterface<bool> {
protected:
    void SetUp() override {
        Context::GetInstance().CreateContext(AssetBundleUtility::k_context);
        // The parameter chooses between the queue and loading one by one. The number of tries is
        // kept at 2, which EachRequestHearsOnceHowItEnded counts.
        for (const auto& [key, value] :
             engine::ValueMap{{"useBundleQueue", GetParam()}, {"maxBundleRetries", 2}})
            Context::GetInstance().PutData(AssetBundleUtility::k_context, key, value, true);
        const TemporaryFolder folder;
        engine::Files::Write(folder.Path() / "templates/FromFar.json",
                             R"({"components": {"SpriteRenderer": {"sprite": "ui_white"}}})");
        // All three bundles share these bytes and thus one right checksum. "broken" is listed with
        // 1 as its checksum, so what arrives for it doesn't match.
        const std::string bytes = engine::AssetBundle::Pack(folder.Path());
        const engine::Json crc = engine::Crc32(bytes);
        const engine::Json map = {{"version", 3},
                                  {"bundles",
                                   {{{"name", "base"}, {"crc", crc}, {"bytes", bytes.size()}},
                                    {{"name", "top"},
                                     {"crc", crc},
                                     {"bytes", bytes.size()},
                                     {"deps", {"base"}},
                                     {"assets", {"FromFar"}}},
                                    {{"name", "broken"}, {"crc", 1}, {"bytes", bytes.size()}}}}};
        Serve("version", "3");
        Serve("3/assetmap_a.json", map.dump());
        for (const char* name : {"base", "top", "broken"}) Serve("3/" + std::string(name), bytes);
        service = std::make_shared<AssetBundleService>();
        // Registered before the map is loaded. The same object is kept in the fixture, so tests
        // can call it directly.
        ServiceLocator::Instance().LoadServices(ServiceMap().Add<IAssetBundleService>(service));
        ASSERT_EQ(LoadMap(), "R_3");
    }
    // The locator is global and would otherwise hand this service on to the next test.
    ~BundleServiceTest() override { ServiceLocator::Instance().Destroy(); }

    // "base top: what went wrong"
    std::string Load(const std::vector<std::string>& names) {
        // Empty until the callback came. An empty text inside it is an outcome too, one with
        // neither bundles nor an error, so the two must be told apart.
        std::optional<std::string> outcome;
        service->LoadAssetBundlesAsync(
            names, {},
            [&](const LoadedBundles& bundles, const std::string& error) {
                outcome.emplace();
                std::set<std::string> names; // they arrive in any order
                for (const auto& [name, bundle] : bundles) names.insert(name + " ");
                for (const std::string& name : names) *outcome += name;
                *outcome += error;
            },
            BundlePriority::High);
        // Ten tries with growing breaks take 14 seconds.
        for (int i = 0; i < 25'000 && !outcome; ++i) WaitFor([&] { return outcome.has_value(); }, 1);
        return outcome.value_or("nothing");
    }
    std::shared_ptr<AssetBundleService> service;
};

TEST_P(BundleServiceTest, BundlesStayAsLongAsSomebodyNeedsThem) {
    // "base" comes along because "top" needs it, and a name that the map doesn't list is passed
    // over without an error.
    EXPECT_EQ(Load({"top", "unlisted"}), "base top ");
    EXPECT_EQ(Load({"top"}), "base top ");
    EXPECT_EQ(Requests("3/top"), 1);
    // Two loads asked for "top", so the first release leaves it in place. The second removes it
    // and "base" with it, which was there just for its sake.
    service->ReleaseAssetBundle("top");
    EXPECT_TRUE(service->IsAssetBundleLoaded("top"));
    service->ReleaseAssetBundle("top");
    EXPECT_FALSE(service->IsAssetBundleLoaded("top") || service->IsAssetBundleLoaded("base"));

    service->LoadAssetBundlesAsync({"top"}, {}, {}, BundlePriority::Low);
    // The release counts even though the bundle is still on its way: on arrival it must not stay
    // loaded.
    service->ReleaseAssetBundle("top"); // before it came
    Run(1);
    EXPECT_FALSE(service->IsAssetBundleLoaded("top"));
}

TEST_P(BundleServiceTest, WhatComesWhileOthersStillWaitStaysWhole) {
    engine::Promise<> answer;
    HoldAnswers("3/top", answer);
    bool isTopLoaded = false;
    service->LoadAssetBundleAsync("top", [&](const auto&) { isTopLoaded = true; });
    // Waits for the moment in which "base" has arrived and "top" is still held back.
    WaitFor([] { return Requests("3/top") > 0 && engine::IsBundleCached("base", "0"); });
    EXPECT_EQ(Load({"base"}), "base ");
    answer.Resolve();
    ASSERT_TRUE(WaitFor([&] { return isTopLoaded; }));
    // "top" needed "base" as well, but Load asked for "base" on its own account, so it has to
    // outlive this release. Both carry the same template, which must still be found after one of
    // them is gone.
    service->ReleaseAssetBundle("top");
    EXPECT_FALSE(service->IsAssetBundleLoaded("top"));
    EXPECT_FALSE(engine::Files::FindContent("templates/FromFar.json").empty()) << "base has it, too";
}

TEST_P(BundleServiceTest, APictureOfWhatIsStillFarAwayComesWithIt) {
    std::optional<engine::SpritePtr> picture;
    PrefabDB::GetSpriteFromPrefabAsync("FromFar", [&](const engine::SpritePtr& sprite) { picture = sprite; });
    // The callback doesn't come within the call, as the prefab's bundle has yet to be fetched.
    EXPECT_FALSE(picture);
    ASSERT_TRUE(WaitFor([&] { return picture.has_value(); }));
    // The prefab has a single sprite, so its own drawing is given.
    EXPECT_EQ((*picture)->name, "ui_white");
}

TEST_P(BundleServiceTest, EachRequestHearsOnceHowItEnded) {
    // Without the queue, downloads are turned off and the failure comes with no request at all.
    // With it, both tries reach the server, hence 2 and 0 below.
    if (!GetParam()) AssetBundleUtility::ForceDisableDownloads(true); // the breaks between its tries are long
    std::string other;
    service->LoadAssetBundleAsync("broken", [&](const auto& error) { other += error.value_or("fine"); });
    const std::string failed = "failed to download one or more asset bundles";
    EXPECT_EQ(Load({"broken"}), failed);
    // Answers are appended, so a second call for the same request would show as a doubled text.
    EXPECT_EQ(other, failed);
    EXPECT_EQ(Requests("3/broken"), GetParam() ? 2 : 0);
    // A failure must not leave the bundle marked as under way: a later request has to hear its own
    // answer.
    EXPECT_EQ(Load({"broken"}), failed);
}
INSTANTIATE_TEST_SUITE_P(Ways, BundleServiceTest, ::testing::Bool(),
                         [](const auto& info) { return info.param ? "Queue" : "OneByOne"; });

} // namespace
} // namespace game
