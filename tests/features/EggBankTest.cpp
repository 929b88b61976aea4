/*
 * Plays the egg bank from the first egg tapped on the board to the bank being bought and emptied.
 * Eggs move from the board into CollectedEggs, are opened in the dialog, and can be bought once
 * none is closed; the purchase arrives as one object on the board, which gives its contents when
 * tapped. OpenCamp lays down the server's answer before the game starts, and a test may change
 * that answer first. Several tests cut the game short with PlayEarlier and open the camp again, to
 * see that nothing is lost or given twice.
 */
#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/draw/Screen.h"
#include "features/egg_bank/VGDecisionEggManager.h"
#include "features/egg_bank/VGEggBankItemDropManager.h"
#include "features/egg_bank/VGEggBankManager.h"
#include "game/Game.h"
#include "tests/Restart.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/PopupManager.h"

#include <set>

namespace game {
namespace {

using Bank = VGEggBankManager;
using Eggs = std::vector<std::string>;

class EggBankTest : public RestartTest {
protected:
    void OpenCamp(const std::function<void(engine::Json&)>& change = {}) {
        // The answer has to lie in the data folder before StartUp. The popups that come with the
        // start are closed at the end, so that a test begins with the bare board.
        KnowAnswers(DataFolder(), {"royal_egg_bank"}, change);
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Run(2);
        PopupManager::CloseAll();
    }
    static int Gems() { return Currencies::GetCurrencyAmount(CurrencyID::Premium); }
    static int CountOnBoard(const std::string& kind) {
        return DrawnObject::GetObjectCountOfType(*MatchObjectDefinition::Find(kind));
    }
    void TapOnBoard(const std::string& kind) {
        const auto& all = DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find(kind));
        // A failed ASSERT leaves only this helper, not the test that called it, but it keeps
        // front() from being called on an empty list.
        ASSERT_FALSE(all.empty()) << kind;
        all.front()->TriggerTapBehavior();
    }
};

TEST_F(EggBankTest, TakesSixEggsAndSellsTheSeventh) {
    OpenCamp();
    for (int i = 1; i <= 7; ++i) {
        DrawnObject::CreateInFreeCell(Bank::k_unopenedEgg, ItemSource::Untracked, {});
        Frames(3);
        // Read before the tap, so that the difference is what this one egg brought: nothing for
        // the first six, 30 for the seventh, which also leaves the count at six.
        const int coins = Currencies::GetCurrencyAmount(CurrencyID::Emblems);
        TapOnBoard(Bank::k_unopenedEgg);
        Run(2);
        EXPECT_EQ(int(Bank::CollectedEggs.size()), std::min(i, 6));
        EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Emblems) - coins, i == 7 ? 30 : 0);
        if (i == 4) Picture("egg_bank_button.png");
        if (i == 6) {
            EXPECT_TRUE(IsSeen("ModalEggBank"));
            Picture("egg_bank_full.png");
        }
        PopupManager::CloseAll();
        Run(1);
        EXPECT_EQ(CountOnBoard(Bank::k_unopenedEgg), 0);
    }
}

// Else nobody could buy a bank that holds a decision egg.
TEST_F(EggBankTest, WhatAnswersSayOfFewEggsLeavesTheOthersAsTheyAre) {
    OpenCamp([](engine::Json& variables) {
        // One chance is a text instead of a number and one slot is unknown. The good entry of the
        // unopened egg still counts, so Chest_2 is the only thing to draw, and Decision1, of which
        // the answer says nothing, keeps contents of its own.
        variables["eggContent"] = {
            {"Unopened", {{{"Type", "Chest_2"}, {"Chance", 1}}, {{"Type", "Chest_3"}, {"Chance", "often"}}}},
            {"Decision9", {{{"Type", "Chest_2"}, {"Chance", 1}}}}}; // of a later version
    });
    const EggContent& content = Bank::Config().EggContent;
    EXPECT_EQ(VGEggBankItemDropManager::DrawContent(EggContentSlot::Unopened, content), "Chest_2");
    EXPECT_NE(VGEggBankItemDropManager::DrawContent(EggContentSlot::Decision1, content), "");
}

