#pragma once

#include <string>

namespace game {

// One of the things that a loot table lists, each as likely, or the very thing of that name. "": this version
// of the game has none of them.
std::string DrawThing(const std::string& tableOrThing);

} // namespace game
