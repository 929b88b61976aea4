#pragma once

#include <string>

namespace game {

// A text in Markdown (CommonMark) with the marks that labels know. A link keeps its target as its id:
// "tosLink" leads where the links of the legal texts lead.
std::string MarkDownToRichText(const std::string& markdown);

} // namespace game
