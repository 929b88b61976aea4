/*
 * Pins down how the JSON readers, writers, tree and patch code treat good and broken text, mostly
 * with tables that pair an input with its result or its exact error message. A helper turns a
 * thrown exception into its message, so both outcomes compare as strings. JsonReader, JsonTree and
 * JsonResumable differ in what they forgive, and similar inputs are put to each to show where.
 * Messages are compared letter by letter, so rewording one in the engine breaks its row here.
 */
#include "engine/json/JsonPatch.h"
#include "engine/json/JsonReader.h"
#include "engine/json/JsonTree.h"
#include "engine/json/JsonWriter.h"

#include <cmath>
#include <gtest/gtest.h>

namespace engine {
namespace {

template <class F> std::string JsonResult(F read) {
    try {
        return read();
    } catch (const std::exception& error) {
        return error.what();
    }
}

// Reading and writing back brings the text into one form: é comes out as an escape and 1e+5 as
// 100000.
std::string ReadTree(std::string_view text) {
    return JsonResult([&] { return JsonTree::Serialize(JsonReader(text).ReadObject()); });
}

TEST(JsonReader, ReadsLenientlyAndSaysWhatItExpected) {
    // A missing comma between members and a stray one before the first are overlooked. A comma
    // before a closing bracket and a missing one between list items are errors. The 100,000 open
    // brackets have to end in an error rather than use up the stack.
    const std::vector<std::pair<std::string, std::string>> cases = {
        {R"({"a":1 "b":2})", R"({"a":1,"b":2})"},
        {R"({,"a":1})", R"({"a":1})"},
        {R"({"a":1,})", "Unexpected token 'ObjectEnd' expected 'String'"},
        {"[1,]", "Unexpected token: ArrayEnd"},
        {"[1 2]", "Unexpected token 'Number' expected 'Comma'"},
        {"1e+5", "100000"},
        {"[1e,.5]", "Unexpected token: Undefined"},
        {"1.2.3", "Unexpected character after number"},
        {"[\"\\u00e9\\ud83d\\ude00\", \"a\\\\\"]", R"(["\u00e9\ud83d\ude00","a\\"])"},
        {R"("\q")", R"(Invalid escape sequence 'q' at pos 2.  String: "\q")"},
        {"[tru]", "Unexpected string when bool expected at '1'"},
        {"[1", "Unexpected end of text"},
        {"\"open", "Unexpected end of text"},
        {"\xC3\xA9", "Unexpected token: Undefined"},
        {std::string(100000, '['), "Too many values inside each other"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(ReadTree(text), expected) << text.substr(0, 40);
}

TEST(JsonReader, NumbersAreDoublesBuiltFromPowersOfTen) {
    // The result is 3 times the double 0.1, one step above the double nearest to 0.3, so this
    // isn't the correctly rounded value that a C++ literal gives.
    EXPECT_EQ(JsonReader("0.3").ReadDouble(), 0.30000000000000004);
    EXPECT_EQ(JsonReader("12345678901").ReadLong(), 12345678901);
    // A number too large for an int is held at the largest one instead of wrapping round.
    EXPECT_EQ(JsonReader("1e300").ReadInt(), INT32_MAX);
    // A double ends near 1.8e308, so 400 digits or a power of 400 would overflow or vanish if
    // taken alone. The values below are ordinary ones once digits and exponent are combined.
    const std::string threes(400, '3'), zeros(400, '0');
    EXPECT_DOUBLE_EQ(*JsonReader("0." + threes).ReadDouble(), 1 / 3.);
    EXPECT_DOUBLE_EQ(*JsonReader("0." + zeros + threes + "e400").ReadDouble(), 1 / 3.);
    EXPECT_DOUBLE_EQ(*JsonReader("1" + zeros + "e-400").ReadDouble(), 1);
    // A zero written as a whole number loses its sign, and one with a decimal point keeps it.
    EXPECT_FALSE(std::signbit(*JsonReader("-0").ReadDouble()));
    EXPECT_TRUE(std::signbit(*JsonReader("-0.0").ReadDouble()));
}

TEST(JsonReader, PullsMembersAndTellsWhereItFailed) {
    // Members are pulled in the order of the text: each key is read before its value, and an
    // unwanted value has to be skipped. The value of skip holds an invalid escape that would throw
    // if it were decoded.
    JsonReader reader("{\"skip\":[{\"x\":\"\\q\"}],\n\"counts\":{\"a\":1,\"b\":null}, \"bad\": 5}");
    ASSERT_TRUE(reader.ReadObjectStart());
    ASSERT_EQ(*reader.ReadKey(), "skip");
    reader.IgnoreObject(); // what isn't asked for isn't decoded
    ASSERT_EQ(*reader.ReadKey(), "counts");
    const auto counts = JsonReaderUtils::ParseDictionary(reader, [](JsonReader& r) { return r.ReadInt(); });
    EXPECT_EQ(counts->Get("a"), 1);
    EXPECT_EQ(counts->Get("b"), std::nullopt);
    reader.ReadKey();
    try {
        reader.ReadString();
        FAIL();
    } catch (const ParseException& error) {
        EXPECT_STREQ(error.what(), "Unexpected token 'Number' expected 'Null, String'");
        EXPECT_EQ(error.lastToken, "5");
        EXPECT_EQ(error.location.line, 1);
        // The column comes before the line; 35 is the place just after the 5. The excerpt begins
        // 32 characters before the caret, which cuts into the word counts.
        EXPECT_EQ(error.location.ToText(), "(35,1) unts\":{\"a\":1,\"b\":null}, \"bad\": 5^}");
    }
    EXPECT_EQ(TextLocation::Create(u"ab\ncd", 0, 4, 32).ToText(), "(1,1) ab c^d");
}

TEST(JsonString, EqualsATextByMeaningAndAnotherByItsLetters) {
    const JsonString escaped("\\u0041"), plain("A");
    // Against a plain text the escape is decoded first, while two JsonStrings compare the letters
    // as they were written.
    EXPECT_TRUE(escaped == "A");
    EXPECT_FALSE(escaped == plain);
    // The hash is taken over the decoded letter A, not over the six characters of the escape: 33 +
    // 65 = 98.
    EXPECT_EQ(escaped.Hash(), 33 + 'A');
}

TEST(JsonWriter, RefusesMisplacedValues) {
    using W = JsonWriter;
    // Besides calls in the wrong place, the rows cover pieces of finished JSON. WriteSerialized
    // takes incomplete ones and the writer follows the nesting they leave open, so the next call
    // adds the comma, value or bracket that is due. In strings é stays as it is, while control
    // characters are escaped.
    const std::vector<std::pair<void (*)(W&), std::string>> cases = {
        {[](W& w) { w.ObjectBegin(), w.Write(1); },
         "Attempted to write a value when an object key was expected."},
        {[](W& w) { w.ArrayBegin(), w.ObjectEnd(); }, "Attempted to end an object while inside an array."},
        {[](W& w) { w.ArrayEnd(); }, "Attempted to end an array while not in an array."},
        {[](W& w) { w.Write("\n\"\x01é\u0085"); }, R"("\n\"\u0001é\u0085")"},
        {[](W& w) { w.WriteSerialized(R"({"a":1)"), w.Put("b", false), w.ObjectEnd(); },
         R"({"a":1,"b":false})"},
        {[](W& w) { w.WriteSerialized("{"), w.WriteSerialized(R"("a":)"), w.Write(1), w.ObjectEnd(); },
         R"({"a":1})"},
        {[](W& w) { w.ArrayBegin(), w.Write(0.1), w.WriteNull(), w.ArrayEnd(); }, "[0.1,null]"},
    };
    for (const auto& [write, expected] : cases)
        EXPECT_EQ(JsonResult([&] {
                      W writer;
                      write(writer);
                      return writer.ToText();
                  }),
                  expected);
}

TEST(JsonWriter, ChecksAndLaysOutJsonThatExists) {
    // The text is checked and passed on without converting its numbers, so 2.5e-3 keeps its
    // spelling while the spaces go. Where a message names an index, it counts characters from 0:
    // in the object with the trailing comma the closing brace is at 7.
    const std::vector<std::pair<std::string, std::string>> cases = {
        {R"( { "a" : [1, 2.5e-3, true] } )", R"({"a":[1,2.5e-3,true]})"},
        {R"("a\\")", R"("a\\")"},
        {R"({"a":1,})",
         R"(Serialized JSON string will unexpectedly terminate an object at index 7.  String: {"a":1,})"},
        {"[1 2]", "Unexpected number start 2 in serialized json string at index 3.  String: [1 2]"},
        {R"("\x")", R"(Unexpected escape sequence \x in JSON string at index 1.  String: "\x")"},
        {R"("é\u12g4")",
         "Unexpected character g where hex digit expected in serialized JSON string at index 6.  "
         R"(String: "é\u12g4")"},
        {"\"open", "String unterminated in serialized JSON string.  String: \"open"},
        {"1,", "Ending comma in serialized JSON string.  String: 1,"},
        {"[1.2.3]", "Serialized json string has an unexpected decimal at index 4.  String: [1.2.3]"},
        {"nul", "Unexpected token in serialized JSON string at index 0.  String: nul"},
        {"[true false]", "Unexpected token in serialized JSON string at index 6.  String: [true false]"},
        {"[1:2]", "Unexpected character : in serialized JSON string at index 2.  String: [1:2]"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(JsonResult([&] { return JsonWriter::Of(text).ToText(); }), expected);
    // The second argument asks for the layout with line breaks and tabs.
    EXPECT_EQ(JsonWriter::Of(R"({"a":1,"b":2})", true).ToText(), "{\n\t\"a\":1,\n\t\"b\":2\n}");
}

TEST(JsonTree, ForgivesWhatPeopleType) {
    // Doubled, missing and trailing commas, an invalid escape and words after the end are
    // forgiven. Other broken text gives null, but a malformed number and too deep nesting throw.
    // The long number is 2^53 + 1, which a double can't hold, so whole numbers have to be kept as
    // integers.
    const std::vector<std::pair<std::string, std::string>> cases = {
        {R"({"a":1,,"b":[true,null,2.5] "c":"é\q",} xyz)", R"({"a":1,"b":[true,null,2.5],"c":"\u00e9"})"},
        {"9007199254740993", "9007199254740993"},
        {"1e5", "100000"},
        {"+5", "null"},
        {R"({"a" 1})", "null"},
        {"[1:2]", "null"},
        {"[1", "null"},
        {"", "null"},
        {"12abc", "\"12abc\" is no number that can be read."},
        {std::string(100000, '['), "Too many values inside each other."},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(JsonResult([&] { return JsonTree::Serialize(JsonTree::Deserialize(text)); }), expected);
}

TEST(JsonResumable, ReadsWholeTextsOnly) {
    // Words after the end are forgiven here too, but an unfinished text throws where JsonTree
    // gives null. Also unlike there, 1e5 is refused, while 1.5e3 with its decimal point is read.
    const std::vector<std::pair<std::string, std::string>> cases = {
        {R"({"a":[1.5e3,7,null]} xyz)", R"({"a":[1500,7,null]})"},
        {"", "null"},
        {"5", "5"},
        {"1e5", "\"1e5\" is no number that can be read."},
        {"[1", "The text ends too early."},
        {R"({"a":"b)", "The text ends too early."},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(JsonResult([&] { return JsonTree::Serialize(JsonResumable::Deserialize(text)); }),
                  expected);
}

TEST(JsonTree, WritesALittleAtATimeAndTheSameText) {
    const Value value =
        ValueMap{{"a", 1}, {"b", ValueList{true, "x", ValueMap{{"c", ValueMap{}}}}}, {"d", 1.5f}};
    // Maps are spread over lines and lists stay on one, and even an empty map gets a blank line
    // between its braces.
    EXPECT_EQ(JsonTree::SerializeHumanReadable(value),
              "{\n\t\"a\" : 1,\n\t\"b\" : [true,\"x\",{\n\t\t\"c\" : {\n\n\t\t}\n\t}],\n\t\"d\" : 1.5\n}");
    JsonResumable json(value);
    // Work returns true while more is left to write. The call that returns false ends the loop
    // without being counted, so the count starts at 1. More than 5 calls show that the text really
    // is written in pieces.
    int steps = 1;
    while (json.Work(0)) ++steps;
    EXPECT_GT(steps, 5);
    EXPECT_EQ(json.Text(), JsonTree::Serialize(value));
    EXPECT_EQ(json.Text(), R"({"a":1,"b":[true,"x",{"c":{}}],"d":1.5})");
}

TEST(JsonPatch, ReadsAndWritesOperations) {
    // Members come out in a fixed order however they were read, and one that the operation has no
    // use for is dropped, such as the value 5 of remove. A missing path or value is written as
    // null, and a null in the list keeps its place. Operation names are case-sensitive, so Add is
    // refused.
    const std::vector<std::pair<std::string, std::string>> cases = {
        {R"([{"op":"add","path":"/a/-","value":{"b":[1.0,2.5,"é"]}}])",
         R"([{"op":"add","path":"/a/-","value":{"b":[1,2.5,"\u00e9"]}}])"},
        {R"([{"path":"/x","op":"remove","value":5}])", R"([{"op":"remove","path":"/x"}])"},
        {R"([{"op":"copy","from":null,"path":"/y~1"}])", R"([{"op":"copy","from":null,"path":"/y~1"}])"},
        {R"([{"op":"test","path":"/y"}, null])", R"([{"op":"test","path":"/y","value":null},null])"},
        {R"([{"op":"remove"}])", R"([{"op":"remove","path":null}])"}, // not the whole document
        {R"([{"op":"Add","path":"/a","value":1}])", "Unexpected operation type: Add"},
        {R"([{"path":"/a"}])", "Unexpected operation type: "},
        {"null", "null"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(JsonResult([&] {
                      return JsonPatchOperationUtil::ToJson(JsonPatchOperationUtil::Parse(text)).ToText();
                  }),
                  expected);
}

} // namespace
} // namespace engine
