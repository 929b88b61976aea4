#include "framework/infra/StringExtensions.h"

#include "engine/base/Text.h"
#include "engine/crypto/Encoding.h"

#include <algorithm>

namespace game::StringExtensions {
namespace {

bool IsLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

template <class Allowed> bool Consists(std::string_view text, Allowed allowed) {
    if (text.ends_with('\n')) text.remove_suffix(1);
    return !text.empty() && std::all_of(text.begin(), text.end(), allowed);
}

} // namespace

std::string ToBase64(std::string_view text) {
    return engine::ToBase64(text);
}
std::string Base64ToUrl(std::string_view base64) {
    std::string url(base64);
    std::erase(url, '=');
    std::replace(url.begin(), url.end(), '+', '-');
    std::replace(url.begin(), url.end(), '/', '_');
    return url;
}

bool IsAlpha(std::string_view text) {
    return Consists(text, IsLetter);
}
bool IsAlphaNumeric(std::string_view text) {
    return Consists(text, [](char c) { return IsLetter(c) || IsDigit(c); });
}
bool IsAlphaNumericWithUnderscore(std::string_view text) {
    return Consists(text, [](char c) { return IsLetter(c) || IsDigit(c) || c == '_'; });
}

} // namespace game::StringExtensions
