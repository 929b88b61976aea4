// The game with its local server, as players have it.
#include "tests/ServedGame.h"
#include "analytics/IAnalyticsService.h"
#include "analytics/Track.h"
#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/AXOManager.h"
#include "config/HalcyraAppConfig.h"
#include "config/IABTest.h"
#include "config/experiments/AxoToken.h"
#include "config/experiments/VGExperimentService.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/crypto/Encoding.h"
#include "engine/json/Json.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "features/ads/W2EExperimentData.h"
#include "features/crm/CRMOfferManagementService.h"
#include "features/crm/CRMUserSegmentationService.h"
#include "features/events/VGEventManager.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "framework/services/Context.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "net/ImageDownloader.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/server/LocalServer.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_ExperimentState.h"
#include "ui/popups/PopupManager.h"

#include <fstream>
#include <thread>

namespace game {
namespace {

using engine::Json;
using platform::LocalServer::Fault;

TEST_F(ServedGameTest, AChangedFileChangesTheGameAtItsNextStart) {
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_TRUE(Comes([] { return HalcyraAppConfig::Settings.LootInfoEnabled; }));
        EXPECT_TRUE(k_w2eExperiment->Enabled);
        EXPECT_EQ(k_w2eExperiment->ChestRoom.RateConfigId, "Chests");
    });
    Serve("hc_w2e", [](Json& file) { file["variables"]["Enabled"] = false; });
    Serve("hc_settings", [](Json& file) { file["variables"]["autosave_interval"] = 77; });
    Serve("ab_test", [](Json& file) {
        file["variantData"]["zazo_refresh_time"] = 5;
        file["variantData"]["initial_gem_amount"] = 300;
    });
    // Damaged ones take no others with them.
    engine::Files::Write(engine::Files::ContentFolder() / "server" / "codes.json", "{");
    Serve("hc_cloud_isle", [](Json& file) { file["days"] = "all"; });
    OpenCamp();
    EXPECT_TRUE(Comes([] { return !k_w2eExperiment->Enabled; }));
    EXPECT_TRUE(Comes([] { return HalcyraAppConfig::Settings.AutosaveInterval == 77; }));
    EXPECT_TRUE(Comes([] { return HalcyraAppConfig::ZAZO_REFRESH_TIME() == 5; }));
    EXPECT_EQ(HalcyraAppConfig::INITIAL_GEM_AMOUNT(), 300);
}

TEST_F(ServedGameTest, WhoSaysNoToStatisticsIsntToldOf) {
    OpenCamp();
    Track::Disable();
    VGAnalyticsHelper::SendEvent("after the no", {});
    Track::Enable();
    VGAnalyticsHelper::SendEvent("after the yes", {});
    const auto isHeard = [](const char* event) {
        return std::ranges::any_of(Told(),
                                   [&](const Json& record) { return record["d"].value("ev", "") == event; });
    };
    EXPECT_TRUE(Comes([&] { return isHeard("after the yes"); }));
    EXPECT_FALSE(isHeard("after the no"));
}

TEST_F(ServedGameTest, WhatATestMakesOfSmallEventsIsToldOnce) {
    OpenCamp();
    const auto count = [] {
        return std::ranges::count_if(
            Told(), [](const Json& record) { return record["d"].value("ev", "") == "vell_ab_axo_match"; });
    };
    EXPECT_TRUE(Comes([&] { return count() > 0; }));
    VGEventManager::LoadEvent();
    Run(2);
    EXPECT_EQ(count(), 1);
}

TEST_F(ServedGameTest, TheFirstRequestBeginsTheSession) {
    OpenCamp();
    EXPECT_TRUE(Comes([] { return platform::LocalServer::Calls().size() > 5; }));
    const std::vector<std::string> calls = platform::LocalServer::Calls();
    EXPECT_EQ(calls[0], "POST /device");
    EXPECT_EQ(std::ranges::count(calls, "POST /device"), 1);
    EXPECT_EQ(std::ranges::count(calls, "POST /ab/v2/register"), 1);
}

