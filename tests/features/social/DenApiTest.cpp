#include "features/social/api/VGNakamaCompetitionApi.h"
#include "features/social/api/VGNakamaFriendApi.h"
#include "features/social/api/VGNakamaGroupApi.h"
#include "platform/server/Wishes.h"
#include "tests/OtherPlayer.h"

namespace game {
namespace {

namespace Dens = VGNakamaGroupApi;
namespace Competitions = VGNakamaCompetitionApi;

class DenApiTest : public OthersTest {
protected:
    // The player joins Anna's den.
    void Begin() {
        SignIn();
        EXPECT_TRUE(Await(VGNakamaFriendApi(VGServices::nakamaSession).CreateProfile("Rider", "")));
        Anna = Meet("Anna");
        Den = FoundDen(Anna, "Moon1");
        EXPECT_EQ(Await(Dens::JoinGroupAsync(&Session(), Den)), RpcResponseCode::Success);
    }
    SocialSocket::Ref Listen(std::int64_t after = 0) {
        return Await(Dens::ConnectToChatAsync(&Session(), Den, after).Then([this](const auto& answer) {
            if (answer.Data) // at once: the first words may come in the same frame
                answer.Data->ReceivedChannelMessage +=
                    [this](const SocialChannelMessage& message) { Heard.push_back(message); };
            return answer.Data;
        }));
    }
    void AnnaSays(const std::string& words) {
        const std::string posing =
            engine::JsonText({{"m", words}, {"u", "Rider"}, {"r", "3"}, {"p", "http://x"}});
        Call(Anna, "send", {{"channel", Den}, {"content", posing}});
    }
    static std::string WordsOf(const SocialChannelMessage& message) {
        return Json::parse(message.content).at("m").get<std::string>();
    }

    Other Anna;
    std::string Den;
    std::vector<SocialChannelMessage> Heard;
};

TEST_F(DenApiTest, WhatIsSaidIsHeardAtOnceAndUnderItsOwnName) {
    Begin();
    SocialSocket::Ref line = Listen();
    ASSERT_TRUE(line);
    AnnaSays("hello");
    ASSERT_TRUE(Comes([&] { return Heard.size() == 1; }));
    EXPECT_EQ(Json::parse(Heard[0].content),
              Json::parse(R"({"v": "0", "m": "hello", "u": "Anna", "p": "", "r": "3"})"));
    line.reset(); // the connection is lost

    AnnaSays("are you there?");
    line = Listen(Heard[0].number);
    ASSERT_TRUE(Comes([&] { return Heard.size() == 2; }));
    EXPECT_EQ(WordsOf(Heard[1]), "are you there?");

    platform::LocalServer::Next("/social/send", {.cutAfter = 0});
    EXPECT_EQ(Await(Dens::SendChannelMessageAsync(&Session(), Den, R"({"m": "yes"})")).ResponseCode,
              RpcResponseCode::Success);
    const auto page = Await(Dens::ListChannelMessagesAsync(&Session(), Den, 2)).Data;
    ASSERT_EQ(page.messages.size(), 2u);
    EXPECT_EQ(WordsOf(page.messages[0]), "yes"); // once, though its answer was lost
    EXPECT_EQ(WordsOf(page.messages[1]), "are you there?");
    EXPECT_EQ(
        Await(Dens::ListChannelMessagesAsync(&Session(), Den, 20, page.next_cursor)).Data.messages.size(),
        2u);
}

TEST_F(DenApiTest, WhoIsRemovedHearsItAndStaysOut) {
    Begin();
    const SocialSocket::Ref line = Listen();
    int code = 0;
    bool isClosed = false;
    line->ReceivedNotification += [&](const SocialNotification& told) { code = told.code; };
    line->Closed += [&] { isClosed = true; };
    Call(Anna, "kick", {{"id", Den}, {"ids", {MyId()}}});
    EXPECT_TRUE(Comes([&] { return isClosed; }));
    EXPECT_EQ(code, 999);
    EXPECT_FALSE(line->IsConnected());
    EXPECT_FALSE(Listen());
    EXPECT_NE(Await(Dens::JoinGroupAsync(&Session(), Den)), RpcResponseCode::Success);
    EXPECT_TRUE(Await(Dens::RetrieveMyGroupsAsync(&Session())).Data.empty());
}

TEST_F(DenApiTest, NobodyActsBeyondHisRole) {
    Begin();
    const Other stranger = Meet("Cleo"), fellow = Meet("Bert");
    Call(fellow, "join_group", {{"id", Den}});
    const Json change{{"id", Den}, {"name", "Mine"}, {"desc", ""}, {"lang", ""}, {"meta", Json::object()}};
    const Json lead{{"user_id", fellow.id}, {"group_id", Den}, {"value", 0}};
    const std::string words = R"({"m": "hi"})";
    for (const Other& who : {stranger, fellow}) {
        EXPECT_LT(Status(who, "update_group", change), 0);
        EXPECT_LT(Status(who, "set_group_user_role", lead), 0);
        EXPECT_TRUE(Call(who, "kick", {{"id", Den}, {"ids", {Anna.id}}}).contains("code"));
        EXPECT_TRUE(Call(who, "delete_group", {{"id", Den}}).contains("code") || who.id == stranger.id);
    }
    EXPECT_TRUE(Call(stranger, "send", {{"channel", Den}, {"content", words}}).contains("code"));
    EXPECT_TRUE(Call(stranger, "channel_messages", {{"channel", Den}}).contains("code"));
    EXPECT_EQ(Await(Dens::RetrieveMembersAsync(&Session(), Den)).Data.size(), 3u);

    Call(Anna, "leave_group", {{"id", Den}}); // the longest-serving member leads on
    const auto members = Await(Dens::RetrieveMembersAsync(&Session(), Den)).Data;
    ASSERT_EQ(members.size(), 2u);
    EXPECT_EQ(members[0].User.id, MyId());
    EXPECT_EQ(members[0].Role, Dens::Member::Rights::SuperAdmin);
    EXPECT_TRUE(members[0].IsOnline());
}

class DenEventTest : public DenApiTest {
protected:
    static constexpr std::int64_t k_day = 24 * 3600;

