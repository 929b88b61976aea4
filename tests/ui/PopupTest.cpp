/*
 * Drives the popup queue through presses, taps and keys and checks which dialog is seen and which
 * callbacks ran. PopupTest builds definitions whose callbacks write to one shared log; the tests
 * hand them to PopupManager, let time pass, and read the visible header and the log. A plain Show
 * waits its turn, STACK goes on top of the current dialog, and REPLACE takes its place. Small
 * dialog classes between the tests act on the queue, or throw, while they are being filled.
 */
#include "tests/GameTest.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/WidgetTouches.h"
#include "framework/events/SystemEventManager.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/CloseWithBackButton.h"
#include "ui/popups/FullscreenController.h"
#include "ui/popups/IModalDialog.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"
#include "ui/popups/PopupManager.h"

using namespace game;
using engine::Key;

namespace {

class PopupTest : public GameTest {
protected:
    PopupTest() { UIPanelManager::CreateIfNotExists(); }

    // A message that notes when its button is pressed and when it has closed.
    ModalDialogDefinitionPtr Message(const std::string& name, Action whenPressed = {}) {
        // The name is both the header that Shown reads and the mark in the log. The closed
        // callback comes before the pressed one in the arguments, yet a press logs "pressed" first
        // and "closed" after it.
        return ModalGeneric1ButtonDefinition::Presets::Simple1Button(
            name, "Some text", "", true, [this, name] { m_calls += name + " closed. "; },
            [this, name, whenPressed] {
                m_calls += name + " pressed. ";
                // Qualified, to get the Run that takes an Action, not the one that lets seconds
                // pass.
                game::Run(whenPressed);
            });
    }
    void PressOkay() {
        Press("BT_ConfirmButtonPressed");
        Run(0.5f);
    }
    std::string Shown() const { return IsSeen("Header") ? TextOf("Header") : ""; }
    // Empties the log as it reads it, so a check sees just the calls since the last one.
    std::string Calls() { return std::exchange(m_calls, ""); }

private:
    std::string m_calls;
};

} // namespace

TEST_F(PopupTest, OneStackedOnAnotherBringsItBack) {
    PopupManager::Show(Message("Shop"));
    PopupManager::Show(Message("Next"));
    Run(0.5f);
    PopupManager::Show(Message("Question"), PopupAdditionMode::STACK);
    Run(0.5f);
    EXPECT_EQ(Shown(), "Question");
    EXPECT_EQ(TextOf("BT_ConfirmButtonPressed"), "Okay") << "nobody named the button";
    PressOkay();
    EXPECT_EQ(Shown(), "Shop");
    // Shop was covered, not closed, so its closed callback has not run yet.
    EXPECT_EQ(Calls(), "Question pressed. Question closed. ");
    PressKey(Key::Return); // presses the only button, too
    Run(0.5f);
    EXPECT_EQ(Calls(), "Shop pressed. Shop closed. ");
    EXPECT_EQ(Shown(), "Next");
}

// Thanks is stacked from inside Offer's press. That press is closing Offer already, so, unlike a
// dialog that is merely covered, it must not return when Thanks goes.
TEST_F(PopupTest, OneThatOpensAnotherFromItsButtonDoesNotComeBack) {
    PopupManager::Show(
        Message("Offer", [&] { PopupManager::Show(Message("Thanks"), PopupAdditionMode::STACK); }));
    Run(0.5f);
    PressOkay();
    EXPECT_EQ(Shown(), "Thanks");
    EXPECT_EQ(Calls(), "Offer pressed. Offer closed. ");
    PressOkay();
    EXPECT_EQ(Shown(), "");
    EXPECT_FALSE(PopupManager::IsInQueue<ModalGeneric1ButtonDefinition>());
}

TEST_F(PopupTest, AQuickSecondPressDoesNothing) {
    PopupManager::Show(Message("Offer"));
    Run(0.5f);
    const Vec2 okay = PlaceOf("BT_ConfirmButtonPressed");
    Tap(okay);
    // Neither this second tap nor Escape may log anything more while the dialog is closing.
    Tap(okay);
    PressKey(Key::Escape);
    EXPECT_EQ(Calls(), "Offer pressed. Offer closed. ");
}

