/*
 * Lets several players act in turn on one server, where each turn finds what the earlier ones left
 * there. As runs a block as the named player, and files in DataFolder carry what a later turn must
 * know, such as a player's tag. MakeFriends is the common start: Anna and Ben get profiles, Ben
 * asks and Anna accepts. From there the tests go on through the friend service, whose promises Ask
 * waits for, or through the buttons of the friends screen.
 */
#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "engine/object/Scene.h"
#include "features/social/api/VGNakamaFriendApi.h"
#include "features/social/friends/VGFriendUtils.h"
#include "levels/GivenOnce.h"
#include "tests/SocialTest.h"

#include <algorithm>

namespace game {
namespace {

// Players who know each other only by the server.
class FriendsTest : public TwoGamesTest {
protected:
    static ISocialModuleFriendService& Friends() { return *VGServices::GetFriendService(); }
    // Lets the game run on until the promise is settled, so a test can read an answer of the
    // server like a plain return value.
    template <class T> T Ask(const engine::Promise<T>& question) {
        EXPECT_TRUE(Comes([&] { return question.IsSettled(); }));
        return question.Value();
    }
    // A player's own tag is known after the profile is set, so it is written down afterwards.
    // Anna's goes to Anna.tag, where the other players' turns can read it.
    void Profile(const std::string& name) {
        EXPECT_TRUE(Ask(Friends().SetProfileInfo(name, "Profile_picture_3")));
        engine::Files::Write(DataFolder() / (name + ".tag"), Friends().GetMyUserModel()->Tag);
    }
    // Needs an earlier Profile with the same name, which leaves the tag file. Each call asks the
    // server again.
    VGUserModel::Ref Find(const std::string& name) {
        return Ask(Friends().GetUserByTag(engine::Files::Read(DataFolder() / (name + ".tag"))));
    }
    // A list that could not be read fails the test but comes back empty, so callers may go on with
    // it.
    ISocialModuleFriendService::Requests Mail(int code = 0) {
        const auto mail = Ask(Friends().GetRequestsList(code));
        EXPECT_TRUE(mail);
        return mail.value_or(ISocialModuleFriendService::Requests());
    }
    std::vector<std::string> NamesOfFriends() {
        const auto friends = Ask(Friends().GetFriendLists());
        std::vector<std::string> names;
        for (const auto& user : friends.value()) names.push_back(user->Name);
        return names;
    }
    InvitationAnswer Accept(std::shared_ptr<VGFriendRequestModel> request) {
        return Ask(Friends().RespondFriendRequest(std::move(request), FriendRequestResponseType::ACCEPT));
    }
    // The order matters: Ben finds Anna by the tag that her first turn wrote, and she can accept
    // only after he has asked. She needs a second turn for that.
    void MakeFriends() {
        As("Anna", [&] { Profile("Anna"); });
        As("Ben", [&] {
            Profile("Ben");
            EXPECT_TRUE(Ask(Friends().InviteFriend(Find("Anna"))));
        });
        As("Anna", [&] {
            // The code limits the list to friend requests, which is why the cast below finds the
            // right type.
            const auto requests = Mail(VGFriendRequestModel::k_code);
            // ASSERT_EQ leaves only this block, not the test that called MakeFriends. It keeps
            // requests[0] from being read in an empty list.
            ASSERT_EQ(requests.size(), 1u);
            EXPECT_EQ(requests[0]->From->Name, "Ben");
            EXPECT_EQ(Accept(std::dynamic_pointer_cast<VGFriendRequestModel>(requests[0])),
                      InvitationAnswer::Heard);
            EXPECT_EQ(NamesOfFriends(), std::vector<std::string>{"Ben"});
        });
    }
    static std::vector<DrawnObject*> Bubbles() {
        std::vector<DrawnObject*> bubbles = DrawnObject::All();
        std::erase_if(bubbles, [](const DrawnObject* object) {
            return object->m_lootOrbSource != LootOrbSource::FriendGift;
        });
        return bubbles;
    }
    void OpenOwnCamp() {
        Game::TutorialOn = false;
        // The states are compared by their order, so this waits for any that comes after loading
        // the world map. Home is requested only if the game did not go there by itself.
        EXPECT_TRUE(Comes([] { return Game::GameState() > GameStateID::LoadingDragonMissionsWorldMap; }));
        if (!Game::InHomeCampArea()) Game::Request_LoadHome();
        EXPECT_TRUE(Comes([] { return Game::InHomeCampArea(); }));
        Game::TutorialOn = false; // a loaded place may have turned it on again
        PopupManager::CloseAll();
    }
    void OpenHub() {
        OpenOwnCamp();
        for (const char* dragon : {"Dragon_Leaf_2", "Dragon_Sun_1", "Dragon_Star_1", "Dragon_Stone_1"})
            DrawnObject::CreateInFreeCell(dragon, ItemSource::Untracked, {});
        EXPECT_TRUE(Comes([&] { return IsSeen("People/Friends"); }));
        Run(1);
        // Closed again after the dragons have come, so no popup lies over the button when it is
        // pressed.
        PopupManager::CloseAll();
        Run(0.5f);
        Press("People/Friends");
        EXPECT_TRUE(Comes([&] { return IsSeen("Friends_Row"); }));
        Run(1);
    }
    // Long enough to tell the friends how far it goes.
    void SeeMap() {
        Game::Request_LoadWorldMap();
        EXPECT_TRUE(Comes([] { return Game::InWorld(); }));
        PopupManager::CloseAll();
        Run(6);
        // What the map has sent must arrive before the turn ends, because later players look for
        // it.
        EXPECT_TRUE(Comes([] { return !engine::IsWaitingForWeb(); }));
        PopupManager::CloseAll();
        Run(1);
    }
};

// All of it by the buttons on the screen.
TEST_F(FriendsTest, GiftsGoFromHandToHand) {
    MakeFriends();
    // Cleo's request and Ben's gift are made in two turns, so Anna finds both in her inbox in the
    // third.
    As("Cleo", [&] {
        Profile("Cleo");
        OpenHub();
        Press("FindTab");
        EXPECT_TRUE(Comes([&] { return IsSeen("Find/List/View/Content/Friends_Row"); }));
        Run(0.5f);
        Pictures("friends_find");
        Press("Search/Field");
        // A search without a result has to survive a change of tabs. It is cleared before Anna's
        // tag is typed, so the two texts don't run together.
        Type("NOBODY");
        Press("Search/Go");
        EXPECT_TRUE(Comes([&] { return IsSeen("Find/Note"); }));
        for (const char* tab : {"FriendsTab", "FindTab"}) {
            Press(tab);
            Run(0.5f);
        }
        EXPECT_TRUE(IsSeen("Find/Note")) << "what was found, or not, waits for the player";
        Press("Search/Clear");
        Press("Search/Field");
        Type(engine::Files::Read(DataFolder() / "Anna.tag"));
        Press("Search/Go");
        Run(0.3f);
        EXPECT_TRUE(Comes([&] { return IsSeen("Ask/Add"); }));
        Run(0.5f);
        Press("Ask/Add");
        const std::string anna = Find("Anna")->Id; // who searches too often finds nobody
        EXPECT_TRUE(Comes([&] { return Friends().HasInviteBeenSent(anna); }));
        Run(1);
        Picture("friends_found.png");
        SeeMap();
    });
    As("Ben", [&] {
        OpenHub();
        Pictures("friends");
        Press("Gift/SendGift");
        EXPECT_TRUE(Comes([&] { return IsSeen("Gift/Sent"); }));
        Run(0.2f);
        Picture("friends_sent.png");
        // A player begins with five gifts, and one has just been sent.
        EXPECT_EQ(TextOf("Gifts/Number"), "4");
        SeeMap();
    });
    As("Anna", [&] {
        // Claimed before the screen opens so that the badge counts just two: the request from Cleo
        // and the gift from Ben.
        GivenOnce::Claim("gift:welcome"); // one from the game's maker is no friend's
        OpenHub();
        EXPECT_TRUE(Comes([&] { return IsSeen("InboxTab/Badge") && TextOf("InboxTab/Badge") == "2"; }));
        Press("InboxTab");
        EXPECT_TRUE(Comes([&] { return IsSeen("End/TakeGift"); }));
        Run(0.5f);
        Pictures("friends_inbox");
        Press("End/Accept");
        EXPECT_TRUE(Comes([&] { return !IsSeen("End/Accept"); }));
        EXPECT_EQ(NamesOfFriends(), (std::vector<std::string>{"Ben", "Cleo"}));
        Run(0.5f); // the gift takes its place
        Press("End/TakeGift");
        Run(2);
        // Taking the gift closes the friends screen by itself, and one orb lies in the camp.
        EXPECT_FALSE(IsSeen("FriendHub"));
        Picture("friends_taken.png");
        ASSERT_EQ(Bubbles().size(), 1u);
        EXPECT_EQ(Bubbles()[0]->Get<LootOrb>()->Inside(), std::vector<std::string>{"Dragon_Friend_0"})
            << "whatever the first gift was";
        SeeMap();
        Picture("friends_map.png");
        Press("Friends");
        Run(0.5f);
        Picture("friends_map_spread.png");
    });
    As("Ben", [&] {
        OpenOwnCamp();
        EXPECT_TRUE(Comes([] { return Friends().HasCampProfileBeenSet(); })); // he is signed in
        SeeMap();
        // Anna has been on the map in her own turn, so her progress is there for Ben to see.
        EXPECT_TRUE(Comes([&] { return IsSeen("Friends/Portrait"); }));
    });
}

TEST_F(FriendsTest, TheBlockedStayInViewBehindAQuestion) {
    MakeFriends();
    As("Anna", [&] {
        // Blocked through the service, so the screen only has to show it and undo it. There the
        // pencil brings up the Unblock button, and that one asks before anything happens.
        EXPECT_TRUE(Ask(Friends().BlockPlayer(Find("Ben"))));
        OpenHub();
        Press("Pencil");
        Run(0.5f);
        Press("End/Unblock");
        Run(1);
        Press("Buttons/Unblock");
        // Both halves are needed: the list must still be in its editing state, and Ben must be
        // gone from the blocked ones.
        EXPECT_TRUE(
            Comes([&] { return IsSeen("Friends/Edit") && !IsSeen("End/Unblock"); })); // once the server knows
    });
}

TEST_F(FriendsTest, WhoAcceptsIsAFriendAndMaySendOneGiftADay) {
    MakeFriends();
    As("Ben", [&] {
        Mail();
        EXPECT_EQ(NamesOfFriends(), std::vector<std::string>{"Anna"});
        // Nobody with this id ever asked, so the server can't find the request. That has its own
        // answer, apart from a failed call.
        const auto fromNobody =
            std::make_shared<VGFriendRequestModel>("who left", Friends().GetMyUserModel(), "his request");
        EXPECT_EQ(Accept(fromNobody), InvitationAnswer::TakenBack);
        EXPECT_EQ(Friends().GetNumberOfGiftsLeftToSend(), 5);
        Cut("/social/rpc/send_gift", 1); // it was sent all the same, and counts once
        EXPECT_EQ(Ask(Friends().SendGiftToUser(Find("Anna"), "Dreamflower_2")), GiftErrorCode::Success);
        // The lost reply must not cost a second gift: the number goes from 5 to 4, not to 3. A
        // further gift to Anna on the same day is refused because she already has one.
        EXPECT_EQ(Friends().GetNumberOfGiftsLeftToSend(), 4);
        EXPECT_TRUE(Friends().HasUserBeenSentGift(Find("Anna")->Id));
        EXPECT_EQ(Ask(Friends().SendGiftToUser(Find("Anna"), "Dreamflower_2")),
                  GiftErrorCode::RecipientAlreadySent);
    });
}

// The server never hears that the gift was taken, and lists it again.
TEST_F(FriendsTest, AGiftIsGivenOnceHoweverOftenItIsListed) {
    // As many as the tries of one request, so with all of them cut the deletion never gets its
    // answer.
    constexpr int k_allTries = 3;
    MakeFriends();
    As("Ben", [&] { Ask(Friends().SendGiftToUser(Find("Anna"), "Dreamflower_2")); });
    As("Anna", [&] {
        OpenOwnCamp();
        const auto gifts = Mail(VGGiftRequestModel::k_code);
        ASSERT_EQ(gifts.size(), 1u);
        // The list was asked for gifts only, which is what makes this cast valid. The reference
        // lives as long as gifts does.
        const auto& gift = static_cast<const VGGiftRequestModel&>(*gifts[0]);
        EXPECT_TRUE(VGFriendUtils::DropGiftsInCamp({{"Ben", gift.GiftID, gift.RequestKey}}));
        Cut("/social/delete_notifications", k_allTries);
        Ask(Friends().ConsumeNotifications({gift.RequestKey}));
        // The game itself has to remember what was taken, as the server may still list it.
        EXPECT_TRUE(Mail(VGGiftRequestModel::k_code).empty()) << "there is nothing left to take";
    });
    // A new turn starts from what was saved. The orb is counted before and after the mail is read,
    // since reading it is what could bring the gift a second time.
    As("Anna", [&] {
        OpenOwnCamp();
        EXPECT_EQ(Bubbles().size(), 1u);
        EXPECT_TRUE(Mail(VGGiftRequestModel::k_code).empty());
        EXPECT_EQ(Bubbles().size(), 1u);
    });
}

TEST_F(FriendsTest, WhoVisitsSeesTheCampAsItWasLeft) {
    MakeFriends();
    // Carries the temple's x from Anna's turn to Ben's, where her objects no longer exist.
    const auto note = DataFolder() / "place";
    As("Anna", [&] {
        OpenOwnCamp();
        DrawnObject* temple = DrawnObject::CreateInFreeCell("Temple_3", ItemSource::Untracked, {});
        DrawnObject::CreateInFreeCell("Dragon_Leaf_3", ItemSource::Untracked, {});
        Run(1);
        engine::Files::Write(note, std::to_string(temple->X()));
        Game::SavePlace();
        Run(2);
        // Her turn may end only when nothing waits to be uploaded, or Ben could visit a camp
        // without the temple.
        EXPECT_TRUE(Comes([] { return !engine::Preferences::GetInt("nakama_cloud_dirty"); }));
    });
    As("Ben", [&] {
        OpenOwnCamp();
        // The second argument is asked whether the visitor still wants to go. With a no the visit
        // fails, and the next line shows that it works without the question.
        EXPECT_FALSE(Ask(Friends().VisitCamp(Find("Anna"), [] { return false; }))) << "he has gone on";
        EXPECT_TRUE(Ask(Friends().VisitCamp(Find("Anna"))));
        EXPECT_TRUE(Comes([] { return Game::GameState() == GameStateID::InFriendCamp; }));
        Run(2);
        Picture("friends_camp.png");
        const engine::Object* temple = engine::Scene::Find("Temple_3");
        ASSERT_TRUE(temple);
        // The number has gone through text and back, so it is compared with a small tolerance.
        EXPECT_NEAR(temple->Position().x, std::stof(engine::Files::Read(note)), 0.01f);
        EXPECT_TRUE(engine::Scene::Find("Dragon_Leaf_3"));
        // The visited camp is made of scene objects alone. That is why the temple was looked up in
        // the scene and not among the DrawnObjects.
        EXPECT_TRUE(DrawnObject::All().empty()) << "nothing can be touched";
        EXPECT_EQ(TextOf("Visited/Name"), "Anna");
        Press("LeaveVisit");
        EXPECT_TRUE(Comes([] { return Game::InHomeCampArea(); }));
    });
}

} // namespace
} // namespace game
