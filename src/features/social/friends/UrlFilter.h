#pragma once

#include <string>

// Words that look like addresses on the web.
namespace game::UrlFilter {

bool IsUrlID(const std::string& id);
std::string FilterUrls(const std::string& text); // with "***" in place of each such word

} // namespace game::UrlFilter