TEST_F(EggBankTest, GivesAllThatWasInTheEggsOnceWhateverIsKilled) {
    PlayEarlier([&] {
        OpenCamp();
        // Five eggs go in directly and the sixth by a tap. This part ends while that one is on its
        // way, and the next start must find it in the bank and not on the board as well.
        for (int i = 0; i < 5; ++i) Bank::AddEgg();
        DrawnObject::CreateInFreeCell(Bank::k_unopenedEgg, ItemSource::Untracked, {});
        Run(1);
        TapOnBoard(Bank::k_unopenedEgg);
        Frames(); // it still flies
    });
    PlayEarlier([&] {
        OpenCamp();
        EXPECT_EQ(CountOnBoard(Bank::k_unopenedEgg), 0);
        EXPECT_EQ(Bank::CollectedEggs.size(), 6U);
        PopupManager::Show("ModalEggBank");
        Run(1);
        Press("Egg2");
    });
    Eggs opened;
    PlayEarlier([&] {
        OpenCamp();
        // Egg2 may have turned into a decision egg, which can still be opened. Then six are left
        // to open and nothing is added; otherwise five are left and the opened one makes six.
        EXPECT_EQ(Bank::EggsToOpen() + (Bank::CanOpen(Bank::CollectedEggs[1]) ? 0 : 1), 6);
        EXPECT_NE(Bank::CollectedEggs[1], Bank::k_unopenedEgg) << "nobody tries his luck twice";
        // Fixed contents take the place of the drawn ones, so that the question before the
        // purchase can be checked: three of Chest_2 are certain.
        Bank::CollectedEggs = {"Chest_2", "Chest_2",   Bank::k_decisionEgg,
                               "Chest_2", "Crystal_3", Bank::k_unopenedEgg};
        PopupManager::Show("ModalEggBank");
        Run(1);
        Picture("egg_bank_open.png");
        EXPECT_EQ(Bank::Buy(), nullptr) << "an egg is still closed";
        // The draw may give a decision egg, which would still be open to choice. The egg is closed
        // again and pressed until something final comes out, so that only Egg3 needs a decision
        // afterwards. The dialog is shown anew each time.
        while (Bank::CanOpen(Bank::CollectedEggs[5])) {
            Bank::CollectedEggs[5] = Bank::k_unopenedEgg;
            Press("Egg6");
            Run(0.4f);
            PopupManager::CloseAll();
            PopupManager::Show("ModalEggBank");
            Run(1);
        }
        Press("Egg3");
        Run(1);
        Press("Two");
        Run(0.5f);
        Picture("decision_egg.png");
        Press("Okay");
        Run(0.9f);
        Picture("egg_bank_reveal.png");
        Run(1);
        EXPECT_EQ(Bank::EggsToOpen(), 0);
        Currencies::SetCurrencyAmount(CurrencyID::Premium, 100, true);
        Press("Buy");
        Run(1);
        Picture("egg_bank_question.png");
        EXPECT_NE(TextOf("BodyShortText").find("x3"), std::string::npos) << "three chests";
        // No frame is run between Confirm and Kill. The 25 gems must be gone and the object with
        // the contents must be there at the next start, without any later step to help.
        Press("Confirm");
        Kill();
    });
    OpenCamp();
    EXPECT_EQ(Gems(), 75);
    EXPECT_TRUE(Bank::CollectedEggs.empty());
    ASSERT_EQ(CountOnBoard("EggBank"), 1);
    const int chests = CountOnBoard("Chest_2");
    TapOnBoard("EggBank");
    Run(2);
    Picture("egg_bank_emptied.png");
    EXPECT_EQ(CountOnBoard("EggBank"), 0);
    // At least three, because the sixth egg or the chosen thing may be a Chest_2 too.
    EXPECT_GE(CountOnBoard("Chest_2"), chests + 3);
    ASSERT_EQ(CountOnBoard("EggBankMystery"), 1);
    TapOnBoard("EggBankMystery");
    Run(2);
    EXPECT_EQ(CountOnBoard("EggBankMystery"), 0);
}