TEST_F(PopupTest, ADoubleTapClosesOneOfARowButTwoTapsCloseTwo) {
    // A second tap after 0.15 s counts as part of the first, so Second is left; after 0.3 s it
    // closes Second too, and Third is left.
    for (const auto& [seconds, next] : {std::pair{0.15f, "Second"}, std::pair{0.3f, "Third"}}) {
        for (const char* prize : {"First", "Second", "Third"})
            PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button_UGUI(prize, ""));
        Run(0.5f);
        const Vec2 okay = PlaceOf("BT_ConfirmButtonPressed");
        Tap(okay);
        Run(seconds);
        Tap(okay);
        Run(0.5f);
        EXPECT_EQ(Shown(), next);
        PopupManager::CloseAll();
    }
}

TEST_F(PopupTest, AClosedOneIsSoonOutOfTheWayAlsoOnASlowMachine) {
    PopupManager::Show(Message("Offer"));
    Run(0.5f);
    const Vec2 beside = {30, 360};
    Press("BT_ConfirmButtonPressed");
    EXPECT_TRUE(engine::WidgetTouches::At(beside)) << "a second tap doesn't fall through";
    // The clock jumps half a second with just two frames after it, so the blocking has to end by
    // time, not by a number of frames.
    engine::Clock::Advance(engine::TimeSpan::FromSeconds(0.5)); // and hardly a frame was drawn
    Frames(2);
    EXPECT_FALSE(engine::WidgetTouches::At(beside));
}

TEST_F(PopupTest, AReplacedOneIsGoneAndTheOthersKeepTheirOrder) {
    for (const char* name : {"First", "Second", "Third"}) PopupManager::Show(Message(name));
    Run(0.5f);
    PopupManager::Show(Message("New"), PopupAdditionMode::REPLACE);
    // Read without a Run in between: First must have closed within the call itself.
    EXPECT_EQ(Calls(), "First closed. ");
    // New takes the place of First at the front. The empty last entry expects that nothing is left
    // and skips the press.
    for (const char* expected : {"New", "Second", "Third", ""}) {
        Run(0.5f);
        EXPECT_EQ(Shown(), expected);
        if (*expected) PressOkay();
    }
}

TEST_F(PopupTest, AllCanBeClosedAtOnceAlsoFromAButton) {
    int told = 0;
    SystemEventManager::Instance().Subscribe(SystemEventType::AllPopupsClosed,
                                             [&](const SystemEvent&) { ++told; });
    // CloseAll runs inside the press of a dialog that it closes. Second never got its turn, so it
    // logs nothing.
    PopupManager::Show(Message("First", [] { PopupManager::CloseAll(); }));
    PopupManager::Show(Message("Second"));
    Run(0.5f);
    PressOkay();
    EXPECT_EQ(Shown(), "");
    EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
    EXPECT_EQ(Calls(), "First pressed. First closed. ");
    SystemEventManager::Instance().Update();
    // The second Update would deliver a repeated event, so told shows that there was just one.
    SystemEventManager::Instance().Update();
    EXPECT_EQ(told, 1);
}

TEST_F(PopupTest, BackAndOutsideTapsCloseOneThingAsTheDefinitionAllows) {
    int shopClosed = 0;
    engine::Object* shop =
        engine::Object::Create("Shop", UIPanelManager::GetRootTransform(UIPanelType::NGUI_HUD));
    shop->Add<ModalDialogCounter>();
    // A window below the popups that the back key may close, but not before them.
    shop->Add<CloseWithBackButton>()->HideCallback = [&] { ++shopClosed; };
    PopupManager::Show(Message("Question"));
    PopupManager::Show(Message("Lock")->SetExternalTapClose(false));
    Run(0.5f);
    PressKey(Key::Escape);
    Run(0.5f);
    EXPECT_EQ(Shown(), "Lock");
    EXPECT_EQ(shopClosed, 0);

    Tap({20, 20});
    Run(0.5f);
    EXPECT_EQ(Shown(), "Lock");
    // The first press closes Lock, which refuses outside taps but not the back key; the next one
    // reaches the shop.
    PressKey(Key::Escape);
    Run(0.5f);
    PressKey(Key::Escape);
    EXPECT_EQ(shopClosed, 1);

    PopupManager::Show(Message("Loose"));
    Run(0.5f);
    Tap(PlaceOf("BodyTallText")); // inside
    Run(0.5f);
    EXPECT_EQ(Shown(), "Loose");
    Tap({20, 20});
    Run(0.5f);
    EXPECT_EQ(Shown(), "");
}

