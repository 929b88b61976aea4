/*
 * Pins the binary form of the save records in both directions: WriteBinary must give exactly the
 * bytes of old files, and ReadBinary must throw SaveError for cut or absurd input instead of
 * reading past the end or reserving huge memory. Both tests share k_eggs, which one expects from
 * writing and the other reads whole and then damaged.
 */
#include "save/engine/BinaryRecord.h"

#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_Cloud.h"
#include "save/records/board/SaveData_Level.h"
#include "save/records/features/SaveData_EggBank.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

namespace game {
namespace {

// The s suffix keeps the zero bytes; built from a plain literal, the string would end at the first
// of them.
const std::string k_eggs = "\1\0\0\0\2\0\0\0\1a\2bc"s;

TEST(BinaryRecordTest, HasTheBytesOfOldFiles) {
    EXPECT_EQ(WriteBinary(SaveData_EggBank{{"a", "bc"}}), k_eggs);
    EXPECT_EQ(WriteBinary(SaveData_Cloud{true, {"a"}}), "\1\0\0\0\1\0\1\0\0\0\1a"s);
    EXPECT_EQ(WriteBinary(SaveData_RangeF{1, -2}), "\1\0\0\0\0\0\x80\x3f\0\0\0\xc0"s);
    EXPECT_EQ(WriteBinary(SaveData_ObjectLabelComponent{std::string(200, 'x')}).substr(0, 6),
              "\1\0\0\0\xC8\1"s);
    EXPECT_EQ(ReadBinary<SaveData_LevelVersion>(WriteBinary(SaveData_Level{.m_mapVersion = 7})).version, 7);
}

TEST(BinaryRecordTest, RefusesDamagedFiles) {
    ASSERT_EQ(ReadBinary<SaveData_EggBank>(k_eggs).CollectedEggs, (std::vector<std::string>{"a", "bc"}));
    for (std::size_t length = 0; length < k_eggs.size(); ++length)
        EXPECT_THROW(ReadBinary<SaveData_EggBank>(k_eggs.substr(0, length)), SaveError) << length;
    EXPECT_THROW(ReadBinary<SaveData_EggBank>("\1\0\0\0\xff\xff\xff\xff"s), SaveError);
    EXPECT_THROW(ReadBinary<SaveData_EggBank>("\1\0\0\0\1\0\0\0\xff\xff\xff\xff\xff\xff"s), SaveError);
    // A million objects of four bytes each would take gigabytes.
    const std::string objects(4'000'000, '\0'), count = "\x40\x42\x0f\0"s;
    EXPECT_THROW(ReadBinary<SaveData_BringHome>("\1\0\0\0"s + count + objects), SaveError);

    SaveData_DrawnObject object;
    // Each round moves the object so far into the loot of a new one, so the last holds 400 others,
    // one inside the other.
    for (int i = 0; i < 400; ++i) {
        SaveData_DrawnObject outer;
        outer.m_customLootData = SaveData_LootBundle{{}, {std::move(object)}};
        object = std::move(outer);
    }
    EXPECT_THROW(WriteBinary(object), SaveError);
    EXPECT_TRUE(ReadBinary<SaveData_EggBank>("\0\0\0\0"s).CollectedEggs.empty()) << "an unknown format";
}

} // namespace
} // namespace game