TEST_F(ServedGameTest, ATestChoosesWhatIsSoldAndEndsWithItsFile) {
    using Pack = PremiumCurrencyPackDefinition;
    Serve("ab_test", [](Json& file) {
        file["variantData"]["iap_tags"] = "season_gems";
        file["variantData"]["dragon_pause"] = false;
    });
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_TRUE(
            Comes([] { return ServiceLocator::Instance().GetService<IABTestService>().IsInABTest(); }));
        Run(0.5f);
    });
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_TRUE(Pack::GetDefinitionById("season_gems")->IsOffered);
        EXPECT_FALSE(Pack::GetDefinitionById("gems_1")->IsOffered);
        Game::CampAutonomyOn = false; // from a time when players could pause their dragons
        VGSaveLoad::SaveSettings();
    });
    OpenCamp();
    EXPECT_TRUE(Game::CampAutonomyOn) << "there is no button to wake them";
    IABTestService& tests = ServiceLocator::Instance().GetService<IABTestService>();
    EXPECT_TRUE(Comes([&] { return !tests.IsABTestLoading(); }));
    const auto variantIn = [&](const std::string& event) { // as the server heard it
        Json heard;
        EXPECT_TRUE(Comes([&] {
            for (const Json& record : Told())
                if (record["d"].value("ev", "") == event) heard = record["p"];
            return !heard.is_null();
        }));
        return heard.value("variant_key", "none");
    };
    VGAnalyticsHelper::SendEvent("in the test", {});
    EXPECT_EQ(variantIn("in the test"), "main");
    tests.ForceToExitCurrentTest();
    EXPECT_FALSE(tests.IsInABTest());
    VGAnalyticsHelper::SendEvent("after the test", {});
    EXPECT_EQ(variantIn("after the test"), "none");
    EXPECT_TRUE(Comes([] {
        return std::ranges::any_of(platform::LocalServer::Calls(),
                                   [](const std::string& call) { return call.ends_with("/notify-status"); });
    }));
}

TEST_F(ServedGameTest, SanctionsStopAPurchase) {
    platform::LocalServer::Next(
        "/risk", {.says = engine::HttpReply{200, R"({"success": true, "action": "reject"})"}, .times = 1});
    OpenCamp();
    EXPECT_TRUE(Comes([] {
        return std::ranges::count(platform::LocalServer::Calls(), "GET /risk/riskservice/riskservice") == 1;
    }));
    EXPECT_TRUE(Comes([] { return !engine::IsWaitingForWeb(); }));
    Run(1);
    const int gems = Gems();
    const auto& pack = *PremiumCurrencyPackDefinition::GetDefinitionById("gems_1");
    Billing::TryMakePurchase(pack);
    EXPECT_TRUE(Comes([] { return !Billing::TransactionInProgress(); }));
    Run(0.5f);
    EXPECT_EQ(TextOf("Header"), "The purchase stopped");
    EXPECT_EQ(Gems(), gems);
    PopupManager::CloseAll();
    Run(601); // the answer is too old now
    Billing::TryMakePurchase(pack);
    EXPECT_TRUE(Comes([&] { return Gems() > gems; }));
}

