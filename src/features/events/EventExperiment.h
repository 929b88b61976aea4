#pragma once

#include <optional>
#include <string>

namespace game {

// The document of the player's live event, which the server sends with his experiments; "": it is incomplete.
// None: he has no event, or nobody has answered yet. He may be left out, to compare with. Of several he stays
// in his own.
std::optional<std::string> FindEventDocument();

} // namespace game
