#include "save/engine/VGSyncObject.h"

#include <gtest/gtest.h>
#include <limits>

namespace game {
namespace {

TEST(SyncObjectTest, WritesEachValueInItsForm) {
    const std::pair<SyncValue, const char*> cases[] = {
        {3, "3"},
        {std::numeric_limits<int>::min(), "-2147483648"},
        {3.0f, "3"},
        {-10.0f, "-10"},
        {-0.5f, "-0.5"},
        {7.89f, "7.89"},
        {3.14159f, "3.14159"},
        {1 / 3.0f, "0.333333343"},
        {16777216.0f, "16777216"},
        {10'000'000.0f, "1E+07"},
        {0.0001f, "0.0001"},
        {0.00001f, "1E-05"},
        {0.0f, "0"},
        {std::numeric_limits<float>::infinity(), "Infinity"},
        {true, "true"},
        {{}, "null"},
        {VGSyncObject(), "{}"},
        {SyncValue::List{1, "a"}, R"([1,"a"])"},
        {"He said \"hi\"\\\t\u00e9 /~\x7f\x01", R"("He said \"hi\"\\\t\u00e9 /~\u007f\u0001")"},
        {"\U0001F409", R"("\ud83d\udc09")"},
    };
    for (const auto& [value, text] : cases) {
        EXPECT_EQ(value.ToJson(), text);
        const std::string document = std::string("{\"k\":") + text + "}";
        EXPECT_EQ(VGSyncObject::FromJson(document).GetValue("k").ToJson(),
                  text == std::string("Infinity") ? "null" : text);
    }
}

TEST(SyncObjectTest, KeepsItsKeysInTheOrderTheyCame) {
    VGSyncObject tree;
    for (const auto& [key, value] : {std::pair("2", 1), {"0", 2}, {"1", 3}, {"0", 4}})
        tree.SetValue(key, value);
    EXPECT_EQ(tree.ToString(), R"({"2":1,"0":4,"1":3})");
    EXPECT_EQ(VGSyncObject::FromJson(" { \"2\" : 1,\n\"0\":2, \"1\":3, \"0\":4 } "), tree);
}

TEST(SyncObjectTest, RefusesTextsThatArentWhole) {
    const std::string whole = R"({"0":{"x":1.5},"1":"a\u00e9","2":[true,null]})";
    ASSERT_EQ(VGSyncObject::FromJson(whole).ToString(), whole);
    for (std::size_t length = 0; length < whole.size(); ++length)
        EXPECT_THROW(VGSyncObject::FromJson(whole.substr(0, length)), SaveError) << length;
    for (const std::string& text : {std::string("[1]"), whole + "}", std::string(R"({"0":nothing})"),
                                    std::string(R"({"0":"\x"})"), std::string(1'000'000, '{')})
        EXPECT_THROW(VGSyncObject::FromJson(text), SaveError) << text.substr(0, 80);
}

TEST(SyncObjectTest, ReadsAValueAsAnotherKind) {
    EXPECT_EQ(SyncValue(2.5f).ToInt(), 2);
    EXPECT_EQ(SyncValue(3.5f).ToInt(), 4);
    EXPECT_EQ(SyncValue("1700000000").ToInt(), 1'700'000'000);
    EXPECT_EQ(SyncValue("1.5").ToFloat(), 1.5f);
    EXPECT_EQ(SyncValue(7).ToFloat(), 7);
    EXPECT_EQ(SyncValue(true).ToText(), "True");
    EXPECT_EQ(SyncValue("18446744073709551615").ToULong(), ~0ull);
    EXPECT_EQ(SyncValue(-5).ToULong(), 0u);
    EXPECT_EQ(SyncValue(2.5f).ToLong(), 0);
    EXPECT_TRUE(SyncValue(" TRUE ").ToBool());
    EXPECT_FALSE(SyncValue(1).ToBool());
    for (const SyncValue& wrong : {SyncValue("9999999999"), SyncValue(1e10f), SyncValue(VGSyncObject())})
        EXPECT_THROW(wrong.ToInt(), SaveError) << wrong.ToJson();
}

} // namespace
} // namespace game