TEST_F(ServedGameTest, PicturesAreFetchedOnceAndGoWhenNobodyNeedsThem) {
    const std::string url = platform::LocalServer::Address() + "/pictures/icon_gem.png";
    const auto fetched = [] {
        return std::ranges::count(platform::LocalServer::Calls(), "GET /pictures/icon_gem.png");
    };
    const auto arrives = [&] {
        const auto picture = ImageDownloader::Instance().GetImage(url),
                   again = ImageDownloader::Instance().GetImage(url);
        EXPECT_TRUE(Comes([&] { return picture.IsSettled() && again.IsSettled(); }));
        return picture.Value() && picture.Value() == again.Value() && picture.Value()->Width() > 10;
    };
    OpenCamp();
    EXPECT_TRUE(arrives());
    ImageDownloader::Instance().RemoveFromCache(url);
    EXPECT_TRUE(arrives());
    const auto named = ImageDownloader::Instance().GetImage("http://127.0.0.1:9/pictures/icon_gem.png");
    EXPECT_TRUE(named.IsSettled() && named.Value()) << "as an answer of the last start would name it";
    EXPECT_EQ(fetched(), 1);
    const auto missing =
        ImageDownloader::Instance().GetImage(platform::LocalServer::Address() + "/pictures/none.png");
    EXPECT_TRUE(Comes([&] { return missing.IsSettled(); }));
    EXPECT_FALSE(missing.Value());
}

TEST_F(ServedGameTest, PlaysOnWithTheLastGoodSettingsWhateverTheServerDoes) {
    Serve("hc_settings", [](Json& file) { file["variables"]["autosave_interval"] = 77; });
    Serve("hc_w2e", [](Json& file) { file["variables"]["Enabled"] = false; });
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_TRUE(Comes([] { return HalcyraAppConfig::Settings.AutosaveInterval == 77; }));
        Run(1);
    });
    const std::pair<const char*, Fault> faults[]{
        {"silent", {.delay = platform::LocalServer::k_never}},
        {"slow", {.delay = 0.4f}},
        {"broken", {.says = engine::HttpReply{500, "<h1>Sorry</h1>"}}},
        {"half an answer",
         {.says = engine::HttpReply{200, R"({"status": "ok", "data": [{"experiment": "hc_w)"}}},
        {"nothing", {.says = engine::HttpReply{200, ""}}},
        {"cut", {.cutAfter = 60}}};
    for (const auto& [name, fault] : faults) {
        SCOPED_TRACE(name);
        PlayEarlier([&] {
            Fault always = fault;
            always.times = platform::LocalServer::k_always;
            platform::LocalServer::Next("/", always);
            OpenCamp();
            Run(2);
            EXPECT_TRUE(Game::InAHomeArea());
            EXPECT_EQ(HalcyraAppConfig::Settings.AutosaveInterval, 77);
            EXPECT_FALSE(k_w2eExperiment->Enabled);
        });
    }
}

TEST_F(ServedGameTest, OneAssignmentThatCannotBeReadLeavesTheOthers) {
    constexpr const char* k_answer = R"({"data": [{"experiment": "hc_broken", "error": 5},
        {"experiment": "hc_good", "variant": "main", "variables": {"number": "7"}}]})";
    platform::LocalServer::Next("/optimize/v3/assignments", {.says = engine::HttpReply{200, k_answer},
                                                             .times = platform::LocalServer::k_always});
    OpenCamp();
    EXPECT_TRUE(Comes([] { return AXOManager::GetIntOrDefault("hc_good", "number", 0) == 7; }));
}

TEST_F(ServedGameTest, AnExperimentWithADamagedAnswerStaysAsItWas) {
    const auto answerWith = [](int seconds, const std::string& experiment) {
        const std::string answer =
            R"({"data": [{"experiment": "hc_settings", "variant": "main", "variables": {"autosave_interval": )" +
            std::to_string(seconds) + R"(}}, {"experiment": "hc_w2e", )" + experiment + "}]}";
        platform::LocalServer::Next("/optimize/v3/assignments", {.says = engine::HttpReply{200, answer},
                                                                 .times = platform::LocalServer::k_always});
    };
    const char* answers[]{R"("variant": "main", "variables": {"Enabled": false})",
                          R"("variant": "main", "variables": {"Enabled": true, "ChestRoom": 5})",
                          R"("variant": "main", "variables": {"Enabled": true}, "error": 5)",
                          R"("error": {"code": "TIMEOUT", "message": ""})"};
    for (int seconds = 70; const char* answer : answers) {
        PlayEarlier([&] {
            answerWith(++seconds, answer);
            OpenCamp();
            EXPECT_TRUE(Comes([&] { return HalcyraAppConfig::Settings.AutosaveInterval == seconds; }));
            EXPECT_TRUE(Comes([] { return !k_w2eExperiment->Enabled; })) << answer;
        });
    }
}