    // Goes to that day of the next round of so many, and takes part in the event that runs then.
    void TakePart(const std::string& event, int days, int firstDay) {
        Begin();
        const std::int64_t now = engine::Clock::UnixSeconds(), round = now / k_day / days + 1;
        platform::LocalServer::MoveClock((round * days + firstDay) * k_day - now + 3600);
        Competitions::CompetitionConfig competition;
        competition.PrimaryType = 3, competition.ScoreType = 1;
        competition.EventId = event + std::to_string(round), competition.GroupId = Den;
        const auto registered = event == "den_chest_"
                                    ? Competitions::RegisterDenChestEventAsync(&Session(), competition)
                                    : Competitions::RegisterCompetitionAsync(&Session(), competition);
        EXPECT_EQ(Await(registered).ResponseCode, RpcResponseCode::Success);
        Id = *Competitions::TryGetTournamentId({competition, 3, 1}, true);
    }
    Json About(const Json& more = Json::object()) const {
        Json metadata{{"gid", Den}, {"wc", nullptr}};
        metadata.update(more);
        return metadata;
    }
    Competitions::ApiLeaderboardRecord Write(int points, const Json& metadata) {
        return Await(VGNakamaTournamentApi::WriteTournamentRecordAsync(&Session(), Id, points, 0,
                                                                       engine::JsonText(metadata)))
            .Data;
    }
    void AnnaScores(int points) {
        Call(Anna, "write_record",
             {{"tournament", Id}, {"score", points}, {"metadata", engine::JsonText(About())}});
    }
    // The one thing that waits there.
    template <class T> T Inbox() {
        const auto inbox =
            Await(VGNakamaFriendApi(VGServices::nakamaSession).GetNotifications(100)).notifications;
        EXPECT_EQ(inbox.size(), 1u);
        return inbox.empty() ? T() : engine::FromJson<T>(Json::parse(inbox[0].content));
    }

