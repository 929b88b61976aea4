#pragma once

#include "engine/base/NumberText.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Writes JSON token by token, sets commas and line breaks, and refuses what can't stand where it is written:
//
//   JsonWriter writer;
//   writer.ObjectBegin();
//   writer.Put("amount", 3);
//   writer.ObjectEnd();
//   writer.ToText(); // {"amount":3}
//
// What was written before an error stays. For whole documents and records use Json.h and JsonMapping.h.
class JsonWriter {
public:
    explicit JsonWriter(bool prettyPrint = false) : prettyPrint(prettyPrint) {}
    // Throws ArgumentError when the text isn't JSON.
    static JsonWriter Of(std::string_view json, bool prettyPrint = false) {
        JsonWriter writer(prettyPrint);
        writer.WriteSerialized(json);
        return writer;
    }

    bool prettyPrint;
    std::string tabString = "\t";

    void WriteNull() { WriteValue("null"); }
    void Write(std::same_as<bool> auto value) { WriteValue(value ? "true" : "false"); }
    void Write(WholeNumber auto value) { WriteValue(std::to_string(value)); }
    void Write(std::floating_point auto value) { WriteValue(ToExactText(value)); }
    void Write(std::string_view text);
    void Write(const char* text) { Write(std::string_view(text)); }
    void Write(const JsonWriter& fragment) { WriteValue(fragment.m_text); }
    // JSON that exists already: checked, and laid out like the rest. It may open a group that a later call
    // ends, or end one that was open.
    void WriteSerialized(std::string_view json);

    void ObjectKey(std::string_view key);
    void PutNull(std::string_view key) {
        ObjectKey(key);
        WriteNull();
    }
    template <class T> void Put(std::string_view key, const T& value) {
        ObjectKey(key);
        Write(value);
    }
    void PutSerialized(std::string_view key, std::string_view json) {
        ObjectKey(key);
        WriteSerialized(json);
    }

    void ArrayBegin() { Begin('['); }
    void ArrayEnd() { End(']'); }
    void ObjectBegin() { Begin('{'); }
    void ObjectEnd() { End('}'); }

    const std::string& ToText() const { return m_text; }
    bool operator==(const JsonWriter& other) const { return m_text == other.m_text; }

private:
    friend class SerializedJson;
    void WriteValue(std::string_view json);
    void BeforeValue();
    void AfterValue();
    void Begin(char bracket);
    void End(char bracket);
    void EmitNewline();

    std::string m_text;
    std::string m_groups; // the bracket that will end each open group
    bool m_comma = false, m_keyWritten = false;
};

// A piece of JSON that is handed around.
using JsonFragment = JsonWriter;

} // namespace engine