TEST_F(EggBankTest, ASeasonEggBecomesWhatIsChosen) {
    const auto chosen = DataFolder() / "chosen";
    PlayEarlier([&] {
        OpenCamp();
        DrawnObject::CreateInFreeCell("Season_Egg", ItemSource::Untracked, {});
        Run(1);
        TapOnBoard("Season_Egg");
        Run(1);
        Press("One");
        Run(0.3f);
        // The choice is already made but not yet confirmed, so the expected count is the present
        // one plus one. It goes into a file, from which the part after the restart reads it.
        engine::Files::Write(chosen, std::to_string(CountOnBoard("Dragon_Star_0") + 1));
        Press("Okay");
    });
    OpenCamp();
    EXPECT_EQ(CountOnBoard("Season_Egg"), 0);
    EXPECT_EQ(std::to_string(CountOnBoard("Dragon_Star_0")), engine::Files::Read(chosen));
}

TEST_F(EggBankTest, FollowsItsAnswer) {
    OpenCamp([](engine::Json& answer) {
        answer["pricing"] = {{"isFlat", false}, {"value", 10}};
        answer["threshold"] = DrawnObject::TotalDragonPower();
        answer["dropChances"] = R"({"Zazo": [{"Chance": 1, "Count": 2}]})"; // a text is as good
    });
    // Without a flat price the value counts per egg: 4 eggs at 10 gems cost 40.
    Bank::CollectedEggs = Eggs(4, "Chest_1");
    EXPECT_EQ(Bank::GetCost(), 40);
    EXPECT_EQ(VGEggBankItemDropManager::GetSpawnedEggCount(VGEggBankItemDropEvent::Zazo), 2);
    // The answer names only Zazo, so the daily chest drops no eggs.
    EXPECT_EQ(VGEggBankItemDropManager::GetSpawnedEggCount(VGEggBankItemDropEvent::DailyChest), 0);
    EggContent misspelt;
    // The unknown kind has 1000 of 1001 chances. Chest_1 comes out all the same only if unknown
    // kinds are left out before the draw. With nothing else in the list, the draw must still name
    // a kind that exists.
    misspelt[EggContentSlot::Unopened] = {{.Type = "Chst_1", .Chance = 1000},
                                          {.Type = "Chest_1", .Chance = 1}};
    EXPECT_EQ(VGEggBankItemDropManager::DrawContent(EggContentSlot::Unopened, misspelt), "Chest_1");
    misspelt[EggContentSlot::Unopened].pop_back();
    EXPECT_TRUE(MatchObjectDefinition::Find(
        VGEggBankItemDropManager::DrawContent(EggContentSlot::Unopened, misspelt)));
}

TEST_F(EggBankTest, DecisionEggsOfferThreeDifferentThingsUntilOneIsTaken) {
    OpenCamp();
    const EggContent& content = Bank::Config().EggContent;
    std::set<std::string> offered;
    for (int i = 0; i < 30; ++i) {
        const auto choices = VGDecisionEggManager::ChoicesOf("an egg", content);
        // Asking again for the same egg gives the same three things, so nobody gets a better offer
        // by closing and opening the dialog. ClearCache ends this, and over 30 rounds at least
        // seven kinds must turn up.
        EXPECT_EQ(VGDecisionEggManager::ChoicesOf("an egg", content), choices);
        EXPECT_EQ(std::set(choices.begin(), choices.end()).size(), 3U);
        for (const std::string& kind : choices) {
            EXPECT_TRUE(MatchObjectDefinition::Find(kind)) << kind;
            offered.insert(kind);
        }
        VGDecisionEggManager::ClearCache("an egg");
    }
    EXPECT_GT(offered.size(), 6U);
}

TEST_F(EggBankTest, IsNoGiftWhateverItsPriceIs) {
    // Six eggs at this price come to 3,000,000,000, more than a 32-bit int holds; wrapped around
    // it would be negative and look affordable. Buy must refuse and leave the eggs where they are.
    OpenCamp([](engine::Json& answer) { answer["pricing"] = {{"isFlat", false}, {"value", 500'000'000}}; });
    Bank::CollectedEggs = Eggs(6, "Chest_1");
    EXPECT_EQ(Bank::Buy(), nullptr);
    EXPECT_EQ(Bank::CollectedEggs.size(), 6U);
}

} // namespace
} // namespace game