TEST_F(ServedGameTest, WhatCannotBeAnsweredLeavesTheNextPlayerNoVariantOfTheLast) {
    const auto answer = [](const char* experiment) {
        platform::LocalServer::Next(
            "/optimize/v3/assignments",
            {.says = engine::HttpReply{200, std::string(R"({"data": [{"experiment": "hc_some", )") +
                                                experiment + "}]}"},
             .times = platform::LocalServer::k_always});
    };
    answer(R"("variant": "main", "variables": {"number": 7})");
    OpenCamp();
    const auto number = [] { return AXOManager::GetIntOrDefault("hc_some", "number", 0); };
    ASSERT_TRUE(Comes([&] { return number() == 7; }));
    answer(R"("error": {"code": "TIMEOUT", "message": ""})");
    const auto again = AXOManager::ReFetchAssignments();
    ASSERT_TRUE(Comes([&] { return again.IsSettled(); }));
    EXPECT_EQ(number(), 7);
    const auto reloaded = AXOManager::ReloadFromCloudSave();
    ASSERT_TRUE(Comes([&] { return reloaded.IsSettled(); }));
    EXPECT_EQ(number(), 0);
}

TEST_F(ServedGameTest, ALateAnswerForTheLastPlayerLeavesTheNextOneHisId) {
    OpenCamp();
    const auto savedId = [] {
        const auto saved = VGSaveLoad::Load<SaveData_ExperimentState>();
        return saved ? saved->KVD : "";
    };
    ASSERT_TRUE(Comes([&] { return !savedId().empty(); }));
    platform::LocalServer::Next("/optimize/v3/assignments", {.delay = 0.4f, .times = 1});
    const auto late = AXOManager::ReFetchAssignments();
    Frames(3);
    VGSaveLoad::Save(SaveData_ExperimentState{.KVD = "next"}); // as a copy from the cloud brings it
    const auto reloaded = AXOManager::ReloadFromCloudSave();
    EXPECT_TRUE(Comes([&] { return late.IsSettled() && reloaded.IsSettled(); }));
    EXPECT_TRUE(reloaded.Value());
    EXPECT_EQ(savedId(), "next");
    EXPECT_EQ(AXOManager::KVD(), "next");
}

TEST_F(ServedGameTest, SignsWithTheServersTimeThoughTheDeviceIsYearsBehind) {
    const std::int64_t now = engine::Clock::UnixSeconds() + 5 * 365 * 86400;
    const std::string time = R"({"responseTimestamp": )" + std::to_string(now) + "}";
    platform::LocalServer::Next(
        "/time", {.says = engine::HttpReply{200, time}, .times = platform::LocalServer::k_always});
    OpenCamp();
    ASSERT_TRUE(Comes([] { return !VGServices::GetTimerService()->IsRemoteTimeDirty(); }));
    const std::string token = engine::FromBase64(AxoToken{.OvId = "me", .AppId = "1"}.Generate());
    EXPECT_GT(std::stoll(engine::Split(token, '|').back()), now);
}

TEST_F(ServedGameTest, WhoStartsWithoutANetworkGetsHisExperimentsOnceThereIsOne) {
    platform::LocalServer::Next(
        "", {.says = engine::HttpReply(), .cutAfter = 0, .times = platform::LocalServer::k_always});
    OpenCamp();
    const auto first = AXOManager::ReFetchAssignments();
    EXPECT_TRUE(Comes([&] { return first.IsSettled(); }));
    EXPECT_FALSE(HalcyraAppConfig::DEN_FEATURE_ENABLED());
    platform::LocalServer::Next("", {}); // from now on it answers
    engine::Time::Advance(30);
    EXPECT_TRUE(Comes(HalcyraAppConfig::DEN_FEATURE_ENABLED));
}

