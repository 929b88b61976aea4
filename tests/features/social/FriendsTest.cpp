#include "beings/dragons/Monster.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "features/shop/GivenOnce.h"
#include "features/social/api/VGNakamaFriendApi.h"
#include "features/social/friends/VGFriendUtils.h"
#include "tests/SocialTest.h"

#include <algorithm>

namespace game {
namespace {

// Players who know each other only by the server.
class FriendsTest : public TwoGamesTest {
protected:
    static ISocialModuleFriendService& Friends() { return *VGServices::GetFriendService(); }
    template <class T> T Ask(const engine::Promise<T>& question) {
        EXPECT_TRUE(Comes([&] { return question.IsSettled(); }));
        return question.Value();
    }
    void Profile(const std::string& name) {
        EXPECT_TRUE(Ask(Friends().SetProfileInfo(name, "Profile_picture_3")));
        engine::Files::Write(DataFolder() / (name + ".tag"), Friends().GetMyUserModel()->Tag);
    }
    VGUserModel::Ref Find(const std::string& name) {
        return Ask(Friends().GetUserByTag(engine::Files::Read(DataFolder() / (name + ".tag"))));
    }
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
    void MakeFriends() {
        As("Anna", [&] { Profile("Anna"); });
        As("Ben", [&] {
            Profile("Ben");
            EXPECT_TRUE(Ask(Friends().InviteFriend(Find("Anna"))));
        });
        As("Anna", [&] {
            const auto requests = Mail(VGFriendRequestModel::k_code);
            ASSERT_EQ(requests.size(), 1u);
            EXPECT_EQ(requests[0]->From->Name, "Ben");
            EXPECT_TRUE(Ask(
                Friends().RespondFriendRequest(std::dynamic_pointer_cast<VGFriendRequestModel>(requests[0]),
                                               FriendRequestResponseType::ACCEPT)));
            EXPECT_EQ(NamesOfFriends(), std::vector<std::string>{"Ben"});
        });
    }
    void OpenOwnCamp() {
        Game::TutorialOn = false;
        EXPECT_TRUE(Comes([] { return Game::GameState() > GameStateID::LoadingDragonMissionsWorldMap; }));
        if (!Game::InHomeCampArea()) Game::Request_LoadHome();
        EXPECT_TRUE(Comes([] { return Game::InHomeCampArea(); }));
        PopupManager::CloseAll();
    }
};

TEST_F(FriendsTest, WhoAcceptsIsAFriendAndMaySendOneGiftADay) {
    MakeFriends();
    As("Ben", [&] {
        Mail();
        EXPECT_EQ(NamesOfFriends(), std::vector<std::string>{"Anna"});
        EXPECT_EQ(Friends().GetNumberOfGiftsLeftToSend(), 5);
        Cut("/social/rpc/send_gift", 1); // it was sent all the same, and counts once
        EXPECT_EQ(Ask(Friends().SendGiftToUser(Find("Anna"), "Dreamflower_2")), GiftErrorCode::Success);
        EXPECT_EQ(Friends().GetNumberOfGiftsLeftToSend(), 4);
        EXPECT_TRUE(Friends().HasUserBeenSentGift(Find("Anna")->Id));
        EXPECT_EQ(Ask(Friends().SendGiftToUser(Find("Anna"), "Dreamflower_2")),
                  GiftErrorCode::RecipientAlreadySent);
    });
}

// The server never hears that the gift was taken, and lists it again.
TEST_F(FriendsTest, AGiftIsGivenOnceHoweverOftenItIsListed) {
    constexpr int k_allTries = 3;
    MakeFriends();
    As("Ben", [&] { Ask(Friends().SendGiftToUser(Find("Anna"), "Dreamflower_2")); });
    const auto countFlowers = [] {
        int inBubbles = 0;
        for (DrawnObject* object : DrawnObject::All())
            inBubbles += object->m_lootOrbSource == LootOrbSource::FriendGift;
        return inBubbles;
    };
    As("Anna", [&] {
        OpenOwnCamp();
        const auto gifts = Mail(VGGiftRequestModel::k_code);
        ASSERT_EQ(gifts.size(), 1u);
        const auto& gift = static_cast<const VGGiftRequestModel&>(*gifts[0]);
        EXPECT_TRUE(VGFriendUtils::DropGiftsInCamp({{"Ben", gift.GiftID, gift.RequestKey}}));
        Cut("/social/delete_notifications", k_allTries);
        Ask(Friends().ConsumeNotifications({gift.RequestKey}));
    });
    As("Anna", [&] {
        OpenOwnCamp();
        EXPECT_EQ(countFlowers(), 1);
        EXPECT_TRUE(Mail(VGGiftRequestModel::k_code).empty());
        EXPECT_EQ(countFlowers(), 1);
    });
}

TEST_F(FriendsTest, WhoVisitsSeesTheCampAsItWasLeft) {
    MakeFriends();
    const auto note = DataFolder() / "place";
    As("Anna", [&] {
        OpenOwnCamp();
        DrawnObject* temple = DrawnObject::CreateInFreeCell("Temple_3", ItemSource::Untracked, {});
        DrawnObject::CreateInFreeCell("Dragon_Leaf_3", ItemSource::Untracked, {});
        Run(1);
        engine::Files::Write(note, std::to_string(temple->X()));
        Game::SavePlace();
        Run(2);
        EXPECT_TRUE(Comes([] { return !engine::Preferences::GetInt("nakama_cloud_dirty"); }));
    });
    As("Ben", [&] {
        EXPECT_TRUE(Ask(Friends().VisitCamp(Find("Anna"))));
        EXPECT_TRUE(Comes([] { return Game::GameState() == GameStateID::InFriendCamp; }));
        Run(2);
        Picture("friends_camp.png");
        const engine::Object* temple = engine::Scene::Find("Temple_3");
        ASSERT_TRUE(temple);
        EXPECT_NEAR(temple->Position().x, std::stof(engine::Files::Read(note)), 0.01f);
        EXPECT_TRUE(engine::Scene::Find("Dragon_Leaf_3"));
        EXPECT_TRUE(DrawnObject::All().empty()) << "nothing can be touched";
        EXPECT_EQ(TextOf("Visited/Name"), "Anna");
        Press("LeaveVisit");
        EXPECT_TRUE(Comes([] { return Game::InHomeCampArea(); }));
    });
}

} // namespace
} // namespace game
