#pragma once

#include "engine/base/Enum.h"
#include "engine/json/JsonReader.h"
#include "engine/json/JsonWriter.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {

ENUM(JsonPatchKind, int, add, remove, replace, copy, move, test) // as they are written

// One step of a JSON Patch (RFC 6902). Patches are read, held and written here, not applied.
struct JsonPatchOperation {
    JsonPatchKind kind;
    std::optional<std::string> path;        // "" is the whole document, none was left out
    std::optional<std::string> from = {};   // copy and move
    std::optional<JsonFragment> value = {}; // add, replace and test

    void WriteTo(JsonWriter& writer) const;
    JsonFragment ToJson() const;
    // Nothing for null. Throws Error for an unknown kind.
    static std::optional<JsonPatchOperation> Parse(JsonReader& reader);
};

using JsonPatch = std::vector<std::optional<JsonPatchOperation>>;

namespace JsonPatchOperationUtil {

std::optional<JsonPatch> Parse(std::string_view text); // nothing for null
JsonFragment ToJson(const std::optional<JsonPatch>& patch);

} // namespace JsonPatchOperationUtil
} // namespace engine
