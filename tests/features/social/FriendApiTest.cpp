/*
 * Checks the friends feature against a local server from both ends: the player's side acts through
 * the API object, the friend service, the windows or the older backend module, and a second
 * player's direct calls show what the server really recorded. Tests with the fixture sign in
 * first, then meet the other player, and only then make friends, since each step uses identities
 * from the one before. A fault for a path is set just before the request that it is to hit. The
 * tests without the fixture feed plain values to the notification book, the user model and the URL
 * filter and need no server.
 */
#include "config/HalcyraAppConfig.h"
#include "engine/crypto/Gzip.h"
#include "engine/object/Scene.h"
#include "engine/store/SqliteConnection.h"
#include "features/social/api/VGNakamaCompetitionApi.h"
#include "features/social/api/VGNakamaFriendApi.h"
#include "features/social/backend/HCSocialGBSModule.h"
#include "features/social/friends/NotificationsBook.h"
#include "features/social/friends/UrlFilter.h"
#include "features/social/friends/hub/Component_NGUI_FriendHub.h"
#include "features/social/friends/visit/VGFriendCamp.h"
#include "tests/OtherPlayer.h"

namespace game {
namespace {

class FriendApiTest : public OthersTest {
protected:
    // Not run for every test: some only sign in, and others open the camp instead and meet Anna
    // themselves.
    void Begin() {
        SignIn();
        Anna = Meet("Anna");
    }
    // Needs Anna to be known already. She asks first, so the player's own AddFriend answers a
    // waiting request and both are friends at once, with nothing left to accept.
    void BeFriends() {
        EXPECT_TRUE(Await(Api().CreateProfile("Rider", "Profile_picture_1")));
        Call(Anna, "add_friends", {{"ids", {MyId()}}});
        EXPECT_TRUE(Await(Api().AddFriend(Anna.id)));
    }
    // Built at the first call and then shared by all later tests in the same process.
    static VGNakamaFriendApi& Api() {
        static VGNakamaFriendApi api(VGServices::nakamaSession);
        return api;
    }
    // Asks as the other player, so it counts what reached her and not what the sender believes.
    // The tests look for -2 after a friend request and for 10 after a gift.
    int InInboxOf(const Other& who, int code) {
        const Json inbox = Call(who, "notifications").at("notifications");
        return int(std::count_if(inbox.begin(), inbox.end(),
                                 [&](const Json& one) { return one.at("code") == code; }));
    }
    // Only entries with state 0 count. A friend who has blocked this player is therefore not
    // included.
    int FriendsOf(const Other& who) {
        const Json all = Call(who, "friends").at("friends");
        return int(
            std::count_if(all.begin(), all.end(), [](const Json& one) { return one.at("state") == 0; }));
    }