TEST_F(ServedGameTest, QuestionsForTheSameGoOutAsOne) {
    const auto questions = [] {
        return std::ranges::count(platform::LocalServer::Calls(), "POST /optimize/v3/assignments");
    };
    OpenCamp();
    EXPECT_TRUE(Comes([&] { return questions() == 4; })) << "experiments, and three for offers";
    const auto unanswered = AXOManager::ReFetchAssignments(); // the first may still be under way
    EXPECT_TRUE(Comes([&] { return unanswered.IsSettled(); }));
    const auto before = questions();
    const auto first = AXOManager::ReFetchAssignments(), second = AXOManager::ReFetchAssignments();
    EXPECT_TRUE(Comes([&] { return first.IsSettled() && second.IsSettled(); }));
    EXPECT_TRUE(first.Value() && second.Value());
    EXPECT_EQ(questions(), before + 1);

    auto& experiments = ServiceLocator::Instance().GetService<VGExperimentService>();
    const auto dens = experiments.GetRawData("hc_dens", false),
               unknown = experiments.GetRawData("hc_nothing", false),
               again = experiments.GetRawData("hc_dens", false);
    EXPECT_TRUE(Comes([&] { return dens.IsSettled() && unknown.IsSettled() && again.IsSettled(); }));
    EXPECT_TRUE(dens.Value().is_object() && again.Value() == dens.Value() && unknown.Value().is_null());
    EXPECT_EQ(questions(), before + 2);
}

TEST_F(ServedGameTest, ACodeGivesItsGiftOnceAlsoWhenTheGameEndsOnTheTap) {
    const auto enter = [&](const char* code) {
        PopupManager::CloseAll();
        Run(0.5f);
        PopupManager::Show("ModalCRMCodeRedeemPopupPrefab");
        Run(0.5f);
        Press("CodeInputField");
        Type(code);
        Press("Buttons/OK");
    };
    int gemsBefore = 0;
    for (const int millisecondsToLive : {0, 3, 10, 30, 300}) {
        SCOPED_TRACE(millisecondsToLive);
        std::filesystem::remove_all(DataFolder());
        PlayEarlier([&] {
            OpenCamp();
            std::ofstream(DataFolder() / "gems") << Gems();
            enter("moonseed");
            for (int i = 0; i < millisecondsToLive; ++i) {
                Frames();
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
        });
        std::ifstream(DataFolder() / "gems") >> gemsBefore;
        for (int start = 0; start < 2; ++start)
            PlayEarlier([&] {
                OpenCamp();
                EXPECT_TRUE(Comes([&] { return Gems() == gemsBefore + 20; })) << Gems() - gemsBefore;
            });
    }
    OpenCamp();
    enter("MOONSEED");
    Run(0.5f);
    enter("GOLDRAIM"); // there is no such code
    Run(0.5f);
    EXPECT_EQ(Gems(), gemsBefore + 20);
}

TEST_F(ServedGameTest, ACodeWaitsForAServerThatAnswers) {
    int gems = 0;
    PlayEarlier([&] { // ended before it could ask
        OpenCamp();
        std::ofstream(DataFolder() / "gems") << Gems();
        VGServices::GetDB()->SetString("crm_asked_code", "MOONSEED", true);
    });
    std::ifstream(DataFolder() / "gems") >> gems;
    const Fault lost{.cutAfter = 0, .times = platform::LocalServer::k_always},
        inTrouble{.says = engine::HttpReply{500, "<h1>Sorry</h1>"}, .times = platform::LocalServer::k_always};
    for (const Fault& fault : {lost, inTrouble})
        PlayEarlier([&] {
            platform::LocalServer::Next("/crm", fault);
            OpenCamp();
            Run(20);
            EXPECT_EQ(Gems(), gems);
        });
    OpenCamp();
    EXPECT_TRUE(Comes([&] { return Gems() == gems + 20; }));
}

TEST_F(ServedGameTest, PlayersBelongToGroupsByWhatIsKnownOfThem) {
    Serve("segments", [](Json& file) {
        file = {{"EVERYBODY", Json::object()},
                {"RICH", {{"gem_count", 100000}}},
                {"NEW", {{"gem_count", 1}}},
                {"RURUV_USER", Json::object()}};
    });
    Serve("ab_test", [](Json& file) { file["variantData"]["hypePopupMaxShowCount"] = 1; });
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_TRUE(Comes([] { // the server knows the player
            const auto players = ReadServerData("SELECT attributes FROM players");
            return !players.empty() &&
                   players[0][0].As<std::string>().find("gem_count\":") != std::string::npos;
        }));
    });
    OpenCamp();
    const auto& segments = ServiceLocator::Instance().GetService<ICRMUserSegmentationService>();
    EXPECT_TRUE(Comes([&] { return !segments.GetUserSegments().empty(); }));
    EXPECT_EQ(segments.GetUserSegments(), (std::vector<std::string>{"EVERYBODY", "NEW", "RURUV_USER"}));
    EXPECT_TRUE(segments.IsIn("NEW"));

    Game::Request_LoadWorldMap();
    Run(3);
    Game::Request_LoadHome();
    EXPECT_TRUE(Comes([&] { return IsSeen("ModalDialog_HypePopup"); }));
}

