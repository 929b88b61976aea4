// Copies of a player's game whom several devices and accounts lead to.
#include "platform/server/ServerDatabase.h"
#include "tests/GameTest.h"
#include "tests/platform/server/Stranger.h"

namespace platform {
namespace {

using engine::Json;
using engine::TextMember;

// Where a copy comes from this machine, its player may use the disk as he likes.
constexpr const char* k_elsewhere = "127.0.0.2";

class CopyTest : public GameTest {
protected:
    CopyTest() { unsetenv("HALCYRA_SERVER"); }

    struct Device : Stranger {
        // Starts as a new player and opens a social session at once, whose token goes with the
        // later social requests.
        explicit Device(const char* address = "127.0.0.1") : Stranger(address) {
            Begin();
            socialToken = TextMember(Ask("/social/session", Json::object()).body, "token");
        }
        Json Event(const std::string& key, const Json& attributes) {
            return Ask("/backend/event", {{"key", key}, {"attributes", attributes}}).body;
        }
        // Gives the game that lies there already; "" when this one belongs to the account now.
        std::string SignIn(const std::string& service) {
            // Name and password are the same for both services, so devices that use one service
            // share an account there.
            const Json account = Ask("/signin/" + service, {{"name", "ada"}, {"password", "lovelace"}}).body;
            // One service is tied by user id and token, the other by its token alone.
            const Json reply = service == "apple"
                                   ? Event("syncDataWithAppleAuth", {{"appleUserID", account["user_id"]},
                                                                     {"identityToken", account["token"]}})
                                   : Event("syncDataWithFacebookAuth", {{"accessToken", account["token"]}});
            const Json& data = reply["scriptData"]["result"]["data"];
            return data.empty() ? "" : TextMember(data, "save_data");
        }
        // True if the server accepted the game, which a reply without scriptData denies.
        bool Save(const std::string& game) {
            return Event("setGameData", {{"dataKey", "save_data"}, {"dataValue", game}})
                .contains("scriptData");
        }
    };
};

TEST_F(CopyTest, ASecondAccountLeadsToTheNewestGameAndOverwritesNone) {
    const std::string old = R"({"coins":"100"})", newest = R"({"coins":"500"})";
    Device phone, laptop, tablet;
    EXPECT_EQ(phone.SignIn("facebook"), "");
    EXPECT_TRUE(phone.Save(old));
    EXPECT_EQ(laptop.SignIn("facebook"), old);
    // The laptop first joins as a second device of the same player; its save then becomes the
    // newest game.
    EXPECT_EQ(laptop.Ask("/social/rpc/set_as_secondary_device", Json::object()).body["status_code"], 0);
    EXPECT_TRUE(laptop.Save(newest));

    EXPECT_EQ(phone.SignIn("apple"), newest) << "the player is asked with which he goes on";
    // The tablet knows only the second account and still reaches the game that was saved through
    // the first.
    EXPECT_EQ(tablet.SignIn("apple"), newest);
}

TEST_F(CopyTest, WhereRoomIsShortWhoHasACopyKeepsItUpToDate) {
    // The size is that of the text inside; the JSON around it adds a few characters.
    const auto game = [](std::size_t size) {
        return engine::JsonText({{"Level_Home", std::string(size, 'x')}});
    };
    Device known(k_elsewhere), late(k_elsewhere);
    known.SignIn("facebook");
    // Another service and therefore another account, which has no copy yet when room runs out.
    late.SignIn("apple");
    EXPECT_TRUE(known.Save(game(50'000)));
    // From here on there is no room for new copies, whatever their size.
    ServerDatabase::MostBytes = 0;
    EXPECT_TRUE(known.Save(game(100'000)));
    // 2 << 20 is 2,097,152 bytes, too large a step even for someone who has a copy.
    EXPECT_FALSE(known.Save(game(2 << 20))) << "nobody uses up what is left";
    EXPECT_FALSE(late.Save(game(50'000)));
    // The refused save did no harm: the copy can still be updated and even grow by a byte.
    EXPECT_TRUE(known.Save(game(100'001)));
}

} // namespace
} // namespace platform
