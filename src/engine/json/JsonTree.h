#pragma once

#include "engine/base/Value.h"

#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

// JSON to and from dynamic values, for texts that people type or that a careless program wrote: what is
// malformed gives no value instead of an error, and commas may be missing or too many. Whole numbers are
// int64, others double.
class JsonTree {
public:
    // Throws FormatError for a number that can't be read, or a broken \u escape.
    static Value Deserialize(std::string_view text);
    static std::string Serialize(const Value& value);
    static std::string SerializeHumanReadable(const Value& value); // objects over several lines
};

// Writes as JsonTree does, a little each frame:
//
//   JsonResumable json(value);
//   while (json.Work()) co_await NextFrame{};
//   Use(json.Text());
class JsonResumable {
public:
    explicit JsonResumable(Value value, bool humanReadable = false)
        : m_value(std::move(value)), m_isHumanReadable(humanReadable) {
        Begin(m_value);
    }
    JsonResumable(const JsonResumable&) = delete;

    // As JsonTree reads, but not as forgiving: throws FormatError for a text that ends too early, and for
    // whole numbers that are written with an exponent.
    static Value Deserialize(std::string_view text);

    // Goes on for about as long, but writes at least one member or element. False when all is written.
    bool Work(double seconds = 0.005);
    void Finish() {
        while (WriteNext()) {
        }
    }
    const std::string& Text() const { return m_text; }

private:
    struct Group { // an object or list that isn't finished
        const ValueMap* map;
        const ValueList* list;
        ValueMap::const_iterator member;
        std::size_t written = 0;
    };
    void Begin(const Value& value);
    bool WriteNext();
    void NewLine(std::size_t indent);

    Value m_value;
    bool m_isHumanReadable;
    std::string m_text;
    std::vector<Group> m_groups;
    std::size_t m_depth = 0; // of objects
};

} // namespace engine
