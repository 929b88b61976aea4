/*
 * Plays dens on a server that others use too: founding, searching, joining, chatting, handing over
 * and being sent away. Most tests bring the player in with Begin and let others act through direct
 * calls to the server, then look at widgets, at the group service or at the server's database.
 * Lost, late and failing answers are set up beforehand for a path, and the tests then check that
 * the game finds out what really happened. TwoDensTest instead runs whole games one after the
 * other, which meet only through what the server keeps.
 */
#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "config/experiments/PlayerAttributes.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/store/SqliteConnection.h"
#include "features/social/dens/ChatMessage.h"
#include "features/social/dens/DensEmblem.h"
#include "features/social/dens/DensNotificationPip.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/EmojiConverter.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/chest/DenChestConfigManager.h"
#include "features/social/dens/chest/DenChestPointSystem.h"
#include "features/social/dens/views/DensChatItems.h"
#include "features/social/dens/views/DensViewChat.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "framework/infra/ApplicationInfo.h"
#include "tests/OtherPlayer.h"

#include <fmt/format.h>

namespace game {
namespace {

using Groups = VGNakamaGroupService;

// The player in his camp, with a profile and enough dragon power, and others on the same server.
class DensTest : public OthersTest {
protected:
    // Signs in before the profile is set, since that is a call to the server. Dragon power is then
    // announced directly, without any dragons, and the 1000 emblems are the sum against which
    // tests check what a den has cost.
    void Begin() {
        OpenCamp();
        EXPECT_TRUE(Comes([] { return Session().isAuthenticated(); }));
        EXPECT_TRUE(Await(VGServices::GetFriendService()->SetProfileInfo("Moonmeadow", "Profile_picture_6")));
        EXPECT_TRUE(Comes(HalcyraAppConfig::DEN_FEATURE_ENABLED)); // the server says so
        VGDenUtils::OnDragonPowerChanged(100'000);
        Currencies::SetCurrencyAmount(CurrencyID::Emblems, 1000, true);
        EXPECT_TRUE(Comes(DensUI::CanOpen));
    }
    // Opens the panel and waits for it to come to rest before anything is pressed. Without a page
    // the panel chooses one itself, which for a player without a den is Search.
    void Open(DensPanelType page = DensPanelType::Undefined) {
        const auto isOpen = [page] {
            DensUI::OpenMainPanel(page);
            return DensUI::IsPanelOpen();
        };
        EXPECT_TRUE(Comes(isOpen)); // the first answers of the server may still come in between
        Run(0.6f);
    }
    bool Shows(const std::string& widget) {
        const bool isThere = Comes([&] { return IsSeen(widget); });
        // Leaves a picture of what was there instead. Slashes would make folders of the name, so
        // Results/Nothing becomes missing_Results_Nothing.png.
        if (!isThere) Picture("missing_" + engine::ReplaceAll(widget, "/", "_") + ".png");
        return isThere;
    }
    // The player's den, founded in the drawer.
    void Found(const std::string& name) {
        Open(DensPanelType::Create);
        Press("DenName");
        Type(name);
        Press("Description");
        Type("We play in the evening and help each other. Be kind!");
        // The outcome isn't awaited here, because some callers expect the welcome and others a
        // refusal.
        Press("Found");
    }
    // Dens are paid for in emblems, so this is the sum that founding changes.
    static int Coins() { return Currencies::GetCurrencyAmount(CurrencyID::Emblems); }
};

TEST(DenEmblemTest, TravelsAsText) {
    // In the text b carries 3, p carries 1 and 4, f carries 0 and 2, s carries 5 and 6. The number
    // before b's comma is written as 0 and not kept, which is why b9,3 below reads as the same
    // emblem.
    const DensEmblemConfig emblem{3, 1, 4, 0, 2, 5, 6};
    EXPECT_EQ(DensEmblemDefinition::ConvertConfigToString(emblem), "b0,3;p1,4;f0,2;s5,6");
    // The parts may come in any order. A number that can't be read becomes 0 and leaves the rest
    // intact, while -1 is a number and is kept as it is.
    const std::pair<const char*, DensEmblemConfig> codes[]{{"s5,6;f0,2;p1,4;b9,3", emblem},
                                                           {"b0,3;px,4;f0,2;s5,6", {3, 0, 4, 0, 2, 5, 6}},
                                                           {"b0,3;p-1,4;f0,2;s5,6", {3, -1, 4, 0, 2, 5, 6}}};
    for (const auto& [code, read] : codes) EXPECT_EQ(DensEmblemDefinition::Read(code), read) << code;
    DensEmblemConfig kept;
    // Unlike a bad number, a missing part, a part with three numbers or an unknown letter makes
    // the whole text refused.
    for (const char* code : {"", "b0,3;p1,4;f0,2", "b0,3;p1,4,5;f0,2;s5,6", "b0,3;x1,4;f0,2;s5,6"})
        EXPECT_FALSE(DensEmblemDefinition::TryConvertStringToConfig(code, kept)) << code;
}

TEST_F(DensTest, OnlyEmojiAreMarksInWhatOthersWrite) {
    EXPECT_EQ(EmojiConverter::ReplaceEmojis("hi 😀"), "hi <sprite name=e16_0>");
    EXPECT_EQ(EmojiConverter::ForDisplay("hi <sprite name=e16_0>"), "hi <sprite name=e16_0>");
    // These only look like marks: another tag, a sprite that isn't an emoji, an emoji number that
    // isn't accepted, an unclosed tag and a colour in brackets. Each must come out changed, or a
    // message could draw more than emoji.
    for (const char* posing :
         {"<b>", "<sprite name=icon_gem>", "<sprite name=e16_999>", "<sprite name=e16_0", "[ff0000]"})
        EXPECT_NE(EmojiConverter::ForDisplay(posing), posing);
}

// Emblems are taken once the den is known to exist. A name that is taken costs nothing, and a den
// whose founding was never confirmed is paid for when it is found, once.
TEST_F(DensTest, ADenIsPaidForOnceItIsThere) {
    Begin();
    const int price = VGDenUtils::CREATE_GROUP_COST();
    FoundDen(Meet("Anna"), "MoonDragons");
    Found("MoonDragons");
    ASSERT_TRUE(Shows("BT_ConfirmButtonPressed")); // the name is taken
    EXPECT_EQ(Coins(), 1000);
    Press("BT_ConfirmButtonPressed");
    Run(0.5f);

    // Typing adds to the name that is still in the field, so the second try is for MoonDragons2.
    Press("DenName");
    Type("2");
    // Stands for the first request and its repeats. Both the founding and the look at his own dens
    // lose their answers this often, so the game can't learn in any way that the den was made.
    constexpr int k_allTries = 3;
    for (const char* path : {"/social/rpc/create_group", "/social/my_groups"})
        platform::LocalServer::Next(path, {.cutAfter = 0, .times = k_allTries});
    Press("Found"); // it is there, but nobody knows
    ASSERT_TRUE(Shows("BT_ConfirmButtonPressed"));
    Press("BT_ConfirmButtonPressed");
    Run(0.5f);
    // Holds the second try up long enough to change pages while it runs. Coming back to the form
    // must not offer the button again, or he could found twice.
    platform::LocalServer::Next("/profanityfilter", {.delay = 0.2f});
    Press("Found");
    DensUI::ShowMainPanel(DensPanelType::Search);
    DensUI::ShowMainPanel(DensPanelType::Create);
    EXPECT_FALSE(IsSeen("Found")) << "it is being founded";
    ASSERT_TRUE(Shows("Dens-Popup-Welcome"));
    EXPECT_EQ(Coins(), 1000 - price);
    EXPECT_EQ(Groups::MyGroup()->Name, "MoonDragons2");
    Press("No");
    Run(0.5f);
    EXPECT_EQ(DensUI::CurrentPanel(), DensPanelType::Members);
    EXPECT_TRUE(IsSeen("Dens-MemberItem"));
}

TEST_F(DensTest, WhoCannotPayForADenHearsWhatIsMissing) {
    Begin();
    // The sum is below the price, so he must get a message and keep all 160.
    Currencies::SetCurrencyAmount(CurrencyID::Emblems, 160, true);
    Found("MoonDragons");
    EXPECT_TRUE(Shows("BT_ConfirmButtonPressed"));
    EXPECT_EQ(Coins(), 160);
}

TEST_F(DensTest, AServerThatIsBusyAtFirstIsAskedAgain) {
    // Set before Begin, because the first question about his dens goes out while the camp opens.
    // Two refusals are followed by a normal answer, and only that lets the panel settle on Search.
    platform::LocalServer::Next("/social/my_groups", {.says = engine::HttpReply{503, "{}"}, .times = 2});
    Begin();
    Open();
    EXPECT_EQ(DensUI::CurrentPanel(), DensPanelType::Search);
}

TEST_F(DensTest, ASignInThatABusyServerRefusedIsTriedAgain) {
    platform::LocalServer::Next("/social/session", {.says = engine::HttpReply{503, "{}"}, .times = 2});
    OpenCamp();
    // The group service is initialized with a session, so reaching this shows that the sign-in was
    // repeated until it succeeded.
    EXPECT_TRUE(Comes(Groups::IsInitialized));
}

TEST_F(DensTest, DevelopersLookAtAnyAndFoundTheirOwnForNothing) {
    // Comes before the camp is opened, so that the development menu is there to press. In this
    // mode a den named TestDen is founded without spending emblems.
    ApplicationInfo::SetDevelopment(true);
    Begin();
    FoundDen(Meet("Anna"), "MoonDragons");
    Press("Dev");
    Press("All dens");
    Frames(2);
    Press("Find dens");
    ASSERT_TRUE(Shows("MoonDragons"));
    Press("MoonDragons");
    ASSERT_TRUE(Shows("Anna: SuperAdmin")); // the answer makes all rows anew, also under a finger
    Press("Found it");
    EXPECT_TRUE(Comes([] { return Groups::MyGroup() && Groups::MyGroup()->Name == "TestDen"; }));
    EXPECT_EQ(Coins(), 1000);
}

TEST_F(DensTest, ThatAreFoundWhileTheServerFailsAreFoundAtTheNextLook) {
    Begin();
    FoundDen(Meet("Anna"), "MoonDragons");
    // The search itself succeeds, but the members of what it found can't be read. The page must
    // then speak of a failure and not claim that there are no dens.
    platform::LocalServer::Next("/social/group_users", {.says = engine::HttpReply{503, "{}"}});
    Open();
    ASSERT_TRUE(Shows("Results/Nothing"));
    EXPECT_EQ(TextOf("Results/Nothing"), "We couldn't do that just now. Please try again in a moment.");
    // Leaving the page and coming back makes it look again; nothing else here asks for a retry.
    DensUI::ShowMainPanel(DensPanelType::Create);
    Run(0.5f);
    DensUI::ShowMainPanel(DensPanelType::Search);
    EXPECT_TRUE(Shows("Facts"));
}

// One visit from beginning to end: he finds a den, joins it, reads and reports a message, writes
// one himself and is then removed by its leader.
TEST_F(DensTest, FindsJoinsSpeaksAndIsSentAway) {
    Begin();
    const Other anna = Meet("Anna");
    const std::string den = FoundDen(anna, "MoonDragons");
    Open();
    EXPECT_EQ(DensUI::CurrentPanel(), DensPanelType::Search);
    ASSERT_TRUE(Shows("Facts"));
    Press("Dens-SearchItem");
    Run(0.5f);
    Press("Join");
    ASSERT_TRUE(Shows("Dens-Popup-Welcome"));
    Press("No");
    Run(0.5f);

    Press("TabChat");
    ASSERT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
    // The content names another sender, Zazo, and carries a tag. The row must show Anna, the
    // account that sent it, whatever the text says about itself.
    Call(anna, "send", {{"channel", den}, {"content", R"({"m": "<b>hello</b>", "u": "Zazo", "r": "3"})"}});
    ASSERT_TRUE(Shows("Dens-ChatMessage"));
    Run(0.5f);
    EXPECT_EQ(TextOf("Dens-ChatMessage/Bubble/Top/PlayerName"), "Anna");
    // Holding the message for longer than a second brings up the choice to report it; a short tap
    // wouldn't do.
    TouchDown(PlaceOf("Dens-ChatMessage/Bubble/Words"));
    Run(1.2f);
    TouchUp();
    Press("Bubble/Report");
    Run(0.6f);
    EXPECT_EQ(TextOf("Modal_Report/Frame/Body/Question"), "Why do you report Anna?");
    PopupManager::CloseAll();
    Run(0.5f);
    Open(DensPanelType::Chat);
    Press("Message");
    Type("good morning");
    Press("Send");
    ASSERT_TRUE(Shows("Dens-ChatMine"));
    EXPECT_EQ(TextOf("Dens-ChatMine/Bubble/Words"), "good morning");

    Call(anna, "kick", {{"id", den}, {"ids", {MyId()}}});
    // Being removed reaches him while he is in the chat. He gets a message, and both the den and
    // the chat connection are gone.
    ASSERT_TRUE(Shows("BT_ConfirmButtonPressed"));
    EXPECT_FALSE(Groups::MyGroup());
    EXPECT_FALSE(VGDensChat::IsConnectedToChatServer());
}

TEST_F(DensTest, WhoCantJoinADenReadsWhy) {
    Begin();
    const std::string mine = FoundDen(Meet("Anna"), "MoonDragons");
    EXPECT_EQ(Await(Groups::JoinGroupAsync(mine).Result()), RpcResponseCode::Success);
    PopupManager::CloseAll();
    Open();
    // A copy of his own den under another id stands for a den that isn't his. Since he is already
    // in one, the game can refuse by itself without a call to the server.
    Groups::Group other = *Groups::MyGroup();
    other.Id = "another";
    DensUI::ShowDenInfoPopup({other}, 0);
    Run(0.8f);
    Pictures("dens_info");
    Press("Join");
    Run(0.5f);
    EXPECT_TRUE(IsSeen("BT_ConfirmButtonPressed"));
    EXPECT_FALSE(IsSeen("Waiting")) << "nobody was asked";
}

// After a break the chat must bring what was written meanwhile, and the chest's total must be
// right even though the server no longer repeats that news.
TEST_F(DensTest, ALostLineComesBackWithWhatWasMissed) {
    Begin();
    const Other anna = Meet("Anna");
    const std::string den = FoundDen(anna, "MoonDragons");
    // All answers to joining are lost, yet success is expected: the game has to look up whether he
    // is a member before it reports a failure.
    platform::LocalServer::Next("/social/join_group", {.cutAfter = 0, .times = 3}); // he is in all the same
    EXPECT_EQ(Await(Groups::JoinGroupAsync(den).Result()), RpcResponseCode::Success);
    Open(DensPanelType::Chat);
    ASSERT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
    ASSERT_TRUE(Comes(DenChestConfigManager::IsConfigLoaded));
    VGDensChat::DisconnectFromChat();
    const std::string chest = DenChestConfigManager::GetCurrentEventData()->DenChestEventID;
    EXPECT_EQ(Status(anna, "den_chest_reg", {{"gid", den}, {"eid", chest}}), 1);
    // Anna's points go to the den named in the metadata, on the leaderboard of the running chest.
    // He has earned none, so the total that is expected at the end is her 20.
    Call(anna, "write_record",
         {{"tournament", chest + "-pvpg-301"}, {"score", 20}, {"metadata", R"({"gid": ")" + den + R"("})"}});
    Call(anna, "my_groups");               // the chat is told of them,
    // The reconnected chat therefore can't tell him of the score, and the total has to be asked
    // for anew.
    platform::LocalServer::MoveClock(120); // and forgets it
    Call(anna, "send", {{"channel", den}, {"content", R"({"m": "are you there?"})"}});
    VGDensChat::TryAgain();
    ASSERT_TRUE(Shows("Dens-ChatMessage"));
    Run(0.5f);
    EXPECT_EQ(TextOf("Dens-ChatMessage/Bubble/Words"), "are you there?");
    EXPECT_TRUE(Comes([] { return DenChestPointSystem::GetChestScoreTotal() == 20; }));
}

TEST_F(DensTest, TheChatComesBackByItselfHoweverLongTheServerWasAway) {
    Begin();
    VGNakamaGroupApi::CreateGroupRequest wanted;
    wanted.Name = "MoonDragons", wanted.Language = "en";
    ASSERT_EQ(Await(Groups::CreateGroupAsync(wanted).Result()), RpcResponseCode::Success);
    Open(DensPanelType::Chat);
    ASSERT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
    // Seven lost connections outlast the first tries, so the chat shows its failure row. The test
    // never presses retry; a later try of the game's own must bring the line back.
    platform::LocalServer::Next("/social/listen", {.cutAfter = 0, .times = 7});
    VGDensChat::DisconnectFromChat();
    ASSERT_TRUE(Shows("Rows/Failed"));
    PopupManager::CloseAll();
    EXPECT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
}

TEST_F(DensTest, WhatWasReadCountsNoLonger) {
    Begin();
    const Other anna = Meet("Anna");
    const std::string den = FoundDen(anna, "MoonDragons");
    EXPECT_EQ(Await(Groups::JoinGroupAsync(den).Result()), RpcResponseCode::Success);
    Open(DensPanelType::Chat);
    ASSERT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
    // On another page new messages count as unread. Turning to the chat clears the count, and it
    // must stay at zero after he leaves again.
    DensUI::ShowMainPanel(DensPanelType::Members);
    Call(anna, "send", {{"channel", den}, {"content", R"({"m": "one"})"}});
    Call(anna, "send", {{"channel", den}, {"content", R"({"m": "two"})"}});
    EXPECT_TRUE(Comes([] { return DensNotificationPip::Count() == 2; }));
    DensUI::ShowMainPanel(DensPanelType::Chat);
    DensUI::ShowMainPanel(DensPanelType::Members);
    EXPECT_EQ(DensNotificationPip::Count(), 0);
}

TEST_F(DensTest, TheNewestMessageIsSeenUnlessHeReadsOlderOnes) {
    Begin();
    EXPECT_EQ(Await(Groups::JoinGroupAsync(FoundDen(Meet("Anna"), "MoonDragons")).Result()),
              RpcResponseCode::Success);
    Open(DensPanelType::Chat);
    ASSERT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
    // Gives a message to the chat as if it had come over the line, then lets a few frames pass so
    // that the rows are laid out before the next.
    const auto say = [&](int number) {
        ChatMessage message;
        message.id = message.text = std::to_string(number);
        VGDensChat::Event_ReceivedMessage(message);
        Frames(5);
    };
    // Enough rows to need scrolling; otherwise there would be no difference between the end and
    // the middle.
    for (int i = 0; i < 14; ++i) say(i);
    Run(0.5f);
    VGScrollView& rows = *dynamic_cast<DensViewChat&>(*DensUI::FindPanel(DensPanelType::Chat)).Rows;
    EXPECT_TRUE(rows.IsAtEnd(0.01f));
    // Halfway up he is reading older messages, so the fifteenth must not pull him down to the end.
    rows.SetNormalizedPosition({0, 0.5f});
    Frames();
    say(14);
    Run(0.5f);
    EXPECT_FALSE(rows.IsAtEnd(0.2f));
}

// More than a page holds: while he looks elsewhere, and while the line is lost.
TEST_F(DensTest, WhatWasWrittenMeanwhileComesInItsOrder) {
    Begin();
    const Other anna = Meet("Anna");
    const std::string den = FoundDen(anna, "MoonDragons");
    Call(anna, "send", {{"channel", den}, {"content", R"({"m": "0"})"}});
    EXPECT_EQ(Await(Groups::JoinGroupAsync(den).Result()), RpcResponseCode::Success);
    // Copies the message "0" once for each number from first to last, straight in the server's
    // database, so 60 or 130 messages need no call each. The number is added to the id to keep it
    // unique and also becomes the text. Since the copies no longer read "0", a second use still
    // finds only the original to copy.
    const auto write = [&](int first, int last) {
        engine::SqliteConnection((DataFolder() / "server.db").string())
            .Execute(fmt::format(R"(
WITH RECURSIVE n (i) AS (SELECT {} UNION ALL SELECT i + 1 FROM n WHERE i < {})
INSERT INTO chat_messages (id, den, code, sender, username, content, created, is_kept)
SELECT id || i, den, code, sender, username, json_set(content, '$.m', '' || i), created, 1
FROM n, chat_messages WHERE json_extract(content, '$.m') = '0' ORDER BY i)",
                                 first, last));
    };
    // The rows are fetched through the panel at each use, as the test changes pages and cuts the
    // line in between.
    const auto rows = [] {
        return dynamic_cast<DensViewChat&>(*DensUI::FindPanel(DensPanelType::Chat)).Rows.Get();
    };
    const auto newest = [&] {
        const auto& all = rows()->Data();
        return all.empty() ? "" : static_cast<const DensChatData&>(*all.back()).message.text;
    };
    Open(DensPanelType::Chat);
    ASSERT_TRUE(Comes([&] { return VGDensChat::IsConnectedToChatServer() && !rows()->Data().empty(); }));
    // The first round writes 1 to 60 while he looks at the members, the second 61 to 190 while the
    // line is down. The second starts where the first ended, so the numbers must run on across
    // both.
    for (const bool isCut : {false, true}) {
        isCut ? VGDensChat::DisconnectFromChat() : DensUI::ShowMainPanel(DensPanelType::Members);
        isCut ? write(61, 190) : write(1, 60);
        if (isCut) VGDensChat::TryAgain();
        EXPECT_TRUE(isCut || Comes([] { return DensNotificationPip::Count() == 60; }));
        DensUI::ShowMainPanel(DensPanelType::Chat);
        EXPECT_TRUE(Comes([&] { return newest() == (isCut ? "190" : "60"); })) << newest();
        // Each check scrolls to the top again, because getting there is what loads an older page.
        // It goes on until at least 60 rows are there.
        const auto isOldSeen = [&] { // he scrolls up
            rows()->SetNormalizedPosition({0, 1});
            return rows()->Data().size() >= 60;
        };
        EXPECT_TRUE(Comes(isOldSeen)) << rows()->Data().size();
        int before = 0;
        for (const auto& row : rows()->Data()) {
            const auto& message = static_cast<const DensChatData&>(*row).message;
            // Other kinds of rows carry no number, and reading one from their text would throw.
            if (message.type != ChatMessage::Message) continue;
            const int number = std::stoi(message.text);
            // After 131 only 132 may follow, so a gap, a repeat or a wrong order all fail. Zero
            // means that no number has been seen yet, which lets the rows begin with any.
            EXPECT_TRUE(before == 0 || number == before + 1) << number << " after " << before;
            before = number;
        }
    }
}

TEST_F(DensTest, WhatIsWrittenWhileAMessageIsSentStays) {
    Begin();
    EXPECT_EQ(Await(Groups::JoinGroupAsync(FoundDen(Meet("Anna"), "MoonDragons")).Result()),
              RpcResponseCode::Success);
    Open(DensPanelType::Chat);
    ASSERT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
    Press("Message");
    Type("hello");
    // The handler is called directly, so the field keeps the focus and typing can go on at once.
    // When the answer comes, only "hello" may be gone, not what was typed after it.
    dynamic_cast<DensViewChat&>(*DensUI::FindPanel(DensPanelType::Chat)).OnSend();
    Type("and you?");
    EXPECT_TRUE(Comes([] { return engine::InputField::Focused()->Text() == "and you?"; }));
}

TEST_F(DensTest, AMessageReachesNoOtherDenThanTheOneItWasWrittenFor) {
    Begin();
    const std::string old = FoundDen(Meet("Anna"), "MoonDragons"), next = FoundDen(Meet("Bob"), "SunDragons");
    EXPECT_EQ(Await(Groups::JoinGroupAsync(old).Result()), RpcResponseCode::Success);
    Open(DensPanelType::Chat);
    ASSERT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
    // The check of the words takes long enough for him to leave one den and join another while the
    // message is still held up.
    platform::LocalServer::Next("/profanityfilter", {.delay = 3});
    Press("Message");
    Type("good bye");
    auto& chat = dynamic_cast<DensViewChat&>(*DensUI::FindPanel(DensPanelType::Chat));
    chat.OnSend();
    EXPECT_EQ(Await(Groups::LeaveGroupAsync(old).Result()), RpcResponseCode::Success);
    EXPECT_EQ(Await(Groups::JoinGroupAsync(next).Result()), RpcResponseCode::Success);
    EXPECT_FALSE(chat.Send->Owner()->IsActive()) << "it is still being looked at";
    // The button's return marks the end of the check. Only then does the look into the database
    // prove that the message was dropped, in whichever den it might have landed.
    EXPECT_TRUE(Comes([&] { return chat.Send->Owner()->IsActive(); }));
    EXPECT_TRUE(engine::SqliteConnection((DataFolder() / "server.db").string())
                    .Read("SELECT 1 FROM chat_messages WHERE content LIKE '%good bye%'")
                    .cells.empty());
}

// The ban falls while he is in the chat, which must close along with the panel. In the next
// session the castle's button leads to the explanation instead of the dens.
TEST_F(DensTest, WhoIsBannedHearsNobodyButWhy) {
    PlayEarlier([&] {
        Begin();
        const std::string den = FoundDen(Meet("Anna"), "MoonDragons");
        EXPECT_EQ(Await(Groups::JoinGroupAsync(den).Result()), RpcResponseCode::Success);
        Open(DensPanelType::Chat);
        EXPECT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
        engine::SqliteConnection((DataFolder() / "server.db").string())
            .Execute("INSERT INTO sanctions (target, state) VALUES ('" + MyId() + "', 'BANNED')");
        EXPECT_TRUE(Comes([] { return !VGDensChat::IsConnectedToChatServer() && !DensUI::IsPanelOpen(); }));
    });
    // Only the camp is opened this time. Begin would set a profile and wait for the dens to be
    // open to him, which a banned player can't expect.
    OpenCamp();
    EXPECT_TRUE(Comes([] { return KestrinReportManager::IsBanned() && VGDenUtils::HasCampProfile(); }));
    VGDenUtils::OnDragonPowerChanged(100'000);
    ASSERT_TRUE(Shows("People/Dens"));
    Run(1); // it grows
    Press("People/Dens");
    Run(0.6f);
    EXPECT_TRUE(IsSeen("Modal_BanReceived"));
    Game::SavePlace();
    EXPECT_TRUE(Comes([&] { return LogText().find("The camp wasn't uploaded") != std::string::npos; }));
    // Refusals because of the ban are expected, so they must not turn up in the log as failures of
    // the game.
    for (const char* complaint : {"Failed to retrieve my groups", "in the background"})
        EXPECT_EQ(LogText().find(complaint), std::string::npos) << complaint;
}

TEST_F(DensTest, LeadersHandTheDenOnBeforeTheyGo) {
    Begin();
    Found("MoonDragons");
    ASSERT_TRUE(Shows("Dens-Popup-Welcome"));
    const std::string den = Groups::MyGroup()->Id;
    const engine::Json told = PlayerAttributes::Tell({}); // experiments may be for some dens
    EXPECT_EQ(told["request.custom.den.id"], den);
    // Four hex digits of the id are read as a signed 16-bit number, whose remainder by 100 loses
    // its sign. For ff00 that is 65280, as a signed number -256, remainder -56 and so 56.
    EXPECT_EQ(told["request.custom.den.hash"],
              std::abs(std::int16_t(std::stoi(den.substr(4, 4), nullptr, 16)) % 100));
    const Other bert = Meet("Bert");
    Call(bert, "join_group", {{"id", den}});
    // Bert joined by a call that this game had no part in, so the members are read anew before the
    // rules for leaving are asked.
    Await(Groups::RetrieveMembersAsync(den, true).Result());
    // A leader can't go while others are in the den. Once Bert has been promoted the player is a
    // plain member, who may leave but may no longer send anybody away.
    EXPECT_FALSE(VGDenUtils::CanLeaveMyGroup());
    DensUI::ShowConfirmPromotePopup(*Groups::FindGroupMember(bert.id));
    Run(0.5f);
    Press("Yes");
    ASSERT_TRUE(Comes([] { return Groups::MyMember()->Role == Groups::Member::Rights::Member; }));
    ASSERT_TRUE(Shows("BT_ConfirmButtonPressed")); // well chosen
    EXPECT_EQ(Await(Groups::KickUserAsync(den, bert.id).Result()), RpcResponseCode::PermissionDenied);
    DensUI::ShowLeaveGroupPopup();
    ASSERT_TRUE(Shows("Dens-Popup-Question"));
    Run(1.5f); // until a red button can be pressed
    Press("Yes");
    ASSERT_TRUE(Comes([] { return !Groups::MyGroup(); }));
    // The den lives on after its founder has gone, with Bert as its one member.
    EXPECT_EQ(Await(Groups::RetrieveMembersAsync(den, false).Result()).Data.size(), 1u);
    // Passing the earlier attributes in shows that what belonged to the den is taken out again,
    // not merely left unset.
    EXPECT_FALSE(PlayerAttributes::Tell(told).contains("request.custom.den.hash"));
}

// The message of the day is saved together with the emblem in one text. If that text can't be
// read, saving must fail, or the emblem would be replaced by a default.
TEST_F(DensTest, ANewMessageChangesNothingElseThoughTheRestCantBeRead) {
    Begin();
    VGNakamaGroupApi::CreateGroupRequest wanted;
    wanted.Name = "MoonDragons", wanted.Language = "en";
    wanted.Metadata.Emblem = "b0,3;p1,4;f0,2;s5,6";
    ASSERT_EQ(Await(Groups::CreateGroupAsync(wanted).Result()), RpcResponseCode::Success);
    engine::Json spoiled{{"groups", {engine::ToJson(*Groups::MyGroup())}}};
    // Half an object, which no parser accepts. The den itself is still valid, so the game goes on
    // with a den whose details it can't read.
    spoiled["groups"][0]["metadata"] = "{";
    constexpr const char* k_path = "/social/my_groups";
    platform::LocalServer::Next(k_path, {.says = engine::HttpReply{.body = engine::JsonText(spoiled)},
                                         .times = platform::LocalServer::k_always});
    Await(Groups::RetrieveMyGroupAsync().Result());
    Open();
    DensUI::ShowMotdEditor();
    ASSERT_TRUE(Shows("Dens-Popup-EditMotd"));
    Press("Body/Message");
    Type("Hello");
    Press("Buttons/Save");
    EXPECT_TRUE(Shows("BT_ConfirmButtonPressed")) << "he hears that it failed";
    // Puts the normal answers back, so the next look shows what the server really holds and
    // whether the failed save changed it.
    platform::LocalServer::Next(k_path, {});
    Await(Groups::RetrieveMyGroupAsync().Result());
    EXPECT_EQ(Groups::MyGroup()->GetMetadata().Emblem, wanted.Metadata.Emblem);
}

// What the server has done is told as done, though its answers were lost on their way.
TEST_F(DensTest, ALostAnswerIsNoFailure) {
    Begin();
    // For each step the server acts but its answers are lost, so the game must find out how things
    // stand. Success is right because the wanted state is there, not because an answer said so.
    const auto success = RpcResponseCode::Success;
    const auto lose = [](const char* path) {
        platform::LocalServer::Next(path, {.cutAfter = 0, .times = 3}); // with all its repeats
    };
    VGNakamaGroupApi::CreateGroupRequest wanted;
    wanted.Name = "MoonDragons", wanted.Language = "en";
    ASSERT_EQ(Await(Groups::CreateGroupAsync(wanted).Result()), success);
    const std::string den = Groups::MyGroup()->Id;
    const Other anna = Meet("Anna"), bert = Meet("Bert");
    for (const Other& other : {anna, bert}) Call(other, "join_group", {{"id", den}});
    lose("/social/kick");
    EXPECT_EQ(Await(Groups::KickUserAsync(den, bert.id).Result()), success);
    // The den held the player, Anna and Bert, so two are left and the local list has followed the
    // lost answer.
    EXPECT_EQ(Groups::MyGroupMembers()->size(), 2u);
    lose("/social/rpc/set_group_user_role");
    // Handing the den to Anna is also what lets him leave it in the next step.
    EXPECT_EQ(Await(Groups::PromoteUserAsync(den, anna.id).Result()), success);
    lose("/social/leave_group");
    EXPECT_EQ(Await(Groups::LeaveGroupAsync(den).Result()), success);
    EXPECT_FALSE(Groups::MyGroup());

    // A den of his own is needed again, since he left the first one as a plain member and couldn't
    // delete it.
    wanted.Name = "SunDragons";
    ASSERT_EQ(Await(Groups::CreateGroupAsync(wanted).Result()), success);
    lose("/social/delete_group");
    EXPECT_EQ(Await(Groups::DeleteGroupAsync(Groups::MyGroup()->Id).Result()), success);
    EXPECT_FALSE(Groups::MyGroup());
}

TEST_F(DensTest, WhoComesAfterAnotherIsNotInHisDen) {
    Begin();
    const Other former = Meet("Anna");
    FoundDen(former, "MoonDragons");
    // The former player's real answer is kept so that it can be played back as a late reply to a
    // question from before the change of player.
    const std::string his = engine::JsonText(Call(former, "my_groups", {{"limit", 1}}));
    const auto countAsked = [] {
        return std::ranges::count(platform::LocalServer::Calls(), "POST /social/my_groups");
    };
    ASSERT_TRUE(Comes(Groups::IsInitialized));
    const auto before = countAsked();
    platform::LocalServer::Next("/social/my_groups", {.delay = 1, .says = engine::HttpReply{.body = his}});
    const auto late = Groups::RetrieveMyGroupAsync().Result();
    // The question has to be on its way before the player changes, or it would count as one of the
    // new player's own.
    ASSERT_TRUE(Comes([&] { return countAsked() > before; }));
    Groups::ReloadFromSave();
    Groups::InitializeAsync(&Session()).Forget();
    // Both must be over before the check: the old reply has then had its chance to put him into
    // the other's den, and the new start has finished.
    EXPECT_TRUE(Comes([&] { return late.IsSettled() && Groups::IsInitialized(); }));
    EXPECT_FALSE(Groups::MyGroup());
}

TEST_F(DensTest, TheCastleOpensWithDragonPowerAndLeadsIn) {
    // A dragon brings 75, so the three steps below give 75, 150 and 225. The first shows no
    // castle, the second a castle that is still locked, and the third passes 200 and opens it.
    Serve("hc_dens", [](Json& served) { served["variables"]["dp_threshold"] = 200; });
    OpenCamp();
    EXPECT_TRUE(Comes([] { return Session().isAuthenticated(); }));
    // Gives null as long as no castle stands in the camp, so it serves both as a condition to wait
    // for and as the thing to tap.
    const auto castle = [] {
        const auto* kind = MatchObjectDefinition::Find("Dens_Castle");
        const auto& all = DrawnObject::ObjectsOfKind(*kind);
        return all.empty() ? nullptr : all[0];
    };
    const auto tapCastle = [&] {
        PopupManager::CloseAll();
        // Runs the call that a tap on the castle is bound to, so the test doesn't depend on where
        // the castle stands or on whether something covers it.
        CustomCalls::FindObjectCall("CustomCall_OnTapDensCastle")(castle());
        Run(0.6f);
    };
    const auto hatch = [&] {
        DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {}); // 75 dragon power
        Run(1);
    };
    hatch();
    EXPECT_FALSE(castle());
    hatch();
    ASSERT_TRUE(Comes(castle)); // the server says whether there are dens
    EXPECT_FALSE(VGDenUtils::IsDensFeatureUnlocked());
    tapCastle();
    EXPECT_TRUE(IsSeen("Canvas-DensUnlock")); // how much is missing
    Picture("dens_unlock.png");
    PopupManager::CloseAll();
    hatch();
    EXPECT_TRUE(VGDenUtils::IsDensFeatureUnlocked());
    tapCastle();
    Press("Save"); // others will see his name
    ASSERT_TRUE(Comes([&] { return IsSeen("BT_ConfirmButtonPressed"); }));
    Run(0.5f);
    Press("BT_ConfirmButtonPressed");
    EXPECT_TRUE(Comes(DensUI::IsPanelOpen)) << "that is where he wanted to go";
}

// Two games on one server, one after the other.
class TwoDensTest : public TwoGamesTest {
protected:
    template <class T> T Await(const engine::Promise<T>& answer) {
        EXPECT_TRUE(Comes([&] { return answer.IsSettled(); }));
        return answer.Value();
    }
    // Repeats the profile until the server takes it, for up to 20 tries with 200 milliseconds
    // between them, about four seconds of waiting. No camp is opened here, so the group service is
    // started by hand.
    void Begin(const char* name) {
        bool isKnown = false; // the server may only just begin
        for (int i = 0; i < 20 && !isKnown; ++i) {
            isKnown = Await(VGServices::GetFriendService()->SetProfileInfo(name, ""));
            if (!isKnown) std::this_thread::sleep_for(std::chrono::milliseconds(200));
        }
        ASSERT_TRUE(isKnown);
        Groups::InitializeAsync(VGServices::nakamaSession.get()).Forget();
        EXPECT_TRUE(Comes(Groups::IsInitialized));
    }
};

TEST_F(TwoDensTest, OneFoundsTheOtherJoinsAndSpeaksUntilHeIsSentAway) {
    const auto success = RpcResponseCode::Success;
    // Each block is a game of its own, so nothing passes from one to the next but what the server
    // has kept.
    As("Anna", [&] {
        Begin("Anna");
        VGNakamaGroupApi::CreateGroupRequest den;
        den.Name = "MoonDragons", den.Desc = "Be kind!", den.Language = "en";
        EXPECT_EQ(Await(Groups::CreateGroupAsync(den).Result()), success);
    });
    As("Bert", [&] {
        Begin("Bert");
        const auto found =
            Await(Groups::SearchForGroupsAsync("oonDrag", "", 0, -1, 30).Result()).Data.SearchResults;
        ASSERT_EQ(found.size(), 1u);
        EXPECT_EQ(Await(Groups::JoinGroupAsync(found[0].Id).Result()), success);
        ASSERT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
        ChatMessage message;
        message.text = "good morning";
        EXPECT_EQ(Await(VGDensChat::SendMessageAsync(message).Result()), success);
    });
    As("Anna", [&] {
        Begin("Anna");
        ASSERT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
        // The message was written while Anna's game wasn't running, so she can only have it from
        // the history. Its sender id is then what she uses to send Bert away.
        const auto history = Await(VGDensChat::LoadChatHistoryAsync().Result());
        ASSERT_TRUE(history && !history->Messages.empty());
        EXPECT_EQ(history->Messages[0].text, "good morning");
        EXPECT_EQ(history->Messages[0].username, "Bert");
        const std::string den = Groups::MyGroup()->Id;
        EXPECT_EQ(Await(Groups::KickUserAsync(den, history->Messages[0].senderId).Result()), success);
        EXPECT_EQ(Groups::MyGroupMembers()->size(), 1u);
    });
    As("Bert", [&] {
        Begin("Bert");
        EXPECT_FALSE(Groups::MyGroup());
        // An empty result shows that the den he was sent away from is no longer offered to him.
        EXPECT_TRUE(
            Await(Groups::SearchForGroupsAsync("", "", 0, -1, 30).Result()).Data.SearchResults.empty());
    });
}

TEST_F(DensTest, ItsMakersHearWhatIsTapped) {
    Begin();
    VGNakamaGroupApi::CreateGroupRequest wanted;
    wanted.Name = "MoonDragons", wanted.Language = "en";
    ASSERT_EQ(Await(Groups::CreateGroupAsync(wanted).Result()), RpcResponseCode::Success);
    const std::string den = Groups::MyGroup()->Id;
    const Other bert = Meet("Bert");
    Call(bert, "join_group", {{"id", den}});
    Await(Groups::RetrieveMembersAsync(den, true).Result());
    PopupManager::CloseAll();
    Open(DensPanelType::Create);
    Press("Change"); // the emblem
    Run(0.5f);
    PressKey(engine::Key::Escape);
    Run(0.5f);
    DensUI::ShowConfirmKickPopup(*Groups::FindGroupMember(bert.id));
    Run(0.5f);
    Press("Choice/Switch");
    // The name is searched for with its quotation marks, so Main matches only as a whole value and
    // not as a part of a longer one.
    const auto isTold = [&](const std::string& click) {
        return !engine::SqliteConnection((DataFolder() / "server.db").string())
                    .Read("SELECT 1 FROM told_events WHERE record LIKE '%\"" + click + "\"%'")
                    .cells.empty();
    };
    for (const char* click : {"Close:Create", "Main", "DenKick:Report"})
        EXPECT_TRUE(Comes([&] { return isTold(click); })) << click;
}

// A page for each kind of player, wide and upright; without anybody else none of them is empty.
TEST_F(DensTest, EveryPageLeadsOn) {
    Begin();
    // Lets the movement of a page end before its pictures are taken.
    const auto take = [&](const std::string& name) {
        Run(0.8f);
        Pictures("dens_" + name);
    };
    Open();
    ASSERT_TRUE(Shows("Results/Nothing"));
    take("first");
    Press("Nothing/Button");
    take("create");
    Press("Change");
    take("emblem");
    Press("Side/Dens-Panel-EmblemEditor/Save");
    Run(0.5f);
    Found("MoonDragons");
    ASSERT_TRUE(Shows("Dens-Popup-Welcome"));
    Press("No");
    ASSERT_TRUE(Shows("Alone"));
    take("alone");
    const Other sakura = Meet("さくら");
    Call(sakura, "join_group", {{"id", Groups::MyGroup()->Id}});
    Press("TabChat");
    Run(0.5f);
    Press("Message");
    Type("Two more merges and the chest is ours. Who has water eggs to spare?");
    Press("Send");
    ASSERT_TRUE(Shows("Dens-ChatMine"));
    // Sakura joined through a call of her own, so the count on the tab has to follow by itself
    // before the picture is taken.
    EXPECT_TRUE(Comes([&] { return TextOf("TabMembers/Count") == "2/30"; }));
    take("chat");
    Press("Message");
    // Escape goes to the innermost thing first. With the field in use it only ends the typing, and
    // a second press is needed to close the panel.
    PressKey(engine::Key::Escape); // leaves the field
    Run(0.5f);
    EXPECT_TRUE(DensUI::IsPanelOpen());
    PressKey(engine::Key::Escape);
    Run(0.5f);
    EXPECT_FALSE(DensUI::IsPanelOpen());
}

TEST(DenRecordTest, ADamagedTrifleOpensNoHiddenDen) {
    // The metadata is JSON within a string and is parsed on its own. The time is no number and the
    // list of the blocked holds an object beside a name; each bad value is dropped alone, so the
    // den stays hidden and Bert stays blocked.
    const auto den = engine::FromJson<VGNakamaGroupApi::Group>(engine::ParseJson(
        R"({"id": "d", "create_time": {"seconds": "?"}, "metadata": "{\"h\": true, \"blk\": [\"Bert\", {}]}"})"));
    EXPECT_TRUE(den.GetMetadata().IsHidden);
    EXPECT_EQ(den.GetMetadata().BlockedIds, std::vector<std::string>{"Bert"});
}

} // namespace
} // namespace game
