#pragma once

#include <string>

namespace game {

// Another text for a term in the current language, until the program ends. False: there is no such term.
bool ReplaceText(const std::string& term, const std::string& text);

} // namespace game
