#include "board/view/CameraManager.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "features/social/dens/ChatMessage.h"
#include "features/social/dens/DensEmblem.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/DensViewCastle.h"
#include "features/social/dens/EmojiConverter.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/views/DensViewEmblemEditor.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "tests/OtherPlayer.h"

namespace game {
namespace {

using Dens = VGNakamaGroupService;

// The player in his camp, with a profile and enough dragon power, and others on the same server.
class DensTest : public OthersTest {
protected:
    void Begin() {
        OpenCamp();
        EXPECT_TRUE(Comes([] { return Session().isAuthenticated(); }));
        EXPECT_TRUE(Await(VGServices::GetFriendService()->SetProfileInfo("Moonmeadow", "Profile_picture_6")));
        VGDenUtils::OnDragonPowerChanged(100'000);
        Currencies::SetCurrencyAmount(CurrencyID::Emblems, 1000, true);
        EXPECT_TRUE(Comes(DensUI::CanOpen));
    }
    void Open(DensPanelType page = DensPanelType::Undefined) {
        DensUI::OpenMainPanel(page);
        Run(0.6f);
    }
    bool Shows(const std::string& widget) {
        const bool isThere = Comes([&] { return IsSeen(widget); });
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
        Press("Found");
    }
    static int Coins() { return Currencies::GetCurrencyAmount(CurrencyID::Emblems); }
};

TEST(DenEmblemTest, TravelsAsText) {
    const DensEmblemConfig emblem{3, 1, 4, 0, 2, 5, 6};
    EXPECT_EQ(DensEmblemDefinition::ConvertConfigToString(emblem), "b0,3;p1,4;f0,2;s5,6");
    const std::pair<const char*, DensEmblemConfig> codes[]{{"s5,6;f0,2;p1,4;b9,3", emblem},
                                                           {"b0,3;px,4;f0,2;s5,6", {3, 0, 4, 0, 2, 5, 6}},
                                                           {"b0,3;p-1,4;f0,2;s5,6", {3, -1, 4, 0, 2, 5, 6}}};
    for (const auto& [code, read] : codes) EXPECT_EQ(DensEmblemDefinition::Read(code), read) << code;
    DensEmblemConfig kept;
    for (const char* code : {"", "b0,3;p1,4;f0,2", "b0,3;p1,4,5;f0,2;s5,6", "b0,3;x1,4;f0,2;s5,6"})
        EXPECT_FALSE(DensEmblemDefinition::TryConvertStringToConfig(code, kept)) << code;
}

TEST_F(DensTest, OnlyEmojiAreMarksInWhatOthersWrite) {
    EXPECT_EQ(EmojiConverter::ReplaceEmojis("hi 😀"), "hi <sprite name=e16_0>");
    EXPECT_EQ(EmojiConverter::ForDisplay("hi <sprite name=e16_0>"), "hi <sprite name=e16_0>");
    for (const char* posing :
         {"<b>", "<sprite name=icon_gem>", "<sprite name=e16_999>", "<sprite name=e16_0", "[ff0000]"})
        EXPECT_NE(EmojiConverter::ForDisplay(posing), posing);
}

TEST_F(DensTest, ADenIsPaidForOnceItIsThere) {
    Begin();
    const int price = VGDenUtils::CREATE_GROUP_COST();
    FoundDen(Meet("Anna"), "MoonDragons");
    Found("MoonDragons");
    ASSERT_TRUE(Shows("BT_ConfirmButtonPressed")); // the name is taken
    EXPECT_EQ(Coins(), 1000);
    Press("BT_ConfirmButtonPressed");
    Run(0.5f);

    Press("DenName");
    Type("2");
    platform::LocalServer::Next("/social/rpc/create_group", {.cutAfter = 0});
    Press("Found");
    ASSERT_TRUE(Shows("Dens-Popup-Welcome"));
    EXPECT_EQ(Coins(), 1000 - price);
    EXPECT_EQ(Dens::MyGroup()->Name, "MoonDragons2");
    Press("No");
    Run(0.5f);
    EXPECT_EQ(DensUI::CurrentPanel(), DensPanelType::Members);
    EXPECT_TRUE(IsSeen("Dens-MemberItem"));
}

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
    Call(anna, "send", {{"channel", den}, {"content", R"({"m": "<b>hello</b>", "u": "Zazo", "r": "3"})"}});
    ASSERT_TRUE(Shows("Dens-ChatMessage"));
    Run(0.5f);
    EXPECT_EQ(TextOf("Dens-ChatMessage/Bubble/Top/PlayerName"), "Anna");
    Press("Message");
    Type("good morning");
    Press("Send");
    ASSERT_TRUE(Shows("Dens-ChatMine"));
    EXPECT_EQ(TextOf("Dens-ChatMine/Bubble/Words"), "good morning");

