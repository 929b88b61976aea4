/*
 * Drives the advertising code with a scripted SDK: outgoing calls are logged as text, and answers
 * are fed back through Told() as a message name and a payload. The first tests build slots, engine
 * or service on their own, later ones start the whole game and look at the same log, and the last
 * ones watch videos through the game's buttons. The SDK in use is set globally, so a test that
 * reads the log installs its own before the code under test runs. Payloads refer to ads by handle,
 * which ties them to the order in which the ads were created.
 */
#include "assembly/StartUp.h"
#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "features/ads/VGAds.h"
#include "features/ads/service/AdsContext.h"
#include "features/ads/service/AdvertisingService.h"
#include "features/compliance/ComplianceService.h"
#include "features/debug/TestDemo.h"
#include "framework/services/Context.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "platform/ads/AdSdk.h"
#include "tests/ServedGame.h"

#include <algorithm>

namespace game {
namespace {

using engine::Json;
using Texts = std::vector<std::string>;

// Makes whatever it is asked for, always has an ad, and keeps what was called: "showRewardedAd 3 null".
class ScriptedSdk : public platform::AdSdk {
public:
    // A name that starts with "create" or an upper-case letter returns a new handle, one that ends
    // in "vailable" returns true, and the rest return null. Handles count up from 1 over all kinds
    // of ads together, so tests can write them into payloads: the first ad made is 1, whatever its
    // type.
    Json Call(const std::string& method, const std::vector<Json>& arguments) override {
        std::string call = method;
        for (const Json& argument : arguments) call += " " + argument.dump();
        Calls.push_back(call);
        const bool makes = method.starts_with("create") || std::isupper(method[0]);
        return makes ? Json(++m_last) : method.ends_with("vailable") ? Json(true) : Json();
    }
    // Empties the log while returning it, so the next check sees only what was called since.
    Texts TakeCalls() { return std::exchange(Calls, {}); }

    Texts Calls;

private:
    int m_last = 0;
};

class Ads : public ::testing::Test {
protected:
    // The member initialiser of m_sdk has run before this body. Ownership passes to AdSdk here;
    // m_sdk only observes and mustn't be deleted by the fixture or used after the destructor has
    // called Use(nullptr).
    Ads() { platform::AdSdk::Use(std::unique_ptr<platform::AdSdk>(m_sdk)); }
    ~Ads() override {
        platform::AdSdk::Use(nullptr);
        Context::Destroy();
    }