TEST_F(ServedGameTest, AnOfferComesThoughAnotherCouldNotBeMade) {
    const std::string answer = R"({"data": [
        {"experiment": "hc_limited_time_offer_1", "error": {"code": "INTERNAL", "message": "Sorry"}},
        {"experiment": "hc_limited_time_offer_2", "variant": "main", "variables": {
            "id": "basket", "offer_type": "limited_time_offer", "bundle_id": "crm_offer_small",
            "currency": "gem", "price": 10, "duration": 86400,
            "items": "[{\"ItemId\": \"Chest_2\", \"Amount\": 1}]", "data": "{\"showCount\": 1}"}}]})";
    platform::LocalServer::Next("/optimize/v3/assignments", {.says = engine::HttpReply{200, answer},
                                                             .times = platform::LocalServer::k_always});
    OpenCamp();
    EXPECT_TRUE(Comes([] { return CRMOfferManagementService::Instance().GetOffersCount() == 1; }));
}

TEST_F(ServedGameTest, GiftsAndOffersComeToTheCamp) {
    Serve("gifts", [](Json& file) {
        file["thanks"] = {{"product", "halcyra_item"}, {"payload", {{{"id", "Chest_2"}, {"amount", 2}}}}};
    });
    Serve("crm_camp_basket", [](Json& file) { file["when"] = {{"gem_count", 10}}; });
    const auto chests = [] {
        return DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Chest_2")).size();
    };
    for (int start = 0; start < 2; ++start)
        PlayEarlier([&] {
            OpenCamp();
            EXPECT_TRUE(Comes([] { return CRMOfferManagementService::Instance().GetOffersCount() == 1; }));
            EXPECT_TRUE(Comes([] { return !engine::IsWaitingForWeb(); }));
            Run(1);
            PopupManager::CloseAll();
            Run(1);
            EXPECT_EQ(chests(), 2);
        });
}

