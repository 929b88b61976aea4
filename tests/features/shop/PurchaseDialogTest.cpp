/*
 * Checks that the purchase dialog runs one callback for each answer. Every callback adds its word
 * to one string, so the string shows which ran, in what order and whether one ran twice.
 */
#include "tests/data/WalletFixture.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/input/Input.h"
#include "features/shop/ConfirmPurchaseDialogs.h"
#include "game/Game.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/PopupManager.h"

using namespace game;

namespace {

class PurchaseDialogTest : public WalletFixture {
protected:
    PurchaseDialogTest() {
        UIPanelManager::CreateIfNotExists();
        Currencies::SetCurrencyAmount(CurrencyID::Emblems, 300, true);
        MatchObjectDefinition::LoadAllMatchObjectDefinitions();
    }
    void Ask(int cost, float seconds = 0.5f) {
        const Action noted[]{Note("bought "), Note("cancelled "), Note("too poor ")};
        PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
            "A new chest", "Wood, stone or even an egg: what may be inside?", CurrencyID::Emblems, cost, true,
            MatchObjectDefinition::Find("Chest_1"), true, noted[0], noted[1], noted[2]));
        Run(seconds);
    }
    Action Note(const char* what) {
        // Keeps the bare pointer, so what must outlive the dialog, as string literals do.
        return [this, what] { calls += what; };
    }
    std::string calls;
};

} // namespace

TEST_F(PurchaseDialogTest, OneOfItsCallbacksRuns) {
    // After 0.1 seconds the dialog must still ignore the button.
    Ask(250, 0.1f);
    Press("Confirm"); // a double click on what opened it
    EXPECT_EQ(calls, "");
    Run(0.5f);
    Picture("purchase.png");
    EXPECT_EQ(TextOf("Cost"), "250");
    Press("Confirm");
    EXPECT_EQ(calls, "bought ");
    Run(0.5f);

    Ask(250);
    PressKey(engine::Key::Escape);
    EXPECT_EQ(calls, "bought cancelled ");
    Run(0.5f);

    Ask(250);
    // The dialog itself charges nothing, so all 300 emblems were still there. Now 200 are left,
    // too few for the 250 that could be paid when it opened.
    Currencies::Charge(CurrencyID::Emblems, 100); // meanwhile
    Press("Confirm");
    EXPECT_EQ(calls, "bought cancelled too poor ");
    Run(0.5f);

    Ask(250);
    // With 200 emblems the button is disabled from the beginning: no callback runs and the dialog
    // stays open.
    Press("Confirm"); // grey from the start
    EXPECT_EQ(calls, "bought cancelled too poor ");
    EXPECT_TRUE(IsSeen("ModalDialogConfirmPurchase"));
}
