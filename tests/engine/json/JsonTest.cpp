#include "engine/base/DateTime.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/json/JsonMapping.h"

#include <gtest/gtest.h>
#include <map>

namespace engine {
namespace {

ENUM(Prize, int, None, Coins, Gems = 7)

struct Reward {
    int amount = 1;
    Prize prize = Prize::Coins;
    std::optional<std::string> note;
    FIELDS(Reward, amount, prize, note)
};

struct Offer {
    std::uint64_t id = 0;
    float price = 0.1f;
    bool once = false;
    std::string title = "Offer";
    std::vector<Reward> rewards{{}, {}};
    OrderedMap<int, std::string> levels;
    std::map<Prize, float> odds;
    DateTime ends;
    TimeSpan lasts;
    Vec3 at;
    std::shared_ptr<Reward> bonus;
    Value extra;
    FIELDS_NAMED(Offer, (id, "id"), (price, "price"), (once, "once"), (title, "title"), (rewards, "rewards"),
                 (levels, "levels"), (odds, "odds"), (ends, "end_time"), (lasts, "lasts"), (at, "at"),
                 (bonus, "bonus"), (extra, "extra"))
};

std::string ErrorOf(const char* text) {
    try {
        FromJson<Offer>(ParseJson(text));
        return "no error";
    } catch (const JsonError& error) {
        return error.what();
    }
}

TEST(JsonMapping, WritesMembersInOrderAndReadsThemBack) {
    Offer offer;
    offer.id = UINT64_MAX;
    offer.rewards = {{3, Prize::Gems, "hi"}};
    offer.levels = {{9, "nine"}, {-1, "less"}};
    offer.odds = {{Prize::Gems, 0.5f}};
    offer.ends = DateTime(2024, 1, 31, 10, 0, 0, DateKind::Utc);
    offer.lasts = TimeSpan::FromHours(26);
    offer.bonus = std::make_shared<Reward>();
    offer.extra = ValueList{true, "a", 2.5};
    const std::string text =
        R"({"id":18446744073709551615,"price":0.1,"once":false,"title":"Offer",)"
        R"("rewards":[{"amount":3,"prize":7,"note":"hi"}],"levels":{"9":"nine","-1":"less"},"odds":{"Gems":0.5},)"
        R"("end_time":"2024-01-31T10:00:00Z","lasts":"1.02:00:00","at":{"x":0.0,"y":0.0,"z":0.0},)"
        R"("bonus":{"amount":1,"prize":1,"note":null},"extra":[true,"a",2.5]})";
    EXPECT_EQ(JsonText(ToJson(offer)), text);
    EXPECT_EQ(JsonText(ToJson(FromJson<Offer>(ParseJson(text)))), text);
    EXPECT_EQ(JsonText(ToJson(Reward(), {.enumNames = true})), R"({"amount":1,"prize":"Coins","note":null})");
}

TEST(JsonMapping, ReadsWhatServersSend) {
    Offer offer;
    offer.title = "Kept";
    FillFromJson(ParseJson(R"({"ID": "12", "Price": "2.5", "once": "True", "title": null, "unknown": {},
                               "rewards": "[{\"amount\": 4, \"prize\": \"gems\"}]", "levels": {"3": 33}})"),
                 offer, {.ignoreCase = true});
    EXPECT_EQ(offer.id, 12u);
    EXPECT_EQ(offer.price, 2.5f);
    EXPECT_TRUE(offer.once);
    EXPECT_EQ(offer.title, "Kept");
    ASSERT_EQ(offer.rewards.size(), 1u);
    EXPECT_EQ(offer.rewards[0].prize, Prize::Gems);
    EXPECT_EQ(offer.levels.Get(3), "33");
    EXPECT_EQ(FromJson<Offer>(ParseJson(R"({"ID": 12})")).id, 0u) << "names differ in case";
    EXPECT_GT(FromJson<Value>(ParseJson("18446744073709551615")).As<double>(), 1.8e19) << "not -1";
}

TEST(JsonMapping, SaysWhatIsWrongAndWhere) {
    struct Case {
        const char *text, *error;
    } cases[] = {
        {R"({"rewards": [{}, {"amount": 5.5}]})", "rewards[1].amount: expected a whole number, not 5.5"},
        {R"({"rewards": [{"amount": 3000000000}]})",
         "rewards[0].amount: expected a whole number in range, not 3000000000"},
        {R"({"rewards": [{"prize": "Gold"}]})", "rewards[0].prize: \"Gold\" is no Prize"},
        {R"({"id": -1})", "id: expected a whole number in range, not -1"},
        {R"({"levels": {"x": "y"}})", "levels.x: \"x\" can't be a key here"},
        {R"({"bonus": 3})", "bonus: expected an object, not 3"},
        {"[]", "expected an object, not []"},
        {"{\n\"id\": }",
         "text:2: syntax error while parsing value - unexpected '}'; expected '[', '{', or a literal"},
    };
    for (const auto& c : cases) EXPECT_EQ(ErrorOf(c.text), c.error);
    EXPECT_THROW(ParseJson("1e400"), JsonError);
    EXPECT_THROW(ParseJson(std::string(100'000, '[') + std::string(100'000, ']')), JsonError);
}

} // namespace
} // namespace engine