    std::string Id;
};

TEST_F(DenEventTest, TheChestCountsOnceAndItsEndReachesEverybodyWhoHelped) {
    TakePart("den_chest_", 7, 0);
    platform::LocalServer::Next("/social/write_record", {.cutAfter = 0});
    EXPECT_EQ(Write(4, About()).Score, "4");
    EXPECT_EQ(Write(3, About()).Score, "7");
    EXPECT_EQ(Write(1'000'000, About()).Score, "1000"); // nobody earns more in a day
    AnnaScores(5);
    const auto list = Await(Competitions::ListCompetitionRecordsAsync(&Session(), Id)).Data.Records();
    ASSERT_EQ(list->Records.size(), 2u);
    EXPECT_EQ(list->Records[1].OwnerId, Anna.id);
    EXPECT_EQ(list->Records[1].Rank, "2");

    platform::LocalServer::MoveClock(7 * k_day);
    const auto over = Inbox<Competitions::DenChestEndNotificationMetadata>();
    ASSERT_EQ(over.Results.size(), 2u);
    EXPECT_EQ(over.Results[0].OwnerId, MyId());
    EXPECT_EQ(over.Results[0].Score, 1000);
    EXPECT_EQ(Call(Anna, "notifications").at("notifications").size(), 1u);
}

TEST_F(DenEventTest, TheWellGrantsWishesAndTheDensPointsWinItsPrizes) {
    Serve("hc_event_1_wishing_well", [](Json& event) {
        Json& prizes = event["variables"]["data"]["CustomParameters"]["competition"]["rws"];
        prizes.insert(prizes.begin(), "damaged"); // which costs none of the others
    });
    TakePart("wishing_well_", 28, 15);
    EXPECT_EQ(Write(90, About()).Score, "90");
    EXPECT_EQ(Write(90, About()).Score, "90"); // a total, again
    const auto paid = Write(0, About({{"wc", ""}, {"wp", 3}}));
    EXPECT_EQ(paid.Score, "90");
    const auto wish = engine::FromJson<Competitions::LeaderboardRecordMetadata>(Json::parse(paid.Metadata));
    EXPECT_NE(wish.WishingWellGoalId, "");
    EXPECT_GT(wish.WishingWellGoalEndTimestamp, 0);
    AnnaScores(210);

    platform::LocalServer::MoveClock(8 * k_day);
    const auto over = Inbox<Competitions::CompetitionEndNotificationMetadata>();
    ASSERT_TRUE(over.Results);
    EXPECT_EQ(over.Results->Rank, 2);
    EXPECT_EQ(over.Results->ScoreRewards, std::vector<std::string>{"Chest_2"}); // for 300 together
    EXPECT_EQ(Write(5, About()).Score, "");                                     // too late
}

TEST(WishesTest, AWishBeginsWhenItIsPaidOrChosen) {
    const engine::Json well = engine::Json::parse(R"({"WishCostItemCount": 3, "Goals": [
        {"GoalId": "trees", "Weight": 1, "MaxEventPoints": 100, "Duration": 60},
        {"GoalId": "grass", "Weight": 1, "MaxEventPoints": 100, "Duration": 60},
        {"GoalId": "stars", "Weight": 9, "MinEventPoints": 200, "MaxEventPoints": 300, "Duration": 90}]})");
    platform::Wishes::Wish wish{.goal = "trees"};
    const auto pay = [&](platform::Wishes::Payment payment) {
        return platform::Wishes::Pay(wish, payment, well, 0, 50, 1000);
    };
    EXPECT_FALSE(pay({.coins = 2}));
    EXPECT_TRUE(pay({.coins = 1}));
    EXPECT_EQ(wish.goal, "grass"); // another than the last, and not yet a star
    EXPECT_EQ(wish.until, 1060);
    EXPECT_EQ(wish.paid, 0);
    EXPECT_TRUE(pay({.chosen = "stars"}));
    EXPECT_EQ(wish.until, 1090);
    EXPECT_FALSE(pay({.chosen = "gold"}));
    EXPECT_TRUE(pay({})); // gems
}

TEST(TournamentIdTest, SaysWhoCompetes) {
    Competitions::CompetitionConfig event;
    event.EventId = "E", event.LeagueId = "L", event.ScoreType = 1;
    const struct {
        int type, category;
        bool hasDen;
        std::optional<std::string> id;
    } cases[] = {{3, 1, true, "E-pvpg-301"},
                 {3, 1, false, {}},
                 {1, 2, false, "L-pvp-101"},
                 {4, 1, false, "E-gvg-401"},
                 {2, 1, true, {}},
                 {6, 1, true, {}},
                 {0, 1, true, {}}};
    for (const auto& [type, category, hasDen, id] : cases)
        EXPECT_EQ(Competitions::TryGetTournamentId({event, type, category}, hasDen), id) << type;
}

} // namespace
} // namespace game
