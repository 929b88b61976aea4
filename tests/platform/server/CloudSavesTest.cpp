// Copies of a player's game whom several devices and accounts lead to.
#include "tests/GameTest.h"
#include "tests/platform/server/Stranger.h"

namespace platform {
namespace {

using engine::Json;
using engine::TextMember;

class CopyTest : public GameTest {
protected:
    CopyTest() { unsetenv("HALCYRA_SERVER"); }

    struct Device : Stranger {
        Device() : Stranger("127.0.0.1") {
            Begin();
            socialToken = TextMember(Ask("/social/session", Json::object()).body, "token");
        }
        Json Event(const std::string& key, const Json& attributes) {
            return Ask("/backend/event", {{"key", key}, {"attributes", attributes}}).body;
        }
        // Gives the game that lies there already; "" when this one belongs to the account now.
        std::string SignIn(const std::string& service) {
            const Json account = Ask("/signin/" + service, {{"name", "ada"}, {"password", "lovelace"}}).body;
            const Json reply = service == "apple"
                                   ? Event("syncDataWithAppleAuth", {{"appleUserID", account["user_id"]},
                                                                     {"identityToken", account["token"]}})
                                   : Event("syncDataWithFacebookAuth", {{"accessToken", account["token"]}});
            const Json& data = reply["scriptData"]["result"]["data"];
            return data.empty() ? "" : TextMember(data, "save_data");
        }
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
    EXPECT_EQ(laptop.Ask("/social/rpc/set_as_secondary_device", Json::object()).body["status_code"], 0);
    EXPECT_TRUE(laptop.Save(newest));

    EXPECT_EQ(phone.SignIn("apple"), newest) << "the player is asked with which he goes on";
    EXPECT_EQ(tablet.SignIn("apple"), newest);
}

} // namespace
} // namespace platform