    Other Anna;
};

// Before, while and after the server does it. Whoever hears of a failure asks again.
TEST_F(FriendApiTest, NoCutLosesOrDoublesAnything) {
    Begin();
    // The first two put a canned answer in place of the server's, the last two break the exchange
    // off. With cutAfter 0 the server still does the work and only its answer is lost, so a
    // repeated request meets something already done.
    const platform::LocalServer::Fault cuts[] = {
        {.says = engine::HttpReply{503, "{}"}},
        {.says = engine::HttpReply{200, "<html>"}}, // somebody on the way
        {.cutAfter = 40},
        {.cutAfter = 0}};
    const auto untilDone = [&](const std::string& path, auto ask) {
        for (const auto& cut : cuts) {
            platform::LocalServer::Next("/social/" + path, cut);
            // The second request goes out only if the first reported failure, as || stops at a
            // success. Each cut therefore ends in exactly one reported success, which the totals
            // at the end of the test rely on.
            EXPECT_TRUE(Await(ask()) || Await(ask())) << path;
        }
    };
    BeFriends();
    EXPECT_EQ(FriendsOf(Anna), 1);
    int gifts = 0;
    for (const auto& cut : cuts) {
        // A new player for each cut, Bert1 to Bert4, so every inbox starts empty and a count of 1
        // proves that nothing was lost or doubled.
        const Other other = Meet("Bert" + std::to_string(++gifts));
        platform::LocalServer::Next("/social/add_friends", cut);
        EXPECT_TRUE(Await(Api().AddFriend(other.id)) || Await(Api().AddFriend(other.id)));
        EXPECT_EQ(InInboxOf(other, -2), 1);
        Call(other, "add_friends", {{"ids", {MyId()}}});
        platform::LocalServer::Next("/social/rpc/send_gift", cut);
        int status = Await(Api().SendGift(other.id, "Dreamflower_1")).status_code;
        // Only -1 is worth a second try. Any other status is a real refusal and must fail the
        // check below.
        if (status == -1) status = Await(Api().SendGift(other.id, "Dreamflower_1")).status_code;
        EXPECT_EQ(status, 0);
        EXPECT_EQ(InInboxOf(other, 10), 1);
    }
    untilDone("rpc/send_social_network_invite", [] {
        return Api().SendSocialNetworkInvite().Then([](const auto& sent) { return sent.success; });
    });
    // Four cuts with one successful invitation each give 4, and one gift to each of the four Berts
    // gives 4 recipients. A repeat counted twice would show here as 5 invitations.
    EXPECT_EQ(Await(Api().GetMetadata()).invite.invites_sent, 4);
    EXPECT_EQ(Await(Api().GetMetadata()).gifts.recipients.size(), 4u);
}

// A dragon may be earned with the day's second.
TEST_F(FriendApiTest, ADamagedFriendHidesNoOther) {
    SignIn();
    // The first entry has a state that is no number and no user at all. Reading must drop that
    // entry alone: two come in, one is listed.
    const std::string friends = R"({"friends": [{"state": "?"}, {"state": 0, "user": {"id": "Bert"}}]})";
    platform::LocalServer::Next("/social/friends", {.says = engine::HttpReply{200, friends}});
    const auto listed = Await(Api().GetFriends());
    ASSERT_TRUE(listed);
    ASSERT_EQ(listed->size(), 1u);
    EXPECT_EQ(listed->front().user.id, "Bert");
}

TEST_F(FriendApiTest, FourInvitationsCountADay) {
    Begin();
    BeFriends();
    ISocialModuleFriendService& friends = *VGServices::GetFriendService();
    const auto inviteTwo = [&] {
        for (int i = 0; i < 2; ++i) EXPECT_TRUE(Await(friends.SocialInviteSent()));
    };
    inviteTwo();
    // Stands in for a new day by changing the server's database directly. It resets today's count
    // in every row and leaves the rest of the row as it was.
    engine::SqliteConnection((DataFolder() / "server.db").string()).Execute("UPDATE invites SET today = 0");
    inviteTwo();
    // Four invitations are sent by now, but only two since the reset, so the dragon can be claimed
    // and there is no cooldown yet. The next two bring today's count to 4 and start it.
    EXPECT_TRUE(Await(friends.TryClaimSocialDragon()));
    EXPECT_FALSE(friends.IsSocialInviteInCooldown());
    inviteTwo();
    EXPECT_TRUE(friends.IsSocialInviteInCooldown());
    // Times stored so far now lie 400 days in the server's future. An invitation must still go
    // through and not wait for that day to come.
    platform::LocalServer::MoveClock(-400 * 24 * 3600); // it had been set far ahead
    EXPECT_TRUE(Await(friends.SocialInviteSent()));
}

TEST_F(FriendApiTest, NineFriendDragonsAreAllAlsoInANewCamp) {
    Begin();
    BeFriends();
    const ISocialModuleFriendService& friends = *VGServices::GetFriendService();
    // The model arrives some time after signing in, and the lambda below writes to it.
    ASSERT_TRUE(Comes([&] { return friends.GetMyUserModel() != nullptr; }));
    const auto me = friends.GetMyUserModel();
    // Sets the count before opening the hub, so that the window is built with it. Closing and
    // running on afterwards matters as well, or the second call could still see the first window's
    // dragon.
    const auto isOffered = [&](int claimed) {
        me->RewardsClaimed = claimed;
        Component_NGUI_FriendHub::Open();
        Run(1);
        const bool isSeen = IsSeen("Lower/Dragon");
        PopupManager::CloseAll();
        Run(1);
        return isSeen;
    };
    EXPECT_TRUE(isOffered(8));
    EXPECT_FALSE(isOffered(9));
}

// The player's game must not offer what the server has counted already.
TEST_F(FriendApiTest, AGiftWhoseAnswerWasLostCountsAsSent) {
    Begin();
    BeFriends();
    ISocialModuleFriendService& friends = *VGServices::GetFriendService();
    const auto anna = std::make_shared<VGUserModel>();
    anna->Id = Anna.id;
    const auto send = [&] { return Await(friends.SendGiftToUser(anna, "Dreamflower_1")); };
    // Neither answer proves that a gift was sent: the first lacks a status, the second reports 0
    // but has a number where the recipients belong. Both must end as errors without marking Anna
    // as served, or the later sends would not reach the server.
    for (const char* unreadable : {"{}", R"({"status_code": 0, "payload": {"recipients": 5}})"}) {
        platform::LocalServer::Next("/social/rpc/send_gift", {.says = engine::HttpReply{200, unreadable}});
        EXPECT_EQ(send(), GiftErrorCode::ServerError) << unreadable;
    }
    constexpr int k_allTries = 3;
    // The fault lasts for three requests, so that repeats made within a single send lose their
    // answers too and the caller does see an error.
    platform::LocalServer::Next("/social/rpc/send_gift", {.cutAfter = 0, .times = k_allTries});
    EXPECT_EQ(send(), GiftErrorCode::ServerError);
    // The server counted the gift although its answer was lost. This refusal is how the game
    // learns of it, and from then on it must treat Anna as having had her gift, while her inbox
    // holds just one.
    EXPECT_EQ(send(), GiftErrorCode::RecipientAlreadySent);
    EXPECT_TRUE(Comes([&] { return friends.HasUserBeenSentGift(Anna.id); }));
    EXPECT_EQ(InInboxOf(Anna, 10), 1);
}

// As two do who see each other among the suggestions. The server needs no further answer.
TEST_F(FriendApiTest, WhoAskEachOtherAreFriendsAtOnce) {
    Begin();
    ISocialModuleFriendService& friends = *VGServices::GetFriendService();
    EXPECT_TRUE(Await(friends.SetProfileInfo("Rider", "Profile_picture_1")));
    // Read before Anna asks, so this list cannot tell the game about her request. BeFriends would
    // not do here, as it would make them friends beforehand.
    EXPECT_TRUE(Await(friends.GetFriendLists())->empty());
    Call(Anna, "add_friends", {{"ids", {MyId()}}});
    const auto anna = std::make_shared<VGUserModel>();
    anna->Id = Anna.id;
    EXPECT_TRUE(Await(friends.InviteFriend(anna)));
    EXPECT_EQ(Await(friends.GetFriendLists())->size(), 1u);
    // The invitation was fulfilled at once, so it must not linger as one still waiting for an
    // answer.
    EXPECT_FALSE(friends.HasInviteBeenSent(Anna.id));
}

TEST(NotificationsBookTest, ResultsOfEventsHideNoGift) {
    using namespace VGNakamaCompetitionApi;
    // Twenty results go in ahead of the gift, twice what one list of ten can hold. If they took up
    // places, the gift would fall outside the list. Every key differs, so no entries can be merged
    // as duplicates.
    constexpr int k_mostAtOnce = 10;
    NotificationsBook book;
    for (int i = 0; i < k_mostAtOnce; ++i) {
        const std::string key = std::to_string(i);
        book.Add(std::make_shared<CompetitionEndNotificationModel>(nullptr, key, TournamentResults()));
        book.Add(std::make_shared<DenChestEndNotificationModel>(nullptr, "chest " + key,
                                                                std::vector<DenChestResults>(), "den"));
    }
    book.Add(std::make_shared<VGGiftRequestModel>("friend", nullptr, "gift", "Dreamflower_1"));
    EXPECT_EQ(book.GetListOfType(0, k_mostAtOnce).size(), 1u);
    EXPECT_EQ(book.GetCount(), 1) << "the number on the friends' button";
}

TEST(NotificationsBookTest, WhoAsksAgainHasAskedOnce) {
    NotificationsBook book;
    for (const auto& [sender, key] : {std::pair{"Anna", "1"}, {"Ben", "2"}, {"Anna", "3"}}) {
        const auto request = std::make_shared<VGFriendRequestModel>(sender, nullptr, key);
        request->From = std::make_shared<VGUserModel>();
        request->From->Id = sender;
        book.Add(request);
    }
    const auto waiting = book.GetListOfType(0, 10);
    ASSERT_EQ(waiting.size(), 2u);
    // Anna's second request replaces her first and stands behind Ben's. Answering with the old key
    // "1" would be of no use, so the newer key has to survive.
    EXPECT_EQ(waiting[1]->RequestKey, "3") << "the server knows no other any more";
}

TEST_F(FriendApiTest, WhoIsBlockedTakesHisGiftAlongAndCanBeUnblocked) {
    OpenCamp();
    EXPECT_TRUE(Comes([] { return VGServices::GetFriendService()->CanSetCampProfile(); }));
    Anna = Meet("Anna");
    BeFriends();
    // An hour between polls keeps polling from bringing in the gift during the test, so only
    // opening the hub can make it appear.
    HalcyraAppConfig::Settings.Friends.NotificationPollingInterval = 3600;
    EXPECT_TRUE(Await(VGServices::GetFriendService()->GetRequestsList())->empty());
    EXPECT_EQ(Status(Anna, "send_gift", {{"user_id", MyId()}, {"gift_id", "Dreamflower_1"}}), 0);
    Call(Meet("Bert"), "add_friends", {{"ids", {MyId()}}});
    EXPECT_TRUE(Await(VGServices::GetFriendService()->SetProfileInfo("Cloudy Hill", "")));
    const auto hub = std::make_shared<FriendHubDefinition>();
    hub->Tab = Component_NGUI_FriendHub::Inbox;
    PopupManager::Show(hub);
    EXPECT_TRUE(Comes([&] { return IsSeen("End/TakeGift"); })) << "who looks asks the server anew";
    Run(0.5f);
    Press("Portrait/Report");
    // Time for the window to change before the next button is pressed; the same holds for the
    // other short runs here.
    Run(0.5f);
    Press("Buttons/Block");
    Run(0.5f);
    Press("Buttons/Block");
    // Anna's gift has gone with her and Bert's request is what remains in the inbox.
    EXPECT_TRUE(Comes([&] { return IsSeen("End/Accept"); }));
    EXPECT_FALSE(IsSeen("End/TakeGift"));
    EXPECT_TRUE(Comes([&] { return FriendsOf(Anna) == 0; }));
    Run(0.5f);
    Press("Portrait/Block"); // who only asked, at once
    EXPECT_TRUE(Comes([&] { return IsSeen("Inbox/Note"); }));
    EXPECT_TRUE(Comes([&] {
        const auto known = Await(VGServices::GetFriendService()->GetFriendLists());
        // Both Anna, a friend until now, and Bert, who had only asked, must stay in the list as
        // blocked, or there would be nobody to unblock.
        return std::ranges::count_if(*known, &VGUserModel::Friend::IsBlocked) == 2;
    }));
}

TEST_F(FriendApiTest, WhoIsBlockedFindsNobody) {
    Begin();
    BeFriends();
    EXPECT_TRUE(Await(Api().BlockUser(Anna.id)));
    EXPECT_EQ(FriendsOf(Anna), 0);
    EXPECT_EQ(Status(Anna, "send_gift", {{"user_id", MyId()}, {"gift_id", "Dreamflower_1"}}), -1);
    // An answer without a code reads as 0, so a request that got through would fail this check.
    EXPECT_EQ(Call(Anna, "add_friends", {{"ids", {MyId()}}}).value("code", 0), 5);
    EXPECT_EQ(Call(Anna, "users", {{"ids", {MyId()}}}).at("users").size(), 0u);
    // Unblocking makes the player visible to Anna again; whether the friendship returns is not
    // checked.
    EXPECT_TRUE(Await(Api().UnblockUser(Anna.id)));
    EXPECT_EQ(Call(Anna, "users", {{"ids", {MyId()}}}).at("users").size(), 1u);
}

// A changed game, with everything that it could try.
TEST_F(FriendApiTest, LiesAndNonsenseGainNothing) {
    Begin();
    EXPECT_TRUE(Await(Api().CreateProfile("Rider", "")));
    // Anna and the player are not friends in this test, so even this well-formed gift has to be
    // refused.
    const std::string gift = R"({"user_id": ")" + MyId() + R"(", "gift_id": "Dreamflower_1"})";
    // Bodies are raw text so that wrong types and shapes reach the server just as written. The
    // escape in the first name stays an escape until the server parses it into a character that
    // reverses the reading direction; the second name is 17 characters long with its blank.
    const struct {
        const char* path;
        std::string body;
    } lies[] = {
        {"rpc/send_gift", gift}, // to no friend
        {"rpc/create_profile", R"({"display_name": "Bad\u202eName", "avatar_url": ""})"},
        {"rpc/create_profile", R"({"display_name": "seventeen letters", "avatar_url": ""})"},
        {"rpc/update_account", R"({"display_name": "Anna", "avatar_url": "http://evil/x.png"})"},
        {"rpc/save_upload", R"({"data": {"Level_Home": "no camp", "_ownedMonsters": "x"}})"},
        {"rpc/claim_social_reward", "{}"},
        {"rpc/friend_visit", R"({"userId": {"a": [1]}})"},
        {"rpc/send_gift", "[1, 2]"},
        {"rpc/no_such_function", "{}"},
        {"add_friends", R"({"ids": [7, null, {}]})"},
        {"add_friends", R"({"ids": "all"})"},
        {"add_friends", R"({"ids": [")" + Anna.id + R"("]})"}, // himself
        {"block_friends", "{}"},
    };
    for (const auto& [path, body] : lies) {
        const Said said = Say(Anna, std::string("/social/") + path, body);
        // A refusal may be an HTTP status or a negative status_code within a 200. A missing
        // status_code reads as 0 and counts as accepted.
        const bool isRefused = said.status != 200 || said.answer.value("status_code", 0) < 0;
        EXPECT_TRUE(isRefused) << path << " " << body << " " << said.answer;
        // A 503 would pass as a refusal above, but it would mean that the server failed and not
        // that it judged the request.
        EXPECT_NE(said.status, 503) << path;
    }
    Other thief = Anna;
    thief.token = Session().session->AuthToken; // somebody else's is worth nothing
    EXPECT_EQ(Say(thief, "/social/friends", "").status, 403);
    // None of the attempts may have left a gift or a request with the player.
    EXPECT_EQ(Await(Api().GetNotifications(100)).notifications.size(), 0u);
}

TEST_F(FriendApiTest, ACampOfLiesHarmsNobodyWhoVisitsIt) {
    OpenCamp();
    EXPECT_TRUE(Comes([] { return VGServices::GetFriendService()->CanSetCampProfile(); }));
    const Other liar = Meet("Liar");
    // Changes the game's own data file and packs it as an upload. Each text to be replaced must be
    // found, otherwise a change in the data would leave the camp truthful and the test would prove
    // nothing.
    const auto pack = [](const char* file, const std::vector<std::pair<std::string, std::string>>& lies) {
        std::string text = engine::Files::Read(engine::Files::FindContent(file));
        for (const auto& [truth, lie] : lies) {
            EXPECT_NE(text.find(truth), text.npos) << truth;
            text = engine::ReplaceAll(text, truth, lie);
        }
        return engine::ToBase64(engine::Gzip(text));
    };
    const std::string camp =
        pack("data/Zazo_Data/camp.json", {{R"({"0":6,"1":23})", R"({"0":-6,"1":2000000000})"},
                                          {R"("x":-4.12,)", R"("x":1e300,)"},
                                          {"Green_Tree_7", "FriendHub"}});
    const std::string dragons = pack("data/Zazo_Data/monsters.json", {{"Dragon_Star_4", "FriendHub"}});
    EXPECT_FALSE(VGFriendCamp::Unpack(engine::ToBase64(engine::Gzip("{}")), dragons)) << "no camp at all";
    // The server accepts this upload, unlike the unpacked text in the test above, so it is the
    // visiting game that must cope with the contents.
    EXPECT_EQ(Status(liar, "save_upload", {{"data", {{"Level_Home", camp}, {"_ownedMonsters", dragons}}}}),
              1);
    const auto users = Await(Api().GetUsers({liar.id}));
    ASSERT_TRUE(users && users->size() == 1);
    EXPECT_TRUE(Await(VGServices::GetFriendService()->VisitCamp(VGUserModel::FromApiUser(users->front()))));
    ASSERT_TRUE(Comes([] { return Game::GameState() == GameStateID::InFriendCamp; }));
    // Gives the camp's objects time to appear; checked at once, the window's absence would mean
    // little.
    Run(2);
    EXPECT_FALSE(engine::Scene::Find("FriendHub"));
    Press("LeaveVisit");
    EXPECT_TRUE(Comes([] { return Game::InHomeCampArea(); }));
}

// Over the game's own backend, to the same friends.
TEST_F(FriendApiTest, TheOlderModuleKnowsThemToo) {
    Begin();
    ConnectBackend();
    auto& module = *VGServices::GetGameBackendService()->GetModule<HCSocialGBSModule>();
    // Turns a request with callbacks into a plain call that returns the response. The request is
    // taken by value so that the callbacks can be set on a copy, and the response is stored before
    // done() reports success.
    const auto ask = [&](auto request) {
        typename decltype(request)::Response told;
        const std::string outcome = Outcome([&](Done done, Failed failed) {
            request.SuccessCallback = [&told, done](const auto& response) {
                told = response;
                done();
            };
            request.ErrorCallback = failed;
            module.Send(request);
        });
        EXPECT_EQ(outcome, "ok");
        return told;
    };
    UpdatePlayerProfileCampNameRequest profile;
    profile.CampName = "Rider";
    EXPECT_EQ(ask(profile).PlayerProfile->CampName, "Rider");
    Call(Anna, "add_friends", {{"ids", {MyId()}}});
    const auto requests = ask(GetFriendRequestsRequest()).ActiveFriendRequestsList.value();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests.at(0).RequesterPlayerProfile->PlayerName, "Anna");
    RespondFriendRequestRequest yes;
    yes.RequestKey = requests.at(0).RequestKey;
    yes.ResponseType = HCSocialGBSModuleConsts::FriendRequestResponseType::ACCEPT;
    ask(yes);
    // Asked past the older module, to show that its answer changed the same friendship that the
    // newer API sees.
    EXPECT_EQ(FriendsOf(Anna), 1);
    EXPECT_EQ(ask(GetFriendListsRequest()).ActiveFriendsList->size(), 1u);

    EXPECT_EQ(Status(Anna, "send_gift", {{"user_id", MyId()}, {"gift_id", "Dreamflower_1"}}), 0);
    EXPECT_EQ(ask(GetGiftListsRequest()).ReceivedGiftsList->at(0).GiftID, "Dreamflower_1");
    // Names no gift, so it takes all that are waiting: one key comes back and the list is empty
    // afterwards.
    RespondGiftRequestBulkRequest take;
    take.ResponseType = HCSocialGBSModuleConsts::GiftRequestStatus::CONSUMED;
    EXPECT_EQ(ask(take).GiftKeys->size(), 1u);
    EXPECT_TRUE(ask(GetGiftListsRequest()).ReceivedGiftsList->empty());
}

TEST(VGUserModelTest, EditModeListsWhomOneMayBlockOrUnblock) {
    using Friend = VGUserModel::Friend;
    // The normal list shows a user who is not blocked. Edit mode shows a blocked one instead,
    // unless he is a guide or disabled, and those two appear in neither list.
    const struct {
        bool isBlocked, isDisabled, isGuide, isListed, isListedForEditing;
    } cases[] = {{false, false, false, true, false},
                 {true, false, false, false, true},
                 {true, false, true, false, false},
                 {true, true, false, false, false}};
    for (const auto& [isBlocked, isDisabled, isGuide, isListed, isListedForEditing] : cases) {
        Friend user;
        user.IsBlocked = isBlocked, user.Disabled = isDisabled;
        user.ProfileType = isGuide ? Friend::Guide : Friend::Real;
        EXPECT_EQ(user.ShouldAppear(false), isListed);
        EXPECT_EQ(user.ShouldAppear(true), isListedForEditing);
    }
}

TEST(UrlFilterTest, WordsThatLeadToTheWebAreMasked) {
    // A masked word goes as a whole, with its brackets and punctuation. Blanks within the text
    // stay and those at its end are dropped. A dot alone is not enough: "a.name" is masked but
    // "a.txt" is not, and capitals do not match.
    const struct {
        const char *text, *filtered;
    } cases[] = {{"see (dragons.com)! now", "see *** now"},
                 {"two  blanks \n", "two  blanks"},
                 {"a.name", "***"},
                 {"DRAGONS.COM", "DRAGONS.COM"},
                 {"3.14 is pi.", "3.14 is pi."},
                 {"a.txt", "a.txt"}};
    for (const auto& [text, filtered] : cases) EXPECT_EQ(UrlFilter::FilterUrls(text), filtered);
}

} // namespace
} // namespace game
