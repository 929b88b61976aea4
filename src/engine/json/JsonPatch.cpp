/*
 * Reads a JSON Patch from text into operations and writes it back. Parsing pulls each operation's
 * members from a JsonReader in whatever order they come and sorts out at the end what its kind may
 * keep. Writing goes through WriteTo, for a single operation as for a list, and leaves out members
 * that the kind doesn't have.
 */
#include "engine/json/JsonPatch.h"

#include "engine/json/JsonTree.h"

namespace engine {
namespace {

bool HasPatchSource(JsonPatchKind kind) {
    return kind == JsonPatchKind::copy || kind == JsonPatchKind::move;
}
bool HasPatchValue(JsonPatchKind kind) {
    return !HasPatchSource(kind) && kind != JsonPatchKind::remove;
}

// Used for op and path, where null is an error; a null from is accepted and stays empty.
std::string ReadPatchText(JsonReader& reader, const char* member) {
    const auto text = reader.ReadString();
    if (!text) throw InvalidOperation(std::string("\"") + member + "\" of a patch operation can't be null.");
    return text->ToText();
}

template <class T> void PutOrNull(JsonWriter& writer, const char* key, const std::optional<T>& value) {
    if (value)
        writer.Put(key, *value);
    else
        writer.PutNull(key);
}

} // namespace

void JsonPatchOperation::WriteTo(JsonWriter& writer) const {
    writer.ObjectBegin();
    writer.Put("op", EnumName(kind));
    if (HasPatchSource(kind)) PutOrNull(writer, "from", from);
    PutOrNull(writer, "path", path);
    if (HasPatchValue(kind)) PutOrNull(writer, "value", value);
    writer.ObjectEnd();
}

JsonFragment JsonPatchOperation::ToJson() const {
    JsonFragment fragment;
    WriteTo(fragment);
    return fragment;
}

std::optional<JsonPatchOperation> JsonPatchOperation::Parse(JsonReader& reader) {
    if (!reader.ReadObjectStart()) return std::nullopt;
    std::string kindName;
    JsonPatchOperation operation{};
    while (const auto key = reader.ReadKey()) {
        if (*key == "op")
            kindName = ReadPatchText(reader, "op");
        else if (*key == "path")
            operation.path = ReadPatchText(reader, "path");
        else if (*key == "from") {
            const auto from = reader.ReadString();
            operation.from = from ? std::optional(from->ToText()) : std::nullopt;
        } else if (*key == "value") {
            if (const Value value = reader.ReadObject())
                operation.value = JsonFragment::Of(JsonTree::Serialize(value));
        } else
            reader.IgnoreObject();
    }
    // Only now is the kind looked up, because op may follow the other members.
    const auto kind = EnumParse<JsonPatchKind>(kindName);
    // Comparing with the name lets only the exact spelling through, whatever else EnumParse takes,
    // such as a number. A missing op fails here too.
    if (!kind || EnumName(*kind) != kindName) throw Error("Unexpected operation type: " + kindName);
    operation.kind = *kind;
    if (!HasPatchSource(*kind)) operation.from.reset();
    // So {"op":"remove","path":"/a","value":1} loses its value.
    if (!HasPatchValue(*kind)) operation.value.reset();
    return operation;
}

std::optional<JsonPatch> JsonPatchOperationUtil::Parse(std::string_view text) {
    JsonReader reader(text);
    return JsonReaderUtils::ParseList(reader, &JsonPatchOperation::Parse);
}

JsonFragment JsonPatchOperationUtil::ToJson(const std::optional<JsonPatch>& patch) {
    JsonFragment fragment;
    // No patch is written as null and an empty one as [], so the two stay apart.
    if (!patch) {
        fragment.WriteNull();
        return fragment;
    }
    fragment.ArrayBegin();
    for (const auto& operation : *patch)
        if (operation)
            operation->WriteTo(fragment);
        else
            fragment.WriteNull();
    fragment.ArrayEnd();
    return fragment;
}

} // namespace engine
