#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/json/Json.h"

#include <string>

namespace game {

// Keeps which variants the player has got, by full experiment ids, and tells the maker's statistics. No
// variant: the player is left out, to compare with.
void NoteAssignments(const engine::OrderedMap<std::string, std::string>& variants, const std::string& source);
void NoteAssignment(const std::string& id, const std::string& variant); // without a word
void TellNotedAssignments(engine::Json& attributes); // adds them to what the server hears of him

} // namespace game