TEST_F(ServedGameTest, ARecordThatIsRefusedDoesntHoldUpTheOthers) {
    platform::LocalServer::Next("/analytics/", {.says = engine::HttpReply{413, ""}});
    OpenCamp();
    EXPECT_TRUE(Comes([] { return Told().size() > 2; }));
    EXPECT_EQ(Told()[0]["e"], "l") << "after the install";
    const auto isTold = [](const std::string& event, const std::string& type) {
        return std::ranges::any_of(Told(), [&](const Json& record) {
            return record["d"].value("ev", "") == event &&
                   (type.empty() || record["p"].value("type", "") == type);
        });
    };
    for (const auto& [event, type] : {std::pair("settings", ""), std::pair("android_device_info", ""),
                                      std::pair("load_v3", "game_services_init"),
                                      std::pair("load_v3", "load_into_game"), std::pair("load_v3", "finish")})
        EXPECT_TRUE(Comes([&] { return isTold(event, type); })) << event << " " << type;
}

// Their new names are read in place of those that older versions kept.
TEST_F(ServedGameTest, WhatOlderVersionsKeptOfExperimentsCounts) {
    setenv("HALCYRA_SERVER", "none", 1);
    PlayEarlier([&] {
        OpenCamp();
        IPersistencyService& store = *VGServices::GetDB();
        store.SetString("BeaconsCacheDbKey", "[]");
        store.SetString("RoyalPassCacheDbKey", R"({"variant": "old"})");
        store.PersistData();
    });
    OpenCamp();
    IPersistencyService& store = *VGServices::GetDB();
    EXPECT_EQ(store.GetString("RoyalPassCacheDbKey") + store.GetString("BeaconsCacheDbKey"), "");
    const Json kept = engine::ParseJson(store.GetString("VGExperimentConfigCache:AXO"));
    EXPECT_EQ(kept["hc_royal_pass"]["variant"], "old");
    EXPECT_EQ(kept["hc_basic_camp"]["beacon_missions"], Json::array());
}

TEST_F(ServedGameTest, OffersThatAnOlderVersionWaitedForAreAskedFor) {
    PlayEarlier([&] {
        setenv("HALCYRA_SERVER", "none", 1);
        OpenCamp();
        VGServices::GetDB()->SetString("crm_offerqueue", R"([
            {"eventName": "hc_level_complete_offer", "eventValue": "Level_Start_1"},
            {"eventName": "hc_loyalty_offer", "eventValue": ""}])",
                                       true);
    });
    platform::LocalServer::Next(
        "/optimize", {.delay = platform::LocalServer::k_never, .times = platform::LocalServer::k_always});
    OpenCamp();
    IPersistencyService& store = *VGServices::GetDB();
    const auto waits = [&](const char* what) {
        return store.GetString("crm_request_queue").find(what) != std::string::npos;
    };
    EXPECT_TRUE(Comes([&] { return waits("Level_Start_1"); }));
    EXPECT_FALSE(waits("hc_loyalty_offer"));
    EXPECT_EQ(store.GetString("crm_offerqueue"), "");
}

struct KnownTest : IABTest {
    std::string joined;
    std::string TestSlug() const override { return "main"; }
    void RegisterSuccessHandler(const ABTestInstanceData& test) override { joined = test.variantKey; }
    void ExitTestHandler(const std::string&) override {}
};

TEST_F(ServedGameTest, UnderStrictRulesOnlyKnownTestsAreJoined) {
    const auto open = [&](const engine::ValueList& known) {
        ContextBuilder::Create()
            .BeginContext("ctx/abservice")
            .PutData("testimplementationpolicy", std::int32_t(TestImplPolicy::Strict))
            .PutData("testimplementations", known);
        OpenCamp();
        const IABTestService& tests = ServiceLocator::Instance().GetService<IABTestService>();
        EXPECT_TRUE(Comes([&] { return !tests.IsABTestLoading(); }));
        return tests.IsInABTest();
    };
    PlayEarlier([&] { EXPECT_FALSE(open({})); });
    const auto test = std::make_shared<KnownTest>();
    EXPECT_TRUE(open({engine::Value(std::shared_ptr<IABTest>(test))}));
    EXPECT_EQ(test->joined, "main");
}

