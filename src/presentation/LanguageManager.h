#pragma once

#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

// The languages by the names that the player reads.
class LanguageManager {
public:
    static constexpr const char* k_defaultLanguageShownInDropdown = "..."; // means nothing

    static constexpr const char* k_preference = "Language"; // under which the player's choice is kept

    static const engine::OrderedMap<std::string, std::string>& LocalizedLanguageNameToCode();
    static std::string GetLanguageNameFromLanguageCode(const std::string& code); // empty when unknown
    static std::string GetCurrentLanguageName();
    static void PlayerSelectedNewLanguage(std::string name); // an unknown one changes nothing
};

} // namespace game