TEST_F(PopupTest, AQuestionRunsOneAnswerOrItsClosedCallback) {
    std::string calls;
    // Each round starts with empty calls. The red answer gets an empty callback, so just the green
    // one and the closed one can write.
    const auto ask = [&] {
        calls.clear();
        PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
            "Merge?", "Shall they merge now?", "Merge", "Script/Button_Cancel", [&] { calls += "green"; }, {},
            [&] { calls += "closed"; }, true, true));
        Run(0.5f);
    };
    ask();
    Picture("question.png");
    Press("BT_GreenButtonPressed");
    Run(0.5f);
    EXPECT_EQ(calls, "green");
    ask();
    EXPECT_EQ(TextOf("BT_RedButtonPressed"), "Cancel");
    Press("BT_RedButtonPressed"); // has no callback of its own
    Run(0.5f);
    EXPECT_EQ(calls, "closed");
    ask();
    Press("BT_CloseBoxPressed");
    EXPECT_EQ(calls, "closed");
}

TEST_F(PopupTest, TheDisplayHidesOnceForPopupsInARow) {
    std::string calls;
    FullscreenController::ListenForFullscreen([&] { calls += "open "; }, [&] { calls += "gone "; });
    PopupManager::Show(Message("First"));
    PopupManager::Show(Message("Second"));
    Run(0.5f);
    PressOkay();
    PressOkay();
    // One open and one gone for two popups: Second follows First without the display coming back
    // between them.
    EXPECT_EQ(calls, "open gone ");

    PopupManager::Show(Message("Small")->SetIsFullScreen(false));
    Run(0.5f);
    EXPECT_EQ(calls, "open gone ") << "it hides nothing";
}

namespace {

class TippingPopup : public UGUI_ModalDialog {
    COMPONENT(TippingPopup, UGUI_ModalDialog)
public:
    // Static, since PopupManager creates the view from its template and a test can't hand the tip
    // over directly.
    static inline ModalDialogDefinitionPtr tip;
    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override {
        UGUI_ModalDialog::InitFromDefinition(definition);
        // The exchange empties tip before Show runs. This popup is filled again when it comes
        // back, and would otherwise stack the tip a second time.
        if (tip) PopupManager::Show(std::exchange(tip, nullptr), PopupAdditionMode::STACK);
    }
};
REGISTER_COMPONENT(TippingPopup)

} // namespace

TEST_F(PopupTest, OneThatExplainsItselfWithAnotherComesAfterIt) {
    engine::Template::Define("Popup_Tipping", {{"components", {{"TippingPopup", nlohmann::json::object()}}}});
    TippingPopup::tip = Message("Tip");
    PopupManager::Show("Popup_Tipping");
    Run(0.5f);
    EXPECT_EQ(Shown(), "Tip");
    PressOkay();
    EXPECT_TRUE(IsSeen("Popup_Tipping"));
}

namespace {

// Shows something else instead of itself.
class OutdatedPopup : public UGUI_ModalDialog {
    COMPONENT(OutdatedPopup, UGUI_ModalDialog)
public:
    static inline ModalDialogDefinitionPtr instead; // none: nothing
    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override {
        UGUI_ModalDialog::InitFromDefinition(definition);
        // Either way the queue loses the popup that is just being filled. The value of instead is
        // not emptied, so a popup that came back would put up its replacement again.
        if (instead)
            PopupManager::Show(instead, PopupAdditionMode::REPLACE);
        else
            PopupManager::RemoveFromQueue("Popup_Outdated");
    }
};
REGISTER_COMPONENT(OutdatedPopup)

} // namespace