    Call(anna, "kick", {{"id", den}, {"ids", {MyId()}}});
    ASSERT_TRUE(Shows("BT_ConfirmButtonPressed"));
    EXPECT_FALSE(Dens::MyGroup());
    EXPECT_FALSE(VGDensChat::IsConnectedToChatServer());
}

TEST_F(DensTest, ALostLineComesBackWithWhatWasMissed) {
    Begin();
    const Other anna = Meet("Anna");
    const std::string den = FoundDen(anna, "MoonDragons");
    EXPECT_EQ(Await(Dens::JoinGroupAsync(den).Result()), RpcResponseCode::Success);
    Open(DensPanelType::Chat);
    ASSERT_TRUE(Comes(VGDensChat::IsConnectedToChatServer));
    VGDensChat::DisconnectFromChat();
    Call(anna, "send", {{"channel", den}, {"content", R"({"m": "are you there?"})"}});
    VGDensChat::TryAgain();
    ASSERT_TRUE(Shows("Dens-ChatMessage"));
    Run(0.5f);
    EXPECT_EQ(TextOf("Dens-ChatMessage/Bubble/Words"), "are you there?");
}

TEST_F(DensTest, LeadersHandTheDenOnBeforeTheyGo) {
    Begin();
    Found("MoonDragons");
    ASSERT_TRUE(Shows("Dens-Popup-Welcome"));
    const std::string den = Dens::MyGroup()->Id;
    const Other bert = Meet("Bert");
    Call(bert, "join_group", {{"id", den}});
    Await(Dens::RetrieveMembersAsync(den, true).Result());
    EXPECT_FALSE(VGDenUtils::CanLeaveMyGroup());
    DensUI::ShowConfirmPromotePopup(*Dens::FindGroupMember(bert.id));
    Run(0.5f);
    Press("Yes");
    ASSERT_TRUE(Comes([] { return Dens::MyMember()->Role == Dens::Member::Rights::Member; }));
    ASSERT_TRUE(Shows("BT_ConfirmButtonPressed")); // well chosen
    EXPECT_EQ(Await(Dens::KickUserAsync(den, bert.id).Result()), RpcResponseCode::PermissionDenied);
    DensUI::ShowLeaveGroupPopup();
    ASSERT_TRUE(Shows("Dens-Popup-Question"));
    Run(1.5f); // until a red button can be pressed
    Press("Yes");
    ASSERT_TRUE(Comes([] { return !Dens::MyGroup(); }));
}

// Everything that the drawer shows, wide and upright.
TEST_F(DensTest, Pictures) {
    Begin();
    const Other anna = Meet("Anna");
    FoundDen(anna, "SunnySide");
    for (const char* name : {"Юлия", "さくら", "Bert"})
        FoundDen(Meet(name), std::string("Den") + std::to_string(name[0] & 15));
    const auto take = [&](const std::string& name) {
        Run(1);
        Picture("dens_" + name + ".png");
        engine::Screen::SetSize(720, 1280);
        Run(0.5f);
        Picture("dens_" + name + "_upright.png");
        engine::Screen::SetSize(1280, 720);
        Run(0.5f);
    };
    Open();
    ASSERT_TRUE(Shows("Facts"));
    take("search");
    Press("Dens-SearchItem");
    take("info");
    DensUI::CloseActivePopup();
    Run(0.5f);
    Open(DensPanelType::Create);
    take("create");
    Press("Change");
    take("emblem");
    Press("Side/Dens-Panel-EmblemEditor/Save");
    Run(0.5f);
    Found("MoonDragons");
    ASSERT_TRUE(Shows("Dens-Popup-Welcome"));
    take("welcome");
    Press("No");
    const std::string den = Dens::MyGroup()->Id;
    for (const char* name : {"Pip", "Maximiliana"}) Call(Meet(name), "join_group", {{"id", den}});
    const Other sakura = Meet("さくら");
    Call(sakura, "join_group", {{"id", den}});
    Await(Dens::RetrieveMembersAsync(den, true).Result());
    take("members");
    Press("Gear");
    take("menu");
    DensUI::ShowMemberInfoPopup(*Dens::MyGroupMembers(), 1);
    take("member");
    DensUI::ShowConfirmKickPopup(*Dens::FindGroupMember(sakura.id));
    take("kick");
    DensUI::ShowLeaveGroupPopup();
    take("leave");
    DensUI::ShowMotdEditor();
    take("message");
    DensUI::CloseActivePopup();
    Run(0.5f);
    Press("TabChat");
    Run(0.5f);
    Call(sakura, "send",
         {{"channel", den}, {"content", R"({"m": "ありがとう！みんなでがんばろう <sprite name=e16_0>"})"}});
    Press("Message");
    Type("Two more merges and the chest is ours. Who has water eggs to spare? I have three, they are on "
         "their way.");
    Press("Send");
    ASSERT_TRUE(Shows("Dens-ChatMine"));
    take("chat");
    DensUI::CloseMainPanel();
    for (int i = 0; i < 8 && DrawnObject::GetCampDragonPower() < 150; ++i) {
        DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
        Run(0.2f);
    }
    CameraManager::Instance()->SwoopTo({10.4f, 5.8f});
    take("camp");
}

} // namespace
} // namespace game