    ScriptedSdk* m_sdk = new ScriptedSdk;
};

TEST_F(Ads, SlotsArePickedAsTheBehaviorSays) {
    AdSlotRepository slots(
        {{AdType::RewardedAd, {{"a"}, {"b", "GAM", 3}, {"c", "GAM", 0}}}, {AdType::BannerAd, {{"x"}}}});
    // Next() moves on and returns false if no slot fits, which ends the loop early. A group
    // without slots therefore gives an empty string.
    const auto pick = [&](AdSlotPickBehavior behavior, int times, const std::string& group = {}) {
        std::string picked;
        for (; times > 0 && slots.Next(AdType::RewardedAd, behavior, group); --times)
            picked += slots.GetCurrent(AdType::RewardedAd);
        return picked;
    };
    EXPECT_EQ(pick(AdSlotPickBehavior::Ordered, 5), "abcab");
    // A weight of 0 keeps c out of weighted picks only; in an ordered round it still has its turn.
    EXPECT_EQ(pick(AdSlotPickBehavior::Ordered, 3, "GAM"), "bcb");
    EXPECT_EQ(pick(AdSlotPickBehavior::AlwaysFirst, 2), "aa");
    EXPECT_EQ(pick(AdSlotPickBehavior::Ordered, 2, "Default"), "aa");
    EXPECT_EQ(pick(AdSlotPickBehavior::Ordered, 1, "Helium"), "");
    // The slot b has 3 of 4 parts of the weight, so 4000 picks give about 3000. The standard
    // deviation is about 27, which leaves the tolerance of 200 wide enough for a random test.
    const std::string weighted = pick(AdSlotPickBehavior::Weighted, 4000);
    EXPECT_NEAR(std::ranges::count(weighted, 'b'), 3000, 200);
    EXPECT_EQ(std::ranges::count(weighted, 'c'), 0);
    slots.SetCurrent(AdType::RewardedAd, "x"); // a banner's
    EXPECT_NE(slots.GetCurrent(AdType::RewardedAd), "x");
}

TEST_F(Ads, TestSlotsStandOnceEach) {
    // The second pass must leave the same numbers as the first, so a slot that is already there
    // isn't added again.
    for (int i = 0; i < 2; ++i) AdsContext::AppendTestSlots();
    std::string counts;
    for (const auto& [type, slots] : *AdsContext::GetAdSlots(AdsContext::KeyTestAdSlots))
        counts += engine::EnumName(type) + " " + std::to_string(slots.size()) + " ";
    EXPECT_EQ(counts, "BannerAd 22 InterstitialAd 35 RewardedAd 32 PrestitialAd 4 CustomContent 3 ");
}

TEST_F(Ads, BannersFitTheScreen) {
    // Sizes scale with dots per inch over 160. At 480 the factor is 3, and 320 by 50 becomes 960
    // by 150; centred, x is (1080 - 960) / 2 = 60, and at the bottom y is 1920 - 150 = 1770. At
    // 320 the factor is 2, and the wider screen takes 728 by 90, which gives 1456 by 180 with x at
    // 72.
    const auto banner = [](int width, int height, float dots, BannerPosition position) {
        engine::Screen::SetSize(width, height);
        engine::Screen::SetDotsPerInch(dots);
        const BannerRectangle place = BannerRectangle::At(position, false);
        return std::vector{place.X, place.Y, place.Width, place.Height};
    };
    EXPECT_EQ(banner(1080, 1920, 480, BannerPosition::BottomCenter), (std::vector{60, 1770, 960, 150}));
    EXPECT_EQ(banner(1600, 2560, 320, BannerPosition::TopCenter), (std::vector{72, 0, 1456, 180}));
}

TEST_F(Ads, TheEngineTellsOfTheAdsThatAreHere) {
    ARVOManager engine;
    std::string heard;
    // Empty fields still leave their separating spaces, which is why the expected texts below have
    // two or three in a row.
    engine.OnAd += [&](AdMoment moment, const AdEventArgs& ad) {
        heard += engine::EnumName(moment) + " " + ad.SurfaceName + " " + ad.ImpressionId + " " + ad.Stage +
                 (ad.DidReceiveCredit ? " credit" : "") + "\n" + ad.ErrorMessage;
    };
    engine.OnDidTrackImpression +=
        [&](const std::string& json, const std::string& source) { heard += source + json; };
    engine.OnSessionStart += [&](bool isGood, const std::string& sdk, const std::string& message) {
        if (!isGood) heard += sdk + " " + message;
    };
    // There is no ad for this slot yet, so Show() creates one first. It gets handle 1, which the
    // payloads below start with.
    engine.Show(AdType::RewardedAd, "slot", "shop");
    EXPECT_EQ(m_sdk->TakeCalls(), (Texts{"createRewardedAd \"slot\"", "showRewardedAd 1 \"shop\""}));

    const auto hear = [&](const char* message, const char* payload) {
        heard.clear();
        m_sdk->Told(message, payload);
        return heard;
    };
    // The fields are handle, credit, surface and impression. Only "1" counts as a credit; "true"
    // in the same place doesn't.
    EXPECT_EQ(hear("OnRewardedAdDismissed", "1:1:shop:imp7"), "Dismissed shop imp7  credit\n");
    EXPECT_EQ(hear("OnRewardedAdDismissed", "1:true:shop:imp7"), "Dismissed shop imp7 \n");
    EXPECT_EQ(
        hear("OnRewardedAdFailedMemoryThreshold", "1:load:shop"),
        "FailedMemoryThreshold shop  load\nRewardedAd failed to display due to low memory at stage 'load'. "
        "Please check the logs.");
    // This ad gets handle 2. Its messages carry no surface, so the stage comes directly after the
    // handle and the surface stays empty.
    engine.Create(AdType::PrestitialAd, "start");
    EXPECT_TRUE(
        hear("OnPrestitialAdFailedMemoryThreshold", "2:load").starts_with("FailedMemoryThreshold   load"));
    EXPECT_EQ(hear("OnRewardedAdDismissed", "1:1"), "") << "too few fields";
    EXPECT_EQ(hear("OnInterstitialAdDismissed", "1:shop"), "") << "an ad of another type";
    // Only the first colon separates; those inside the JSON, or in the error text of the next
    // case, belong to the rest.
    EXPECT_EQ(hear("OnDidTrackImpression", "net:{\"a\":1}"), "net{\"a\":1}");
    EXPECT_EQ(hear("OnSessionStartFailure", "gam:no keys: none"), "gam no keys: none");
    // Once the ad is destroyed its handle is unknown, and a late message for it is dropped.
    engine.Destroy(AdType::RewardedAd, "slot");
    EXPECT_EQ(hear("OnRewardedAdDismissed", "1:1:shop:imp7"), "");
}

TEST_F(Ads, CreditsAreCheckedOnce) {
    ARVOManager engine;
    std::string outcome;
    engine.OnCreditValidationSuccess += [&](const AdCreditEventArgs& credit) {
        outcome = credit.SlotName + " " + credit.SurfaceName + " " + credit.RewardType;
    };
    engine.OnCreditValidationFailure +=
        [&](const AdCreditEventArgs& credit) { outcome = credit.ErrorMessage; };
    struct Case {
        const char *message, *answer, *outcome;
        Texts calls;
    };
    // Each case announces a credit, expects one request to validate it, then sends the answer. A
    // success without a reward is reported as an error and isn't notified as processed. Of the two
    // failures, only the one with code 40964 is notified. An answer that can't be parsed reports
    // nothing at all.
    const Case cases[]{
        {"OnValidationSuccess",
         R"({"impressionId":"7","reward":{"type":"gem"}})",
         "slot shop gem",
         {"notifyCreditProcessed \"7\""}},
        {"OnValidationSuccess",
         R"({"impressionId":"7","reward":{"type":"gem","validity":null}})",
         "slot shop gem",
         {"notifyCreditProcessed \"7\""}},
        {"OnValidationSuccess", R"({"impressionId":"7"})", "Validation Error", {}},
        {"OnValidationFailure",
         R"({"impressionId":"7","errorCode":"40964"})",
         "Validation Error",
         {"notifyCreditProcessed \"7\""}},
        {"OnValidationFailure", R"({"impressionId":"7","errorCode":"500"})", "Validation Error", {}},
        {"OnValidationFailure", "no JSON", "", {}}};
    for (const Case& c : cases) {
        outcome.clear();
        m_sdk->Told("OnCreditAvailable", R"({"impressionId":"7","slotName":"slot","surfaceName":"shop"})");
        EXPECT_EQ(m_sdk->TakeCalls(), Texts{"validateCredit \"7\""});
        m_sdk->Told(c.message, c.answer);
        EXPECT_EQ(outcome, c.outcome) << c.answer;
        EXPECT_EQ(m_sdk->TakeCalls(), c.calls) << c.answer;
        // Repeats the answer after it had an outcome. The empty log shows that the same credit
        // isn't notified as processed a second time.
        if (!outcome.empty()) m_sdk->Told(c.message, c.answer); // again
        EXPECT_EQ(m_sdk->TakeCalls(), Texts{});
    }
}

TEST_F(Ads, CustomContentIsRead) {
    ARVOManager engine;
    CustomContentEventArgs heard;
    engine.OnCustomContentLoaded += [&](const CustomContentEventArgs& content) { heard = content; };
    engine.OnCustomContentHandledClick += [&](const CustomContentEventArgs& content) { heard = content; };
    engine.Precache(AdType::CustomContent, "news");
    // Of the three lines, the first has a payload that can't be decoded and the second has too few
    // fields. Both are skipped without spoiling the third, so one content remains.
    m_sdk->Told("OnCustomContentLoaded", "1|news|line0:news:no Base64|line1|line1:news:eyJhIjoxfQ==");
    ASSERT_EQ(heard.Contents.size(), 1u);
    EXPECT_EQ(heard.Contents[0]->PayloadJsonString, "{\"a\":1}");
    m_sdk->Told("OnHandledClick", "1|news|line1|https://a");
    EXPECT_EQ(heard.UrlString, "https://a");
    // One separator too many makes the address ambiguous, so it is left empty instead of being cut
    // at the bar.
    m_sdk->Told("OnHandledClick", "1|news|line1|https://a|b");
    EXPECT_EQ(heard.UrlString, "");
}

// An ad whose slot was left stays until the next one is shown.
TEST_F(Ads, AReplacedSlotGoesWithTheNextShow) {
    AdsContext::Fill();
    // The slots are added after Fill() and before Awake(), so they are in place when the service
    // wakes.
    AdsContext::AppendAdSlots(AdsContext::KeyAdSlots,
                              {{AdType::RewardedAd, {{"second"}}}, {AdType::BannerAd, {{"banner"}}}});
    AdvertisingService ads;
    ads.Awake();
    EXPECT_FALSE(ads.RewardedAd.IsAvailable()) << "the engine isn't ready";
    m_sdk->Told("OnMediatorSdkInitializationFinished", "gam:ready");
    ads.RewardedAd.Precache();
    EXPECT_TRUE(ads.RewardedAd.IsAvailable());
    // Both calls return whether the slot changed: the first slot is already the current one here,
    // and the second call for "second" changes nothing either.
    EXPECT_FALSE(ads.RewardedAd.NextAdSlot(AdSlotPickBehavior::AlwaysFirst));
    EXPECT_TRUE(ads.RewardedAd.SetActiveAdSlot("second"));
    EXPECT_FALSE(ads.RewardedAd.SetActiveAdSlot("second"));
    m_sdk->TakeCalls();
    // Choosing another slot made no call to the SDK for the old ad. Show() then destroys ad 1,
    // creates ad 2 for the new slot and shows it, in this order.
    ads.RewardedAd.Show("shop");
    EXPECT_EQ(m_sdk->TakeCalls(),
              (Texts{"destroyRewardedAd 1", "createRewardedAd \"second\"", "showRewardedAd 2 \"shop\""}));

    ads.BannerAd.Show();
    EXPECT_EQ(m_sdk->TakeCalls().back(), "showBannerAd 3") << "once it has its place";

    // Disabling destroys the ads that exist. After it, neither a show nor a load may reach the
    // SDK.
    ads.Disable();
    EXPECT_EQ(m_sdk->TakeCalls(), (Texts{"destroyBannerAd 3", "destroyRewardedAd 2"}));
    ads.RewardedAd.Show();
    ads.CustomContents.Load();
    EXPECT_EQ(m_sdk->TakeCalls(), Texts{}) << "there is no slot for custom content";
}

TEST_F(Ads, AVideoThatIsOnOutlivesTheNextOnesFailure) {
    AdsContext::Fill();
    AdvertisingService ads;
    ads.Awake();
    // Passes the engine's moments on to RewardedAd by hand, so that its OnDismissed fires in this
    // test.
    ads.Engine.OnAd += [&](AdMoment moment, const AdEventArgs& ad) { ads.RewardedAd.Hear(moment, ad); };
    bool isEarned = false;
    ads.RewardedAd.OnDismissed += [&](const AdEventArgs& ad) { isEarned = ad.DidReceiveCredit; };
    m_sdk->Told("OnMediatorSdkInitializationFinished", "gam:ready");
    ads.RewardedAd.Precache();
    ads.RewardedAd.Show("shop");
    m_sdk->Told("OnRewardedAdDisplayed", "1:shop:imp7");
    ads.RewardedAd.Precache(); // the player came to another place
    // The failure names handle 1, the same ad that is on the screen. It mustn't reset the state of
    // the running video, or the credit in the dismissal that follows would be lost.
    m_sdk->Told("OnRewardedAdFailedToLoad", "1");
    m_sdk->Told("OnRewardedAdDismissed", "1:1:shop:imp7");
    EXPECT_TRUE(isEarned);
}

TEST_F(Ads, WithoutKeysNothingIsAsked) {
    // Fill() has to run while the variable is set to empty. It is removed at once, so later tests
    // in the same process don't inherit it.
    setenv("HALCYRA_ADS_ADMOB_ID", "", 1);
    AdsContext::Fill();
    unsetenv("HALCYRA_ADS_ADMOB_ID");
    AdvertisingService ads;
    ads.Awake();
    ads.Start();
    m_sdk->Told("OnMediatorSdkInitializationFinished", "gam:ready");
    ads.RewardedAd.Show();
    EXPECT_EQ(m_sdk->TakeCalls(), Texts{});
}

class AdsInGame : public GameTest {};

TEST_F(AdsInGame, TheEngineHearsOnlyOfPlayersWhoAgree) {
    auto* sdk = new ScriptedSdk;
    platform::AdSdk::Use(std::unique_ptr<platform::AdSdk>(sdk));
    StartUp("Level_Home");
    Run(1);
    ServiceLocator& services = ServiceLocator::Instance();
    TargetingApi& targeting = services.GetService<AdvertisingService>().Targeting;
    const std::string context = targeting.Context().dump();
    // Stores the consent first and then raises the change, since the handler gets an empty
    // argument and has to find the new status elsewhere. The first TakeCalls() throws away older
    // calls, so the result holds only what this answer caused.
    const auto answer = [&](ConsentStatus status) {
        VGServices::GetDB()->SetInt(ComplianceKeys::k_ccpa, int(status));
        sdk->TakeCalls();
        services.GetService<IComplianceService>().OnCCPAConsentChanged({});
        return sdk->TakeCalls();
    };
    const auto has = [](const Texts& calls, const std::string& call) {
        return std::ranges::find(calls, call) != calls.end();
    };
    targeting.SetPlayerId("me");
    targeting.AddCustomTargetingParameter("likes", "dragons");
    EXPECT_TRUE(has(sdk->Calls, "setPlayerId " + context + " \"me\""));
    // Refusing withdraws what the engine was already told: the id is overwritten with null and the
    // custom parameter is removed.
    const Texts after = answer(ConsentStatus::Deny);
    EXPECT_TRUE(has(after, "setPlayerId " + context + " null"));
    EXPECT_TRUE(has(after, "removeCustomTargetingParameter " + context + " \"likes\""));
    // Values set while consent is denied are held back too; the call goes out, but with null.
    targeting.SetFacebookInfo("he", "secret");
    EXPECT_TRUE(has(sdk->TakeCalls(), "setFacebookToken " + context + " null"));
    // The id comes back without being set again, so the targeting keeps it while it is withheld.
    EXPECT_TRUE(has(answer(ConsentStatus::Accept), "setPlayerId " + context + " \"me\""));
}

// The engine isn't started before the legal service knows the player, or has failed.
TEST_F(ServedGameTest, AdsStartOnceThePlayerIsKnown) {
    auto* sdk = new ScriptedSdk;
    platform::AdSdk::Use(std::unique_ptr<platform::AdSdk>(sdk));
    OpenCamp();
    const auto find = [&](const std::string& start) {
        return std::ranges::find_if(sdk->Calls,
                                    [&](const std::string& call) { return call.starts_with(start); });
    };
    ASSERT_TRUE(Comes([&] { return find("start ") != sdk->Calls.end(); }));
    const auto id = find("setPlayerId ");
    // Both iterators point into the same log, so the smaller one was called earlier. If there were
    // no "setPlayerId" call, find() would return the end, which isn't less than the found "start
    // ", and the test would stop before it dereferences id.
    ASSERT_LT(id, find("start "));
    EXPECT_TRUE(id->ends_with(" \"" + VGServices::GetDB()->GetString("ovrin_kvd") + "\"")) << *id;
}

TEST_F(Ads, TheirDemoIsNoPlayerAndKnowsTheScreen) {
    AdsContext::Fill();
    engine::Screen::SetSize(1280, 720);
    ARVOManager engine;
    // The diagonal of 1280 by 720 is about 1469 pixels: 4.9 inches at 300 dots and 7.3 at 200. The
    // spaces around the expected numbers keep " 3 " from matching inside " 13 ".
    for (const auto& [dots, client] : {std::pair{300, " 3 "}, std::pair{200, " 13 "}}) { // 5 and 7.3 inches
        engine::Screen::SetDotsPerInch(float(dots));
        m_sdk->TakeCalls();
        TestDemo::Start(engine); // also a second time
        const Texts calls = m_sdk->TakeCalls();
        const auto start =
            std::ranges::find_if(calls, [](const std::string& call) { return call.starts_with("start "); });
        ASSERT_NE(start, calls.end());
        EXPECT_NE(start->find(client), std::string::npos) << *start;
        EXPECT_TRUE(std::ranges::any_of(
            calls, [](const std::string& call) { return call.ends_with("\"name\" \"ARVO_DEMO\""); }));
    }
}

// On the map, after the first win; the panel of the next level is open.
class ChaliceVideos : public GameTest {
protected:
    // Stands in for a real win: the count and the id of the completed level are set before the map
    // is requested, so that the map opens as it does after a first victory. The tutorial is
    // switched off before StartUp().
    ChaliceVideos() {
        Game::TutorialOn = false;
        StartUp();
        Run(1);
        Game::CurrentLevel()->Data->TimesWon = 1;
        Game::m_levelIDJustCompletedForFirstTime = Game::CurrentLevel()->ID;
        Game::Request_LoadWorldMap();
        Run(5);
    }
    static int Chalices() { return Currencies::GetCurrencyAmount(CurrencyID::Energy); }
};

TEST_F(ChaliceVideos, FillTheBarOnTheMapTwiceADay) {
    Press("LevelInfoPanel/Safe/Panel/Close");
    Run(1);
    EXPECT_FALSE(IsSeen("ByVideo")) << "all are full";
    Currencies::SetCurrencyAmount(CurrencyID::Energy, 7, false);
    Run(0.5f);
    Picture("chalice_by_video.png");
    // The limit is read from the settings, so the loop follows a changed value.
    const int before = Chalices(), most = HalcyraAppConfig::Settings.RewardedVideos.ChaliceDailyLimit;
    for (int i = 1; i <= most; ++i) {
        Press("ByVideo");
        Run(0.5f);
        Picture("chalice_offer.png");
        Press("Watch");
        // The waits up to the check of the amount add up to 11.2 seconds, enough for the video to
        // end and the chalice to arrive. They have to grow with the length of the video.
        Run(3);
        EXPECT_FALSE(VGAds::CanShowRewardedVideo()) << "one is on";
        Run(7.2f);
        Picture("video_end.png");
        Run(1);
        EXPECT_EQ(Chalices(), before + i);
        Picture("chalice_given.png");
        PressKey(engine::Key::Escape);
        Run(1);
    }
    EXPECT_FALSE(IsSeen("ByVideo")) << "that was all for today";
}

TEST_F(ChaliceVideos, BringOneAlsoWhereTheLastCameBackMeanwhile) {
    Press("LevelInfoPanel/Safe/Panel/Close");
    Run(1);
    const int room = Currencies::GetCurrencyCapWithBoost(CurrencyID::Energy);
    // One chalice short of the cap, with the next one due while the video runs. The bar fills up
    // by itself and the reward still counts on top: room - 1 + 1 + 1 = room + 1.
    Currencies::SetCurrencyAmount(CurrencyID::Energy, room - 1, false);
    Currencies::s_nextEnergyTime = TimeStamp(5);
    Run(0.5f);
    Press("ByVideo");
    Run(0.5f);
    Press("Watch");
    Run(11.2f);
    EXPECT_EQ(Chalices(), room + 1);
}

TEST_F(ChaliceVideos, MakeUpALevelsPrice) {
    EXPECT_FALSE(IsSeen("Play/ByVideo"));
    Currencies::SetCurrencyAmount(CurrencyID::Energy, 0, false);
    Run(0.5f);
    Picture("level_by_video.png");
    Press("Play/ByVideo");
    Run(0.5f);
    Press("Watch");
    Run(1);
    // Leaves the video about a second after it began. Nothing is earned, and the attempt doesn't
    // use up the offer, which is there again after the message is confirmed.
    PressKey(engine::Key::Escape); // too early
    Run(1);
    Picture("no_gift.png");
    EXPECT_EQ(Chalices(), 0);
    Press("BT_ConfirmButtonPressed");
    Run(1);
    EXPECT_TRUE(IsSeen("Play/ByVideo")) << "the offer stays";
}

} // namespace
} // namespace game
