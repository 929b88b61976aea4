/*
 * Checks that a paid pack is given once, whatever happens between payment and delivery. Most tests
 * tell LocalStore how to behave, buy through Billing and compare the player's possessions before
 * and after. Where the program dies midway, PlayEarlier holds the run that is cut short, and a
 * later start on the same data folder has to finish the delivery. Other tests damage the store's
 * records or the save and expect that nothing paid for is lost.
 */
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "engine/json/Json.h"
#include "engine/store/Files.h"
#include "engine/store/SqliteConnection.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/pass/DailyPass.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/GivenOnce.h"
#include "platform/store/LocalStore.h"
#include "save/engine/VGSaveStorage.h"
#include "tests/features/KnownAnswers.h"
#include "tests/features/shop/CampShopping.h"
#include "ui/popups/PopupManager.h"

#include <fmt/format.h>

namespace game {
namespace {

using platform::LocalStore;
using Pack = PremiumCurrencyPackDefinition;

struct PurchaseTest : CampShopping {
    static void Buy(const char* pack) { Billing::TryMakePurchase(*Pack::GetDefinitionById(pack)); }
    // Text rather than numbers, so that it can go through a note file and be compared as a whole.
    static std::string Possessions() {
        return fmt::format("{} gems, {} chests", Currencies::GetCurrencyAmount(CurrencyID::Premium),
                           CountAll("Chest_2"));
    }
};

// gems_3 holds 340 gems and a chest.
TEST_F(PurchaseTest, GivesWhatWasPaidForOnceWhereverTheProgramWasKilled) {
    using Behaviour = LocalStore::Behaviour;
    const auto noteFile = DataFolder() / "notes";
    PlayEarlier([&] {
        OpenCamp();
        const std::string now = Possessions();
        Buy("gems_3");
        Run(1);
        engine::Files::Write(noteFile, now + "\n" + Possessions());
    });
    // Has to be read before the loop below, which deletes the folder with the file in it.
    const auto notes = engine::Files::ReadLines(noteFile);
    // If the purchase gave nothing, all later comparisons would pass without proving anything.
    ASSERT_NE(notes[0], notes[1]);

    // Each case names a moment of death, the store's behaviour, the frames the program lives after
    // the tap, and whether the store hears confirmations. Even with 0 frames, or with a store that
    // never answers, the goods must be there after the next start.
    const struct {
        const char* name;
        std::vector<Behaviour> store;
        int framesToLive;
        bool hearsConfirmations;
    } ends[] = {{"right after the tap", {}, 0, true},
                {"before the answer", {{Behaviour::Late, 5}}, 3, true},
                {"as the answer comes", {}, 1, true},
                {"as it is given", {}, 2, true},
                {"soon after", {}, 3, true},
                {"before it could confirm", {}, 30, false},
                {"with no answer at all", {{Behaviour::Never}}, 30, true},
                {"after two answers", {{Behaviour::Twice}}, 30, true}};
    for (const auto& end : ends) {
        std::filesystem::remove_all(DataFolder());
        PlayEarlier([&] {
            OpenCamp();
            for (const Behaviour& behaviour : end.store) LocalStore::Next(behaviour);
            LocalStore::HearsConfirmations = end.hearsConfirmations;
            Buy("gems_3");
            Frames(end.framesToLive);
        });
        // The first start must deliver what is missing, the second must not deliver it again.
        for (int start = 0; start < 2; ++start)
            PlayEarlier([&] {
                OpenCamp();
                EXPECT_EQ(Possessions(), notes[1]) << "killed " << end.name << ", start " << start;
            });
    }
}

// Each kind of pack claims something of its own beside its goods.
TEST_F(PurchaseTest, EveryKindOfPackIsGivenOnce) {
    const struct {
        const char *pack, *kind;
    } cases[] = {{"fbs_2", "Dragon_Sun_0"},
                 {"alarm_bonus_1", "Alarm_Bonus_1"},
                 {"event_offer_small", "Dragon_Star_0"},
                 {"timedbundlechest_1", "MonsterHouse_4"}};
    const auto openCamp = [&] {
        Game::TutorialOn = false;
        OpenCamp();
        VGServices::GetTimerService()->MarkRemoteTimeClear(); // the live event counts on it
    };
    for (const auto& [pack, kind] : cases)
        for (const bool isConfirmed : {true, false}) {
            std::filesystem::remove_all(DataFolder());
            KnowAnswers(DataFolder(), {"hc_event_3_lanterns"});
            PlayEarlier([&] {
                openCamp();
                // Shows that the one counted later comes from the purchase and not from the camp
                // itself.
                EXPECT_EQ(CountAll(kind), 0) << pack;
                LocalStore::HearsConfirmations = isConfirmed;
                Buy(pack);
                Frames(isConfirmed ? 2 : 30); // killed as it is given, or before the store heard of it
            });
            PlayEarlier([&] {
                openCamp();
                // Leaves time for the delivery to reach the board or a bubble, both of which
                // CountAll sees.
                Run(8);
                EXPECT_EQ(CountAll(kind), 1) << pack << isConfirmed;
            });
        }
}

TEST_F(PurchaseTest, ThePassGivesItsFirstGemsOnceAsItIsBought) {
    const auto gems = [] { return Currencies::GetCurrencyAmount(CurrencyID::Premium); };
    // The program ends while the purchase is under way or well after it.
    for (const int framesToLive : {1, 2, 60}) {
        std::filesystem::remove_all(DataFolder());
        PlayEarlier([&] {
            OpenCamp();
            const auto& pass = *Pack::GetDefinitionById("daily_gems_30");
            DailyPass::AskToBuy(pass);
            Run(0.5f);
            Press("Okay");
            Run(0.3f);
            Frames(framesToLive);
        });
        for (int start = 0; start < 2; ++start)
            PlayEarlier([&] {
                OpenCamp();
                // Both starts must find the same numbers. The first day is collected with the
                // purchase, so 29 are left, and neither a restart nor a repeated delivery may take
                // another or add its gems again.
                EXPECT_EQ(gems(), 210);
                ASSERT_TRUE(DailyPass::Instance());
                EXPECT_EQ(DailyPass::Instance()->DaysLeftToCollect, 29);
            });
    }
}

TEST_F(PurchaseTest, ABonusThatIsNoMoreKeepsNothingElseBack) {
    OpenCamp();
    for (const char* id : {"gems_1", "daily_gems_30"}) {
        // Replaces the bundle in the definitions themselves. "Gone" stands before the star on
        // purpose: an unknown thing must not stop what comes after it. Two packs with one of each
        // make 2 below.
        std::ranges::find(Pack::Definitions, id, &Pack::PackID)->BundleItems = {{"Gone", 1},
                                                                                {"Fallen_Star_4", 1}};
        Buy(id);
        Run(1);
    }
    EXPECT_EQ(CountAll("Fallen_Star_4"), 2);
    EXPECT_EQ(CountAll("Gone"), 2) << "it waits for a version that has it";
}

TEST_F(PurchaseTest, StaysInTheStoreWhenItCantBeSaved) {
    const auto noteFile = DataFolder() / "notes";
    const auto onSaves = [](const char* command) {
        engine::SqliteConnection(VGSaveStorage::DatabaseInfo().dbPath).Execute(command);
    };
    PlayEarlier([&] {
        OpenCamp();
        engine::Files::Write(noteFile, Possessions());
        // From now on every insert into the storage table fails, as on a full disk. The trigger is
        // part of the database and would outlast this run, so it is dropped before the end.
        onSaves("CREATE TRIGGER full BEFORE INSERT ON storage BEGIN SELECT RAISE(FAIL, 'full'); END");
        Buy("gems_3");
        Run(1);
        // A failed save must stop the game, and the purchase must stay unconfirmed, so that the
        // store offers it again at the next start.
        EXPECT_EQ(Game::GameState(), GameStateID::Error);
        onSaves("DROP TRIGGER full");
    });
    OpenCamp();
    EXPECT_NE(Possessions(), engine::Files::Read(noteFile));
}

TEST_F(PurchaseTest, AForgedReceiptOrAFailureGivesNothingAndSaysSo) {
    using enum platform::Store::PurchaseFailure;
    using Behaviour = LocalStore::Behaviour;
    OpenCamp();
    const std::string before = Possessions();
    const struct {
        Behaviour store;
        const char* header;
    } cases[] = {{{Behaviour::Forged}, "The purchase stopped"},
                 {{Behaviour::Fails, 0, PaymentDeclined}, "The payment was declined"}};
    for (const auto& [store, header] : cases) {
        LocalStore::Next(store);
        Buy("gems_1");
        Run(0.5f);
        EXPECT_EQ(TextOf("Header"), header);
        // The transaction has to end even though nothing was given, or the next purchase could not
        // begin.
        EXPECT_FALSE(Billing::TransactionInProgress());
        EXPECT_TRUE(Billing::HasVerificationFailed()); // from the first on
        PopupManager::CloseAll();
        Run(0.5f);
    }
    EXPECT_EQ(Possessions(), before);
}

TEST_F(PurchaseTest, AStoreThatIsSlowEndsTheWaitButNotThePurchase) {
    OpenCamp();
    const std::string before = Possessions();
    // The answer takes 70 seconds. After 61 the player is told that the wait is over and has
    // nothing yet; after 61 + 12 = 73 the late answer must still bring the gems.
    LocalStore::Next({LocalStore::Behaviour::Late, 70});
    Buy("gems_1");
    Run(61);
    EXPECT_EQ(TextOf("Header"), "The purchase stopped");
    EXPECT_EQ(Possessions(), before);
    Run(12);
    EXPECT_NE(Possessions(), before);
}

TEST_F(PurchaseTest, DamagedRecordsOfTheStoreKeepNobodyOut) {
    // Text that breaks off, a list with something that is no sale, and an object without any
    // fields. The folder isn't emptied between them, so possessions are noted anew each time.
    for (const char* damaged : {"[{\"productId\":", "[5]", "{}"}) {
        PlayEarlier([&] {
            engine::Files::Write(DataFolder() / "local_store.json", damaged);
            OpenCamp();
            const std::string before = Possessions();
            Buy("gems_1");
            Run(0.5f);
            EXPECT_NE(Possessions(), before) << damaged;
        });
    }
}

TEST_F(PurchaseTest, ADamagedSaleTakesNoOtherAlongNorTheMoney) {
    // The first sale has a list where its product's name belongs. The second is paid and
    // unconfirmed, so it must be given at the start, and the 7 in money must survive when the file
    // is written again.
    engine::Files::Write(DataFolder() / "local_store.json",
                         R"({"money": {"amount": 7}, "sales": [{"productId": [5]},)"
                         R"({"productId": "gems_1", "transactionId": "paid", "isConfirmed": false}]})");
    OpenCamp();
    EXPECT_TRUE(GivenOnce::Has("purchase:paid"));
    EXPECT_EQ(engine::ReadJsonFile(DataFolder() / "local_store.json")["money"]["amount"], 7);
}

TEST_F(PurchaseTest, RecordsThatCantBeReadNowAreLeftAlone) {
    const auto file = DataFolder() / "local_store.json";
    // A link to itself fails on opening, which differs from damaged content: the records may be
    // intact and only out of reach. So the purchase must give nothing, and no new file may take
    // the link's place.
    std::filesystem::create_symlink(file, file); // nothing can open it
    OpenCamp();
    const std::string before = Possessions();
    Buy("gems_1");
    Run(0.5f);
    EXPECT_EQ(Possessions(), before);
    EXPECT_TRUE(std::filesystem::is_symlink(file));
}

TEST_F(PurchaseTest, LandIsSoldOnce) {
    OpenCamp();
    Buy("premium_land");
    Run(0.5f);
    EXPECT_TRUE(ShopSaveManager::DidPurchasePremiumLand());
    // Land can be owned only once, so a second attempt must end in a message.
    Buy("premium_land"); // not for sale any more
    Run(0.5f);
    EXPECT_EQ(TextOf("Header"), "Not for sale now");
}

TEST(PackTags, AnExperimentChoosesWhatIsOffered) {
    using VGIAPStoreHelper::IsValidTag;
    // The first list holds a pack's tags, the second those chosen by the experiment. One tag in
    // common is enough, and a pack without tags fits any choice. "default" counts only while
    // nothing is chosen, so it fails against a and b but passes against an empty list, where "x"
    // alone doesn't.
    EXPECT_TRUE(IsValidTag({"b"}, {"a", "b"}));
    EXPECT_FALSE(IsValidTag({"default"}, {"a", "b"}));
    EXPECT_TRUE(IsValidTag({}, {"a"}));
    EXPECT_TRUE(IsValidTag({"default", "x"}, {}));
    EXPECT_FALSE(IsValidTag({"x"}, {}));
}

} // namespace
} // namespace game