// Each time the program is killed at another moment.
TEST_F(ServedGameTest, WhateverTheServerDoesEachEventArrivesOnceInItsOrder) {
    using platform::LocalServer::k_always;
    const Fault faults[]{{.says = engine::HttpReply{503, "Sorry"}, .times = k_always},
                         {.says = engine::HttpReply{200, "<html>Sign in to this network"}, .times = k_always},
                         {.delay = platform::LocalServer::k_never, .times = k_always},
                         {.delay = 0.2f, .times = k_always},
                         {.cutAfter = 0, .times = 3},
                         {.twice = true, .times = k_always}};
    std::string played;
    for (const Fault& fault : faults) {
        const std::string before = played;
        for (int i = 0; i < 20; ++i) played += "event" + std::to_string(played.size()) + " ";
        PlayEarlier([&] {
            platform::LocalServer::Next("/analytics/", fault);
            OpenCamp();
            for (const std::string& name : engine::Split(played.substr(before.size()), ' ')) {
                if (!name.empty()) VGAnalyticsHelper::SendEvent(name, {});
                Frames();
            }
            std::this_thread::sleep_for(std::chrono::milliseconds(played.size() % 50));
        });
    }
    PlayEarlier([&] {
        OpenCamp();
        const auto& analytics = ServiceLocator::Instance().GetService<IAnalyticsService>();
        EXPECT_TRUE(Comes([&] { return !analytics.HasPendingEvents(); }));
    });
    std::string arrived, onlyOnce, attributionRecord;
    for (const Json& record : Told()) {
        const std::string name = record["d"].value("ev", record["e"].get<std::string>());
        if (name == "id_mapping") attributionRecord = record.dump();
        if (name.starts_with("event") && std::isdigit(name.back())) arrived += name + " ";
        if (name == "i" || name == "id_mapping" || name == "appsflyer_conversion_event")
            onlyOnce += name + " ";
    }
    EXPECT_EQ(arrived, played);
    EXPECT_EQ(onlyOnce, "i appsflyer_conversion_event id_mapping ");
    EXPECT_NE(attributionRecord.find("\"afid\""), std::string::npos);
}

// The answer to the first record is lost, so that it comes again; then the program is killed.
TEST_F(ServedGameTest, WhatWasPlayedArrivesOnceInItsOrder) {
    const auto told = [] {
        std::string names;
        for (const Json& record : Told()) {
            const std::string name = record["d"].value("ev", record["e"].get<std::string>());
            if (name != "load" && name != "load_v3") names += name + " ";
        }
        return names;
    };
    PlayEarlier([&] {
        platform::LocalServer::Next("/analytics/", {.cutAfter = 0, .times = 4});
        OpenCamp();
        EXPECT_TRUE(Comes([&] { return told().find("start ") != std::string::npos; }));
    });
    EXPECT_TRUE(told().starts_with("i l post_login ")) << told();
    EXPECT_EQ(std::prev(Told()[2]["p"].end()).key(), "idfa_authorized");
    EXPECT_NE(Told()[0]["d"]["idfv"], "") << "the installation has an id of its own";
    PlayEarlier([&] {
        OpenCamp();
        IAnalyticsService& analytics = ServiceLocator::Instance().GetService<IAnalyticsService>();
        EXPECT_TRUE(Comes([&] { return !analytics.HasPendingEvents(); }));
    });
    const std::string all = told();
    const auto count = [&](const std::string& name) {
        int found = 0;
        for (std::size_t at = all.find(name); at != std::string::npos; at = all.find(name, at + 1)) ++found;
        return found;
    };
    EXPECT_EQ(count("i l post_login "), 1) << all;
    EXPECT_EQ(count("l post_login "), 2) << all;
    EXPECT_EQ(count("start "), 2) << all;
}

} // namespace
} // namespace game