TEST_F(PopupTest, OneThatReplacesOrRemovesItselfWhileItIsFilledNeverShows) {
    engine::Template::Define("Popup_Outdated",
                             {{"components", {{"OutdatedPopup", nlohmann::json::object()}}}});
    OutdatedPopup::instead = Message("Fresh");
    PopupManager::Show("Popup_Outdated");
    Run(0.5f);
    EXPECT_EQ(Shown(), "Fresh");
    PressOkay();
    EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing()) << "the old one came back";

    OutdatedPopup::instead = nullptr;
    PopupManager::Show("Popup_Outdated");
    Run(0.5f);
    EXPECT_FALSE(IsSeen("Popup_Outdated"));
    EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
}

TEST_F(PopupTest, AFingerThatWasDownBeforeDoesNotCloseIt) {
    // The touch begins before the popup exists, so its end outside the window must not count as a
    // tap there.
    TouchDown({20, 20});
    PopupManager::Show(Message("News"));
    Run(1);
    TouchUp();
    Run(0.5f);
    EXPECT_EQ(Shown(), "News");
    PressOkay();

    PopupManager::Show(Message("Chalices")); // opened by the first half of a double click
    Run(0.3f);
    // An outside tap 0.3 s after Show is still ignored; after 0.5 s, as with Loose, it closes.
    Tap({20, 20});
    Run(0.5f);
    EXPECT_EQ(Shown(), "Chalices");
}

TEST_F(PopupTest, TheBackKeyDoesNotReachPastAQuestionThatMustBeAnswered) {
    int menuClosed = 0;
    engine::Object* menu =
        engine::Object::Create("Menu", UIPanelManager::GetRootTransform(UIPanelType::NGUI_HUD));
    menu->Add<CloseWithBackButton>()->HideCallback = [&] { ++menuClosed; };
    const auto question = Message("Question");
    // The question keeps the key to itself: neither it nor the menu below may close.
    question->CloseWithBackButton = false;
    PopupManager::Show(question);
    Run(0.5f);
    PressKey(Key::Escape);
    Run(0.5f);
    EXPECT_EQ(menuClosed, 0);
    EXPECT_EQ(Shown(), "Question");
}

namespace {

class BrokenPopup : public IModalDialog {
    COMPONENT(BrokenPopup, IModalDialog)
public:
    void InitFromDefinition(const ModalDialogDefinitionPtr&) override {
        // Fails in the middle of being shown, when the view has already been created.
        throw engine::FormatError("no data");
    }
    UIPanelType PanelType() const override { return UIPanelType::UGUI_Modal; }
    void PlayHide() override {}
};
REGISTER_COMPONENT(BrokenPopup)

} // namespace

TEST_F(PopupTest, BrokenOnesDontBlockTheQueue) {
    engine::Template::Define("Popup_Broken", {{"components", {{"BrokenPopup", nlohmann::json::object()}}}});
    engine::Template::Define("Popup_WithoutView", nlohmann::json::object());
    // The last two would need definitions of their own.
    for (const char* name : {"Popup_Missing", "Popup_Broken", "Popup_WithoutView",
                             "ModalDialogGeneric2Button", "ModalDialogConfirmPurchase"})
        PopupManager::Show(name);
    PopupManager::Show(Message("Whole"));
    Run(0.5f);
    EXPECT_EQ(Shown(), "Whole");
    PressOkay();
    // None of the failed ones may remain counted as showing.
    EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
}

TEST_F(PopupTest, ACallbackOfADestroyedWindowStillRuns) {
    // The shop's row starts a purchase; the question that it stacks destroys the shop before the answer
    // comes.
    PopupManager::Show(Message("Shop"));
    Run(0.5f);
    // Hold keeps the object itself, so that IsAlive can be asked and Hide called after the window
    // is destroyed.
    const engine::Hold<IModalDialog> shop(PopupManager::CurrentDialog());
    const Action bought{shop.Get(), &IModalDialog::Hide};
    PopupManager::Show(Message("Question", [&] { bought(); }), PopupAdditionMode::STACK);
    Run(0.5f);
    EXPECT_FALSE(shop->IsAlive());
    PressOkay();
    EXPECT_EQ(Shown(), "Shop") << "it comes back from its definition";
}
