/*
 * Drives the friends screen by its buttons, mostly for a player who has no friends on the server
 * yet. The helpers build on one another: the camp opens, four dragons are put on the board, the
 * People/Friends button comes into sight, and then the camp may get its name. Comes waits for what
 * may take a while, such as a server's answer, and Run lets a fixed time pass. Tests steer the
 * server through HALCYRA_SERVER, through a held answer or through replies queued in
 * platform::LocalServer, and all of these have to be in place before the request they are meant
 * for.
 */
#include "board/objects/DrawnObject.h"
#include "engine/input/Input.h"
#include "levels/InLevel_UIEventHandler.h"
#include "presentation/TomeTipManager.h"
#include "tests/SocialTest.h"

#include <algorithm>

namespace game {
namespace {

// Most players have nobody on their server. They reach all of it by its buttons.
class FriendHubTest : public SocialTest {
protected:
    // Returns only once People/Friends can be seen, so callers may press it at once.
    void GrowDragons() {
        for (const char* dragon : {"Dragon_Leaf_2", "Dragon_Sun_1", "Dragon_Star_1", "Dragon_Stone_1"})
            DrawnObject::CreateInFreeCell(dragon, ItemSource::Untracked, {});
        EXPECT_TRUE(Comes([&] { return IsSeen("People/Friends"); }));
        Run(1);
    }
    // Tests that hold the server back or do without it call OpenCamp and GrowDragons themselves,
    // since this one also waits until the friend service would accept a profile.
    void OpenCampWithDragons() {
        OpenCamp();
        GrowDragons();
        EXPECT_TRUE(Comes([] { return VGServices::GetFriendService()->CanSetCampProfile(); }));
    }
    void OpenProfile() {
        Press("People/Friends");
        EXPECT_TRUE(Comes([&] { return IsSeen("End/EditProfile"); })); // the server takes its time
        Run(1);
        Press("End/EditProfile");
        Run(1);
    }
    // The field is emptied before typing so that nothing but the given name is saved. The service
    // has to know the profile before the popup is confirmed, and the rows of the list come after
    // that.
    void NameCamp(const std::string& name) {
        OpenProfile();
        Pictures("friends_profile");
        Press("Camp/Name");
        engine::InputField::Focused()->SetText("");
        Type(name);
        Press("Save");
        EXPECT_TRUE(Comes([] { return VGServices::GetFriendService()->HasCampProfileBeenSet(); }));
        Run(1);
        Press("BT_ConfirmButtonPressed");
        EXPECT_TRUE(Comes([&] { return IsSeen("Friends_Row"); }));
        Run(1);
        // This is the text of the exception that calling an empty std::function throws, so a
        // callback nobody set would show up in the log.
        EXPECT_EQ(LogText().find("bad_function_call"), std::string::npos);
    }
    // Counts the orbs on the board that came as a friend's gift. The dragon earned by invitations
    // arrives with the same source, so it is counted here too.
    static int Bubbles() {
        return int(std::ranges::count_if(DrawnObject::All(), [](const DrawnObject* object) {
            return object->m_lootOrbSource == LootOrbSource::FriendGift;
        }));
    }
};

// Follows the one button that each empty tab offers: the inbox leads to the search, the search to
// the help, and the friends tab to the guide's camp and home again.
TEST_F(FriendHubTest, WhoIsAloneFindsAWayOnEverywhere) {
    OpenCampWithDragons();
    NameCamp("Moonmeadow");
    Pictures("friends_alone");
    Press("InboxTab");
    EXPECT_TRUE(Comes([&] { return IsSeen("Inbox/Note"); }));
    Run(0.5f);
    Pictures("friends_inbox_alone");
    Press("Inbox/Note/Button");
    EXPECT_TRUE(Comes([&] { return IsSeen("Find/Note"); }));
    Run(0.5f);
    Pictures("friends_find_alone");
    EXPECT_FALSE(IsSeen("Find/Search")) << "nobody could be found";
    Press("Find/Note/Button");
    Run(0.5f);
    Pictures("friends_help");
    EXPECT_EQ(TextOf("ModalHelp/Frame/Body"), "How do I meet my friends?");
    PressKey(engine::Key::Escape);
    Run(0.5f);
    Press("FriendsTab");
    Run(1);
    // Put up right before leaving, so that the visit has a banner to take down.
    InLevel_UIEventHandler::ShowBanner("Home");
    Press("End/Visit"); // the guide's camp
    EXPECT_TRUE(Comes([] { return Game::GameState() == GameStateID::InFriendCamp; }));
    EXPECT_FALSE(InLevel_UIEventHandler::IsBannerShown()) << "it is the last place's";
    Run(3);
    Pictures("friends_zazo");
    EXPECT_EQ(TextOf("Visited/Name"), "Zazo's Camp");
    Press("LeaveVisit");
    EXPECT_TRUE(Comes([] { return Game::InHomeCampArea(); }));
}

TEST_F(FriendHubTest, WithoutAServerItSaysSoOnce) {
    // Has to be set before the camp opens. The last argument replaces a value that is already
    // there.
    setenv("HALCYRA_SERVER", "none", 1);
    OpenCamp();
    GrowDragons();
    Press("People/Friends");
    Run(1);
    EXPECT_TRUE(IsSeen("Offline"));
    EXPECT_FALSE(IsSeen("BT_ConfirmButtonPressed")) << "that would come back with each look at the friends";
}

// A name is only asked for where others see it.
TEST_F(FriendHubTest, TheGuideIsVisitedWithoutAName) {
    OpenCampWithDragons();
    Press("People/Friends");
    EXPECT_TRUE(Comes([&] { return IsSeen("End/Visit"); }));
    Run(0.5f);
    Pictures("friends_first");
    // Looking for others brings up the editor for the camp's name. Escape turns it down, and the
    // visit below has to work all the same.
    Press("FindTab");
    EXPECT_TRUE(Comes([&] { return IsSeen("ModalEditCamp"); }));
    Run(0.5f);
    PressKey(engine::Key::Escape); // not now
    Run(0.5f);
    Press("End/Visit");
    EXPECT_TRUE(Comes([] { return Game::GameState() == GameStateID::InFriendCamp; }));
}

TEST_F(FriendHubTest, WhoIsFasterThanTheServerGetsInOnceItAnswers) {
    engine::Promise<> answer;
    // Held before the camp opens, so the session request can't get its answer early. Resolving it
    // later has to turn the open Offline screen into the list without another press.
    HoldAnswers("/social/session", answer);
    OpenCamp();
    GrowDragons();
    Press("People/Friends");
    Run(0.5f);
    EXPECT_TRUE(IsSeen("Offline"));
    answer.Resolve();
    EXPECT_TRUE(Comes([&] { return IsSeen("End/Visit"); }));
}

TEST_F(FriendHubTest, WhoSaysYesMeanwhileJoinsTheOpenList) {
    OpenCampWithDragons();
    Press("People/Friends");
    EXPECT_TRUE(Comes([&] { return IsSeen("End/Visit"); }));
    constexpr char k_friends[] =
        R"({"friends": [{"state": 0, "user": {"id": "mia", "display_name": "Mia"}}]})";
    // Queued only after the list is on screen, so Mia can get in only if the open list is read
    // again. The reply stays for every later read as well, so she doesn't vanish with the next
    // one.
    platform::LocalServer::Next("/social/friends", {.says = engine::HttpReply{200, k_friends},
                                                    .times = platform::LocalServer::k_always});
    EXPECT_TRUE(Comes([&] { return IsSeen("Gift/SendGift"); }));
}

TEST_F(FriendHubTest, WhoIsAskedLeavesTheListOnceThatCouldBeRead) {
    OpenCampWithDragons();
    NameCamp("Moonhill");
    using engine::HttpReply;
    constexpr char k_mia[] =
        R"({"status_code": 0, "payload": {"users": [{"id": "m", "display_name": "Mia"}]}})";
    platform::LocalServer::Next("/social/rpc/find_random_suggestions", {.says = HttpReply{200, k_mia}});
    platform::LocalServer::Next("/social/add_friends", {.says = HttpReply{200, "{}"}});
    Press("FindTab");
    EXPECT_TRUE(Comes([&] { return IsSeen("Ask/Add"); }));
    Run(0.5f);
    Press("Ask/Add");
    EXPECT_TRUE(Comes([] { return VGServices::GetFriendService()->HasInviteBeenSent("m"); }));
    // The row still says Asked 0.7 seconds after the invitation is known to be sent, and is gone
    // after 2 more. A change to how long it stays has to keep within 0.7 and 2.7 seconds.
    Run(0.7f);
    EXPECT_TRUE(IsSeen("Ask/Asked"));
    Run(2);
    EXPECT_FALSE(IsSeen("Ask/Asked"));
}

TEST_F(FriendHubTest, AFingerKeepsItsRowWhileOthersMayComeToTheList) {
    OpenCampWithDragons();
    Press("People/Friends");
    EXPECT_TRUE(Comes([&] { return IsSeen("End/Visit"); }));
    Run(1);
    TouchDown(PlaceOf("End/Visit"));
    // Twenty seconds leave time for the list to be read again under the finger. It is lifted only
    // when no web request is pending, and the release must still count for the row it went down
    // on.
    Run(20);
    EXPECT_TRUE(Comes([] { return !engine::IsWaitingForWeb(); }));
    TouchUp();
    EXPECT_TRUE(Comes([] { return Game::GameState() == GameStateID::InFriendCamp; }));
}

TEST_F(FriendHubTest, TheNewButtonIsExplainedOnce) {
    OpenCamp();
    Game::TutorialOn = true;
    GrowDragons();
    const auto isExplained = [] { return TomeTipManager::EverShown("Tip_Friends"); };
    // Closing the popups makes room for the next tip, for at most 10 rounds of 1.5 seconds.
    // EverShown has to stay true after its tip is closed, as the check comes after the closing.
    for (int i = 0; i < 10 && !isExplained(); ++i) { // other tips come first
        Run(1.5f);
        PopupManager::CloseAll();
    }
    EXPECT_TRUE(isExplained());
}

// The answer to the last claim is lost: the egg lies there, and no second one comes for the same four.
TEST_F(FriendHubTest, FourInvitationsEarnOneDragon) {
    OpenCampWithDragons();
    NameCamp("Moonmeadow");
    Press("Dragon/Invite");
    Run(0.5f);
    EXPECT_EQ(TextOf("ModalHelp/Frame/Body"), "How do I meet my friends?") << "nobody could come yet";
    PressKey(engine::Key::Escape);
    Run(0.5f);
    EXPECT_EQ(VGServices::GetFriendService()->GetSocialInvitesSent(), 0);
    setenv("HALCYRA_SERVER", platform::LocalServer::Address().c_str(), 1); // as where several play
    // One request is tried three times, so three cuts use up all tries of one claim.
    platform::LocalServer::Next("/social/rpc/claim_social_reward", {.cutAfter = 0, .times = 3});
    for (int i = 0; i < 4; ++i) {
        Press("Dragon/Invite");
        // The fourth invitation may set the count back before a 4 is ever seen. For i = 3 the egg
        // on the board therefore counts as success too.
        EXPECT_TRUE(Comes([&] {
            return VGServices::GetFriendService()->GetSocialInvitesSent() == i + 1 || Bubbles() > 0;
        }));
        Run(0.5f);
    }
    EXPECT_TRUE(Comes([] { return Bubbles() == 1; }));
    Run(1);
    Picture("friends_dragon.png");
    Press("BT_ConfirmButtonPressed");
    EXPECT_TRUE(Comes([&] { return IsSeen("Dragon/Invite"); }));
    // The count starts again at 0 while the number of eggs stays at 1: the claim that is repeated
    // after the lost answer must not bring another.
    EXPECT_TRUE(Comes([] { return VGServices::GetFriendService()->GetSocialInvitesSent() == 0; }));
    EXPECT_EQ(Bubbles(), 1);
    EXPECT_EQ(TextOf("Egg/Left"), "8 left");
}

TEST_F(FriendHubTest, ANameThatOthersShouldNotReadStaysInItsField) {
    OpenCampWithDragons();
    OpenProfile();
    // Both names are refused with a popup, and the field must still hold them afterwards so the
    // player can change them. No profile may be set by either.
    for (const char* name : {"$$$", "Bullshit"}) {
        Press("Camp/Name");
        engine::InputField::Focused()->SetText("");
        Type(name);
        Press("Save");
        EXPECT_TRUE(Comes([&] { return IsSeen("BT_ConfirmButtonPressed"); })) << name;
        Run(0.5f);
        Press("BT_ConfirmButtonPressed");
        Run(1);
        EXPECT_EQ(TextOf("Camp/Name"), name);
    }
    EXPECT_FALSE(VGServices::GetFriendService()->HasCampProfileBeenSet());

    Press("Camp/Name");
    engine::InputField::Focused()->SetText("Sunny hill");
    Press("Save");
    PressKey(engine::Key::Escape);
    EXPECT_TRUE(Comes([] { return VGServices::GetFriendService()->HasCampProfileBeenSet(); }))
        << "saved, though the editor was closed before the answer";
}

} // namespace
} // namespace game
