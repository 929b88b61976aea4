/*
 * Gives the friends and den code answers that are damaged, incomplete or late, and checks that
 * what the player already had is still there. Begin comes first in each test and leaves him signed
 * in, with a profile and as a member of another player's den. From there answers are replaced by
 * path, held back until a promise is resolved, or altered on their way from the server to the
 * game. What counts is mostly the state afterwards: the waiting requests, the den, the friends and
 * the player's own id.
 */
#include "config/HalcyraAppConfig.h"
#include "features/social/api/VGNakamaFriendApi.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "tests/OtherPlayer.h"

namespace game {
namespace {

using Groups = VGNakamaGroupService;
using platform::LocalServer::Next;

// What the server says is damaged, or older than what the player has done since.
class OddAnswersTest : public OthersTest {
protected:
    void Begin() {
        SignIn();
        HalcyraAppConfig::Settings.Friends.NotificationPollingInterval = -1; // each look asks
        EXPECT_TRUE(Await(Friends().SetProfileInfo("Moonmeadow", "")));
        Groups::InitializeAsync(&Session()).Forget();
        // The promise of the start was let go above, so its end is seen only by asking the
        // service.
        EXPECT_TRUE(Comes(Groups::IsInitialized));
        // Another player founds the den, so this one is a plain member and not its leader.
        EXPECT_EQ(Await(Groups::JoinGroupAsync(FoundDen(Meet("Leader"), "MoonDragons")).Result()),
                  RpcResponseCode::Success);
    }
    static ISocialModuleFriendService& Friends() { return *VGServices::GetFriendService(); }
    // Lets a new player ask for friendship and leaves one entry waiting in the inbox: his request,
    // or with sendsGift his gift. The model handed back holds nothing but the id.
    VGUserModel::Ref MeetWhoAsks(const std::string& name, bool sendsGift = false) {
        const Other other = Meet(name);
        Call(other, "add_friends", {{"ids", {MyId()}}});
        const auto user = std::make_shared<VGUserModel>();
        user->Id = other.id;
        if (!sendsGift) return user;
        // Inviting someone who has already asked makes the two friends. His request is thereby
        // settled, and the gift takes its place as the one waiting entry.
        EXPECT_TRUE(Await(Friends().InviteFriend(user)));
        EXPECT_EQ(Status(other, "send_gift", {{"user_id", MyId()}, {"gift_id", "Dreamflower_1"}}), 0);
        return user;
    }
};

TEST_F(OddAnswersTest, ADamagedOneTakesNothingAway) {
    Begin();
    const std::string me = MyId();
    const struct {
        const char *path, *answer;
        // Tells whether the new player of this round becomes a friend with a gift or stays someone
        // who only asks.
        bool isGift = true;
    } cases[] = {{"/social/friends", R"({"friends": [{"state": 0, "user": {"id": null}}]})"},
                 {"/social/friends", R"({"friends": [null]})"},
                 {"/social/friends", R"({"friends": null})"},
                 {"/social/users", R"({"users": [{"id": "x", "display_name": {}}]})", false},
                 {"/social/users", R"({"users": null})", false},
                 {"/social/notifications", R"({"notifications": [{"code": 10}]})"},
                 {"/social/my_groups", R"({"groups": [{}]})"},
                 {"/social/my_groups", R"({"groups": null})"},
                 {"/social/account", "{}"},
                 {"/social/rpc/set_ombrevia_id", "{}"}};
    int waiting = 0;
    for (const auto& [path, answer, isGift] : cases) {
        SCOPED_TRACE(std::string(path) + " " + answer);
        MeetWhoAsks("Player" + std::to_string(++waiting), isGift);
        if (!isGift) Next("/social/friends", {.says = engine::HttpReply{200, R"({"friends": []})"}});
        // Two answers are damaged, so a second request to the same path in this round doesn't get
        // a good one.
        Next(path, {.says = engine::HttpReply{200, answer}, .times = 2});
        // The results of both calls are dropped because they may fail; only what is left
        // afterwards is checked.
        Await(Friends().GetRequestsList());
        Await(Groups::RetrieveMyGroupAsync().Result());
        // Made a string first, since comparing two char pointers would compare addresses and not
        // letters.
        if (path == std::string("/social/account")) {
            // The session is ended by hand, so that signing in has to ask for the account and
            // meets the empty answer.
            Session().Invalidate();
            EXPECT_FALSE(Await(Friends().Authenticate()));
        }
        // An empty script replaces a damaged answer that was not used up, which would otherwise
        // spoil the recovery below or the next round.
        Next(path, {});
        EXPECT_TRUE(Await(Friends().Authenticate()));
        // Forgets the age of the lists, so the next look asks the server instead of showing what
        // is known.
        Friends().ExpireLists();
        Await(Friends().GetRequestsList());
        // Each round adds one entry and none may get lost, so the third round has to count 3.
        EXPECT_EQ(Friends().GetRequestCount(), waiting);
        EXPECT_TRUE(Groups::MyGroup() && Groups::MyGroup()->Name == "MoonDragons");
        EXPECT_EQ(MyId(), me);
    }
}

TEST_F(OddAnswersTest, WithoutItsDataNoneIsASuccess) {
    Begin();
    // Both answers arrive with status 200, one without a body and one without a list of dens.
    // Taken as a success, they would look like a search that found nothing.
    for (const char* answer : {"", R"({"status_code": 1})"}) {
        Next("/social/rpc/search_group", {.says = engine::HttpReply{200, answer}});
        const auto found = Await(Groups::SearchForGroupsAsync("Moon", "en", 0, 0, 20).Result());
        EXPECT_EQ(found.ResponseCode, RpcResponseCode::InvalidResponse) << answer;
    }
}

TEST_F(OddAnswersTest, AnOlderOneUndoesNothing) {
    Begin();
    const VGUserModel::Ref anna = MeetWhoAsks("Anna", true), bert = MeetWhoAsks("Bert");
    std::shared_ptr<VGFriendRequestModel> request;
    const auto inbox = Await(Friends().GetRequestsList());
    ASSERT_TRUE(inbox);
    // The inbox holds Anna's gift as well as Bert's request, and the cast picks out the request.
    for (const auto& waiting : *inbox)
        if (const auto asks = std::dynamic_pointer_cast<VGFriendRequestModel>(waiting)) request = asks;
    ASSERT_TRUE(request);

    engine::Promise<> isWanted;
    HoldAnswers("/social/", isWanted);
    Friends().ExpireLists();
    // Both questions are sent before the player blocks, rejects and leaves, so their answers
    // describe a state that is over by the time they are heard.
    const auto friends = Friends().GetFriendLists();
    const auto den = Groups::RetrieveMyGroupAsync().Result();
    EXPECT_TRUE(Comes([] { return !engine::IsWaitingForWeb(); })); // both are answered, but unheard
    // No path contains this text, so new answers pass at once, while the two already held go on
    // waiting for the promise.
    HoldAnswers("no other", isWanted);
    EXPECT_TRUE(Await(Friends().BlockPlayer(anna)));
    EXPECT_EQ(Await(Friends().RespondFriendRequest(request, FriendRequestResponseType::REJECT)),
              InvitationAnswer::Heard);
    EXPECT_EQ(Await(Groups::LeaveGroupAsync(Groups::MyGroup()->Id).Result()), RpcResponseCode::Success);
    // Now the old answers arrive, after the newer changes. They still name the den, Anna unblocked
    // and Bert's request, and none of it may come back.
    isWanted.Resolve();
    Await(den);
    EXPECT_FALSE(Groups::MyGroup());
    ASSERT_EQ(Await(friends)->size(), 1u);
    EXPECT_TRUE(Await(friends)->front()->IsBlocked);
    EXPECT_FALSE(Friends().HasInviteBeenSent(bert->Id));
}

TEST_F(OddAnswersTest, ADenIsThereThoughTheAnswerCantBeRead) {
    Begin();
    engine::SetWebRoute(platform::LocalServer::Address() + "/",
                        [](engine::WebRequest request, engine::WebSend send, engine::WebAnswer onAnswer) {
                            // Read before the request is moved away in the next statement, after
                            // which its url can no longer be relied on.
                            const bool isDamaged = request.url.ends_with("create_group");
                            platform::ServerSession::Send(std::move(request), std::move(send),
                                                          [=](engine::WebResponse response) {
                                                              if (isDamaged) response.body = "<html>";
                                                              onAnswer(response);
                                                          });
                        });
    EXPECT_EQ(Await(Groups::LeaveGroupAsync(Groups::MyGroup()->Id).Result()), RpcResponseCode::Success);
    VGNakamaGroupApi::CreateGroupRequest wanted;
    wanted.Name = "SunDragons", wanted.Language = "en";
    // The server did make the den and only its answer was spoiled on the way, so the game must
    // find out that it exists.
    EXPECT_EQ(Await(Groups::CreateGroupAsync(wanted).Result()), RpcResponseCode::Success)
        << "he would have it without paying";
}

} // namespace
} // namespace game
